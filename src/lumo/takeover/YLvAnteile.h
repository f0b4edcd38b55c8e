#pragma once
#include "lumo/takeover/YUebernahmeLauf.h"

// What a piece of a position has, in the unit of the entry that it answers: a tender may count minutes, and the article
// hours.
double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry);

// What a line has of an entry of a bill of quantities. Lines share it as long as all have room in what is handed over.
// A line that needs the room of others has replaced them: the client chooses.
struct Y_LvAnteil {
  double Menge = 0;  // in the unit of the entry
  const IBeleg* Beleg = nullptr;
  IPositionEntry* Position = nullptr;  // in a quote or a main order; null: in an order whose quote is deleted
};
std::vector<Y_LvAnteil> YFindAnteile(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry);  // the largest first
// What the others have once this line is gone, and the document that has most of it.
Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);
// What the others have beside this line. It grows by all else that is asked for.
double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);

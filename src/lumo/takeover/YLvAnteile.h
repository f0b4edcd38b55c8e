#pragma once
#include "lumo/takeover/YUebernahmeLauf.h"

// What a piece of a position has, in the unit of the entry that it answers: a tender may count minutes, and the article
// hours.
double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry);

// What a line has of an entry of a bill of quantities.
struct Y_LvAnteil {
  double Menge = 0;  // in the unit of the entry
  const IBeleg* Beleg = nullptr;
  IPositionEntry* Position = nullptr;  // in a quote or a main order; null: in an order whose quote is deleted
};
std::vector<Y_LvAnteil> YFindAnteile(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry);  // the largest first
// What the others have once this line is gone, and the document that has most of it. Two quotes can each have the whole
// entry, and the client chooses one.
Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);
// What a line for the whole quantity leaves to the others: nothing where each has all of it.
double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);

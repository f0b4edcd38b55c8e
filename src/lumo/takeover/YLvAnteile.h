#pragma once
#include "lumo/takeover/YUebernahmeLauf.h"

// What a piece of a position has, in the unit of the entry that it answers: a tender may count minutes, and the article
// hours.
double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry);

// What other lines have of an entry of a bill of quantities: in quotes and main orders, and in orders whose quote is
// deleted. Two quotes can each have all of it, and the client chooses one: then it is what the largest line has.
struct Y_LvAnteil {
  double Menge = 0;               // in the unit of the entry
  const IBeleg* Beleg = nullptr;  // one of them
};
Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);
// What a line for the whole quantity leaves to the others: nothing where each has all of it.
double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);

#pragma once
#include "lumo/takeover/YUebernahmeLauf.h"

// What a piece of a position has, in the unit of the entry that it answers: a tender may count minutes, and the article
// hours.
double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry);

// What other documents have of an entry of a bill of quantities, beside a line that stands for a quantity: its last
// metres may be in a quote of their own. Nothing where each has all of it, as two quotes of which the client chooses
// one, or where somebody has typed another quantity.
struct Y_LvAnteil {
  double Menge = 0;               // in the unit of the entry
  const IBeleg* Beleg = nullptr;  // one of them
};
Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);
// What stays there when the line goes back: also an earlier quote's quantity, of which it had taken the place.
Y_LvAnteil YFindBleibende(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);

// Whether another line of the process has something of the entry, or may have it: an order whose quote is deleted
bool YHasWeitereAntwort(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier);

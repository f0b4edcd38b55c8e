#pragma once
#include "lumo/fwd.h"

// What was offered in a bid becomes a quote or a main order: each entry of the tender is handed over together with the
// position that answers it, which Y_LvFolgePosAnlageManager makes for the table there.
namespace Gebot {
// At the price and the VAT of the bid. In a quote an alternative stays one, and what is on demand, too, unless its
// amount counts in the bid. The next save stores both documents. False: the reasons have gone to the error handler.
bool Uebergib(ILvTabEntry& entry, IPositionEntry& antwort, Y_BelegListe& geaendert);
}  // namespace Gebot

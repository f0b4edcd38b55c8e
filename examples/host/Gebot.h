#pragma once
#include <memory>
#include <vector>

#include "lumo/entries/IPositionEntry.h"

// What was offered in a bid becomes a quote or a main order: each entry of the tender is handed over together with the
// position that answers it, which Y_LvFolgePosAnlageManager makes for the table there.
namespace Gebot {
struct Antwort {
  ILvTabEntry* entry;
  std::unique_ptr<IPositionEntry> position;
};

// At the price and the VAT of the bid. In a quote an alternative stays one, and what is on demand, too, unless its
// amount counts in the bid. All come from one bid into one document, which is renewed once, however many they are. A
// variant can only be made when its window is there, and so comes later. The next save stores both documents. False:
// the reasons have gone to the error handler. One entry was refused, as an article that grows when it was ordered
// already. What stands behind it in the list is still open, and can go without it.
bool Uebergib(const std::vector<Antwort>& antworten, Y_BelegListe& geaendert);

// Before the bid goes out: prices an entry by what the position costs that is to answer it, in both currencies. The
// formulas speak of one unit of the entry, "EP*1.05" say, one for each share of its price. The sums of the bid do not
// follow. False: see error; or what it costs is not known, which is reported.
bool Bepreise(ILvTabEntry& entry, IPositionEntry& antwort, const Y_LvPreisKalkSettings& formeln, Y_Error& error);
}  // namespace Gebot

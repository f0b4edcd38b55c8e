#pragma once
#include <functional>
#include <vector>

#include "lumo/fwd.h"

// What two documents have agreed on with the customer, compared: the discounts, surcharges and retentions of their
// totals.
namespace Y_Vereinbartes {
bool IsVereinbart(const ISumTabEntry& zeile);                 // it counts
bool GiltIn(const IBeleg& beleg, const ISumTabEntry& zeile);  // a final invoice asks for the security
bool WartetAufWare(const ISumTabEntry& zeile);                // a fixed discount that finds nothing in its own order
bool IsGleich(const ISumTabEntry& a, const ISumTabEntry& b);
// A line that came along is compared with itself, and another one with any that says the same.
bool SindDasselbe(const ISumTabEntry& a, const ISumTabEntry& b);

using Zeilen = std::vector<const ISumTabEntry*>;
Zeilen GetZeilen(const Y_SumTab& summen, const std::function<bool(const ISumTabEntry&)>& auswahl);
Zeilen GetZeilen(const IBeleg& beleg, const std::function<bool(const ISumTabEntry&)>& auswahl = nullptr);
// What the two have in common goes from both, and what they differ by is left: nothing that another document than this
// one has charged.
void StreicheGemeinsame(Zeilen& dort, Zeilen& hier, const IBeleg& beleg);
Zeilen GetFehlende(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg);  // what only the first has agreed on
// Only its percentages. A document for many orders may have a fixed amount of each, and asks all others about each.
Zeilen GetFehlendeProzente(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg);
// Does the one hand its fixed amounts on to the other, as a main order does?
bool GehenWeiter(const IBeleg& a, const IBeleg& b);

// What was typed over a graduated discount was agreed on: from now on it stays, however much a document bills.
void BehalteGetippteSaetze(Y_SumTab& summen);
}  // namespace Y_Vereinbartes

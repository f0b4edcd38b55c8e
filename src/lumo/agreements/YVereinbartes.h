#pragma once
#include <functional>
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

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
Zeilen GetZeilen(const IBeleg& beleg, const std::function<bool(const ISumTabEntry&)>& auswahl = nullptr);
// What the two have in common goes from both, and what they differ by is left: nothing that another document than this
// one has charged.
void StreicheGemeinsame(Zeilen& dort, Zeilen& hier, const IBeleg& beleg);
Zeilen GetFehlende(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg);  // what only the first has agreed on
// Only its percentages. A document for many orders may have a fixed amount of each, and asks all others about each.
Zeilen GetFehlendeProzente(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg);

// What was typed over a graduated discount was agreed on: from now on it stays, however much a document bills.
void BehalteGetippteSaetze(Y_SumTab& summen);

// Whose totals does a document have? What is written anew after a refund has those of its order, by way of the first
// invoice. A credit note refunds what that has asked for.
const IBeleg* FindVereinbarenden(const IBeleg& beleg);
// An invoice may bill an order beside a contract, a main order may have a quote beside a bill of quantities, and a
// credit note may refund a plain invoice beside a final one.
bool SindVonEinerArt(const IBeleg& a, const IBeleg& b);
// The one whose totals the document has, and those of its kind that positions came from, but for those already known
std::vector<const IBeleg*> GetVorgaenger(const IBeleg& beleg, const IBeleg& vorgaenger, const Y_Kid_Set& bekannte);

// Do these totals, which came from the predecessor, hold for the goods of the other one, too? What stands behind VAT,
// as a retention, makes no gross sum less round.
bool HatGleicheZuAbschlaege(const Y_SumTab& summen, const IBeleg& anderer, const IBeleg& vorgaenger,
                            const IBeleg& beleg, bool nurVorMwst = false);
bool IsNurZumTeilBestellt(const IBeleg& quelle);  // a quote
}  // namespace Y_Vereinbartes

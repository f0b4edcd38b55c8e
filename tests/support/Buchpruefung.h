#pragma once
#include "platform/core/YExchangeItem.h"

class IBeleg;
class Y_VkVorgang;

// The auditor's visit: whatever is printed of a document and whatever goes to the books adds up to its own sums, to the
// cent. What does not fails the running test. Every story ends with it.
namespace Buchpruefung {
void Pruefe(IBeleg& beleg);  // of any kind: each is asked for what it gives
void Pruefe(const Y_VkVorgang& vorgang);
void PruefeAustausch(const Y_VkVorgang& vorgang);  // what it writes into an exchange item it can read again

// These throw with the creator's reasons.
Y_ExchangeItemClass Buchung(IBeleg& beleg);
Y_ExchangeItemClass Fibu(IBeleg& beleg);

struct Betraege {
  Y_Currency netto, brutto;
};
Betraege Zwischenkonto(const Y_ExchangeItemClass& fibu);  // where down payments wait for their final invoice
}  // namespace Buchpruefung

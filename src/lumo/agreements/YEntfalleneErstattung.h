#pragma once
#include <vector>

#include "lumo/fwd.h"

// What a credit note has given back, goods or fixed amounts, may be charged again since. Who deletes it hears that both
// invoices have it now.
void YCheckErstattungGeloescht(const IBeleg& gutschrift);
void YCheckErstattungZurueckgenommen(const IBeleg& rechnung);  // so does who gives its goods back to the invoice
// And who bills again what is in another invoice since, or what its order has agreed on otherwise.
void YCheckNeuGeschriebene(const IBeleg& beleg);
// Copies go back to no order. Who deletes their invoice, or one of its lines, hears that no other one has the goods.
// Not while the invoice is new: its credit note may be rejected, too.
void YCheckNeuGeschriebeneGeloescht(const IBeleg& rechnung);
void YCheckNeuGeschriebeneGeloescht(const IPositionEntry& position);

// The credit notes whose goods an invoice bills again
std::vector<IBeleg*> YGetNeuBerechneteGutschriften(const IBeleg& rechnung);

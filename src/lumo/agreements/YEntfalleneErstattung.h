#pragma once
#include <vector>

#include "lumo/fwd.h"

// What a credit note has given back, goods or fixed amounts, may be charged again since. Who deletes it hears that both
// invoices have it now.
void YCheckErstattungGeloescht(const IBeleg& gutschrift);
void YCheckErstattungZurueckgenommen(const IBeleg& rechnung);  // so does who gives its goods back to the invoice
// And who bills again what is in another invoice since, or what its order has agreed on otherwise.
void YCheckNeuGeschriebene(const IBeleg& beleg);
// Copies go back to no order. Who deletes their invoice hears that no other one has the goods.
void YCheckNeuGeschriebeneGeloescht(const IBeleg& rechnung);

// The credit notes whose goods an invoice bills again
std::vector<IBeleg*> YGetNeuBerechneteGutschriften(const IBeleg& rechnung);

#pragma once
#include <vector>

#include "lumo/fwd.h"

// What a credit note has given back, goods or fixed amounts, may be charged again since. Who deletes it hears that both
// invoices have it now.
void YCheckErstattungGeloescht(const IBeleg& gutschrift);
void YCheckErstattungZurueckgenommen(const IBeleg& rechnung);  // so does who gives its goods back to the invoice
void YCheckZweimalNeuBerechnet(const IBeleg& beleg);           // and who bills again what is in another invoice since
void YCheckNeuGeschriebene(const IBeleg& beleg);               // then also of what its order has agreed on since

std::vector<IBeleg*> YGetNeuBerechnete(const IBeleg& rechnung);  // the credit notes whose goods it bills again

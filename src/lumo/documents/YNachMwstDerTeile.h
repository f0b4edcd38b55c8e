#pragma once
#include "lumo/fwd.h"

// A final invoice is refunded with its partial ones: what stood behind their VAT alone comes back, too.
void YErgaenzeNachMwstDerTeile(Y_SumTab& summen, const IBeleg& rechnung);

#pragma once
#include "lumo/fwd.h"

// A final invoice is refunded, and then written anew, with its partial ones: what stood behind their VAT alone belongs
// to it, too.
void YErgaenzeNachMwstDerTeile(Y_SumTab& summen, const IBeleg& rechnung);

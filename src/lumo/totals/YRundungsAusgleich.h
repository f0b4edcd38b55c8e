#pragma once
#include "lumo/totals/YSummeOhne.h"

// For a document that has just taken something over, or given it back. Where several order, bill or refund together
// what others hold, each rounds its own VAT. If the gross sum of the whole was rounded, the one that completes it makes
// up for that: together they are the whole, to the cent.
bool YGleicheRundungAus(IBeleg& beleg, const std::optional<Y_SummeOhne>& ohne = {});

// For a copy that begins anew: it makes up for no others. Who had all of the whole by itself stays as round.
void YVergissRundungDerAnderen(IBeleg& kopie, const IBeleg& quelle);

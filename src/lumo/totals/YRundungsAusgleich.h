#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"

struct Y_Summe {
  Y_Currency netto, brutto;
  Y_Summe operator+(const Y_Summe& andere) const { return {netto + andere.netto, brutto + andere.brutto}; }
  Y_Summe operator-(const Y_Summe& andere) const { return {netto - andere.netto, brutto - andere.brutto}; }
};

// What a round document comes to without another one, of which some pieces are about to come or to go. Null: it has
// those of no further one, or is not round.
struct Y_SummeOhne {
  std::vector<const IBeleg*> Andere;  // of several, if it comes from a joint delivery
  Y_JeAnsicht<Y_Summe> Summe;
};
std::optional<Y_SummeOhne> YGetSummeOhne(const IBeleg& beleg, const IBeleg* quelle);

// For a document that has just taken something over, or given it back. Where several order, bill or refund together
// what others hold, each rounds its own VAT. If the gross sum of the whole was rounded, the one that completes it makes
// up for that: together they are the whole, to the cent. And who joins others adds his own sum, also to one that
// somebody has chosen, and takes it along when he goes.
bool YGleicheRundungAus(IBeleg& beleg, const std::optional<Y_SummeOhne>& ohne = {});

// For a copy that begins anew: it makes up for no others. Who had all of the whole by itself stays as round.
void YVergissRundungDerAnderen(IBeleg& kopie, const IBeleg& quelle);

#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"

// Who joins others in their round document adds his own sum, also to one that somebody has chosen, and takes it along
// when he goes.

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

// What it lacks, or has too much, when they have come or gone. Null: they have only a part there, or less was charged
// for their goods, as they got the discounts of the others.
std::optional<Y_JeAnsicht<Y_Currency>> YGetFehlendes(const IBeleg& beleg, const Y_SummeOhne& ohne, bool hatAlleWare);
// What it comes to without them stays, also while only some of their goods are here: what makes it round is taxed
// otherwise beside them.
bool YBehalteSummeOhne(IBeleg& beleg, const Y_SummeOhne& ohne);

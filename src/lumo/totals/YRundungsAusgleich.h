#pragma once
#include <map>
#include <memory>

#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"

// What a round document comes to, and how many pieces it has of each other one, before any of a further one come: with
// all of that it has both sums, also where somebody has chosen the first.
struct Y_RundeSumme {
  Y_JeAnsicht<Y_Currency> Betrag;
  std::map<Y_ID, int> Stuecke;
  Y_Kid_Set MitEigenerSumme;  // the others have no more there than their goods cost with its discounts
};
void YMerkeRundeSumme(const IBeleg& beleg, std::unique_ptr<Y_RundeSumme>& summe);  // null: it is not round

// For a document that has just taken something over. Where several order, bill or refund together what others hold,
// each rounds its own VAT. If the gross sum of the whole was rounded, the one that completes it makes up for that:
// together they are the whole, to the cent.
bool YGleicheRundungAus(IBeleg& beleg, const Y_RundeSumme* vorher = nullptr);

// For a copy that begins anew: it makes up for no others. Who had all of the whole by itself stays as round.
void YVergissRundungDerAnderen(IBeleg& kopie, const IBeleg& quelle);

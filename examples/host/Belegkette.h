#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"

// Down payments, partial and final invoices of one order. Each new link finds the one before it by itself, but deducts
// it only when it is continued here, right after its insertion: else the order is billed twice. False: the reasons have
// gone to the error handler.
namespace Belegkette {
bool SetzeFort(Y_AbschlagsZahlung& abschlag, Y_BelegListe& geaendert);  // one for pieces knows that by now: SetPosMode
bool SetzeFort(Y_KettenRechnung& rechnung, Y_BelegListe& geaendert);    // a partial or a final invoice

// What a down payment asks for: one more amount before VAT; or a share of what the order costs at each of its VAT
// rates, in place of what it has asked for.
bool Fordere(Y_AbschlagsZahlung& abschlag, const Y_ID& mwstKey, const Y_JeAnsicht<Y_Currency>& netto);
bool FordereProzent(Y_AbschlagsZahlung& abschlag, int prozent);
}  // namespace Belegkette

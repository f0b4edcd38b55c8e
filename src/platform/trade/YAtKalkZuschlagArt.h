/*
 * Names the kind of surcharge in a calculation: on MaterialGMK, production cost, prime cost or
 * sales price.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_KALKZUSCHLAGART(V) \
  V(MaterialGMK, IsMaterialGMK, L"KZ_MATERIALGMK", 1) \
  V(HerstellKosten, IsHerstellKosten, L"KZ_HERSTELLKOSTEN", 2) \
  V(SelbstKosten, IsSelbstKosten, L"KZ_SELBSTKOSTEN", 3) \
  V(VerkaufsPreis, IsVerkaufsPreis, L"KZ_VERKAUFSPREIS", 4)
Y_ENUM(Y_AtKalkZuschlagArt, Y_AT_KALKZUSCHLAGART)

/*
 * Lists the combinations of count, width, height and depth by which something is measured, and
 * lets callers ask for one dimension without comparing each combination.
 */
#pragma once
#include "platform/appfw/IEnum.h"

/* The Mit methods search these keys, so a new key must contain ANZ, BRE, HOE or TIE exactly for
   the dimensions it includes. */
#define Y_AT_VERMASSUNGSART(V) \
  V(Ohne, IsOhne, L"ARTMASSE_OHNE", 1) \
  V(Anzahl, IsAnzahl, L"ARTMASSE_ANZAHL", 2) \
  V(Breite, IsBreite, L"ARTMASSE_BREITE", 3) \
  V(BreHoe, IsBreHoe, L"ARTMASSE_BRE+HOE", 4) \
  V(BreHoeTie, IsBreHoeTie, L"ARTMASSE_BRE+HOE+TIE", 5) \
  V(AnzBre, IsAnzBre, L"ARTMASSE_ANZ+BRE", 6) \
  V(AnzBreHoe, IsAnzBreHoe, L"ARTMASSE_ANZ+BRE+HOE", 7) \
  V(AnzBreHoeTie, IsAnzBreHoeTie, L"ARTMASSE_ANZ+BRE+HOE+TIE", 8)
class Y_AtVermassungsArt final : public IEnum {
  Y_ENUM_BODY(Y_AtVermassungsArt, Y_AT_VERMASSUNGSART, true)
  bool MitAnzahl() const;
  bool MitBreite() const;
  bool MitHoehe() const;
  bool MitTiefe() const;
};

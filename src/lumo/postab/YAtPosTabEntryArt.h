#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/IEnum.h"

// What sort of line an entry is for print templates and searches: the value of the mark "POSITIONSTYP".
#define Y_AT_POSTABENTRYART(V) \
  V(Artikel,        IsArtikel,        L"POSITIONSTYP_ARTIKEL", 1) \
  V(Konstruktion,   IsKonstruktion,   L"POSITIONSTYP_KONSTRUKTION", 2) \
  V(FreiePos,       IsFreiePos,       L"POSITIONSTYP_FREIEPOSITION", 3) \
  V(Text,           IsText,           L"POSITIONSTYP_TEXT", 4) \
  V(Umbruch,        IsUmbruch,        L"POSITIONSTYP_UMBRUCH", 5) \
  V(ZwSum,          IsZwSum,          L"POSITIONSTYP_ZWISCHENSUMME", 6) \
  V(Zubehoer,       IsZubehoer,       L"POSITIONSTYP_ZUBEHOER", 7) \
  V(Anbau,          IsAnbau,          L"POSITIONSTYP_ANBAU", 8) \
  V(ZuschlagFaktor, IsZuschlagFaktor, L"POSITIONSTYP_ZUSCHLAGFAKTOR", 9)
Y_ENUM(Y_AtPosTabEntryArt, Y_AT_POSTABENTRYART)

#pragma once
#include "platform/appfw/IEnum.h"

// How an accessory shows its price: beside that of its owner, within it, hidden (of its amounts only those of purchase
// are left), or suppressed (none are).
#define Y_AT_ZUBEHOERPREISDARST(V) \
  V(EinzelPreis, IstEinzelpreis, L"PREISDARST_EINZELPREIS", 1) \
  V(Verrechnet, IstVerrechnet, L"PREISDARST_VERRECHNET", 2) \
  V(Verborgen, IstVerborgen, L"PREISDARST_VERBORGEN", 3) \
  V(Unterdrueckt, IstUnterdrueckt, L"PREISDARST_UNTERDRUECKT", 4)
Y_ENUM(Y_AtZubehoerPreisDarst, Y_AT_ZUBEHOERPREISDARST)

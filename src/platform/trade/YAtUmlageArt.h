#pragma once
#include "platform/appfw/IEnum.h"

// How statistics spread surcharges: not at all, or by revenue account, cost centre, goods group, commission group.
#define Y_AT_UMLAGEART(V) \
  V(UmlageOhne, IsUmlageOhne, L"UMLAGE_OHNE", 1) \
  V(UmlageEk, IsUmlageEk, L"UMLAGE_EK", 2) \
  V(UmlageFk, IsUmlageFk, L"UMLAGE_FK", 3) \
  V(UmlageWg, IsUmlageWg, L"UMLAGE_WG", 4) \
  V(UmlagePg, IsUmlagePg, L"UMLAGE_PG", 5)
Y_ENUM(Y_AtUmlageArt, Y_AT_UMLAGEART)

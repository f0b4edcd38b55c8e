/*
 * Tells a standard position from an alternative and from one on demand.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_POSTYP(V) \
  V(Standard, IsStandard, L"POSTYP_STANDARD", 1) \
  V(Alternativ, IsAlternativ, L"POSTYP_ALTERNATIV", 2) \
  V(Bedarf, IsBedarf, L"POSTYP_BEDARF", 3)
Y_ENUM(Y_AtPosTyp, Y_AT_POSTYP)

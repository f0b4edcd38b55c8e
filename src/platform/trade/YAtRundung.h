/*
 * Chooses the rounding: to decimal places or to multiples of 0.05, 0.10 or 1.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_RUNDUNG(V) \
  V(NkStellen, IsNkStellen, L"RUNDUNG_NKSTELLEN", 1) \
  V(FuenfHundertstel, IsFuenfHundertstel, L"RUNDUNG_0_05", 2) \
  V(Zehntel, IsZehntel, L"RUNDUNG_0_10", 3) \
  V(Ganze, IsGanze, L"RUNDUNG_1", 4)
Y_ENUM(Y_AtRundung, Y_AT_RUNDUNG)

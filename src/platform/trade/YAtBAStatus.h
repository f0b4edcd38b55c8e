/*
 * Tells how far the handover to BA has gone: not begun, partial or complete.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BASTATUS(V) \
  V(NichtAnBaUebergeben, IsNichtAnBaUebergeben, L"BASTATUS_NICHTUEBERGEBEN", 1) \
  V(TeilAnBaUebergeben, IsTeilAnBaUebergeben, L"BASTATUS_TEILUEBERGEBEN", 2) \
  V(AnBaUebergeben, IsAnBaUebergeben, L"BASTATUS_UEBERGEBEN", 3)
Y_ENUM(Y_AtBAStatus, Y_AT_BASTATUS)

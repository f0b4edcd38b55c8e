/*
 * Tells how far the handover to a contract has gone: not begun, partial or complete, each with its
 * own key.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_VERTRAGSTATUS(V) \
  V(NichtAnVertragUebergeben, IsNichtAnVertragUebergeben, L"VERTRAGSTATUS_NICHTUEBERGEBEN", 1) \
  V(TeilAnVertragUebergeben, IsTeilAnVertragUebergeben, L"VERTRAGSTATUS_TEILUEBERGEBEN", 2) \
  V(AnVertragUebergeben, IsAnVertragUebergeben, L"VERTRAGSTATUS_UEBERGEBEN", 3)
Y_ENUM(Y_AtVertragStatus, Y_AT_VERTRAGSTATUS)

/*
 * Tells how far something has been credited: not, partly or fully; the key of the partial state is
 * shorter than its name.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_GUTSCHRIFTSSTATUS(V) \
  V(NichtGutgeschrieben, IsNichtGutgeschrieben, L"GUTSCHRIFTSSTATUS_NICHTGUTGESCHRIEBEN", 1) \
  V(TeilweiseGutgeschrieben, IsTeilweiseGutgeschrieben, L"GUTSCHRIFTSSTATUS_TEILGUTGESCHRIEBEN", 2) \
  V(Gutgeschrieben, IsGutgeschrieben, L"GUTSCHRIFTSSTATUS_GUTGESCHRIEBEN", 3)
Y_ENUM(Y_AtGutschriftsStatus, Y_AT_GUTSCHRIFTSSTATUS)

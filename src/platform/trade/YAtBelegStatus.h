#pragma once
#include "platform/appfw/IEnum.h"

// The state that documents begin with. Any other is known to the host alone: such an answer has no value here.
#define Y_AT_BELEGSTATUS(V) \
  V(Angelegt, IsAngelegt, L"BELEGSTATUS_ANGELEGT", 1)
Y_ENUM(Y_AtBelegStatus, Y_AT_BELEGSTATUS)

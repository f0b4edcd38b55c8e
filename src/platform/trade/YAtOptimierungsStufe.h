#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/fwd.h"

#define Y_AT_OPTIMIERUNGSSTUFE(V) \
  V(A, IstA, L"OPTIMIERUNG_A", 1) \
  V(B, IstB, L"OPTIMIERUNG_B", 2)
Y_ENUM(Y_AtOptimierungsStufe, Y_AT_OPTIMIERUNGSSTUFE)

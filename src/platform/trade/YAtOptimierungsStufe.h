#pragma once
#include "platform/appfw/IEnum.h"

// The lengths of bar that pieces are cut from: the first that can be ordered, or all
#define Y_AT_OPTIMIERUNGSSTUFE(V) \
  V(A, IstA, L"OPTIMIERUNG_A", 1) \
  V(B, IstB, L"OPTIMIERUNG_B", 2)
Y_ENUM(Y_AtOptimierungsStufe, Y_AT_OPTIMIERUNGSSTUFE)

#pragma once
#include "platform/appfw/IEnum.h"

// The sum that a surcharge or discount line refers to.
#define Y_AT_ZUABSCHLAGSSUMMENBEZUG(V) \
  V(PosSummenBezug,        IsPosSummenBezug,        L"SUMMEPOSITION", 1) \
  V(BruttoSummenBezug,     IsBruttoSummenBezug,     L"SUMMEBRUTTO", 2) \
  V(VorgaengerSummenBezug, IsVorgaengerSummenBezug, L"SUMMEVORGAENGER", 3)
Y_ENUM(Y_AtZuAbschlagsSummenBezug, Y_AT_ZUABSCHLAGSSUMMENBEZUG)

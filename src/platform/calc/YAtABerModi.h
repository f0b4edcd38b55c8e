#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/calc/YBerModus.h"

// The calculation modes that reports and exported quantities list.
#define Y_AT_ABERMODI(V) \
  V(A1, IsA1, L"A1", 1) \
  V(A2, IsA2, L"A2", 2) \
  V(A3, IsA3, L"A3", 3) \
  V(A4, IsA4, L"A4", 4) \
  V(A5, IsA5, L"A5", 5) \
  V(A6, IsA6, L"A6", 6) \
  V(A7, IsA7, L"A7", 7) \
  V(A8, IsA8, L"A8", 8) \
  V(A9, IsA9, L"A9", 9)
Y_ENUM(Y_AtABerModi, Y_AT_ABERMODI)
Y_BerModiList YCreateABerModi();  // each of them, to be filled

/*
 * Defines the wind load classes, A1 to C5 and one for no performance determined. The database
 * number is one above the row: WL_Npd is row 0 with number 1, WL_C5 is row 15 with number 16.
 */
#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/fwd.h"

#define Y_AT_WINDLASTWERTE(V) \
  V(WL_Npd, IsWL_Npd, L"WINDLAST_NPD", 1) \
  V(WL_A1, IsWL_A1, L"WINDLAST_A1", 2) \
  V(WL_A2, IsWL_A2, L"WINDLAST_A2", 3) \
  V(WL_A3, IsWL_A3, L"WINDLAST_A3", 4) \
  V(WL_A4, IsWL_A4, L"WINDLAST_A4", 5) \
  V(WL_A5, IsWL_A5, L"WINDLAST_A5", 6) \
  V(WL_B1, IsWL_B1, L"WINDLAST_B1", 7) \
  V(WL_B2, IsWL_B2, L"WINDLAST_B2", 8) \
  V(WL_B3, IsWL_B3, L"WINDLAST_B3", 9) \
  V(WL_B4, IsWL_B4, L"WINDLAST_B4", 10) \
  V(WL_B5, IsWL_B5, L"WINDLAST_B5", 11) \
  V(WL_C1, IsWL_C1, L"WINDLAST_C1", 12) \
  V(WL_C2, IsWL_C2, L"WINDLAST_C2", 13) \
  V(WL_C3, IsWL_C3, L"WINDLAST_C3", 14) \
  V(WL_C4, IsWL_C4, L"WINDLAST_C4", 15) \
  V(WL_C5, IsWL_C5, L"WINDLAST_C5", 16)
Y_ENUM(Y_AtWindlastWerte, Y_AT_WINDLASTWERTE)

#pragma once
#include "platform/appfw/IEnum.h"

// The class of a window; Npd: no performance determined
#define Y_AT_LUFTDURCHLAESSIGKEITSWERTE(V) \
  V(LD_Npd, IsLD_Npd, L"LUFTDURCHLAESSIGKEIT_NPD", 1) \
  V(LD_1, IsLD_1, L"LUFTDURCHLAESSIGKEIT_1", 2) \
  V(LD_2, IsLD_2, L"LUFTDURCHLAESSIGKEIT_2", 3) \
  V(LD_3, IsLD_3, L"LUFTDURCHLAESSIGKEIT_3", 4) \
  V(LD_4, IsLD_4, L"LUFTDURCHLAESSIGKEIT_4", 5)
Y_ENUM(Y_AtLuftdurchlaessigkeitsWerte, Y_AT_LUFTDURCHLAESSIGKEITSWERTE)

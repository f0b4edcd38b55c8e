#pragma once
#include "platform/appfw/IEnum.h"

// What a price formula can name, of one piece: purchase price, costs of material and of production, unit price, and of
// the installation its purchase price and its unit price.
#define Y_AT_PREISPART(V) \
  V(EK, IsEK, L"EK", 1) \
  V(MK, IsMK, L"MK", 2) \
  V(FK, IsFK, L"FK", 3) \
  V(EP, IsEP, L"EP", 4) \
  V(MEK, IsMEK, L"MEK", 5) \
  V(MEP, IsMEP, L"MEP", 6)
Y_ENUM(Y_AtPreisPart, Y_AT_PREISPART)

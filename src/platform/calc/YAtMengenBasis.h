/*
 * Lists where a quantity can come from: a formula, partial quantities or manual entry.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_MENGENBASIS(V) \
  V(MengenFormel, IsMengenFormel, L"MENGENBASIS_FORMEL", 1) \
  V(TeilMengen, IsTeilMengen, L"MENGENBASIS_TEILMENGEN", 2) \
  V(Handeingabe, IsHandEingabe, L"MENGENBASIS_HANDEINGABE", 3)
Y_ENUM(Y_AtMengenBasis, Y_AT_MENGENBASIS)

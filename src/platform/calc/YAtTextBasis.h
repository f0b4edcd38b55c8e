/*
 * Tells whether a text comes from a form or manual entry.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_TEXTBASIS(V) \
  V(Formular, IstFormular, L"TEXTBASIS_FORMULAR", 1) \
  V(Handeingabe, IstHandeingabe, L"TEXTBASIS_HANDEINGABE", 2)
Y_ENUM(Y_AtTextBasis, Y_AT_TEXTBASIS)

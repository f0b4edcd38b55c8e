/*
 * Defines two kinds of period, Monat as 1 and Jahr as 2.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ZEITRAUM(V) \
  V(Monat, IsMonat, L"ZEITRAUM_MONAT", 1) \
  V(Jahr, IsJahr, L"ZEITRAUM_JAHR", 2)
Y_ENUM(Y_AtZeitraum, Y_AT_ZEITRAUM)

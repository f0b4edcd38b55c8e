/*
 * Defines the four kinds of mounting, each with a factory and a test, under the database numbers 1
 * to 4.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_MONTAGEART(V) \
  V(InFertigung,  IsInFertigung,  L"MONTAGEART_INFERTIGUNG",  1) \
  V(Eigenmontage, IsEigenmontage, L"MONTAGEART_EIGENMONTAGE", 2) \
  V(Fremdmontage, IsFremdmontage, L"MONTAGEART_FREMDMONTAGE", 3) \
  V(OhneMontage,  IsOhneMontage,  L"MONTAGEART_OHNEMONTAGE",  4)
Y_ENUM(Y_AtMontageArt, Y_AT_MONTAGEART)

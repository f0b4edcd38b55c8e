/*
 * Names the combinations of Qorv modules; FertKapaMawi is the only one.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_QORVMODULKOMBINATION(V) \
  V(FertKapaMawi, IsFertKapaMawi, L"QORVMODULE_FERTKAPAMAWI", 1)
Y_ENUM(Y_AtQorvModulKombination, Y_AT_QORVMODULKOMBINATION)

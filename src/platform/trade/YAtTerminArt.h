/*
 * Names the kinds of Termin; a date is the only one.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_TERMINART(V) \
  V(Datum, IsDatum, L"TERMINART_DATUM", 1)
Y_ENUM(Y_AtTerminArt, Y_AT_TERMINART)

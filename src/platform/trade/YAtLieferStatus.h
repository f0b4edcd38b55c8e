/*
 * Tells how far something has been delivered: not at all, in part or in full.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_LIEFERSTATUS(V) \
  V(NichtGeliefert, IsNichtGeliefert, L"LIEFERSTATUS_NICHTGELIEFERT", 1) \
  V(TeilGeliefert, IsTeilGeliefert, L"LIEFERSTATUS_TEILGELIEFERT", 2) \
  V(Geliefert, IsGeliefert, L"LIEFERSTATUS_GELIEFERT", 3)
Y_ENUM(Y_AtLieferStatus, Y_AT_LIEFERSTATUS)

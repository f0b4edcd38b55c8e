/*
 * Defines the four levels process, document, position and production, with the database numbers 1
 * to 4.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_QUENDIDENTITY(V) \
  V(Vorgang, IstVorgang, L"QUENDIDENTITY_VORGANG", 1) \
  V(Beleg, IstBeleg, L"QUENDIDENTITY_BELEG", 2) \
  V(Pos, IstPos, L"QUENDIDENTITY_POS", 3) \
  V(Fertigung, IstFertigung, L"QUENDIDENTITY_FERTIGUNG", 4)
Y_ENUM(Y_AtQuendIdentity, Y_AT_QUENDIDENTITY)

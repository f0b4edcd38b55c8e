#pragma once
#include "platform/appfw/IEnum.h"

// As Y_AtBelegStatus: what documents begin with.
#define Y_AT_BELEGMELDESTATUS(V) \
  V(MeldeOhne, IsMeldeOhne, L"MELDESTATUS_MELDEOHNE", 1)
Y_ENUM(Y_AtBelegMeldeStatus, Y_AT_BELEGMELDESTATUS)

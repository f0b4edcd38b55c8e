#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/fwd.h"

#define Y_AT_POSITIONSART(V) \
  V(ArtikelEntry, IsArtikelEntry, L"y_artikelentry", 1)
Y_ENUM(Y_AtPositionsArt, Y_AT_POSITIONSART)

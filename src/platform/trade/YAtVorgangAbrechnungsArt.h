#pragma once
#include "platform/appfw/IEnum.h"

// Who pays for the orders of a process: one partner, several, or the purchasers
#define Y_AT_VORGANGABRECHNUNGSART(V) \
  V(SingleGp, IstSingleGp, L"ABRECHNUNGSART_SINGLEGP", 1) \
  V(MultiGp, IstMultiGp, L"ABRECHNUNGSART_MULTIGP", 2) \
  V(Erwerber, IstErwerber, L"ABRECHNUNGSART_ERWERBER", 3)
Y_ENUM(Y_AtVorgangAbrechnungsArt, Y_AT_VORGANGABRECHNUNGSART)

/*
 * Lists the components of a position: price, dimensions, notes, accessories, technical data and
 * BAnweisungen. Each has its own value, so that one can be chosen without the others.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_POSITIONSKOMPONENTE(V) \
  V(Preis, IsPreis, L"POSITIONSKOMPONENTE_PREIS", 1) \
  V(Vermassung, IsVermassung, L"POSITIONSKOMPONENTE_VERMASSUNG", 2) \
  V(Notizen, IsNotizen, L"POSITIONSKOMPONENTE_NOTIZEN", 3) \
  V(Zubehoere, IsZubehoere, L"POSITIONSKOMPONENTE_ZUBEHOERE", 4) \
  V(TechnikDaten, IsTechnikDaten, L"POSITIONSKOMPONENTE_TECHNIKDATEN", 5) \
  V(BAnweisungen, IsBAnweisungen, L"POSITIONSKOMPONENTE_BANWEISUNGEN", 6)
Y_ENUM(Y_AtPositionsKomponente, Y_AT_POSITIONSKOMPONENTE)

/*
 * Chooses the customer discount: none, QuendKundenRabatt or by goods group; the numbers start at
 * 0, not at 1.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_KDRABBERECHNUNGSART(V) \
  V(OhneBerechnung, IsOhneBerechnung, L"KDRAB_OHNE", 0) \
  V(QuendKundenRabatt, IsQuendKundenRabatt, L"KDRAB_KUNDENRABATT", 1) \
  V(WarenGruppenRabatt, IsWarenGruppenRabatt, L"KDRAB_WARENGRUPPE", 2)
Y_ENUM(Y_AtKdRabBerechnungsArt, Y_AT_KDRABBERECHNUNGSART)

/*
 * Names the dates of a document: its own, that of its entry and that of its sales prices.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BELEGTERMINART(V) \
  V(BelegDatum, IstBelegDatum, L"BELEGTERMINART_BELEGDATUM", 1) \
  V(ErfassungsDatum, IstErfassungsDatum, L"BELEGTERMINART_ERFASSUNGSDATUM", 2) \
  V(VerkaufpreisDatum, IstVerkaufpreisDatum, L"BELEGTERMINART_VERKAUFPREISDATUM", 3)
Y_ENUM(Y_AtBelegTerminArt, Y_AT_BELEGTERMINART)

/*
 * Tells how far a document has been paid: not at all, in part or in full.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BELEGKONTOZAHLUNG(V) \
  V(OhneZahlung, IsOhneZahlung, L"KONTOZAHLUNG_OHNEZAHLUNG", 1) \
  V(Teilgezahlt, IsTeilgezahlt, L"KONTOZAHLUNG_TEILGEZAHLT", 2) \
  V(Ausgeglichen, IsAusgeglichen, L"KONTOZAHLUNG_AUSGEGLICHEN", 3)
Y_ENUM(Y_AtBelegKontoZahlung, Y_AT_BELEGKONTOZAHLUNG)

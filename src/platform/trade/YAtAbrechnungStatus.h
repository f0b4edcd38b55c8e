/*
 * Tells how far something has been invoiced: not, partly or fully; the key of Teilberechnet ends
 * in TEILABGERECHNET.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ABRECHNUNGSTATUS(V) \
  V(NichtBerechnet, IsNichtBerechnet, L"ABRECHNUNGSSTATUS_NICHTBERECHNET", 1) \
  V(Teilberechnet, IsTeilberechnet, L"ABRECHNUNGSSTATUS_TEILABGERECHNET", 2) \
  V(Abgerechnet, IsAbgerechnet, L"ABRECHNUNGSSTATUS_ABGERECHNET", 3)
Y_ENUM(Y_AtAbrechnungStatus, Y_AT_ABRECHNUNGSTATUS)

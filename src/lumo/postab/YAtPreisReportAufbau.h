/*
 * Builds the enumeration of report layouts from one table. A key cannot be derived from its name:
 * PositionZusammengefasst has POSITIONBELEG, and PositionInZeile has POSITIONINEINERZEILE.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// The layouts of the price reports.
#define Y_AT_PREISREPORTAUFBAU(V) \
  V(PositionZusammengefasst, IsPositionZusammengefasst, L"POSITIONBELEG", 1) \
  V(PositionDetailliert,     IsPositionDetailliert,     L"POSITIONDETAILLIERT", 2) \
  V(PositionStueckBezogen,   IsPositionStueckBezogen,   L"POSITIONSTUECKBEZOGEN", 3) \
  V(PositionGruppiert,       IsPositionGruppiert,       L"POSITIONGRUPPIERT", 4) \
  V(PositionInZeile,         IsPositionInZeile,         L"POSITIONINEINERZEILE", 5)
Y_ENUM(Y_AtPreisReportAufbau, Y_AT_PREISREPORTAUFBAU)

/*
 * Lists the states of a position: recorded, taken over, settled, discarded, invoiced or imported,
 * some of them also in part. The numbers are no scale of progress, since Verworfen (7) comes after
 * Abgewickelt (6), so a state should be tested by name and not by order.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_POSITIONSTATUS(V) \
  V(Erfasst, IsErfasst, L"POSITIONSTATUS_ERFASST", 1) \
  V(TeilUebernommen, IsTeilUebernommen, L"POSITIONSTATUS_TEILUEBERNOMMEN", 2) \
  V(Uebernommen, IsUebernommen, L"POSITIONSTATUS_UEBERNOMMEN", 3) \
  V(NichtUebernommen, IsNichtUebernommen, L"POSITIONSTATUS_NICHTUEBERNOMMEN", 4) \
  V(TeilAbgewickelt, IsTeilAbgewickelt, L"POSITIONSTATUS_TEILABGEWICKELT", 5) \
  V(Abgewickelt, IsAbgewickelt, L"POSITIONSTATUS_ABGEWICKELT", 6) \
  V(Verworfen, IsVerworfen, L"POSITIONSTATUS_VERWORFEN", 7) \
  V(RestVerworfen, IsRestVerworfen, L"POSITIONSTATUS_RESTVERWORFEN", 8) \
  V(NichtBerechnet, IsNichtBerechnet, L"POSITIONSTATUS_NICHTBERECHNET", 9) \
  V(Teilberechnet, IsTeilberechnet, L"POSITIONSTATUS_TEILBERECHNET", 10) \
  V(Abgerechnet, IsAbgerechnet, L"POSITIONSTATUS_ABGERECHNET", 11) \
  V(Importiert, IsImportiert, L"POSITIONSTATUS_IMPORTIERT", 12)
Y_ENUM(Y_AtPositionStatus, Y_AT_POSITIONSTATUS)

/*
 * Follows a production order through its preparation, from untouched over reserved, running,
 * partly running and waiting to partly and fully ready. Some keys are shortened, such as
 * TEILINAUFBEREI, so they cannot be derived from the names.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BETRIEBSSTATUS(V) \
  V(NichtAufbereitet, IstNichtAufbereitet, L"BETRIEBSAUFTRAG_NICHTAUFBEREITET", 1) \
  V(Reserviert, IstReserviert, L"BETRIEBSAUFTRAG_RESERVIERT", 2) \
  V(InAufbereitung, IstInAufbereitung, L"BETRIEBSAUFTRAG_INAUFBEREITUNG", 3) \
  V(TeilweiseInAufbereitung, IstTeilweiseInAufbereitung, L"BETRIEBSAUFTRAG_TEILINAUFBEREI", 4) \
  V(WartendInAufbereitung, IstWartendInAufbereitung, L"BETRIEBSAUFTRAG_WARTEND", 5) \
  V(TeilAufbereitet, IstTeilAufbereitet, L"BETRIEBSAUFTRAG_TEILBEREIT", 6) \
  V(Aufbereitet, IstAufbereitet, L"BETRIEBSAUFTRAG_BEREIT", 7)
Y_ENUM(Y_AtBetriebsStatus, Y_AT_BETRIEBSSTATUS)

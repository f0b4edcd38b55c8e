/*
 * Tells whether a document has been printed; the two test methods are named differently.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_BELEGDRUCKSTATUS(V) \
  V(NichtGedruckt, IstBelegNichtGedruckt, L"DRUCKSTATUS_NICHTGEDRUCKT", 1) \
  V(Gedruckt, IsGedruckt, L"DRUCKSTATUS_GEDRUCKT", 2)
Y_ENUM(Y_AtBelegDruckStatus, Y_AT_BELEGDRUCKSTATUS)

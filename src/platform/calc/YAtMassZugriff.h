#pragma once
#include "platform/appfw/IEnum.h"

// How a measure is brought onto the raster: not at all, only if it is on it, up, down, or to the nearest value
#define Y_AT_MASSZUGRIFF(V) \
  V(None, IstNone, L"MASSZUGRIFF_NONE", 1) \
  V(Exakt, IstExakt, L"MASSZUGRIFF_EXAKT", 2) \
  V(NextRaster, IstNextRaster, L"MASSZUGRIFF_NEXTRASTER", 3) \
  V(LastRaster, IstLastRaster, L"MASSZUGRIFF_LASTRASTER", 4) \
  V(SmartRaster, IstSmartRaster, L"MASSZUGRIFF_SMARTRASTER", 5)
Y_ENUM(Y_AtMassZugriff, Y_AT_MASSZUGRIFF)

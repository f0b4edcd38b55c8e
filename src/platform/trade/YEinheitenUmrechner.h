#pragma once
#include "platform/fwd.h"

struct Y_EinheitenUmrechner {
  static bool ConvertDoubleValue(double& wert, const IEinheit* von, const IEinheit* nach, Y_Error& error);
  static bool AreEinheitenCompatible(const IEinheit* a, const IEinheit* b, Y_Error& error);  // the same base key
};
struct Y_GUIUnitConverter {
  static int MMToTwips(double mm);                     // mm · 1440 / 25.4, rounded: 40 mm → 2268
};

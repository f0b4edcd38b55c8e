#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

// By id, else by short name: a company may keep a basic unit under an id of its own. Null: it has neither.
const IEinheit* YFindeEinheit(const Y_ID& kid, const Y_LStringW& kurzBez);
// One that a quantity cannot do without: throws Y_InfoException in place of null.
const IEinheit* YRequireEinheit(const Y_ID& kid, const Y_LStringW& kurzBez);
// The unit in the record of a quantity, by both. None at all is null, under the id keine.
void YEinheitFields(Y_Fields& f, const IEinheit*& einheit, const Y_ID& keine = {});

// Does not round: 1200 mm are exactly 1.2 m. False, with the number unchanged: the units do not match.
struct Y_EinheitenUmrechner {
  static bool ConvertDoubleValue(double& wert, const IEinheit* von, const IEinheit* nach, Y_Error& error);
  // The same unit, or the same base key. A unit without one converts into no other.
  static bool AreEinheitenCompatible(const IEinheit* a, const IEinheit* b, Y_Error& error);
};
struct Y_GUIUnitConverter {
  static int MMToTwips(double mm);     // mm · 1440 / 25.4, rounded: 40 mm → 2268
  static Y_Size GetSquare(double mm);  // in twips
};

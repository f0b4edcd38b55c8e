#pragma once
#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// The info cell of a grid row: names of icons and keys of status texts, with "|" between them.
class Y_PositionsInfoManager {
 public:
  static Y_LStringW CreatePosTabEntryInfoCell(const IPosTabEntry* entry, int errorLevel, bool hint, bool notizIsEmpty);
  static Y_LStringW GetKeyPartStataus(const Y_PositionsStatus* status);  // the icon for what became of the pieces
};

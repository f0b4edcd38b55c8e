#pragma once
#include "lumo/managers/YPosTabEntryManager.h"

// Editing steps of a top-level position.
class Y_PositionEntryManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_PositionEntryManager)
  explicit Y_PositionEntryManager(Y_PositionEntry* position) : m_position(position) {}

  // An accessory for each element of "stueckliste", behind those that are there. One that cannot be filled is left
  // out; the log says why. No hooks run: that happens when the position enters its table.
  bool CreateSubPositionsFromStueckliste(Y_ExchangeItem* data, Y_ErrorLog& log);

  static bool CheckPosNbrLength(const IPositionEntry* position, Y_Error& error);  // true: too long, see the error
  // Whether one of the positions that it sums stands behind it; that one is answered in found.
  static bool HasBezugsPositionAfter(const Y_SumPosTabEntry* entry, IPositionEntry*& found);
  static bool HasBezugsPositionAfter(const Y_SumZubehoerEntry* entry, IPositionEntry*& found);

 protected:
  Y_PositionEntry* const m_position;  // not owned, may be null
};

#pragma once
#include "lumo/managers/YPosTabEntryManager.h"

// Editing steps of an accessory.
class Y_SubPositionEntryManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_SubPositionEntryManager)
  explicit Y_SubPositionEntryManager(IZubehoerEntry* zubehoer) : m_zubehoer(zubehoer) {}

  // A follow-up accessory for each element of "stueckliste". One that cannot be filled is left out; the log says why.
  bool CreateFolgeZubehoerFromStueckliste(Y_ExchangeItem* data, Y_ErrorLog& log);

 private:
  IZubehoerEntry* const m_zubehoer;  // not owned, may be null
};

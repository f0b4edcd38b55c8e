#pragma once
#include "lumo/managers/YPosTabEntryTextManager.h"

// The long text of an extension: it knows the mark of type templates.
class Y_PosExtensionEntryTextManager : public Y_PosTabEntryTextManager {
  Y_CLASS(Y_PosExtensionEntryTextManager)
  using Y_PosTabEntryTextManager::Y_PosTabEntryTextManager;

 protected:
  int GetMarken() const override { return TypVorlageMarke; }
};

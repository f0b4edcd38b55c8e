#pragma once
#include "lumo/entries/YPosExtensionEntryManager.h"

// Editing steps of a surcharge factor.
class Y_ZuschlagFaktorEntryManager : public Y_PosExtensionEntryManager {
  Y_CLASS(Y_ZuschlagFaktorEntryManager)
  using Y_PosExtensionEntryManager::Y_PosExtensionEntryManager;
  Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() const;  // null: the extension is none
  bool ProcessAfterUpdate();  // the other extensions with its article number take its position kind
};

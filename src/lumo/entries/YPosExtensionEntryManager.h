#pragma once
#include "lumo/managers/YPosTabEntryManager.h"

// The base of the editing steps of an extension.
class Y_PosExtensionEntryManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_PosExtensionEntryManager)
  explicit Y_PosExtensionEntryManager(Y_PosExtensionEntry* extension) : m_extension(extension) {}

 protected:
  Y_PosExtensionEntry* const m_extension;  // not owned, may be null
};

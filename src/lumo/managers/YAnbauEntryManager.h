#pragma once
#include "lumo/entries/YPosExtensionEntryManager.h"

// Editing steps of an add-on.
class Y_AnbauEntryManager : public Y_PosExtensionEntryManager {
  Y_CLASS(Y_AnbauEntryManager)
  using Y_PosExtensionEntryManager::Y_PosExtensionEntryManager;
  // The construction errors in the data become those of the add-on, and go into the log.
  bool UebernehmeKonstruktionsDaten(const Y_ExchangeItem* data, Y_ErrorLog& log);
};

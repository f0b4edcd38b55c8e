#pragma once
#include "lumo/managers/YPositionEntryManager.h"

// Editing steps of an article position.
class Y_ArtikelEntryManager : public Y_PositionEntryManager {
  Y_CLASS(Y_ArtikelEntryManager)
  using Y_PositionEntryManager::Y_PositionEntryManager;
  // The construction errors in the data become those of the technical article, and go into the log.
  bool SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log);
};

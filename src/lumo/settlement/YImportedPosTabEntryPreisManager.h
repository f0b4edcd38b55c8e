#pragma once
#include "lumo/settlement/YPosTabEntryPreisManager.h"

// For imported entries. Their prices come from the other system, so their price basis is left alone.
class Y_ImportedPosTabEntryPreisManager final : public Y_PosTabEntryPreisManager {
  Y_CLASS(Y_ImportedPosTabEntryPreisManager)
  using Y_PosTabEntryPreisManager::Y_PosTabEntryPreisManager;
  bool CreateAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item);  // of the class that the item names

 private:
  bool KeepsPreisBasis() const override { return true; }
};

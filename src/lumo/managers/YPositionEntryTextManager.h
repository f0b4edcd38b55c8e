#pragma once
#include "lumo/managers/YPosTabEntryTextManager.h"

// The long text of a position: it knows the marks of articles and of type templates.
class Y_PositionEntryTextManager : public Y_PosTabEntryTextManager {
  Y_CLASS(Y_PositionEntryTextManager)
  using Y_PosTabEntryTextManager::Y_PosTabEntryTextManager;
  bool StoreVkArtikelData(Y_ExchangeItem* target, Y_ExchangeItem* source) override;  // builds no price-table text

 protected:
  int GetMarken() const override { return ArtikelMarken | TypVorlageMarke; }
};

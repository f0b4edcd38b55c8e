#pragma once
#include "lumo/managers/YPosTabEntryTextManager.h"

// The long text of an accessory: it knows the marks of articles.
class Y_SubPositionEntryTextManager : public Y_PosTabEntryTextManager {
  Y_CLASS(Y_SubPositionEntryTextManager)
  using Y_PosTabEntryTextManager::Y_PosTabEntryTextManager;

 protected:
  int GetMarken() const override { return ArtikelMarken; }
};

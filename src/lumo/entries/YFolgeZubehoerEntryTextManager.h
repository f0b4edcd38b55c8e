#pragma once
#include "lumo/managers/YPosTabEntryTextManager.h"

// The long text of a line of a parts list: it knows the marks of articles.
class Y_FolgeZubehoerEntryTextManager : public Y_PosTabEntryTextManager {
  Y_CLASS(Y_FolgeZubehoerEntryTextManager)
  using Y_PosTabEntryTextManager::Y_PosTabEntryTextManager;
  bool CopyTextBasisDaten(Y_ExchangeItem* target, Y_ExchangeItem* source) { return StoreVkArtikelData(target, source); }
  bool GetVkLangText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten) {
    return GetHandeingabeText(text, daten);
  }

 protected:
  int GetMarken() const override { return ArtikelMarken; }
};

#pragma once
#include "lumo/measurement/YAufmassDatenBasis.h"
#include "platform/calc/YAufmassSettings.h"

// Base of the two writers of measurement data: texts and pictures as the settings want them.
class Y_AufmassDatenErstellerBasis : public Y_AufmassDatenBasis {
  Y_CLASSNAME(Y_AufmassDatenErstellerBasis)
  Y_AufmassDatenErstellerBasis(IWorkSpace* workSpace, Y_ExchangeItemClass* root, IWorkerThread* thread)
      : Y_AufmassDatenBasis(thread), m_workSpace(workSpace), m_root(root) {}
  static Y_FileName GetBilderVerzeichnis(const Y_AufmassExportSettings& settings);

 protected:
  bool AddMultiLanguageText(const Y_MultiLanguageRTFText& text, Item& parent);
  bool AddSingleLanguageText(const Y_SingleLanguageRTFText& text, Item& parent);
  bool AddItemImage(const Y_PictureHolder& bild, Item& parent);  // the item is there even without a picture

  IWorkSpace* const m_workSpace;
  Item* const m_root;  // the caller's; may be null
  Y_AufmassExportSettings m_settings;

 private:
  bool AddText(const IRTFStream& text, Item& parent);
};

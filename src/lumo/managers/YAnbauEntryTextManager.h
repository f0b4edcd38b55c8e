#pragma once
#include "lumo/managers/YPosExtensionEntryTextManager.h"

// The long text of an add-on: the form of its technique module, filled by that module.
class Y_AnbauEntryTextManager : public Y_PosExtensionEntryTextManager {
  Y_CLASS(Y_AnbauEntryTextManager)
  using Y_PosExtensionEntryTextManager::Y_PosExtensionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  Y_LStringW GetHandeingabeKey() const override { return L"langbezeichnung"; }
  std::optional<Technik> GetTechnik() const override;
  bool CompleteAnfrage(Y_ExchangeItemClass& anfrage) override;
};

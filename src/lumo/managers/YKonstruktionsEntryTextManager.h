#pragma once
#include "lumo/managers/YPositionEntryTextManager.h"

// The long text of a construction: the form of its technique module, filled by that module.
class Y_KonstruktionsEntryTextManager : public Y_PositionEntryTextManager {
  Y_CLASS(Y_KonstruktionsEntryTextManager)
  using Y_PositionEntryTextManager::Y_PositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  Y_LStringW GetHandeingabeKey() const override { return L"langbezeichnung"; }
  std::optional<Technik> GetTechnik() const override;
  bool CompleteAnfrage(Y_ExchangeItemClass& anfrage) override;
};

#pragma once
#include "lumo/managers/YPositionEntryTextManager.h"

// The long text of an article position; that of a technical article comes from its module.
class Y_ArtikelEntryTextManager : public Y_PositionEntryTextManager {
  Y_CLASS(Y_ArtikelEntryTextManager)
  using Y_PositionEntryTextManager::Y_PositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  std::optional<Technik> GetTechnik() const override;
  bool CompleteAnfrage(Y_ExchangeItemClass& anfrage) override;
};

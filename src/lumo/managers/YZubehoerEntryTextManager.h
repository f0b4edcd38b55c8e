#pragma once
#include "lumo/managers/YSubPositionEntryTextManager.h"

// The long text of plain, free and technical accessories.
class Y_ZubehoerEntryTextManager : public Y_SubPositionEntryTextManager {
  Y_CLASS(Y_ZubehoerEntryTextManager)
  using Y_SubPositionEntryTextManager::Y_SubPositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
  std::optional<Technik> GetTechnik() const override;
};

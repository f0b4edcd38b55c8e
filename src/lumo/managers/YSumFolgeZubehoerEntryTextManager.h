#pragma once
#include "lumo/managers/YSubPositionEntryTextManager.h"

// The long text of a summed line of a parts list: the form of sum-accessory positions.
class Y_SumFolgeZubehoerEntryTextManager : public Y_SubPositionEntryTextManager {
  Y_CLASS(Y_SumFolgeZubehoerEntryTextManager)
  using Y_SubPositionEntryTextManager::Y_SubPositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
};

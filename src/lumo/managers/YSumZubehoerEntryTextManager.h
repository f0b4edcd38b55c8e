#pragma once
#include "lumo/managers/YPositionEntryTextManager.h"

// The long text of a sum-accessory position.
class Y_SumZubehoerEntryTextManager : public Y_PositionEntryTextManager {
  Y_CLASS(Y_SumZubehoerEntryTextManager)
  using Y_PositionEntryTextManager::Y_PositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
};

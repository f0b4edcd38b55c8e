#pragma once
#include "lumo/managers/YPositionEntryTextManager.h"

// The long text of a summed position: the form of articles.
class Y_SumPosTabEntryTextManager : public Y_PositionEntryTextManager {
  Y_CLASS(Y_SumPosTabEntryTextManager)
  using Y_PositionEntryTextManager::Y_PositionEntryTextManager;

 protected:
  Y_LStringW GetFormularKey() const override;
};

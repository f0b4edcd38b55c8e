#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Takes back into a bill of quantities what it has handed to a quote or the main order. Nothing else goes into it.
class Y_PositionsUebernahmeInLvManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInLvManager, Y_PositionsUebernahmeManager, JedeRueckgabe)
};

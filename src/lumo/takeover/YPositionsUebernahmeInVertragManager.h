#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills a contract. Nothing comes back to it.
class Y_PositionsUebernahmeInVertragManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInVertragManager, Y_PositionsUebernahmeManager, JedeRueckgabe)
};

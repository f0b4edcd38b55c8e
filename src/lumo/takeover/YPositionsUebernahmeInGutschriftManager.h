#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills a credit note from an invoice or a final invoice. Nothing comes back to it.
class Y_PositionsUebernahmeInGutschriftManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInGutschriftManager, Y_PositionsUebernahmeManager, 0)
};

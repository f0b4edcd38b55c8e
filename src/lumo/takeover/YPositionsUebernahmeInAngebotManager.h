#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills a quote from what a partner has sent, or from a bill of quantities, and takes back from its orders.
class Y_PositionsUebernahmeInAngebotManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInAngebotManager, Y_PositionsUebernahmeManager, MitTerminen)
};

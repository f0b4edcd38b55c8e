#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills an order from a quote, the main order or what a partner has sent, and takes back from all that follows it.
class Y_PositionsUebernahmeInAuftragManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInAuftragManager, Y_PositionsUebernahmeManager,
                       MitZielPosition | MitTerminen | OhneAlternative | OhneAlternativAnbau | OhneAlternativZubehoer |
                           OhneBedarfsZubehoer)
};

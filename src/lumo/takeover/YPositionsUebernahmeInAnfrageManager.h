#pragma once
#include "lumo/takeover/YTransferUebernahmeManager.h"

// Fills an inquiry to a supplier from a quote.
class Y_PositionsUebernahmeInAnfrageManager final : public Y_TransferUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInAnfrageManager, Y_TransferUebernahmeManager,
                       OhneSummenPosition | OhneAlternative | OhneAlternativAnbau | OhneAlternativZubehoer)
};

#pragma once
#include "lumo/takeover/YTransferUebernahmeManager.h"

// Fills an exchange document from a quote, an order or a production order.
class Y_PositionsUebernahmeInAustauschBelegManager final : public Y_TransferUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInAustauschBelegManager, Y_TransferUebernahmeManager,
                       OhneSummenPosition | OhneAlternative | OhneAlternativZubehoer)
};

#pragma once
#include "lumo/takeover/YAbrechnenderUebernahmeManager.h"

// Fills a partial invoice, and takes back from the next one or from the final invoice.
class Y_PositionsUebernahmeInTeilRechnungManager final : public Y_AbrechnenderUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInTeilRechnungManager, Y_AbrechnenderUebernahmeManager,
                       TextNeu | OhneBedarfsZubehoer)
};

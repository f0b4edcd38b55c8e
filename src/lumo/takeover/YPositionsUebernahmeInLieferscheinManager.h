#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills a delivery note, and takes back what was billed from the note itself.
class Y_PositionsUebernahmeInLieferscheinManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInLieferscheinManager, Y_PositionsUebernahmeManager,
                       MitZielPosition | TextNeu | JedeRueckgabe)
};

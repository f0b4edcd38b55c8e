#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills a production order. Only what that has on top of its order comes back.
class Y_PositionsUebernahmeInBetriebsAuftragManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInBetriebsAuftragManager, Y_PositionsUebernahmeManager,
                       MitZielPosition | MitTerminen | TextNeu | OhneSummenPosition)
  Position CreatePositionsKopieForUebernahme(const Schritt& schritt, const IPositionEntry& vorlage) const override;
};

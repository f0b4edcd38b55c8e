#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// Fills the main order from a quote or a bill of quantities, and takes back from its orders and invoices.
class Y_PositionsUebernahmeInHauptAuftragManager final : public Y_PositionsUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInHauptAuftragManager, Y_PositionsUebernahmeManager,
                       MitZielPosition | MitTerminen | OhneAlternative | OhneAlternativAnbau | OhneAlternativZubehoer |
                           OhneBedarfsZubehoer)
  static bool SyncheHauptAuftragMitAuftrag(const Schritt& schritt);

 public:
  // For an order that was copied, not taken over: the main order gives up as many pieces as its positions claim.
  static bool CheckSynchbareStk(const Y_Auftrag* auftrag, const Y_HauptAuftrag* hauptAuftrag);  // it has that many
  bool SyncheMitBeleg(IBeleg* auftrag, IBeleg* hauptAuftrag, const Y_PosUebDataListe& positionen);
  bool SyncheMitBeleg(IBeleg* auftrag, IBeleg* hauptAuftrag, const Y_PosUebData& position) {
    return SyncheMitBeleg(auftrag, hauptAuftrag, Nur(position));
  }
};

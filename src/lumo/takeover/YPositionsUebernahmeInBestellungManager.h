#pragma once
#include "lumo/takeover/YTransferUebernahmeManager.h"

// An order offers all its pieces for buying, and names all to production, also when the customer wants them no more.
// Who buys or makes that many of them hears it.
void YTellVerworfeneBestellt(const IPositionEntry& position, int anzahl);

// Fills a purchase order from an order: with the positions of its supplier, and with his attachments on those of
// others.
class Y_PositionsUebernahmeInBestellungManager final : public Y_TransferUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInBestellungManager, Y_TransferUebernahmeManager, OhneSummenPosition)
  bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) override;
  // An order does not know what was bought for it. Who orders once more, or from another supplier, would get it twice.
  void TellMehrfachBestellte(const IBeleg& auftrag, IBeleg& bestellung, const Y_PosUebDataListe& auftraege) const;
  bool OrderAnbauten(const Schritt& schritt, const IPositionEntry& position, const X_Id& lieferant);
};

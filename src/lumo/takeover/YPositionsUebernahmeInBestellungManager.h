#pragma once
#include "lumo/takeover/YTransferUebernahmeManager.h"

// An order offers all its pieces for buying, and names all to production, also when the customer wants them no more.
// Who buys or makes that many of them hears it.
void YTellVerworfeneBestellt(const IPositionEntry& position, int anzahl);
// Whoever fills a purchase order hears what others have bought already. So does he when he finds theirs only later.
void YCheckMehrfachBestellt(IBeleg& bestellung);

// Fills a purchase order from an order: with the positions of its supplier, and with his attachments on those of
// others.
class Y_PositionsUebernahmeInBestellungManager final : public Y_TransferUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInBestellungManager, Y_TransferUebernahmeManager, OhneSummenPosition)
  bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) override;
  bool OrderAnbauten(const Schritt& schritt, const IPositionEntry& position, const X_Id& lieferant);
};

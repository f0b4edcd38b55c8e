#pragma once
#include "lumo/evaluation/YAuswertDatenErstellerBasis.h"
#include "lumo/evaluation/YPosTabBaumErsteller.h"

// The "positionsliste" of the evaluation data. Every amount is that of the entry's own article for one unit of its
// quantity: nothing is rolled up.
class Y_PosTabAuswertDatenErsteller : public Y_AuswertDatenErstellerBasis, public Y_PosTabBaumErsteller {
  Y_CLASS(Y_PosTabAuswertDatenErsteller)
  Y_PosTabAuswertDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(Y_PosTab* posTab, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat& = {});
  bool VisitPosTab(Y_PosTab* posTab) override { return WriteMitMwst(posTab, GetZiel(), GetWorkerThread()); }

 protected:
  bool PosTabEntryToExchangeItem(IPosTabEntry& entry, Item& item);
  bool PositionToExchangeItem(IPositionEntry& position, Kinds kind, Item& item);
  bool UnterEntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item);

 private:
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;
  bool MengeToExchangeItem(IPosTabEntry& entry, Item& item);
};

#pragma once
#include "lumo/crm/YCrmDatenErstellerBasis.h"
#include "lumo/evaluation/YPosTabBaumErsteller.h"

// The "positionsliste" of the CRM data. An entry has three prices for one unit of its article, and the same three
// ("pos_...") for one piece with all that is settled into it; these are zero where it has no line of its own.
class Y_PosTabCrmDatenErsteller : public Y_CrmDatenErstellerBasis, public Y_PosTabBaumErsteller {
  Y_CLASS(Y_PosTabCrmDatenErsteller)
  explicit Y_PosTabCrmDatenErsteller(IWorkerThread* thread);  // into "belegpositionen"
  Y_PosTabCrmDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(Y_PosTab* posTab, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat& = {});
  bool VisitPosTab(Y_PosTab* posTab) override { return WriteMitMwst(posTab, GetZiel(), GetWorkerThread()); }

 protected:
  bool BaseDataToExchangeItem(const IPosTabEntry& entry, const IRTFStream& text, Item& item);
  bool PreisDataToExchangeItem(IPosTabEntry& entry, Item& item);
  Y_LStringW GetPosNummer(const IPosTabEntry& entry) const;  // below a position: its number, and the entry's place

 private:
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;
};

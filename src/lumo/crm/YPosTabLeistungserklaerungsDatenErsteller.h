#pragma once
#include "lumo/crm/YLeistungserklaerungsDatenErstellerBasis.h"
#include "lumo/evaluation/YPosTabBaumErsteller.h"

// The "posliste" of the declarations of performance: every construction but those on demand, with the classes that are
// required of it and with what the technique module says that it reaches.
class Y_PosTabLeistungserklaerungsDatenErsteller : public Y_LeistungserklaerungsDatenErstellerBasis,
                                                   public Y_PosTabBaumErsteller {
  Y_CLASS(Y_PosTabLeistungserklaerungsDatenErsteller)
  Y_PosTabLeistungserklaerungsDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(Y_PosTab* posTab, const Y_LeistungserklaerungsSettings& settings);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const override;
  Y_LStringW GetItemName(const IPosTabEntry&, Kinds) const override { return L"position"; }
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;

  bool InitTimestamp();
  Y_LStringW GetPosDopNr(const IPositionEntry& position) const;  // the number of its declaration
  bool MasseToExchangeItem(IPositionEntry& position, Item& item);
  static void CeWerteToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item);
  bool TechnikDatenToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item);

  Y_LStringW m_timestamp;  // of the run
};

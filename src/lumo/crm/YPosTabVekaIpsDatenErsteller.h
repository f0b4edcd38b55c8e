#pragma once
#include "lumo/crm/YVekaIpsDatenErstellerBasis.h"
#include "lumo/evaluation/YPosTabBaumErsteller.h"

// The "datenpositionen" of the IPS order data, which have neither free positions nor variants: prices in the company's
// currency, texts in the partner's language.
class Y_PosTabVekaIpsDatenErsteller : public Y_VekaIpsDatenErstellerBasis, public Y_PosTabBaumErsteller {
  Y_CLASS(Y_PosTabVekaIpsDatenErsteller)
  Y_PosTabVekaIpsDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(Y_PosTab* posTab, const Y_VekaIpsExportSettings& settings);
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  Y_LStringW GetItemName(const IPosTabEntry& entry, Kinds kind) const override;
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;
  bool EntryDataToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool PositionDataToExchangeItem(const IPositionEntry& position, Item& item);
  bool KonstruktionsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item);
  bool TechnikIpsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item);

  Liste* const m_positionen;  // null without a tree
};

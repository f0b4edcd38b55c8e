#pragma once
#include "lumo/printdata/YBestellDruckDatenErstellerBasis.h"
#include "lumo/printdata/YPosTabDruckVisitor.h"
#include "lumo/takeover/YPartnerPreise.h"

// The positions of a print for a supplier: the goods that are really ordered, each with its pieces for the whole order.
class Y_PosTabBestellDruckDatenErsteller : public Y_BestellDruckDatenErstellerBasis, public Y_PosTabDruckVisitor {
  Y_CLASS(Y_PosTabBestellDruckDatenErsteller)
  Y_PosTabBestellDruckDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, const IPosTextSchema* schema,
                                     IWorkerThread* thread)
      : Y_BestellDruckDatenErstellerBasis(workSpace, ziel, L"belegpositionen", schema, thread) {}
  Y_PosTabBestellDruckDatenErsteller(IWorkSpace* workSpace, const IPosTextSchema* schema, IWorkerThread* thread)
      : Y_PosTabBestellDruckDatenErsteller(workSpace, nullptr, schema, thread) {}

  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Y_ExchangeItemClass& item) override;
  bool EntryDataToExchangeItem(const IPosTabEntry& entry, Y_ExchangeItemClass& item);
  std::unique_ptr<Y_ExchangeItem> GetBestellSkizze(const Y_KonstruktionsEntry& konstruktion);  // null: failed

  Y_PartnerPreise m_preise;
};

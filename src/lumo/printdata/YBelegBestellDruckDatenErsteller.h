#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/printdata/YBestellDruckDatenErstellerBasis.h"

// The print data with which the goods of a quote, an order or a production order are ordered from a supplier,
// "bestelldruckdaten". Other documents have none.
//   Y_BelegBestellDruckDatenErsteller druck(workSpace, schema, thread);
//   if (beleg->Visit(druck)) Print(druck.GetExchangeData());
class Y_BelegBestellDruckDatenErsteller : public Y_BestellDruckDatenErstellerBasis, public IBelegVisitor {
  Y_CLASS(Y_BelegBestellDruckDatenErsteller)
  Y_BelegBestellDruckDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass& ziel, const IPosTextSchema* schema,
                                    IWorkerThread* thread)
      : Y_BestellDruckDatenErstellerBasis(workSpace, &ziel, {}, schema, thread) {}
  Y_BelegBestellDruckDatenErsteller(IWorkSpace* workSpace, const IPosTextSchema* schema, IWorkerThread* thread)
      : Y_BestellDruckDatenErstellerBasis(workSpace, nullptr, L"bestelldruckdaten", schema, thread) {}

  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;
  bool VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) override;

 protected:
  bool BaseBelegDataToExchangeItem(const IBeleg& beleg, Y_ExchangeItemClass& item);
  static bool VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Y_ExchangeItemClass& item);

 private:
  bool Print(const IBeleg* beleg);
};

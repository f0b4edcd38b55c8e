#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/printdata/YDruckDatenErstellerBasis.h"

// What a printed list of documents shows of one: its conditions, its process, its addresses and what is to be paid
// when. The addresses at the top are those of the process; the document's own stand in "beleganschrift".
class Y_BelegListenDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegListenDruckDatenErsteller)
  Y_BelegListenDruckDatenErsteller(Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread) {}
  explicit Y_BelegListenDruckDatenErsteller(IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(L"druckdaten", thread) {}

  bool DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht);

 protected:
  bool VisitBeleg(IBeleg& beleg) override;
  bool BaseBelegDataToExchangeItem(const IBeleg& beleg, Y_ExchangeItemClass& item);
  bool ZahlungsDataToExchangeItem(const Y_Zahlung& zahlung, Y_ExchangeItemClass& item) const;
};

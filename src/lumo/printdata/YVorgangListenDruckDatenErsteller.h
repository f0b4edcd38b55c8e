#pragma once
#include "lumo/printdata/YDruckDatenErstellerBasis.h"
#include "lumo/process/IVorgangVisitor.h"

// What a printed list of processes shows of one: title, addresses, contacts and note, and nothing of its documents.
class Y_VorgangListenDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public IVorgangVisitor {
  Y_CLASS(Y_VorgangListenDruckDatenErsteller)
  Y_VorgangListenDruckDatenErsteller(Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread) {}
  explicit Y_VorgangListenDruckDatenErsteller(IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(L"druckdaten", thread) {}

  bool DoWork(Y_VkVorgang* vorgang, const Y_LumoAnsicht& ansicht);
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override { return VorgangDataToExchangeItem(vorgang, *GetZiel()); }
  static bool VorgangDataToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItemClass& item);
};

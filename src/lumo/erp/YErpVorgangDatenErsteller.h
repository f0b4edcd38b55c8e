#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/erp/YErpLumoDatenErsteller.h"

// A workbook of a process and its documents.
class Y_ErpVorgangDatenErsteller : public Y_ErpLumoDatenErsteller, public IBelegVisitor {
  Y_CLASSNAME(Y_ErpVorgangDatenErsteller)
  explicit Y_ErpVorgangDatenErsteller(IWorkerThread* thread, Y_ExchangeItemClass* root = nullptr)
      : Y_ErpLumoDatenErsteller(thread, root, L"LUMO_PROCESS_BELEG") {}

 protected:
  const Y_Waehrung* GetWaehrung() const;  // these two are null without process
  const IRunder* GetRunder() const;
  static bool WriteFormatInfoToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item);

  Y_VkVorgang* m_vorgang = nullptr;
};

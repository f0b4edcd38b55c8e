#pragma once
#include "lumo/erp/YErpBelegDatenErsteller.h"
#include "platform/trade/YPictureSettings.h"

// The overview of a quote, an order or a main order for Norlat's ERP system: its head, its free fields, and a row for
// each entry. The sketch of each construction goes as a new file into "Images" below the export folder.
class Y_ErpBelegUebersichtNorlatDatenErsteller : public Y_ErpBelegDatenErsteller {
  Y_CLASS(Y_ErpBelegUebersichtNorlatDatenErsteller)
  Y_ErpBelegUebersichtNorlatDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread, Y_ExchangeItemClass* root)
      : Y_ErpBelegDatenErsteller(thread, root), m_workSpace(workSpace) {}
  bool DoWork(IBeleg* beleg);

 protected:
  bool Init(IBeleg* beleg);  // false: of another kind
  bool WriteTitleToExchangeItem() { return WriteTitel(L"ERP_TITLE_UEBERSICHT_NORLAT"); }
  bool WriteTableDefsToExchangeItem();
  bool WriteBelegDataToExchangeItem(const IBeleg* beleg);
  bool WriteFreieFelderToExchangeItem(const IBeleg* beleg);
  bool WritePosTextToExchangeItem(const IPosTabEntry& entry, Item& zeile);
  bool WritePictureToExchangeItem(const IPosTabEntry& entry, Item& zeile);

 private:
  bool WriteEntry(IPosTabEntry& entry, Kinds kind) override;

  IWorkSpace* const m_workSpace;
  Y_PictureSettings m_bilder;
};

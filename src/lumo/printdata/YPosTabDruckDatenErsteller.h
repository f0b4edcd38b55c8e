#pragma once
#include "lumo/printdata/YDruckDatenErstellerBasis.h"
#include "lumo/printdata/YPosTabDruckVisitor.h"
#include "platform/trade/YAtPictureExportFormat.h"

// The print data of a position table. Left out are imported entries, and accessories and parts that a sum position
// shows in their place; what is internal or has no price of its own to show is printed, and says so.
class Y_PosTabDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public Y_PosTabDruckVisitor {
  Y_CLASS(Y_PosTabDruckDatenErsteller)
  Y_PosTabDruckDatenErsteller(Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread) {}
  explicit Y_PosTabDruckDatenErsteller(IWorkerThread* thread) : Y_DruckDatenErstellerBasis(L"postabdruck", thread) {}

  void SetOhnePreise(bool ohnePreise) { m_ohnePreise = ohnePreise; }  // their keys stay, with null values
  bool DoWork(Y_PosTab* posTab, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& textFormat,
              const Y_AtPictureExportFormat& = {});
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  using Item = Y_ExchangeItemClass;
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;

  bool BasePosTabEntryDataToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool PosArtDataToExchangeItem(const IPosTabEntry& entry, Item& item) const;
  bool ZwSumEntryDataToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool PositionEntryDataToExchangeItem(IPositionEntry& position, Item& item);
  bool SubEntryDataToExchangeItem(IPosTabEntry& entry, Item& item);  // of all levels below a position
  bool KonstruktionsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion, Item& item);
  bool CETextZuordnungenToExchangeItem(const Y_KonstruktionsEntry& konstruktion);
  bool PreisDataToExchangeItem(IPosTabEntry& entry, Item& item);
  void DruckPreiseToExchangeItem(const Y_DruckPreisMarkenErmittler& marken, bool position, Item& item) const;

  bool m_ohnePreise = false;
  const Y_MwstSettings* m_mwstSettings = nullptr;
  Y_ExchangeStringKeySequence* m_ceTexte = nullptr;  // of the whole table, each once
};

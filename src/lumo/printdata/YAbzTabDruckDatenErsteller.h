#pragma once
#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/printdata/YDruckDatenErstellerBasis.h"

// The print data of the deductions table, which a down payment prints in place of positions. The keys of a position end
// in "_bv" for what this down payment bills, "_bis" for the one before, "_add" for the increase, "_lv" for the order.
class Y_AbzTabDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public IAbzTabEntryVisitor {
  Y_CLASS(Y_AbzTabDruckDatenErsteller)
  Y_AbzTabDruckDatenErsteller(Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread) {}
  explicit Y_AbzTabDruckDatenErsteller(IWorkerThread* thread) : Y_DruckDatenErstellerBasis(L"abztabdruck", thread) {}

  bool DoWork(Y_AbzTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& textFormat);
  bool VisitAbzTab(Y_AbzTab* table) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* zeile) override;
  bool VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) override;
  bool VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) override;
  bool VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) override;
  bool VisitAftSummeEntry(Y_AftSummeEntry* zeile) override;
  bool VisitAftOffeneSummeEntry(Y_AftOffeneSummeEntry* zeile) override;
  bool VisitAftRestSummeEntry(Y_AftRestSummeEntry* zeile) override;
  bool VisitAbzZuZahlendeSummeEntry(Y_AbzZuZahlendeSummeEntry* zeile) override;

 private:
  std::unique_ptr<Y_ExchangeItemClass> CreateItem(const IAbzTabEntry* zeile);  // with what all rows have; null: failed
  bool PrintSumme(const IAbzTabEntry* zeile);
  bool PrintTeilSumme(const IAbzTabEntry* zeile);
  bool AbzTabEntryMWSTDataToExchangeItem(const IAbzTabEntry& zeile, Y_ExchangeItemClass& item);
  void PositionsWerteToExchangeItem(const Y_AbzPosEntry& zeile, const Y_AbzPosEntry* vorige,
                                    Y_ExchangeItemClass& item) const;

  const Y_MwstSettings* m_mwstSettings = nullptr;
  const Y_AbzTab* m_vorige = nullptr;
  Y_ExchangeItemSequence* m_liste = nullptr;
};

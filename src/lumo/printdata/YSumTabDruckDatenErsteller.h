#pragma once
#include "lumo/printdata/YDruckDatenErstellerBasis.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

// The print data of a totals table: an item for each line that counts, and in front of the amount payable the down
// payments by VAT key. What earlier documents billed is negative.
class Y_SumTabDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabDruckDatenErsteller)
  enum AtFlags { AlleZeilen = 0, NurLieferarten = 1 };
  Y_SumTabDruckDatenErsteller(int flags, Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread), m_flags(flags) {}
  Y_SumTabDruckDatenErsteller(int flags, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(L"sumtabdruck", thread), m_flags(flags) {}

  bool DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& textFormat);
  bool VisitSumTab(Y_SumTab* table) override;
  static bool IsSicherheitsEinbehaltNichtDruckbar(const Y_SumTab* table);  // the line is printed all the same

 private:
  using Item = Y_ExchangeItemClass;
  bool VisitLine(ISumTabEntry& zeile) override;
  bool IsPrinted(const ISumTabEntry& zeile) const;
  bool EntryDataToExchangeItem(const ISumTabEntry& zeile, Item& item);
  void ZuAbschlagVorMwstDataToExchangeItem(const Y_ZuAbschlagVorMwstEntry& zeile, Item& item) const;
  // False: its kind has none, nor a VAT block
  bool BetraegeToExchangeItem(const ISumTabEntry& zeile, Item& item) const;

  const int m_flags;
  const Y_MwstSettings* m_mwstSettings = nullptr;
  Y_ExchangeItemSequence* m_liste = nullptr;
};

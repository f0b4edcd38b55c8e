#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/reports/YPosTabPosReporter.h"
#include "platform/trade/YMenge.h"

// What the two weight reports share: their list of rows, and the page around it with the total weight.
class Y_PosTabGewichtJePosReporterBasis : public Y_PosTabPosReporter {
  Y_CLASS(Y_PosTabGewichtJePosReporterBasis)
  explicit Y_PosTabGewichtJePosReporterBasis(int mode, IWorkerThread* thread = nullptr);
  static Y_ExchangeItemSequence* GetPositionsListe(Y_ExchangeItemClass* root);
  Y_ExchangeItemSequence* GetPositionsListe() { return GetPositionsListe(&m_root); }

 protected:
  bool ReportBeleg(IBeleg* beleg, Y_Report& report);  // also after a failure the rows so far are written
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  virtual bool GetReport(Y_Report& report, IPositionEntry* position);
  virtual bool WriteHeaderToReport(Y_Report& report) = 0;
  bool WriteColumns(Y_Report& report, std::vector<Y_ReportTableHeadDef> columns) const;  // their texts are keys

  Item* AddRow(const IPosTabEntry& entry);  // with its number, if it is a position
  template <class Menge>
  bool AddGewichtCells(Item* row, const IPosTabEntry& entry, const Menge& menge, const Y_Menge& einzeln,
                       const Y_Menge& gesamt) const {
    return ReportValueToExchangeItem(L"nummer", {}, entry.GetArtikelNr(), false, row) &&
           ReportValueToExchangeItem(L"menge", {}, menge, false, row) &&
           ReportValueToExchangeItem(L"ez_gewicht", {}, einzeln, false, row) &&
           ReportValueToExchangeItem(s_gesamtGewicht, {}, gesamt, false, row);
  }

  bool WriteGewichtsDatenToReport(Y_Report& report);
  bool WriteTableToReport(Y_Report& report, const Y_ExchangeItemSequence* rows);
  static bool WriteRowToReport(Y_Report& report, int index, const Item* row);
  bool WriteFooterToReport(Y_Report& report, Y_ExchangeItem* rows) const;

 private:
  static constexpr Y_LStringW s_gesamtGewicht = L"ges_gewicht";

  Item m_root{L"gewichtreportdata"};
};

#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"

// The price report with a row for every entry: each shows its own article, and the totals count all its pieces in the
// document.
class Y_PosTabPreisJePosDetailliertReporter : public Y_PosTabPreisJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisJePosDetailliertReporter)
  using Y_PosTabPreisJePosReporterBasis::Y_PosTabPreisJePosReporterBasis;

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) override;
  bool PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) override;

  Y_LStringW GetTitelKey() const override { return L"REPORT_PREIS_UEBERSICHT_DETAILLIERT"; }
  bool WritePositionenToReport(Y_Report& report, Item* root) override { return WriteMitSummenToReport(report, root); }
};

#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"

// The price report with one row for each position, which counts all that belongs to it.
class Y_PosTabPreisJePosReporter : public Y_PosTabPreisJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisJePosReporter)
  using Y_PosTabPreisJePosReporterBasis::Y_PosTabPreisJePosReporterBasis;

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) override;
  bool PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) override;

  Y_LStringW GetTitelKey() const override { return L"REPORT_PREIS_UEBERSICHT_KURZ"; }
  bool WritePositionenToReport(Y_Report& report, Item* root) override;  // with position headers there are no sums
};

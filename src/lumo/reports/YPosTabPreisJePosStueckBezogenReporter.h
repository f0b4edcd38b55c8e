#pragma once
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"

// A row for each entry, its totals for one piece of the position. Below each position stand the sums of one piece and
// the price of all.
class Y_PosTabPreisJePosStueckBezogenReporter : public Y_PosTabPreisJePosReporterBasis {
  Y_CLASS(Y_PosTabPreisJePosStueckBezogenReporter)
  using Y_PosTabPreisJePosReporterBasis::Y_PosTabPreisJePosReporterBasis;

 protected:
  bool BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) override;  // all that a row shows
  bool PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) override;

  Y_LStringW GetTitelKey() const override { return L"REPORT_PREIS_UEBERSICHT_STUECKBEZOGEN"; }
  bool WritePositionenToReport(Y_Report& report, Item* root) override;
  bool WritePositionToReport(Y_Report& report, Item& position);
  bool WriteEinzelPreisFooterToReport(Y_Report& report, const Summen& summen) const;
  bool WriteGesamtPreisFooterToReport(Y_Report& report, const Item& position, const Summen& summen) const;
};

/*
 * Shows the totals of a document as a table of captions and amounts. The visit lets a totals
 * builder calculate, turns its results into signed lines in m_zeilen, and prints them through
 * GetReport. The lines must therefore be filled before the page is written.
 */
#include "lumo/pricereports/YBelegSummenReporter.h"

#include "lumo/totals/YBelegSummenErsteller.h"
#include "platform/screen/YResource.h"

// The reductions are what remains between the net sum and the sums shown above it. With positions
// of 1000, a discount of 50, surcharges of 30 and a net sum of 900, they are 900 - (1000 - 50 +
// 30) = -80, and the discount appears as -50.
bool Y_BelegSummenReporter::VisitBelegBasis(IBeleg* beleg) {
  Y_BelegSummenErsteller summen(beleg);
  if (!Init(beleg)) return false;
  if (!summen.DoWork()) return YFail(GetError(), summen.GetError());
  // Also what earlier partial invoices have billed, and a retention before VAT: else a reader could not add up.
  const Y_Currency abschlag = summen.GetNetto() - (summen.GetPos() - summen.GetKdRab() + summen.GetSonstZuschlag());
  // Each line shows what it adds: the totals have discounts, and deductions after VAT, as positive amounts.
  m_zeilen = {{L"SUMME_BASIS", summen.GetBasis()},
              {L"SUMME_POSITIONEN", summen.GetPos()},
              {L"SUMME_RABATT", -summen.GetKdRab()},
              {L"SUMME_ZUSCHLAEGE", summen.GetSonstZuschlag()},
              {L"SUMME_ABSCHLAEGE", abschlag},
              {L"SUMME_NETTO", summen.GetNetto()},
              {L"SUMME_MWST", summen.GetMwst()},
              {L"SUMME_BRUTTO", summen.GetBrutto()},
              {L"SUMME_ZUAB_NMWST", -summen.GetZuAbschlagNachMwst()},
              {L"SUMME_BELEG", summen.GetZahlbetrag()},
              {L"ANTEIL_SKONTO", summen.GetSkontoAnteil()},
              {L"ANTEIL_DNSTLSTG", summen.GetDienstleistungsAnteil()}};
  // The lines were assigned as a whole, so a second visit replaces those of the first.
  return GetReport(*m_report, beleg);
}

bool Y_BelegSummenReporter::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(L"REPORT_SUMMEN_UEBERSICHT"),
                   [&] { return WriteSummenDatenToReport(report); });
}

bool Y_BelegSummenReporter::WriteSummenDatenToReport(Y_Report& report) const {
  report.AddFormat(Y_ReportEntry::Block, true).SetCSSClassID(L"main");
  BeginTable(report, {{L"LUMO_SUMMEN", L"key100"}, {L"LUMO_BETRAG", L"key100"}});
  // A line whose amount is zero gets its row as well, so the table has the same rows for each
  // document.
  for (int index = 0; const auto& [key, betrag] : m_zeilen) {
    BeginRow(report, index++);
    WriteCell(report, YTextOf(key), {}, Y_ReportEntry::Left);
    WriteZahl(report, GetValueFormattedAsPreis(betrag));
  }
  report.AddFormat(Y_ReportEntry::Block, false);
  return true;
}

// The page
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"
#include "lumo/pricereports/YSumTabReporter.h"
#include "platform/screen/YResource.h"

using Basis = Y_PosTabPreisJePosReporterBasis;

bool Basis::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(GetTitelKey()), [&] {
    // The result is kept and joined at the end, so the table of sums follows even if writing the
    // rows failed.
    const bool ok = WritePositionenToReport(report, &m_reportData);
    report.AddNewLine();
    return WriteSumTabToReport(report, beleg) && ok;
  });
}

bool Basis::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, YTextOf(GetTitelKey()),
                   [&] { return WritePositionenToReport(report, &m_reportData); });
}

bool Basis::WriteCSSToReport(Y_Report& report) const {
  const bool ok =
      AddStyleSheet(report, L"report") && AddStyleSheet(report, L"grid") && AddStyleSheet(report, L"prices");
  // The column rules depend on the chosen text marks. The header has its own set of marks, which
  // is needed only when position headers are written.
  AddSpaltenRegeln(report, m_settings.GetUsedTM());
  if (m_settings.WithPosHeader()) AddSpaltenRegeln(report, m_settings.GetUsedHeaderTM());
  return ok;
}

bool Basis::WriteSumTabToReport(Y_Report& report, IBeleg* beleg) {
  // Two cases share this exit: a null document is a failure, while sums that the settings do not
  // ask for are a success with nothing written.
  if (!beleg || !m_settings.WithSummen()) return beleg;
  Y_SumTabReporter reporter(GanzerBeleg, GetWorkerThread());
  // The inner reporter writes into the same report but collects its own error, so on failure both
  // errors are given to YFail.
  return reporter.DoWork(beleg->GetSummenDaten(), report) || YFail(GetError(), reporter.GetError());
}

bool Basis::WriteMitSummenToReport(Y_Report& report, Item* root) {
  return WritePositionsTabellen(
      report, root, [&](Item& position) { return WritePositionRowsToReport(report, &position); },
      [&] {  // with heads, the sums have a table of their own
        // If the empty row cannot be written, the sums are not attempted.
        return (m_settings.WithPosHeader() || WriteEmptyRowToReport(report, true)) &&
               WritePosSummenRowToReport(report, root);
      });
}

bool Basis::WritePositionRowsToReport(Y_Report& report, Item* position) {
  // The order here is the order on the page: the position, its extensions, then each accessory
  // followed by its parts. A failed row does not keep the later ones from being written.
  bool ok = WriteRowToReport(report, position);
  ok &= ForEachRow(GetPosExtensionListe(position), [&](Item& row) { return WriteRowToReport(report, &row); });
  ok &=
      ForEachRow(GetSubPositionsListe(position), [&](Item& row) { return WriteSubPositionRowsToReport(report, &row); });
  return ok;
}

bool Basis::WriteSubPositionRowsToReport(Y_Report& report, Item* zubehoer) {
  const bool ok = WriteRowToReport(report, zubehoer);
  // The call stands before ok, so the parts are written even if the accessory's own row failed.
  return ForEachRow(GetFolgeZubehoerListe(zubehoer), [&](Item& row) { return WriteRowToReport(report, &row); }) && ok;
}

bool Basis::WritePosSummenRowToReport(Y_Report& report, Item* root) {
  // The sums are read from the finished rows, so the walk must be complete. The sum row itself is
  // a local item outside root and cannot be counted in turn.
  const Summen summen(root);
  Item row(L"summen");
  // The function always gives an amount, so a price column to which no row contributed shows the
  // sum zero.
  SummenToExchangeItem(
      summen, L"SUMME", L"value_bb", [&](const Y_PreisSpalte& spalte) { return summen[spalte.Key]; }, row);
  return WriteRowToReport(report, &row, L"summe");
}

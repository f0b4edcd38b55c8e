/*
 * Keeps the weight rows in one list under m_root and writes them as a page. ReportBeleg calls
 * Init, then walks the positions while the derived report adds its rows, and at last has GetReport
 * write the table and the footer. The total is not carried along during the walk but summed from
 * the finished rows, so the list is what links collecting and writing.
 */
#include "lumo/reports/YPosTabGewichtJePosReporterBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/production/YArtikelGewicht.h"
#include "lumo/reports/YXValueSummierer.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YResource.h"

namespace {
using enum Y_ReportEntry::AT_Format;
constexpr Y_LStringW s_liste = L"gew_posliste", s_titel = L"REPORT_GEWICHT_UEBERSICHT";
}  // namespace

Y_PosTabGewichtJePosReporterBasis::Y_PosTabGewichtJePosReporterBasis(int mode, IWorkerThread* thread)
    : Y_PosTabPosReporter(mode, thread) {
  // AddRow uses the list without a test for null, so it has to exist before the walk starts.
  m_root.AddNew<Y_ExchangeItemSequence>(s_liste);
}

Y_ExchangeItemSequence* Y_PosTabGewichtJePosReporterBasis::GetPositionsListe(Y_ExchangeItemClass* root) {
  return YItemSequence(root, s_liste);
}

Y_ExchangeItemClass* Y_PosTabGewichtJePosReporterBasis::AddRow(const IPosTabEntry& entry) {
  Item* row = &GetPositionsListe()->AddNew<Item>(L"gew_pos");
  // An entry that is no position still gets this cell, with empty text, so that the cells after it
  // stay under their heads.
  ReportValueToExchangeItem(L"pos", {}, entry.IsPosition() ? entry.GetPosNbr().ToString() : Y_LStringW(), false, row);
  return row;
}

bool Y_PosTabGewichtJePosReporterBasis::ReportBeleg(IBeleg* beleg, Y_Report& report) {
  if (!beleg) return false;
  bool ok = Init(beleg);
  ok &= VisitPosTab(beleg->GetPositionsDaten());
  // GetReport stands to the left of &&, so an earlier failure cannot skip the page but still makes
  // the result false.
  return GetReport(report, beleg) && ok;
}

// ---- The page

bool Y_PosTabGewichtJePosReporterBasis::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(s_titel), [&] { return WriteGewichtsDatenToReport(report); });
}

bool Y_PosTabGewichtJePosReporterBasis::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, YTextOf(s_titel), [&] { return WriteGewichtsDatenToReport(report); });
}

bool Y_PosTabGewichtJePosReporterBasis::WriteGewichtsDatenToReport(Y_Report& report) {
  report.AddFormat(Block, true).SetCSSClassID(L"main");
  WriteAbschnitt(report, L"GEWICHTE");
  bool ok = WriteTableToReport(report, GetPositionsListe());
  report.AddNewLine();
  ok &= WriteFooterToReport(report, GetPositionsListe());
  report.AddFormat(Block, false);
  return ok;
}

bool Y_PosTabGewichtJePosReporterBasis::WriteColumns(Y_Report& report,
                                                     std::vector<Y_ReportTableHeadDef> columns) const {
  for (Y_ReportTableHeadDef& column : columns) column.Text = YTextOf(column.Text);
  WriteTabHeaderToReport(report, L"table", columns);
  return true;
}

bool Y_PosTabGewichtJePosReporterBasis::WriteTableToReport(Y_Report& report, const Y_ExchangeItemSequence* rows) {
  if (!rows) return false;
  report.AddFormat(Table, true);
  bool ok = WriteHeaderToReport(report);
  // BeginRow is given the index in the list, not a count of written rows: with row 1 hidden, the
  // other two of three rows pass 0 and 2.
  for (int index = 0; index < rows->GetCount(); ++index)  // a derived report may hide rows by SetIgnoreRow
    if (const Item* row = rows->GetItemClassByIdx(index); !IgnoreRow(row)) ok &= WriteRowToReport(report, index, row);
  report.AddFormat(Table, false);
  return ok;
}

bool Y_PosTabGewichtJePosReporterBasis::WriteRowToReport(Y_Report& report, int index, const Item* row) {
  if (!row) return false;
  BeginRow(report, index);
  bool ok = true;
  // Cells come out in the order in which they were added; nothing matches them to the heads by
  // name.
  for (const auto& cell : *row) ok &= WriteRowValueToReport(report, cell->GetExchangeItemClass());
  report.AddFormat(Row, false);
  return ok;
}

bool Y_PosTabGewichtJePosReporterBasis::WriteFooterToReport(Y_Report& report, Y_ExchangeItem* rows) const {
  double summe = 0;
  // The sum is a bare number that gets its unit only in the next step, so the rows need their
  // total weights in the unit of Y_ArtikelGewicht.
  if (!Y_XValueSummierer(rows).DoWork(s_gesamtGewicht, s_oriValue, summe)) return false;
  WriteSummenZeilen(report, {GetValueFormattedAsEinheit(summe, Y_ArtikelGewicht::GetGewichtsEinheit())}, Heading2,
                    true);
  return true;
}

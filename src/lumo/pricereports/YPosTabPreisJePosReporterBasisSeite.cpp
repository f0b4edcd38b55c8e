// The page
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"
#include "lumo/pricereports/YSumTabReporter.h"

namespace {
using Basis = Y_PosTabPreisJePosReporterBasis;
using enum Y_ReportEntry::AT_Format;

void AddSpaltenRegeln(Y_Report& report, const Y_PreisReportTextMarken& marken) {  // they hold on paper too
  for (const Y_PreisReportTextMarke* marke : marken) {
    const int breite = marke->GetWidthInMM();
    report.AddCSSAttribute(L"div.positionen th." + marke->GetKey() + L" {" +
                           (breite > 0 ? L" width:" + MakeString(breite) + L"mm;" : Y_LStringW(L" ")) +
                           L" font-size: " + MakeString(marke->GetFontHeigth()) + L"pt; text-align: " +
                           marke->GetHAlignmentAsString() + L"; }");
  }
}

std::vector<Y_ReportTableHeadDef> GetKoepfe(const Y_PreisReportTextMarken& marken,
                                            Y_LStringW (Y_PreisReportTextMarke::*text)() const) {
  std::vector<Y_ReportTableHeadDef> koepfe;
  for (const Y_PreisReportTextMarke* marke : marken) koepfe.push_back({(marke->*text)(), marke->GetKey(), {}});
  return koepfe;
}

bool ForEachRow(Y_ExchangeItemSequence* liste, const std::function<bool(Y_ExchangeItemClass&)>& write) {
  bool ok = liste;
  for (int index = 0; liste && index < liste->GetCount(); ++index)
    if (Y_ExchangeItemClass* row = liste->GetItemClassByIdx(index)) ok &= write(*row);
  return ok;
}
}  // namespace

bool Basis::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, TextOf(GetTitelKey()), [&] {
    const bool ok = WritePositionenToReport(report, &m_reportData);
    report.AddNewLine();
    return WriteSumTabToReport(report, beleg) && ok;
  });
}

bool Basis::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, TextOf(GetTitelKey()),
                   [&] { return WritePositionenToReport(report, &m_reportData); });
}

bool Basis::WriteCSSToReport(Y_Report& report) const {
  const bool ok =
      AddStyleSheet(report, L"report") && AddStyleSheet(report, L"grid") && AddStyleSheet(report, L"prices");
  AddSpaltenRegeln(report, m_settings.GetUsedTM());
  if (m_settings.WithPosHeader()) AddSpaltenRegeln(report, m_settings.GetUsedHeaderTM());
  return ok;
}

bool Basis::WriteSumTabToReport(Y_Report& report, IBeleg* beleg) {
  if (!beleg || !m_settings.WithSummen()) return beleg;
  if (!beleg->GetSummenDaten()) {
    GetError().AddTailErrKey(L"LUMO_ERR_REF_SUMDATEN_NULL_KEY");
    return false;
  }
  Y_SumTabReporter reporter(GanzerBeleg, GetWorkerThread());
  return Nimm(reporter.DoWork(beleg->GetSummenDaten(), report), reporter);
}

bool Basis::WritePositionsTabellen(Y_Report& report, Item* root, const std::function<bool(Item&)>& rows,
                                   const Schritt& abschluss) {
  Sequence* positionen = GetPositionsListe(root);
  if (!positionen) return false;
  const auto tabelle = [&](const Schritt& inhalt) {
    report.AddFormat(Table, true);
    const bool ok = inhalt();
    report.AddFormat(Table, false);
    return ok;
  };
  const auto mitKopf = [&](Item& position) {
    bool ok = tabelle([&] { return WritePosHeaderToReport(report) && WritePosHeaderRowToReport(report, &position); });
    ok &= tabelle([&] { return WriteHeaderToReport(report) && rows(position); });
    report.AddNewLine();
    return ok;
  };

  report.AddFormat(Block, true).SetCSSClassID(L"positionen");
  bool ok = !m_settings.WithPosHeader() || ForEachRow(positionen, mitKopf);
  if (!m_settings.WithPosHeader() || abschluss)
    ok &= tabelle([&] {
      WriteHeaderToReport(report);
      const bool geschrieben = m_settings.WithPosHeader() || ForEachRow(positionen, rows);
      return (!abschluss || abschluss()) && geschrieben;
    });
  report.AddFormat(Block, false);
  return ok;
}

bool Basis::WritePositionRowsToReport(Y_Report& report, Item* position) {
  bool ok = WriteRowToReport(report, position);
  ok &= ForEachRow(GetPosExtensionListe(position), [&](Item& row) { return WriteRowToReport(report, &row); });
  ok &=
      ForEachRow(GetSubPositionsListe(position), [&](Item& row) { return WriteSubPositionRowsToReport(report, &row); });
  return ok;
}

bool Basis::WriteSubPositionRowsToReport(Y_Report& report, Item* zubehoer) {
  const bool ok = WriteRowToReport(report, zubehoer);
  return ForEachRow(GetFolgeZubehoerListe(zubehoer), [&](Item& row) { return WriteRowToReport(report, &row); }) && ok;
}

bool Basis::WritePosSummenRowToReport(Y_Report& report, Item* root) {
  const Summen summen(root);
  Item row(L"summen");
  SummenToExchangeItem(
      summen, L"SUMME", L"value_bb", [&](const Y_PreisSpalte& spalte) { return summen[spalte.Key]; }, row);
  return WriteRowToReport(report, &row, L"summe");
}

bool Basis::WriteHeaderToReport(Y_Report& report) const {
  WriteTabHeaderToReport(report, L"positionen",
                         GetKoepfe(m_settings.GetUsedTM(), &Y_PreisReportTextMarke::GetAnzeigeText));
  return true;
}

bool Basis::WritePosHeaderToReport(Y_Report& report) const {
  WriteTabHeaderToReport(report, L"positionen",
                         GetKoepfe(m_settings.GetUsedHeaderTM(), &Y_PreisReportTextMarke::GetText));
  return true;
}

bool Basis::WritePosHeaderRowToReport(Y_Report& report, const Item* position) {
  if (!position) return false;
  bool ok = true;
  report.AddFormat(Row, true);
  for (const Y_PreisReportTextMarke* marke : m_settings.GetUsedHeaderTM()) {
    const Item* cell = position->GetItemClass(marke->GetKey());
    ok &= cell ? WritePosHeaderValueToReport(report, cell) : WriteEmptyRowValueToReport(report, true);
  }
  report.AddFormat(Row, false);
  return ok;
}

bool Basis::WriteRowToReport(Y_Report& report, const Item* row, Text css, Text attribute) const {
  if (!row || IgnoreRow(row)) return row;
  Y_ReportEntry& zeile = report.AddFormat(Row, true);
  zeile.SetCSSClassID(css);
  if (!attribute.IsEmpty()) zeile.AddCSSAttribute(attribute);
  bool ok = true;
  for (const Y_PreisReportTextMarke* marke : m_settings.GetUsedTM()) {
    if (const Item* cell = row->GetItemClass(marke->GetKey())) ok &= WriteRowValueToReport(report, cell);
    else WriteZahl(report, L"not found", L"value_bb");
  }
  report.AddFormat(Row, false);
  return ok;
}

bool Basis::WriteEmptyRowToReport(Y_Report& report, bool bb) const {
  report.AddFormat(Row, true);
  for (int spalte = 0; spalte < m_settings.GetUsedTM().Anzahl(); ++spalte) WriteEmptyRowValueToReport(report, bb);
  report.AddFormat(Row, false);
  return true;
}

bool Basis::WriteEmptyRowValueToReport(Y_Report& report, bool bb) {
  WriteCell(report, {}, bb ? Y_LStringW(L"value_bb") : L"value");
  return true;
}

/*
 * Collects rows of cells named by column keys and turns them into tables with the columns that the
 * settings chose. The rows lie in a sequence under m_reportData, and PosHeaderToExchangeItem adds
 * the cells for a position's own header. The writing methods look up each cell by the key of its
 * column, so the key has to be the same when collecting and when writing. WritePositionsTabellen
 * sets the order of the tables and leaves the content of the rows to its caller.
 */
#include "lumo/pricereports/YPosTabSpaltenReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YItemParts.h"

namespace {
using Basis = Y_PosTabSpaltenReporter;
using enum Y_ReportEntry::AT_Format;
constexpr Y_LStringW s_posListe = L"prep_posliste";

std::vector<Y_ReportTableHeadDef> GetKoepfe(const Y_PreisReportTextMarken& marken,
                                            Y_LStringW (Y_PreisReportTextMarke::*text)() const) {
  std::vector<Y_ReportTableHeadDef> koepfe;
  for (const Y_PreisReportTextMarke* marke : marken) koepfe.push_back({(marke->*text)(), marke->GetKey(), {}});
  return koepfe;
}
}  // namespace

// Runs in the constructor, so the list exists, though empty, before the first row is collected.
// The key set is filled from m_spalten alone; header columns are checked against m_kopfSpalten
// instead.
void Basis::InitSpalten() {
  m_reportData.AddNew<Sequence>(s_posListe);
  for (const Y_PreisReportTextMarke* marke : m_spalten) m_usedTMKeys.insert(marke->GetKey());
}

Y_ExchangeItemSequence* Basis::GetPositionsListe(Item* root) { return YItemSequence(root, s_posListe); }

// A missing list is a failure, an empty one is not. A null item is passed over without changing
// the result.
bool Basis::ForEachRow(Sequence* liste, const std::function<bool(Item&)>& write) {
  if (!liste) return false;
  bool ok = true;
  for (int index = 0; index < liste->GetCount(); ++index)
    if (Item* row = liste->GetItemClassByIdx(index)) ok &= write(*row);
  return ok;
}

bool Basis::PosHeaderToExchangeItem(IPositionEntry* position, Y_PositionsPreis* preis, Item* row) {
  if (!position || !preis || !row) return false;
  // The trailing pack is there for the two prices, which pass an extra true; the other values
  // leave it empty.
  const auto add = [&](Text key, Text css, const auto& wert, auto... mark) {
    if (m_kopfSpalten.ContainsTM(key)) ReportValueToExchangeItem(key, GetKlasse(css), wert, false, row, mark...);
  };
  add(L"pos_header", L"artikel_pos", position->GetPosNbr().ToString());
  add(L"anzahl", L"artikel_stueck", position->GetStueck());
  add(L"e_preis", L"artikel_epreis", preis->GetEinzelPreis(), true);
  add(L"g_preis", L"artikel_gpreis", preis->GetGesamtPreis(), true);
  bool ok = true;
  // A picture takes the place of the article number in the same column, so the cell holds one or
  // the other.
  if (position->GetPicture().IsEmpty()) add(L"artikel", L"artikel_artikel", position->GetArtikelNr());
  else if (m_kopfSpalten.ContainsTM(L"artikel"))
    ok = ReportValueToExchangeItem(L"artikel", GetKlasse(L"artikel_artikel"), position->GetPicture(), row);
  if (!m_kopfSpalten.ContainsTM(L"beschreibung")) return ok;
  Y_ArchiveRef text;
  ok &= position->GetLangText(text, m_ansicht);
  // The call stands before ok, so the text cell is attempted even after the picture or the loading
  // of the text has failed, and that failure is still returned.
  return ReportValueToExchangeItem(L"beschreibung", GetKlasse(L"artikel_langtext"), text, row) && ok;
}

// ---- Tables

void Basis::AddSpaltenRegeln(Y_Report& report, const Y_PreisReportTextMarken& marken) {  // they hold on paper too
  for (const Y_PreisReportTextMarke* marke : marken) {
    // A width of 0 or less leaves the rule without one, while 25 gives "width:25mm;". The selector
    // takes the column's key as the class of its heading, the key that GetKoepfe hands over.
    const int breite = marke->GetWidthInMM();
    report.AddCSSAttribute(L"div.positionen th." + marke->GetKey() + L" {" +
                           (breite > 0 ? L" width:" + MakeString(breite) + L"mm;" : Y_LStringW(L" ")) +
                           L" font-size: " + MakeString(marke->GetFontHeigth()) + L"pt; text-align: " +
                           marke->GetHAlignmentAsString() + L"; }");
  }
}

// With position headers, each position gets a table for its header and one for its rows, and a
// closing step follows in another table. Without them, one table holds the rows of the positions
// and then the closing step. A missing list fails before anything is opened in the report.
bool Basis::WritePositionsTabellen(Y_Report& report, Item* root, const std::function<bool(Item&)>& rows,
                                   const Schritt& abschluss) {
  Sequence* positionen = GetPositionsListe(root);
  if (!positionen) return false;
  // Closes the table also when its content has failed, so the nesting stays balanced for what
  // follows.
  const auto tabelle = [&](const Schritt& inhalt) {
    report.AddFormat(Table, true);
    const bool ok = inhalt();
    report.AddFormat(Table, false);
    return ok;
  };
  const auto mitKopf = [&](Item& position) {
    bool ok = tabelle([&] { return WritePosHeaderToReport(report) && WritePosHeaderRowToReport(report, &position); });
    ok &= tabelle([&] {
      WriteHeaderToReport(report);
      return rows(position);
    });
    report.AddNewLine();
    return ok;
  };

  report.AddFormat(Block, true).SetCSSClassID(L"positionen");
  bool ok = !m_mitKopf || ForEachRow(positionen, mitKopf);
  if (!m_mitKopf || abschluss)
    ok &= tabelle([&] {
      WriteHeaderToReport(report);
      const bool geschrieben = m_mitKopf || ForEachRow(positionen, rows);
      // The closing step runs even if a row has failed, as geschrieben is looked at only
      // afterwards.
      return (!abschluss || abschluss()) && geschrieben;
    });
  report.AddFormat(Block, false);
  return ok;
}

bool Basis::WriteHeaderToReport(Y_Report& report) const {
  WriteTabHeaderToReport(report, L"positionen", GetKoepfe(m_spalten, &Y_PreisReportTextMarke::GetAnzeigeText));
  return true;
}

bool Basis::WritePosHeaderToReport(Y_Report& report) const {
  WriteTabHeaderToReport(report, L"positionen", GetKoepfe(m_kopfSpalten, &Y_PreisReportTextMarke::GetText));
  return true;
}

bool Basis::WritePosHeaderRowToReport(Y_Report& report, const Item* position) {
  if (!position) return false;
  bool ok = true;
  report.AddFormat(Row, true);
  for (const Y_PreisReportTextMarke* marke : m_kopfSpalten) {
    const Item* cell = position->GetItemClass(marke->GetKey());
    // A missing cell is no failure here; an empty one keeps the later cells under their headings.
    ok &= cell ? WritePosHeaderValueToReport(report, cell) : WriteEmptyRowValueToReport(report, true);
  }
  report.AddFormat(Row, false);
  return ok;
}

bool Basis::WriteRowToReport(Y_Report& report, const Item* row, Text css, Text attribute) const {
  if (!row) return false;
  // Has to come before the row is opened, so that an ignored row leaves no trace and still counts
  // as success.
  if (IgnoreRow(row)) return true;
  Y_ReportEntry& zeile = report.AddFormat(Row, true);
  zeile.SetCSSClassID(css);
  if (!attribute.IsEmpty()) zeile.AddCSSAttribute(attribute);
  bool ok = true;
  for (const Y_PreisReportTextMarke* marke : m_spalten) {
    if (const Item* cell = row->GetItemClass(marke->GetKey())) ok &= WriteRowValueToReport(report, cell);
    else WriteZahl(report, L"not found", GetKlasse(L"value_bb"));  // a column that its rows were not taught
  }
  report.AddFormat(Row, false);
  return ok;
}

// Writes one cell for each chosen column, so the row is as wide as the heading.
bool Basis::WriteEmptyRowToReport(Y_Report& report, bool bb) const {
  report.AddFormat(Row, true);
  for (int spalte = 0; spalte < m_spalten.Anzahl(); ++spalte) WriteEmptyRowValueToReport(report, bb);
  report.AddFormat(Row, false);
  return true;
}

bool Basis::WriteEmptyRowValueToReport(Y_Report& report, bool bb) {
  WriteCell(report, {}, bb ? Y_LStringW(L"value_bb") : L"value");
  return true;
}

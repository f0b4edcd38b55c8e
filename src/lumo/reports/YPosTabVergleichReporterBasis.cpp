/*
 * Visits two positions one after the other, collects their rows in a left and a right list and
 * writes them as the halves of one page. The derived class adds rows during the visit through
 * AddZeile and writes them in WriteTabelle, which GetReport calls once both visits are over. Which
 * list a row goes to depends only on m_ersteSeite, switched between the visits.
 */
#include "lumo/reports/YPosTabVergleichReporterBasis.h"

#include "lumo/entries/IPositionEntry.h"
#include "platform/screen/YResource.h"

namespace {
using Basis = Y_PosTabVergleichReporterBasis;
using enum Y_ReportEntry::AT_Format;

bool IsDavor(const Y_String_Array& a, const Y_String_Array& b) {
  return std::ranges::lexicographical_compare(a, b, Y_LessNoCase());
}
Y_LStringW Feld(const Y_String_Array& zeile, int index) { return index < zeile.Anzahl() ? zeile[index] : Y_LStringW(); }
}  // namespace

// A failed visit does not stop the other one or the page, but it makes the result false. Without a
// second position, or when Init fails, nothing is written.
bool Basis::DoWork(IPositionEntry* position, IPositionEntry* vergleich, Y_Report& report) {
  if (!vergleich || !Init(position)) return false;
  m_ersteSeite = true;
  bool ok = position->Visit(*this);
  m_ersteSeite = false;
  ok &= vergleich->Visit(*this);
  return GetReport(report, position) && ok;
}

bool Basis::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, YTextOf(m_titelKey), [&] {
    report.AddFormat(Block, true).SetCSSClassID(L"vergleich");
    WriteAbschnitt(report, m_abschnittKey);
    WriteTabelle(report);
    report.AddFormat(Block, false);
    return true;
  });
}

bool Basis::WriteCSSToReport(Y_Report& report) const {
  return AddStyleSheet(report, L"report") && AddStyleSheet(report, L"sidebyside");
}

void Basis::WriteTopHeaderToReport(Y_Report& report) const {
  BeginTable(report, {{L"POSITION", L"value_r"}, {L"VERGLEICHSPOSITION", L"value_l"}}, {});
}

// Needs at least one column, since the seam between the halves is styled through the last column
// on the left and the first on the right.
void Basis::WriteGepaart(Y_Report& report, const std::vector<Spalte>& spalten, Y_ReportEntry::AT_Align letzte) {
  WriteTopHeaderToReport(report);
  report.AddFormat(Table, false);
  std::vector<Spalte> beide = spalten;
  beide.insert(beide.end(), spalten.begin(), spalten.end());
  beide[spalten.size() - 1].Css.Replace(L"value", L"value_r");
  beide[spalten.size()].Css.Replace(L"value", L"value_l");
  BeginTable(report, beide, {});

  // The merge below works only if both lists are sorted by the same order it compares with.
  std::ranges::stable_sort(m_links, IsDavor);
  std::ranges::stable_sort(m_rechts, IsDavor);
  auto links = m_links.begin(), rechts = m_rechts.begin();
  while (links != m_links.end() || rechts != m_rechts.end()) {
    // At least one side moves on in each pass. Left A, C and right B, C give A beside nothing,
    // nothing beside B, then C beside C. Rows pair only if they match in each column apart from
    // case, so another quantity makes two rows.
    const bool mitLinks = rechts == m_rechts.end() || (links != m_links.end() && !IsDavor(*rechts, *links));
    const bool mitRechts = links == m_links.end() || (rechts != m_rechts.end() && !IsDavor(*links, *rechts));
    WriteRowToReport(report, mitLinks ? *links++ : Zeile(), mitRechts ? *rechts++ : Zeile(), int(spalten.size()),
                     letzte);
  }
}

void Basis::WriteRowToReport(Y_Report& report, const Zeile& links, const Zeile& rechts, int spalten,
                             Y_ReportEntry::AT_Align letzte) {
  const auto zelle = [&](const Zeile& zeile, int index, Text css, bool anders) {
    WriteCell(report, Feld(zeile, index), anders ? css + L"_diff" : css,
              index + 1 == spalten ? letzte : Y_ReportEntry::Left);
  };
  report.AddFormat(Row, true);
  // A left cell is marked only when the whole right half is missing, a right cell whenever its
  // text differs from the left one.
  for (int i = 0; i < spalten; ++i)
    zelle(links, i, i + 1 == spalten ? Y_LStringW(L"value_r") : L"value", rechts.IsEmpty());
  for (int i = 0; i < spalten; ++i)
    zelle(rechts, i, i == 0 ? Y_LStringW(L"value_l") : L"value", Feld(links, i) != Feld(rechts, i));
  report.AddFormat(Row, false);
}

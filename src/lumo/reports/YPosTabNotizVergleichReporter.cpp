/*
 * Splits the notes into lines and prints those of the two sides next to each other by their index,
 * without looking for matching text.
 */
#include "lumo/reports/YPosTabNotizVergleichReporter.h"

#include "lumo/postab/IPosTabEntry.h"

bool Y_PosTabNotizVergleichReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  return !(kind & MitPreis) || AddNotiz(entry.GetNotiz(IPosTabEntry::GetNotizNewLineText()), L'\n');
}

bool Y_PosTabNotizVergleichReporter::AddNotiz(Text notiz, wchar_t separator) {
  // An empty line counts as missing, so that the text beside it is marked.
  for (Text zeile : StringToTokenList(notiz, separator)) AddZeile(zeile.IsEmpty() ? Zeile() : Zeile{zeile});
  return true;
}

void Y_PosTabNotizVergleichReporter::WriteTabelle(Y_Report& report) {
  WriteTopHeaderToReport(report);
  const std::size_t zeilen = std::max(m_links.size(), m_rechts.size());
  // The shorter side is filled up so that index i is valid on both: 3 and 5 lines give 5 rows.
  m_links.resize(zeilen);
  m_rechts.resize(zeilen);
  for (std::size_t i = 0; i < zeilen; ++i) WriteRowToReport(report, m_links[i], m_rechts[i], 1);
}

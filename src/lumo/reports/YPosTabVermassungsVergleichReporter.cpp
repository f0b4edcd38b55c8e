/*
 * Compares the quantity, its basis and the dimensions of two positions. During the visit an entry
 * with a price adds one row of six texts to its side, and WriteTabelle turns these rows into six
 * lines with one column for each position.
 */
#include "lumo/reports/YPosTabVermassungsVergleichReporter.h"

#include "lumo/measures/IMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/IPosTabEntry.h"
#include "platform/screen/YResource.h"

namespace {
// The order is shared: AddVermassung fills its texts by these indexes and WriteTabelle reads them
// by the same ones.
constexpr Y_LStringW s_keys[] = {L"GESAMTMENGE",     L"LUMO_MENGENBASIS", L"STOCKSVC_ANZAHL",
                                 L"STOCKSVC_BREITE", L"STOCKSVC_HOEHE",   L"STOCKSVC_TIEFE"};
}

bool Y_PosTabVermassungsVergleichReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  return !(kind & MitPreis) || AddVermassung(entry.CreateMengenBearbeiter(true).get());
}

bool Y_PosTabVermassungsVergleichReporter::AddVermassung(const Y_PosTabEntryMenge* menge) {
  if (!menge) return false;
  const auto text = [&](const Y_Menge& wert) { return GetValueFormattedAsEinheit(wert.GetValue(), wert.GetEinheit()); };
  Zeile werte{text(menge->GetGesamtMenge()), menge->GetMengenBasis().GetT(), {}, {}, {}, {}};  // by s_keys
  // What is neither count, width nor height goes to the last place. A second measure for the same
  // place replaces the first, and a place without a measure stays empty.
  for (const IMass* mass : menge->GetEinzelMengen())
    werte[mass->IsAnzahl() ? 2 : mass->IsBreite() ? 3 : mass->IsHoehe() ? 4 : 5] = text(mass->GetMenge());
  AddZeile(std::move(werte));
  return true;
}

void Y_PosTabVermassungsVergleichReporter::WriteTabelle(Y_Report& report) {
  // The left column is "value_r", after the side of its thick border.
  BeginTable(report, {{{}, L"key"}, {L"POSITION", L"value_r"}, {L"VERGLEICHSPOSITION", L"value_l"}}, {});
  for (std::size_t i = 0; i < std::size(s_keys); ++i) {
    // Only the last row added to a side is shown. A side without rows gives empty texts.
    const Y_LStringW links = m_links.empty() ? Y_LStringW() : m_links.back()[i];
    const Y_LStringW rechts = m_rechts.empty() ? Y_LStringW() : m_rechts.back()[i];
    report.AddFormat(Y_ReportEntry::Row, true);
    WriteCell(report, YTextOf(s_keys[i]), L"key");
    WriteZahl(report, links, L"value_r");
    WriteZahl(report, rechts, links == rechts ? Y_LStringW(L"value_l") : L"value_l_diff");
  }
}

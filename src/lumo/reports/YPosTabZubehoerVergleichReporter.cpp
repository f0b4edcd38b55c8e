/*
 * Collects the accessories of both positions at each level of the visit and writes them paired by
 * article number, text and quantity.
 */
#include "lumo/reports/YPosTabZubehoerVergleichReporter.h"

#include "lumo/postab/YStueckzahl.h"
#include "platform/trade/YMenge.h"

bool Y_PosTabZubehoerVergleichReporter::VisitEntry(IPosTabEntry& entry, Kinds) {
  if (entry.IsZubehoer() || entry.IsFolgeZubehoer()) AddZubehoer(entry);
  return VisitChildren(entry, GetError());
}

void Y_PosTabZubehoerVergleichReporter::AddZubehoer(const IPosTabEntry& entry) {
  // A quantity of 2 with 3 pieces gives 6. The formatted text is part of the pairing, so another
  // quantity makes separate rows.
  const Y_Menge menge = entry.GetMenge() * YStueckJePosition(entry);
  AddZeile(
      {entry.GetArtikelNr(), entry.GetKurzBez(), GetValueFormattedAsEinheit(menge.GetValue(), menge.GetEinheit())});
}

void Y_PosTabZubehoerVergleichReporter::WriteTabelle(Y_Report& report) {
  WriteGepaart(report, {{L"STOCKSVC_ARTIKELNR", L"value_25"}, {L"BEZEICHNUNG", L"value"}, {L"MENGE", L"value_25"}},
               Y_ReportEntry::Right);
}

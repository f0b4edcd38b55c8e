/*
 * Builds one weight row per position from the position's own weight calculation and passes over
 * other entries without an error. The cells are added in the order of the column heads in
 * WriteHeaderToReport, with lumo_lvnr between the number and the article.
 */
#include "lumo/reports/YPosTabGewichtJePosReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/production/YPosTabEntryGewicht.h"

bool Y_PosTabGewichtJePosReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // IsPosition() has to be tested before the static_cast, which checks nothing itself.
  return (kind & OhneZeile) || !entry.IsPosition() ||
         AddGewicht(&static_cast<IPositionEntry&>(entry), entry.GetStueck());
}

bool Y_PosTabGewichtJePosReporter::AddGewicht(IPositionEntry* position, int stueck) {
  if (!position) return false;
  const auto gewicht = position->CreateGewichtBearbeiter();
  if (!gewicht) return YFail(GetError(), L"ERF_ERR_GEWICHTBEARBEITER_CREATION_FAILED", *position);
  // The row is added only once the calculation exists, so a failure above leaves no half-filled
  // row in the list.
  Item* row = AddRow(*position);
  return ReportValueToExchangeItem(L"lumo_lvnr", {}, position->GetPosNbrArchitekt().ToString(), false, row) &&
         AddGewichtCells(row, *position, stueck, gewicht->GetEinzelGewicht(), gewicht->GetGesamtGewicht());
}

bool Y_PosTabGewichtJePosReporter::WriteHeaderToReport(Y_Report& report) {
  return WriteColumns(report, {{L"POS_HEADER", L"key25", {}},
                               {L"LUMO_LVNR", L"key25", {}},
                               {L"STOCKSVC_ARTIKELNR", L"key100", {}},
                               {L"MENGE", L"key50", {}},
                               {L"STOCKSVC_GEWICHT", L"key50", {}},
                               {L"GESAMTGEWICHT", L"key50", {}}});
}

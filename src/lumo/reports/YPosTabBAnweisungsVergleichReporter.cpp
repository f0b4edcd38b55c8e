/*
 * Gathers one row of five cells for each instruction found on a visited entry. WriteTabelle then
 * names the columns, which stand in the same order as the cells in AddBAnweisung, so the two lists
 * can only be changed together.
 */
#include "lumo/reports/YPosTabBAnweisungsVergleichReporter.h"

#include "lumo/production/YBAnweisungsVisitor.h"

bool Y_PosTabBAnweisungsVergleichReporter::VisitEntry(IPosTabEntry& entry, Kinds) {
  const Y_ArtikelBAnweisungListe* anweisungen = YFindBAnweisungen(entry);
  // An entry without a list counts as handled, and its children are not visited from here.
  if (!anweisungen) return true;
  for (const Y_ArtikelBAnweisung& anweisung : *anweisungen) AddBAnweisung(&anweisung);
  return VisitChildren(entry, GetError());
}

bool Y_PosTabBAnweisungsVergleichReporter::AddBAnweisung(const Y_ArtikelBAnweisung* anweisung) {
  if (!anweisung) return false;
  AddZeile({anweisung->GetKey(), anweisung->GetBezeichnung(), anweisung->GetFeld(), anweisung->GetSeite(),
            anweisung->GetMasse()});
  return true;
}

void Y_PosTabBAnweisungsVergleichReporter::WriteTabelle(Y_Report& report) {
  WriteGepaart(report,
               {{L"NUMMER", L"value_20"},
                {L"BEZEICHNUNG", L"value"},
                {L"FELD", L"value_20"},
                {L"SEITE", L"value_20"},
                {L"MASSE", L"value_20"}},
               Y_ReportEntry::Left);
}

/*
 * Gathers how far a document and its positions have come into a tree of exchange items, then
 * writes a page from that tree. DoWork lets the document call back through the visitor interface,
 * which adds one entry with its amounts, states and positions, and GetReport prints what the visit
 * has left. Both halves meet in the keys of the tree, so a key must be spelt alike where it is set
 * and where it is printed. Positions come from the bill of quantities if the document has one,
 * else from its position table.
 */
#include "lumo/pricereports/YBelegStatusReporter.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"

using enum Y_ReportEntry::AT_Format;
using Reporter = Y_BelegStatusReporter;

Reporter::Y_BelegStatusReporter(IWorkerThread* thread) : Y_StatusReporterBasis(thread) {
  // The visit adds to the document list and the printing walks it, both without a null test, so it
  // has to exist before either runs.
  m_root.AddNew<Sequence>(L"belegliste");
}

bool Reporter::DoWork(IBeleg* beleg, Y_Report& report) {
  if (!beleg) return false;
  bool ok = Init(beleg);
  ok &= beleg->Visit(*this);
  // GetReport stands before ok so that the page is written even if the initialisation or the visit
  // failed. The failure still shows in the result.
  return GetReport(report, beleg) && ok;
}

bool Reporter::VisitBeleg(IBeleg& beleg) {
  // This test comes before anything is added, so a refused document leaves no empty entry in the
  // list.
  if (beleg.IsTransferBeleg()) {
    Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
    return false;
  }
  Item* item = &GetBelegListe()->AddNew<Item>(L"beleg");
  const bool ok = VisitBelegEntry(&beleg, item);
  // A bill of quantities takes precedence over the position table. Here and below, ok stands last
  // so that the positions are gathered even if the head data failed.
  if (const Y_LeistungsVerzeichnis* lv = beleg.GetLeistungsVerzeichnis())
    return ReportPositionsDatenToExchangeItem(lv->GetLeistungsVerzeichnisDaten(), item) && ok;
  // A partial payment without a bill of quantities is complete with its head data. It gets no
  // posliste, and WriteBelegToReport then leaves out the table.
  return (beleg.IsAbschlagsZahlung() || ReportPositionsDatenToExchangeItem(beleg.GetPositionsDaten(), item)) && ok;
}

bool Reporter::VisitBelegEntry(IBeleg* beleg, Item* item) {
  if (!beleg || !item) return false;
  AddText(*item, L"belegart", L"first", beleg->GetBelegArt().GetT());
  AddText(*item, L"belegnr", L"secnd", beleg->GetBelegNummer());
  AddText(*item, L"kurzbez", L"secnd", beleg->GetBezeichnung(L"\n"));
  const auto summe = [&](Text key, Y_Currency betrag) {  // a delivery note has none, which is not 0.00
    return beleg->Supports(Y_BelegFeature::BelegSummen) ? GetEvaluatedCurrencyString(key, betrag) : Y_LStringW();
  };
  AddText(*item, L"netto", L"secnd", summe(L"LUMO_REPORT_NETTO", beleg->GetBelegNettoSumme(m_ansicht)));
  AddText(*item, L"brutto", L"secnd", summe(L"LUMO_REPORT_BRUTTO", beleg->GetBelegBruttoSumme(m_ansicht)));
  return ReportStatusDatenToExchangeItem(beleg, item);
}

bool Reporter::AddPosition(Sequence& liste, int anzahl, const Y_ID& kid, const Y_PosNummer& nummer,
                           const Y_PosNummer& lvNummer, Text text) {
  // Asked before each row, so a cancelled run stops between two positions and keeps the rows
  // already made.
  if (HasToAbort()) return false;
  // The count is read before the new row is added: for three positions it runs 0, 1, 2.
  ReportPositionProgress(nummer, anzahl, liste.GetCount());
  Item& pos = liste.AddNew<Item>(L"pos");
  ReportValueToExchangeItem(
      L"links", {}, CreateLink(Y_AtQuendIdentity::Pos(), {kid.ToString()}, YTextOf(L"DETAILS ANZEIGEN")), false, &pos);
  AddText(pos, L"posnr", {}, nummer.ToString());
  AddText(pos, L"lvnr", {}, lvNummer.ToString());
  AddText(pos, L"kurzbez", {}, text);  // shown as the article number
  pos.AddNew<Sequence>(L"statusliste");
  return true;
}

bool Reporter::ReportPositionsDatenToExchangeItem(const Y_PosTab* posTab, Item* item) {
  if (!posTab || !item) return false;
  Y_PositionsListe positionen;
  // The positions are filtered into a list of their own first. Its length is the total for the
  // progress, and the same list later supplies the states, so rows and states cover the same
  // positions. A position that came from an earlier document is kept even if it cannot be handed
  // on.
  for (IPositionEntry* position : *posTab)
    if (position->SupportsPosUebernahme() || position->IsAusVorgBelegUebernommen() || position->IsAusVorgBelegKopiert())
      positionen.AddTail(position);
  Sequence& liste = item->AddNew<Sequence>(L"posliste");
  for (const IPositionEntry* position : positionen)
    if (!AddPosition(liste, positionen.Anzahl(), position->GetKid(), position->GetPosNbr(),
                     position->GetPosNbrArchitekt(), position->GetArtikelNr()))
      return false;
  // The states are fetched in one call for the whole list, once its rows exist.
  return ReportStatusDatenToExchangeItem(positionen, &liste);
}

bool Reporter::ReportPositionsDatenToExchangeItem(const Y_LvTab* lvTab, Item* item) {
  if (!lvTab || !item) return false;
  Y_LvTabEntryListe entries;
  // Origin plays no part here: an entry is listed only if it can be handed on.
  for (ILvTabEntry* entry : *lvTab)
    if (entry->SupportsPosUebernahme()) entries.AddTail(entry);
  Sequence& liste = item->AddNew<Sequence>(L"posliste");
  // An entry has a single number, which is passed twice and so fills both number columns. Its
  // short text goes where a position shows the article number.
  for (const ILvTabEntry* entry : entries)  // which has no article number
    if (!AddPosition(liste, entries.Anzahl(), entry->GetKid(), entry->GetLvNbr(), entry->GetLvNbr(),
                     entry->GetKurzBez()))
      return false;
  return ReportStatusDatenToExchangeItem(entries, &liste);
}

// ---- The page

bool Reporter::GetReport(Y_Report& report, IBeleg* beleg) {
  const Y_LStringW titel =
      GetEvaluatedString(L"REPORT_BELEGSTATUS_UEBERSICHT", beleg->GetBelegArt().GetT(), beleg->GetBelegNummer());
  return WritePage(report, beleg, titel, [&] {
    bool ok = true;
    // A document that fails does not stop the ones after it, as &= still calls the writer.
    for (const auto& item : *GetBelegListe()) ok &= WriteBelegToReport(report, *item->GetExchangeItemClass());
    return ok;
  });
}

bool Reporter::WriteBelegToReport(Y_Report& report, Item& beleg) {
  report.AddFormat(Table, true);
  // Two lines of four columns, in which an empty key leaves a gap. The gross amount thus stands
  // below the net amount.
  bool ok = WriteZeile(report, beleg, {L"belegart", L"belegnr", L"netto", {}});
  ok &= WriteZeile(report, beleg, {{}, L"kurzbez", L"brutto", {}});
  report.AddFormat(Table, false);
  report.AddNewLine();
  ok &= WriteStatesToReport(report, GetPositionsStatusListe(&beleg), OhneHerkunftUndUebergabe);
  if (const Sequence* positionen = beleg.GetItemSequence(L"posliste")) WritePositionenToReport(report, *positionen);
  return ok;
}

void Reporter::WritePositionenToReport(Y_Report& report, const Sequence& positionen) {
  const std::vector<StatusSpalte> bereiche = GetStatusSpalten();
  std::vector<Spalte> spalten{
      {L"LUMO_POSNR", L"col-posnr"}, {L"LUMO_LVNR", L"col-lvnr"}, {L"JOBSVC_ARTIKELNR", L"col-artnr"}};
  // Each state brings one heading but two cells, its progress and its picture. With four states
  // there are 3 + 4 + 1 = 8 headings over 3 + 8 + 1 = 12 cells.
  for (const StatusSpalte& bereich : bereiche) spalten.push_back(bereich.Kopf);
  spalten.push_back({L"INFO", L"col-links"});
  report.AddElement(Heading2, YTextOf(L"REPORT_PIS_POSITIONSDATEN"));
  BeginTable(report, spalten, {}, L"positionen");
  for (int index = 0; const auto& item : positionen) {
    const Item& pos = *item->GetExchangeItemClass();
    BeginRow(report, index++);
    // The order of the keys has to match the first three headings.
    for (Text key : Y_String_Array{L"posnr", L"lvnr", L"kurzbez"}) WriteRowValueToReport(report, pos.GetItemClass(key));
    WritePosStatesToReport(report, *GetPositionsStatusListe(item.get()), bereiche);
    WriteLinkValueToReport(report, pos.GetItemClass(L"links"));
  }
  report.AddFormat(Table, false);
}

void Reporter::WritePosStatesToReport(Y_Report& report, const Sequence& states,
                                      const std::vector<StatusSpalte>& spalten) {
  for (const StatusSpalte& spalte : spalten) {
    // States are looked up by name, so their order in the position does not matter. A state that
    // the position lacks still writes its two cells, or the cells after it would slip to the left.
    const auto found = std::ranges::find_if(states, [&](const auto& state) { return state->Equals(spalte.Name); });
    if (found == states.end()) {
      WriteCell(report, {});
      WriteCell(report, {});
      continue;
    }
    const Item& state = *(*found)->GetExchangeItemClass();
    // Pieces come and go in numbers, and the rest of their way is told in percent. Where they come from is no progress,
    // and shows no picture of one.
    const bool inStueck = IsStatus(state, Herkunft) || IsStatus(state, Uebergabe);
    WriteRowValueToReport(report, state.GetItemClass(inStueck ? Y_LStringW(L"progress") : L"przprogress"));
    if (IsStatus(state, Herkunft)) WriteEmptyValueToReport(report, state.GetItemClass(L"picprogress"));
    else WriteResourcePICValueToReport(report, state.GetItemClass(L"picprogress"));
  }
}

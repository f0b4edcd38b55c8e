/*
 * Builds the status page of one position. DoWork initialises the base, then the position calls
 * back into VisitEntry, which has VisitPositionEntry collect texts, prices, picture and states in
 * an item. GetReport comes last, because it lays out what was collected by then.
 */
#include "lumo/status/YPosTabStatusReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosNummer.h"

bool Y_PosTabStatusReporter::DoWork(IPositionEntry* position, Y_Report& report) {
  if (!position) return false;
  bool ok = Init(position->GetBeleg());
  // A failure is only noted in `ok`; the page is still written with what there is, and the answer
  // is false at the end.
  ok &= position->Visit(*this);
  return GetReport(report, position) && ok;
}

bool Y_PosTabStatusReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Entries of other kinds are passed over with true, as they have no states to show.
  constexpr Kinds mitStatus =
      AnyArtikel | KonstruktionsEntry | KonstruktionsVarEntry | SumPosTabEntry | SumZubehoerEntry;
  return !(kind & mitStatus) || VisitPositionEntry(dynamic_cast<IPositionEntry*>(&entry));
}

bool Y_PosTabStatusReporter::VisitPositionEntry(IPositionEntry* position) {
  // Without a document or a price nothing is added; AddPosItem below needs the document.
  const auto preis =
      position && position->GetBeleg() ? CreatePositionsPreis(*position, Y_PositionsPreis::Default()) : nullptr;
  if (!preis) return false;
  Item& pos = AddPosItem(*position->GetBeleg(), position->GetPosNbr(), position->GetPosNbrArchitekt(),
                         position->GetIdMwstKey());
  AddText(pos, L"kurzbez", L"col2", position->GetKurzBez());
  AddText(pos, L"verm", L"col2", position->GetVermassungsDescription());
  AddText(pos, L"posart", L"col1", position->GetPosArtKurzBez());
  AddText(pos, L"gpreis", L"col4", GetEvaluatedCurrencyString(L"LUMO_REPORT_GPREIS", preis->GetGesamtPreis()));
  if (position->IsKonstruktionsEntry()) {
    AddText(pos, L"dmenge", L"col2",
            GetEvaluatedEinheitenString(L"LUMO_REPORT_FMENGE", position->GetStueck(), GetEinheit(Y_EinheitId::Stueck)));
    AddText(pos, L"depreis", L"col3", GetEvaluatedCurrencyString(L"LUMO_REPORT_FEPREIS", preis->GetEinzelPreis()));
  } else {
    // Quantity per piece times pieces: 2.5 at 4 pieces is shown as 10. A construction shows its
    // bare piece count instead.
    const Y_Menge menge = position->GetMenge() * position->GetStueck();
    AddText(pos, L"dmenge", L"col2",
            GetEvaluatedEinheitenString(L"LUMO_REPORT_AMENGE", menge.GetValue(), menge.GetEinheit()));
    AddText(pos, L"depreis", L"col3", GetEvaluatedCurrencyString(L"LUMO_REPORT_AEPREIS", preis->GetArtikelPreis()));
  }
  const bool ok = ReportValueToExchangeItem(L"picture", {}, position->GetPicture(), &pos);
  // The call stands before `ok`, so the states are reported even if the picture failed.
  return ReportStatusDatenToExchangeItem(position, &pos) && ok;
}

bool Y_PosTabStatusReporter::GetReport(Y_Report& report, IPositionEntry* position) {
  // The field names in the rows below must match those used in VisitPositionEntry, such as kurzbez
  // or gpreis.
  const Y_LStringW titel = GetEvaluatedString(L"REPORT_POSITIONSSTATUS_UEBERSICHT", position->GetPosNbr().ToString());
  const auto inhalt = [&] {
    return WritePosTabToReport(report,
                               {{L"posnr", L"kurzbez", {}, L"gstate"},
                                {L"lvnr", L"verm", L"mwst", {}},
                                {L"posart", L"dmenge", L"depreis", L"gpreis"},
                                {{}, {}, {}, {}},
                                {L"picture"}},
                               NurProzent);
  };
  return WritePage(report, [&] { return WriteKopfdatenToReport(position, report, titel); }, inhalt);
}

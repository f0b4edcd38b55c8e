/*
 * Gets the working times of a document or a position from a Y_PosTabZeitenErmittler and writes
 * them as three tables on one page. DoWork sets the calculation scheme, runs the ermittler, takes
 * over its lists and only then calls GetReport. The writing methods are const and read nothing but
 * these members, so they depend on that order. The three tables end with the same footer.
 */
#include "lumo/reports/YPosTabZeitenReporter.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "platform/screen/YResource.h"

using enum Y_ReportEntry::AT_Format;

// A failed Init still lets the page be written but makes the result false. If the ermittler fails,
// its error is passed on and there is no page.
bool Y_PosTabZeitenReporter::DoWork(IBeleg* beleg, Y_Report& report) {
  if (!beleg || !beleg->GetPositionsDaten()) return false;
  const bool ok = Init(beleg);
  m_kalkSchema = beleg->GetKalkulationsSchema();
  Y_PosTabZeitenErmittler ermittler(GanzerBeleg, GetWorkerThread());
  if (!ermittler.DoWork(beleg)) return YFail(GetError(), ermittler.GetError());
  TakeOver(ermittler);
  return GetReport(report, beleg) && ok;
}

// The position must belong to a document, because the calculation scheme comes from there. Here
// the ermittler is given the scheme as well, and other flags than for a whole document.
bool Y_PosTabZeitenReporter::DoWork(IPositionEntry* position, Y_Report& report) {
  if (!position || !position->GetBeleg()) return false;
  const bool ok = Init(position);
  m_kalkSchema = position->GetBeleg()->GetKalkulationsSchema();
  Y_PosTabZeitenErmittler ermittler(MitAlternativen | MitBedarf | Summiert, GetWorkerThread());
  if (!ermittler.DoWork(position, m_kalkSchema)) return YFail(GetError(), ermittler.GetError());
  TakeOver(ermittler);
  return GetReport(report, position) && ok;
}

// The ermittler is local to DoWork, so its results are kept in members for the page. Assigning
// replaces the lists of an earlier run.
void Y_PosTabZeitenReporter::TakeOver(const Y_PosTabZeitenErmittler& ermittler) {
  m_jeKostenstelle = ermittler.GetZeitenJeKostenstelle();
  m_jeArbeitsPlatz = ermittler.GetZeitenJeArbeitsPlatz();
  m_jeKstJeApl = ermittler.GetZeitenJeKstJeApl();
}

// Adds up the list by workplace and no other, so the footers agree whichever table they stand
// below. Entries of 30 minutes and of 12 minutes for Montage give 42, or 12 with nurMontage.
Y_ArbeitsZeit Y_PosTabZeitenReporter::GetSumme(bool nurMontage) const {
  Y_ArbeitsZeit summe;
  for (const Y_EinzelZeit* zeit : m_jeArbeitsPlatz)
    if (!nurMontage || zeit->IsMontageZeit()) summe += zeit->GetVorgabeZeit();
  return summe;
}

// ---- The page

bool Y_PosTabZeitenReporter::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(L"REPORT_ZEITEN_UEBERSICHT"), [&] { return WriteZeitDatenToReport(report); });
}

bool Y_PosTabZeitenReporter::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, YTextOf(L"REPORT_ZEITEN_UEBERSICHT_POS"),
                   [&] { return WriteZeitDatenToReport(report); });
}

// The block opened here must be closed again after the tables. Each table is ended by its own
// footer.
bool Y_PosTabZeitenReporter::WriteZeitDatenToReport(Y_Report& report) const {
  report.AddFormat(Block, true).SetCSSClassID(L"main");
  WriteZeitenJeKostenstelleToReport(report);
  WriteZeitenJeKostenstelleJeArbeitsplatzToReport(report);
  WriteZeitenToReport(report);
  report.AddFormat(Block, false);
  return true;
}

Y_LStringW Y_PosTabZeitenReporter::AlsMinuten(Y_ArbeitsZeit zeit) const {
  return GetValueFormattedAsEinheit(zeit.GetArbeitsMinuten(), GetEinheit(Y_EinheitId::Minute));
}

Y_LStringW Y_PosTabZeitenReporter::AlsStunden(Y_ArbeitsZeit zeit) const {
  return GetValueFormattedAsEinheit(zeit.GetArbeitsStunden(), GetEinheit(Y_EinheitId::Stunde));
}

// Ends the table its caller began, so a caller must neither end it itself nor write rows
// afterwards. Each line has the minutes first and the same time in hours in brackets.
void Y_PosTabZeitenReporter::WriteZeitenFooterToReport(Y_Report& report) const {
  const auto zeile = [&](Text key, Y_ArbeitsZeit zeit) {
    return GetEvaluatedString(key, AlsMinuten(zeit), L"(" + AlsStunden(zeit) + L")");
  };
  report.AddFormat(Table, false);
  WriteSummenZeilen(
      report, {zeile(L"GESAMTZEIT", GetSummeArbeitsZeit()), zeile(L"REPORT_MONTAGEANTEIL", GetSummeMontageZeit())},
      Heading2, true);
}

// Writes the last three cells of a row, so the heads of a calling table must end with factor,
// minutes and hours.
void Y_PosTabZeitenReporter::WriteFaktorUndZeit(Y_Report& report, const Y_ID& kostenstelle, double minuten,
                                                Text css) const {
  // The factor is only shown and must not be multiplied in again: 60 minutes with a factor of 1.2
  // are written as 60. It stays 1 unless the scheme sets another.
  double faktor = 1;  // the minutes contain it
  m_kalkSchema.GetFertFaktorByKid(kostenstelle, faktor);
  WriteZahl(report, GetValueFormattedAsMenge(faktor, 3));
  WriteZahl(report, AlsMinuten(Y_ArbeitsZeit(minuten)), css);
  WriteZahl(report, AlsStunden(Y_ArbeitsZeit(minuten)), css);
}

void Y_PosTabZeitenReporter::WriteZeitenJeKostenstelleToReport(Y_Report& report) const {
  WriteAbschnitt(report, L"REPORT_ZEITENJEKOSTENSTELLE");
  BeginTable(report, {{L"KOSTENSTELLE", L"key20"},
                      {L"BEZEICHNUNG", L"key50"},
                      {L"MONTAGEART", L"key25"},
                      {L"BASESVC_FAKTOR", L"key25"},
                      {L"FERTIGUNGSMINUTEN", L"key50"},
                      {L"F-STUNDEN", L"key25"}});
  // The index gives BeginRow the number of the row, counted from 0.
  for (int index = 0; const Y_KstZeitenEntry* zeit : m_jeKostenstelle) {
    BeginRow(report, index++);
    for (Text text : {zeit->kostenstelleNr, zeit->kostenstelleBez, zeit->montageArt}) WriteCell(report, text);
    WriteFaktorUndZeit(report, zeit->kostenstelleId, zeit->minuten, {});
  }
  WriteZeitenFooterToReport(report);
}

// Like the table above, but with two text columns before the three of WriteFaktorUndZeit.
void Y_PosTabZeitenReporter::WriteZeitenJeKostenstelleJeArbeitsplatzToReport(Y_Report& report) const {
  WriteAbschnitt(report, L"REPORT_ZEITENJEKOSTENSTELLEJEARBETSPLATZ");  // so the texts name it
  BeginTable(report, {{L"KOSTENSTELLE", L"key20"},
                      {L"STOCKSVC_PLATZNR", L"key20"},
                      {L"BASESVC_FAKTOR", L"key25"},
                      {L"FERTIGUNGSMINUTEN", L"key50"},
                      {L"F-STUNDEN", L"key25"}});
  for (int index = 0; const Y_KstJeAplZeitenEntry* zeit : m_jeKstJeApl) {
    BeginRow(report, index++);
    for (Text text : {zeit->kostenstelleNr, zeit->arbeitsPlatzNr}) WriteCell(report, text, L"value");
    WriteFaktorUndZeit(report, zeit->kostenstelleId, zeit->minuten, L"value");
  }
  WriteZeitenFooterToReport(report);
}

// Lists the entries that GetSumme adds up, so the minutes in the footer are the sum of this
// column. Hourly rate and number of workers stand beside the time and are not multiplied into it.
void Y_PosTabZeitenReporter::WriteZeitenToReport(Y_Report& report) const {
  WriteAbschnitt(report, L"REPORT_ZEITENJEPLATZ");
  BeginTable(report, {{L"STOCKSVC_PLATZNR", L"key15"},
                      {L"KOSTENSTELLE", L"key20"},
                      {L"BEZEICHNUNG", L"key50"},
                      {L"BASESVC_VORGABEZEITEN_STUNDENSATZ", L"key20"},
                      {L"STOCKSVC_ARBEITER", L"key20"},
                      {L"FERTIGUNGSMINUTEN", L"key20"}});
  for (int index = 0; const Y_EinzelZeit* zeit : m_jeArbeitsPlatz) {
    BeginRow(report, index++);
    for (Text text : {MakeString(zeit->GetArbeitsPlatzNr()), zeit->GetKostenStelleBez(), zeit->GetArbeitsPlatzBez()})
      WriteCell(report, text);
    WriteZahl(report, GetValueFormattedAsPreis(zeit->GetStundenSatz()));
    WriteZahl(report, GetValueFormattedAsMenge(zeit->GetArbeiterAnzahl(), 3));
    WriteZahl(report, AlsMinuten(zeit->GetVorgabeZeit()));
  }
  WriteZeitenFooterToReport(report);
}

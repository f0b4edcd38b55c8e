/*
 * Writes a table of turnover in which the lines of each commission group are followed by the sum
 * of that group. VisitBelegBasis has the sums worked out, keeps them in m_jeEintrag and
 * m_jeGruppe, and calls GetReport, which writes head, table and foot. WriteCoreReport reads both
 * lists, so they must be filled before it runs. A part that fails turns the result to false, but
 * the parts after it are still written.
 */
#include "lumo/reports/YBelegVertreterSummenReporter.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/reports/YUnterNummern.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YStammdaten.h"

using enum Y_ReportEntry::AT_Format;
using Reporter = Y_BelegVertreterSummenReporter;

Reporter::Y_BelegVertreterSummenReporter(Y_Report* report, IWorkerThread* thread)
    : Y_BelegReporterBasis(Provision, thread) {
  // The member belongs to the base class and can only be assigned in the body. It stays set
  // outside of DoWork, so a document can visit this object directly.
  m_report = report;
}

bool Reporter::VisitBelegBasis(IBeleg* beleg) {
  Y_VertreterSummenErsteller ersteller;
  if (!Init(beleg)) return false;
  if (!ersteller.DoWork(beleg)) return YFail(GetError(), ersteller.GetError());
  m_jeEintrag = ersteller.GetSummenJeEintrag();
  m_jeGruppe = ersteller.GetSummenJeProvisionsGruppe();
  return GetReport(beleg, *m_report);
}

// Not a WritePage: it has no frame, and keeps the default style sheet.
bool Reporter::GetReport(IBeleg* beleg, Y_Report& report) {
  // The results are joined with &= and not with &&, which would skip the later parts after a
  // failure. For the same reason the foot is called to the left of "&& ok".
  bool ok = WriteCSSToReport(report);
  ok &= WriteKopfdatenToReport(report, beleg, YTextOf(L"REPORT_VERTRETERSUMMEN_UEBERSICHT"));
  ok &= WriteCoreReport(report, *beleg);
  return WriteFussdatenToReport(report) && ok;
}

bool Reporter::WriteKopfdatenToReport(Y_Report& report, const IBeleg* beleg, Text title) const {
  // Checked before the first element is added, so the head is either there in full or not at all.
  if (!beleg || !beleg->GetVorgang()) return false;
  report.AddElement(Heading1, title).SetAlign(Y_ReportEntry::Center);
  report.AddLine();
  report.AddString(GetEvaluatedString(L"LUMO_REPORT_HEADER_VORGANG", beleg->GetVorgang()->GetVorgangsNummer()));
  report.AddNewLine();
  report.AddString(
      GetEvaluatedString(L"LUMO_REPORT_HEADER_BELEG", beleg->GetBelegArt().GetT(), beleg->GetBelegNummer()));
  report.AddNewLine();
  report.AddLine();
  return true;
}

bool Reporter::WriteCoreReport(Y_Report& report, const IBeleg& beleg) {
  BeginTable(report, {{L"POSITION", L"key15"},
                      {L"ARTIKEL", L"key50"},
                      {L"UMSATZ", L"key15"},
                      {L"RABATTIERTER_UMSATZ", L"key15"},
                      {L"LUMO_RABATT_EXTERN", L"key10"},
                      {L"SKONTOBEREINIGTER_UMSATZ", L"key15"},
                      {L"RABATT_EXTERN_SKONTO", L"key10"},
                      {L"PROVISIONSBASIS_DECKUNGSBEITRAG", L"key15"},
                      {L"GEWINN", L"key15"}});
  const std::map<Y_ID, Texte> namen = GetEntryDaten(beleg);
  bool ok = true;
  // The groups set the order of the table, and each one picks its own lines from the full list. A
  // line whose IdUmsatzTraeger matches no group is therefore not shown.
  for (const Summe& gruppe : m_jeGruppe) {
    for (const Summe& summe : m_jeEintrag) {
      if (summe.IdUmsatzTraeger != gruppe.IdUmsatzTraeger) continue;
      // A line without a name is left out and makes the result false, while the rest of the table
      // goes on.
      if (const auto name = namen.find(summe.IdEntry); name != namen.end())
        WriteTeilSummeToReport(report, name->second, summe, L"value");
      else ok = false;
    }
    if (const auto name = GetProvigruppenDaten(gruppe)) WriteTeilSummeToReport(report, *name, gruppe, L"value_b");
    else ok = YFail(GetError(), L"LUMO_ERR_PROVISIONSGRUPPE_OHNE_SUMME");
  }
  report.AddFormat(Table, false);
  return ok;
}

// Writes one row of nine cells, which must match the columns of BeginTable in number and order:
// two texts, the turnover, two pairs of amount and percentage, then contribution and profit.
void Reporter::WriteTeilSummeToReport(Y_Report& report, const Texte& texte, const Summe& summe, Text css) const {
  const Y_Currency umsatz = summe.NettoSummeUnrabattiert;
  report.AddFormat(Row, true);
  for (Text text : texte) WriteCell(report, text, css, Y_ReportEntry::Left);
  WriteZahl(report, GetValueFormattedAsPreis(umsatz), css);
  // Both percentages are measured against the full turnover and not against the amount before.
  // With 1000 in full, 900 after rebate and 882 after cash discount as well, they are 10 and 11.8.
  for (const Y_Currency rest : {summe.NettoSumme, summe.NettoSummeSkontoBereinigt}) {
    WriteZahl(report, GetValueFormattedAsPreis(rest), css);
    WriteZahl(report, GetValueFormattedAsProzent(Y_Percent::CalcPercent(umsatz - rest, umsatz).GetValue(), 2), css);
  }
  WriteZahl(report, GetEkPreisAsString(summe.DeckungsBeitrag), css);
  WriteZahl(report, GetEkPreisAsString(summe.Gewinn), css);
}

std::map<Y_ID, Reporter::Texte> Reporter::GetEntryDaten(const IBeleg& beleg) {
  // An emplace leaves an existing key alone, so what comes first wins: this text for the id of all
  // entries, then the entries, then the totals lines.
  std::map<Y_ID, Texte> namen{
      {Y_KidFactory::GetKidAlleEintraege(), {Y_LStringW(), YTextOf(L"VERRECHNETE_ZUABSCHLAEGE")}}};
  Y_UnterNummern nummern;
  Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(), [&](IPosTabEntry& entry) {
    namen.emplace(entry.GetKid(), Texte{nummern.BuildPositionsNr(entry), entry.GetArtikelNr()});
    return true;
  });
  // For derived reports: the sums here book every line under all entries. Its short text says what the line is.
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    namen.emplace(zeile->GetKid(), Texte{YTextOf(L"BASESVC_ZUABSCHLAG_ZUSCHLAG"), zeile->GetKurzBez()});
  return namen;
}

// The id for no entry is answered without asking the server. An unknown group gives nullopt, which
// WriteCoreReport turns into an error in place of the sum row.
std::optional<Reporter::Texte> Reporter::GetProvigruppenDaten(const Summe& summe) {
  if (summe.IdUmsatzTraeger == Y_KidFactory::GetKidKeinenEintrag())
    return Texte{YTextOf(L"KEINEINTRAG"), YTextOf(L"KEINEINTRAG")};
  const auto* gruppe = YGetProvisionsGruppenServer().GetEntry(summe.IdUmsatzTraeger);
  return gruppe ? std::optional(Texte{gruppe->GetKurzBez(), gruppe->GetLangBez()}) : std::nullopt;
}

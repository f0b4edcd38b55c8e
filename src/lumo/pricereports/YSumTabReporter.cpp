/*
 * Writes the totals table of a document as one block into a report that the caller provides.
 * DoWork notes the report and prepares the settings, VisitSumTab opens block and table and sends
 * itself through the lines, and the visit methods choose a style and values for each line.
 * WriteZeile then turns these into a row. The steps share m_report, which must be set before a
 * line is visited and is not owned.
 */
#include "lumo/pricereports/YSumTabReporter.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"

using enum Y_ReportEntry::AT_Format;

bool Y_SumTabReporter::DoWork(Y_SumTab* sumTab, Y_Report& report) {
  if (!sumTab) return false;
  m_report = &report;
  const bool ok = Init(sumTab->GetOwner());
  // The visit stands first, so the table is written even if Init failed; with ok in front, the
  // short circuit would skip it.
  return VisitSumTab(sumTab) && ok;
}

bool Y_SumTabReporter::VisitSumTab(Y_SumTab* sumTab) {
  if (!sumTab || !m_report) return false;
  m_report->SetPrintable(true);
  bool ok = WriteCSSToReport(*m_report);
  m_report->AddFormat(Block, true).SetCSSClassID(L"summen");
  m_report->AddElement(Heading2, YTextOf(L"STD_ZUABSCHLAGVW")).SetAlign(Y_ReportEntry::Center);
  m_report->AddNewLine();
  // The operator &= does not short-circuit: after a failure the lines are still visited and the
  // block is still closed.
  ok &= WriteHeaderToReport(*m_report);
  ok &= sumTab->VisitZeilen(*this, GetError(), GetWorkerThread());
  m_report->AddFormat(Block, false);
  return ok;
}

// The order of these five columns must match the five cells that WriteZeile writes.
bool Y_SumTabReporter::WriteHeaderToReport(Y_Report& report) const {
  BeginTable(report,
             {{L"BEZEICHNUNG", L"summe_bezeichnung"},
              {L"NETTO", L"summe_netto"},
              {L"MWST", L"summe_mwst"},
              {L"PROZENTZEICHEN", L"summe_prozent"},
              {L"SUMME", L"summe_summe"}},
             L"summen");
  return true;
}

// The first match wins, so the order counts. Lines that are left out answer true, because nothing
// has failed.
bool Y_SumTabReporter::VisitLine(ISumTabEntry& line) {
  const auto summe = [&](Text css) { return WriteZeile(line, {.Css = css, .Summe = line.GetEndBetrag(m_ansicht)}); };
  // Must come before the next test, which would otherwise write the undiscounted sum in every
  // mode.
  if ((line.IsPositionsSummenUnrabattiertEntry() || line.IsRabattSummenEntry()) && !IsModeSet(MitAlternativen))
    return true;
  if (line.IsPositionsSummenEntry() || line.IsPositionsSummenUnrabattiertEntry()) return summe(L"summepositionen");
  if (line.IsNettoSummenEntry()) return summe(L"summe_netto");
  if (line.IsBruttoSummenEntry()) return summe(L"summe_brutto");
  if (line.IsZahlBarSummenEntry() || line.IsZahlBarTeilSummenJeMwstEntry()) return summe(L"zahlbar");
  if (line.IsKundenRabattEntry() && line.IsVerrechnet()) return true;
  if ((line.IsKundenRabattEntry() || line.IsWarenGruppenRabattEntry()) && line.IsInAktiv()) return true;
  const auto* vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&line);
  if (vorMwst && !vorMwst->HasWirkung()) return true;

  // A default that the branches below adjust. The last of them drops it and builds a row with the
  // style for lines before VAT.
  Zeile zeile = GetZuAbschlag(line, L"zuabschlag_nach_mwst");
  if (line.IsRabattSummenEntry()) {
    zeile.Css = L"rabattsumme";
    zeile.Prozent = line.GetZuschlagPrz().GetValue();  // shown, though the line is absolute
  } else if (line.IsAbschlagZahlungsEntry() || line.IsTeilRechnungsEntry()) {
    zeile.Netto = line.GetAusgangsBetrag(m_ansicht);
  } else if (!line.IsZuAbschlagNachMwstEntry() && !line.IsGewaehrleistungsEinbEntry()) {
    return WriteZuAbschlagVorMwstToReport(&line);
  }
  return WriteZeile(line, zeile);
}

bool Y_SumTabReporter::WriteZuAbschlagVorMwstToReport(const ISumTabEntry* line) {
  return line && WriteZeile(*line, GetZuAbschlag(*line, L"zuabschlag_vor_mwst"));
}

bool Y_SumTabReporter::VisitMwstSummenEntry(Y_MwstSummenEntry* line) {
  // The pointer becomes the answer: null is a failure, an inactive line is done without a row.
  if (!line || line->IsInAktiv()) return line;
  const Y_MwstSettings* settings = line->GetMwstSettings();
  Y_Prozent satz;
  if (!settings) return YFail(GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING");
  if (!settings->GetMwstProzent(satz, line->GetIdMwstKey())) return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
  // The taxed amount goes under netto and the tax under summe: 100.00 at 19 percent fills the
  // cells with 100.00, 19 and 19.00.
  return WriteZeile(*line,
                    {L"mwst", line->GetAusgangsBetrag(m_ansicht), satz.GetValue(), line->GetZuschlagBetrag(m_ansicht)});
}

// An absolute line gets no percentage, so its cell stays empty instead of showing a zero.
Y_SumTabReporter::Zeile Y_SumTabReporter::GetZuAbschlag(const ISumTabEntry& line, Text css) const {
  return {.Css = css,
          .Prozent = line.IsAbsolut() ? std::nullopt : std::optional(line.GetZuschlagPrz().GetValue()),
          .Summe = line.GetZuschlagBetrag(m_ansicht)};
}

// Values that are not set still get an empty cell, or the later ones would move to the left. The
// cell styles derive from that of the row: mwst gives mwst_netto, mwst_prozent and so on.
bool Y_SumTabReporter::WriteZeile(const ISumTabEntry& line, const Zeile& zeile) {
  if (!m_report) return false;
  m_report->AddFormat(Row, true).SetCSSClassID(zeile.Css);
  WriteDruckTextValueToReport(line, zeile.Css + L"_bezeichnung");
  WriteZahl(*m_report, zeile.Netto ? GetValueFormattedAsPreis(*zeile.Netto) : Y_LStringW(), zeile.Css + L"_netto");
  WriteZahl(*m_report, {}, zeile.Css + L"_mwst");  // a VAT line has its rate and amount in the next two
  WriteZahl(*m_report, zeile.Prozent ? GetValueFormattedAsProzent(*zeile.Prozent, 2) : Y_LStringW(),
            zeile.Css + L"_prozent");
  WriteZahl(*m_report, GetValueFormattedAsPreis(zeile.Summe), zeile.Css + L"_summe");
  m_report->AddFormat(Row, false);
  return true;
}

void Y_SumTabReporter::WriteDruckTextValueToReport(const ISumTabEntry& line, Text css) {
  IRTFStream text;
  Y_Error error;
  m_report->AddAlignedFormat(Cell, Y_ReportEntry::Left, true).SetCSSClassID(css);
  // A failure is only added to the errors of the reporter. The row is written all the same, with
  // the short name if no text came out.
  if (!line.GetMultiLanguageDruckTxt().GetText(line.GetMandantenIsoSprachCode(), text, error))
    GetError().AddTailError(error);
  if (text.IsEmpty()) m_report->AddString(line.GetKurzBez());
  else text.ToReport(*m_report);
  m_report->AddFormat(Cell, false);
}

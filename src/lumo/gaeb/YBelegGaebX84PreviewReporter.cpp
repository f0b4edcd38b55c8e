/*
 * Writes a bill of quantities as a readable report of the bid, reading the bill directly and not
 * the exported tree. DoWork keeps the report in m_report, because Visit hands back the bill alone,
 * and VisitLeistungsVerzeichnis then lays out head, main block and foot. The main block holds
 * general data, project, award, positions and totals in that order. Results are gathered without
 * short-circuiting, so a section that fails does not stop those after it. Each opened block, table
 * or row has to be closed again, also when a section in between has failed.
 */
#include "lumo/gaeb/YBelegGaebX84PreviewReporter.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/gaeb/YGaebBieter.h"
#include "lumo/gaeb/YGaebX84DatenErstellerBasis.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"

using Reporter = Y_BelegGaebX84PreviewReporter;
using Tag = Y_ReportEntry;

namespace {
// Leaves the table open: the caller adds the rows and must end with CloseTable. The key is looked
// up here, so callers pass the key and not the text.
void OpenTable(Y_Report& report, Tag::AT_Format heading, const Y_LStringW& key) {
  report.AddElement(heading, YTextOf(key));
  report.AddNewLine();
  report.AddFormat(Tag::Table, true);
}

void CloseTable(Y_Report& report) {
  report.AddFormat(Tag::Table, false);
  report.AddNewLine();
}

// The class name, such as "key25", has to match a th rule of the style sheet, which sets the width
// of the column.
Y_ReportTableHeadDef Column(const Y_LStringW& key, const Y_LStringW& css) { return {YTextOf(key), css, {}}; }
}  // namespace

bool Reporter::DoWork(IBeleg* beleg, Y_Report& report) {
  if (!beleg || HasToAbort()) return false;
  // The pointer is needed only during the visit below, but it is not reset afterwards; the report
  // has to live at least until Visit returns.
  m_report = &report;
  const bool initialised = Init(beleg);
  // Visit comes first in the condition, so the report is written even if Init fails; the answer is
  // then still false.
  return beleg->Visit(*this) && initialised;
}

bool Reporter::VisitLeistungsVerzeichnis(Lv* lv) {
  if (!lv || !m_report) return false;
  Y_Report& report = *m_report;
  // The preview brings its own rules, written two lines below, in place of the default sheet.
  report.SetUseDefaultStyleSheet(false);
  report.AddFormat(Tag::Block, true).SetCSSClassID(L"report");
  WriteVorschauCSSToReport(report);
  bool ok = WriteKopfdatenToReport(lv, report, YTextOf(L"REPORT_ANGEBOTSABGABE"));
  report.AddNewLine();
  // The &= evaluates its right side in any case, so the foot and the closing of the block are
  // reached after a failure too.
  ok &= WriteGaebBelegToReport(report, *lv);
  report.AddNewLine();
  ok &= WriteFussdatenToReport(report);
  report.AddFormat(Tag::Block, false);
  return ok;
}

bool Reporter::WriteGaebBelegToReport(Y_Report& report, Lv& lv) {
  report.AddFormat(Tag::Block, true).SetCSSClassID(L"main");
  WriteGaebInfoToReport(report);
  // Each part runs whatever the one before it returned. With no project, for instance, the award,
  // the positions and the totals still appear, and only the answer becomes false.
  bool ok = WriteProjectToReport(report, lv);
  ok &= WriteAwardToReport(report, lv);
  ok &= WriteBoQBodyToReport(report, lv);
  ok &= WriteTotalsToReport(report, lv);
  report.AddFormat(Tag::Block, false);
  return ok;
}

// ---- The head of the bid

void Reporter::WriteSection(Y_Report& report, Tag::AT_Format heading, Text key, const std::vector<Zeile>& zeilen) {
  // With no rows the heading still stands above an empty table, which is how the catalogue section
  // is shown.
  OpenTable(report, heading, key);
  for (const Zeile& zeile : zeilen) WriteDefaultRowToReport(report, zeile.Key, zeile.Value);
  CloseTable(report);
}

// The key is looked up but the value is shown as it comes. A value that is itself a key must be
// looked up by the caller, as the award does for the exchange phase.
void Reporter::WriteDefaultRowToReport(Y_Report& report, Text key, Text value) {
  report.AddFormat(Tag::Row, true);
  for (Text text : {YTextOf(key), value}) WriteCell(report, text, {}, Tag::Left);
  report.AddFormat(Tag::Row, false);
}

void Reporter::WriteGaebInfoToReport(Y_Report& report) const {
  using Bid = Y_GaebX84DatenErstellerBasis;
  report.AddNewLine();
  // Version and program names come from the base class of the export, so preview and file agree on
  // them. Date and time are those of this run of the preview.
  WriteSection(report, Tag::Heading1, L"REPORT_INFORMATIONEN_ZUM_GAEB_DATENAUSTAUSCH",
               {{L"REPORT_GAEB_XML_VERSION", Bid::GetGaebVersion()},
                {L"REPORT_DATUM_DER_VERSION_DES_KATALOGS", Bid::GetGaebVersionDate()},
                {L"REPORT_ERSTELLUNGSDATUM_DER_DATEI", GetValueFormattedAsDate(Y_Date::GetCurrentDate())},
                {L"REPORT_ERSTELLUNGSZEIT_DER_DATEI", GetValueFormattedAsTime(Y_Time::GetActualTime())},
                {L"REPORT_PROGRAMMSYSTEM", Bid::GetProgSystem()},
                {L"REPORT_UMSETZPROGRAMM", Bid::GetProgName()}});
}

bool Reporter::WriteProjectToReport(Y_Report& report, const Lv& lv) {
  // The same condition and error as in the export, tested before the heading so that no empty
  // section appears.
  if (!lv.GetVorgang()) return YFail(GetError(), L"ERR_CASESVC_VORGANG_NOTFOUND");
  report.AddNewLine();
  // A row given by its key alone has an empty value and shows just the caption.
  WriteSection(report, Tag::Heading1, L"REPORT_INFORMATIONEN_ZUM_PROJEKT",
               {{L"REPORT_NAME", lv.GetProjektNr()},
                {L"REPORT_BEZEICHNUNG", lv.GetProjektDesc()},
                {L"REPORT_KURZBESCHREIBUNG", lv.GetBelegNummer()},
                {L"REPORT_WÄHRUNG", lv.GetMandantenWaehrung().GetIsoCode()},
                {L"REPORT_WÄHRUNGSBEZEICHNUNG", lv.GetMandantenWaehrung().GetBezeichnung()},
                {L"REPORT_BIETER_KOMMENTAR_ZUGELASSEN"},
                {L"REPORT_EINHEITSPREISE_NACHKOMMASTELLEN"}});
  return true;
}

bool Reporter::WriteAwardToReport(Y_Report& report, const Lv& lv) {
  WriteSection(report, Tag::Heading1, L"REPORT_VERGABE",
               {{L"REPORT_DATENAUSTAUSCHPHASE", YTextOf(L"REPORT_X84_ANGEBOTSABGABE")}});
  WriteAwardInfoToReport(report, lv);
  // The result is kept until the end, because the head of the bill is to follow even without a
  // bidder.
  const bool ok = WriteBidderToReport(report, lv);
  WriteBoQToReport(report, lv);
  return ok;
}

void Reporter::WriteAwardInfoToReport(Y_Report& report, const Lv& lv) {
  // Most rows are a caption alone: nothing here knows their values. "ANGEBTOSDATUM" is spelled so.
  WriteSection(report, Tag::Heading2, L"REPORT_INFORMATIONEN_ZUR_VERGABE",
               {{L"REPORT_VERGABEART"},
                {L"REPORT_WÄHRUNG", lv.GetMandantenWaehrung().GetIsoCode()},
                {L"REPORT_WÄHRUNGSBEZEICHNUNG", lv.GetMandantenWaehrung().GetBezeichnung()},
                {L"REPORT_ANGEBTOSDATUM"},
                {L"REPORT_DATUM_UND_UHRZEIT_DES_ERÖFFNUNGSTERMINS"},
                {L"REPORT_DEBITOREN_NUMMER"},
                {L"REPORT_ORT_DER_ABGABE"},
                {L"REPORT_VOR_BEGINN_DER_AUSFÜHRUNGSZEIT"},
                {L"REPORT_VOR_ENDE_DER_AUSFUEHRUNGSZEIT"},
                {L"REPORT_AUFTRAGSNUMMER"},
                {L"REPORT_AUFTRAGSDATUM"},
                {L"REPORT_ART_DER_ABNAHME"},
                {L"REPORT_DATUM_DER_ABNAHME"},
                {L"REPORT_DAUER_DER_GEWAEHRLEISTUNG"},
                {L"REPORT_EINHEIT_DER_GEWAEHRLEISTUNG"},
                {L"REPORT_ENDE_DER_GEWAEHRLEISTUNG"},
                {L"REPORT_AUSFÜHRUNGSBÜRGSCHAFT_PRZ"},
                {L"REPORT_GEWÄHRLEISTUNGSBÜRGSCHAFT_PRZ"},
                {L"REPORT_INFORMATIONEN_ZUM_NACHTRAG"},
                {L"REPORT_INFORMATIONEN_ZUR_INSTANDHALTUNG"},
                {L"REPORT_INFORMATIONEN_ZUM_RAHMENVERTRAG"},
                {L"REPORT_SKONTO"}});
}

bool Reporter::WriteBidderToReport(Y_Report& report, const Lv& lv) {
  const auto bieter = Y_GaebBieter::Of(lv, GetError());
  // Returns before the heading; the error object was already handed to Of.
  if (!bieter) return false;
  // The rows with "LEERTEXT" carry the further parts of the name. Values stand here in full,
  // whereas the export cuts them to its limits, for example 40 characters for a name. The country
  // is shown in the last row.
  WriteSection(report, Tag::Heading2, L"REPORT_BIETER/AUFTRAGNEHMER",
               {{L"REPORT_NAME", bieter->Anschrift.GetName()},
                {L"LEERTEXT", bieter->Anschrift.GetVorname()},
                {L"LEERTEXT", bieter->Anschrift.GetZusatz()},
                {L"LEERTEXT", bieter->Anschrift.GetZusatz2()},
                {L"REPORT_STRASSE_UND_HAUSNUMMER", bieter->Anschrift.GetPostStrasse()},
                {L"REPORT_POSTLEITZAHL", bieter->Anschrift.GetPostPlz()},
                {L"REPORT_ORT", bieter->Anschrift.GetOrt()},
                {L"REPORT_LÄNDERBEZEICHNUNG"},
                {L"REPORT_ANSPRECHPARTNER", bieter->Ansprechpartner},
                {L"REPORT_TELEFON", bieter->Telefon},
                {L"REPORT_TELEFAX", bieter->Fax},
                {L"REPORT_E_MAIL", bieter->EMail},
                {L"REPORT_UMSATZSTEUER_ID", bieter->UmstId},
                {L"REPORT_DV_NUMMER"},
                {L"REPORT_VERGABENUMMER"},
                {L"REPORT_DEBITOREN_NUMMER"},
                {L"REPORT_ART_DES_STAATES"},
                {L"REPORT_NAME_DES_STAATES", bieter->Land}});
  return true;
}

// ---- The head of the bill

void Reporter::WriteBoQToReport(Y_Report& report, const Lv& lv) const {
  WriteSection(report, Tag::Heading1, L"REPORT_INFORMATIONEN_ZUM_LV",
               {{L"REPORT_ID", lv.GetGaebId()},
                {L"REPORT_NAME", lv.GetGaebNr()},
                {L"REPORT_BEZEICHNUNG", lv.GetGaebDesc()},
                {L"REPORT_NACHTRAGSNUMMER"},
                {L"REPORT_STATUS_DES_NACHTRAGES"},
                {L"REPORT_DATUM"},
                {L"REPORT_KURZ_UND_LANGTEXT"}});
  WriteBoQInfoToReport(report, lv);
  WriteUpCompToReport(report, lv);
  WriteCtlgInfoToReport(report);
}

void Reporter::WriteBoQInfoToReport(Y_Report& report, const Lv& lv) const {
  // The table takes five columns, and WriteBoQRowToReport must supply as many cells in the same
  // order.
  OpenTable(report, Tag::Heading2, L"REPORT_LV_GLIEDERUNG");
  WriteTabHeaderToReport(
      report, L"table_lv",
      {Column(L"REPORT_TYP", L"key25"), Column(L"BEZEICHNUNG", L"key50"), Column(L"REPORT_LÄNGE", L"key20"),
       Column(L"REPORT_NUMERISCH", L"key20"), Column(L"REPORT_AUSRICHTUNG", L"key20")});
  const Y_LvTabNummerFormat& format = lv.GetLvTabNummerFormat();
  // Levels run from lot to index, as in the export. They are shown as the bill has them: a length
  // of 0 appears as 0, where the export writes 1, and a bill without levels gets no substitute
  // row.
  for (const auto& stufe : format.GetLotLevels()) WriteBoQRowToReport(report, L"REPORT_LOS", stufe);
  for (const auto& stufe : format.GetMainLevels()) WriteBoQRowToReport(report, L"REPORT_LV_BEREICH", stufe);
  for (const auto& stufe : format.GetItemLevels()) WriteBoQRowToReport(report, L"POSITION", stufe);
  for (const auto& stufe : format.GetIndexLevels()) WriteBoQRowToReport(report, L"INDEX", stufe);
  CloseTable(report);
}

// The alignment stays empty: a bid does not name it.
void Reporter::WriteBoQRowToReport(Y_Report& report, Text typeKey, const Y_LvTabFormatStufe& stufe) {
  report.AddFormat(Tag::Row, true);
  for (Text text : {YTextOf(typeKey), stufe.GetBezeichnung(), MakeString(stufe.GetLen()),
                    stufe.IsNumeric() ? YTextOf(L"YES") : YTextOf(L"NO"), Y_LStringW()})
    WriteCell(report, text, {}, Tag::Left);
  report.AddFormat(Tag::Row, false);
}

void Reporter::WriteUpCompToReport(Y_Report& report, const Lv& lv) {
  // The count has to be the first row, because the loop numbers the shares by the size of the
  // list. With one row present the first share becomes "REPORT_ANTEIL1", the second
  // "REPORT_ANTEIL2"; another row before the loop would shift them all.
  std::vector<Zeile> zeilen{{L"REPORT_ANZAHL", MakeString(lv.GetAnzEpSplits())}};
  for (const Y_EpSplitEntry& anteil : lv.GetEpSplitInfo())
    zeilen.push_back({L"REPORT_ANTEIL" + MakeString(zeilen.size()), anteil.GetText()});
  zeilen.push_back({L"REPORT_BEZEICHNUNG_DER_ZEITEINHEIT"});
  WriteSection(report, Tag::Heading2, L"REPORT_EP_ANTEILE", zeilen);
}

void Reporter::WriteCtlgInfoToReport(Y_Report& report) {  // a bid has none
  WriteSection(report, Tag::Heading2, L"REPORT_KATALOGZUORDNUNG", {});
}

// ---- Prices

bool Reporter::WriteBoQBodyToReport(Y_Report& report, const Lv& lv) {
  const Y_LvTab* const table = lv.GetLeistungsVerzeichnisDaten();
  // A bill without a table is an error, while one with an empty table gives just the column heads
  // and succeeds.
  if (!table) return YFail(GetError(), L"LUMO_ERR_REF_LVDATEN_NULL_KEY");
  OpenTable(report, Tag::Heading2, L"REPORT_LEISTUNGSVERZEICHNIS");
  WriteTabHeaderToReport(report, {},
                         {Column(L"REPORT_ORDNUNGSZAHL", L"key25"), Column(L"REPORT_LEISTUNGSBESCHREIBUNG", L"key100"),
                          Column(L"REPORT_MENGE", L"key20"), Column(L"REPORT_EINHEIT", L"key20"),
                          Column(L"REPORT_EINHEITSPREIS", L"key25"), Column(L"REPORT_GESAMTBETRAG", L"key25")});
  // all_of stops at the first false, so an abort ends the loop at once and makes the result false.
  // The table is closed below in either case.
  const bool complete = std::ranges::all_of(YHoldZeilen(*table), [&](const ILvTabEntry* entry) {
    if (HasToAbort()) return false;
    WriteLvPosToReport(report, *entry);
    return true;
  });
  CloseTable(report);
  return complete;
}

// As in the bid there are no sub-items, and no texts of the tender but the names of its sections. What the bidder has
// added may have no number yet.
void Reporter::WriteLvPosToReport(Y_Report& report, const ILvTabEntry& entry) const {
  const Y_LStringW nummer = entry.GetLvNbr().ToString();
  if (entry.IsSubItemEntry()) return;
  // An entry without a number is dropped only if it has neither text additions nor prices. A
  // priced position that the bidder added is therefore shown, with an empty number cell.
  if (nummer.IsEmpty() && !entry.HasTextErgaenzungen() && !entry.SupportsPreise()) return;
  Y_LStringW menge, einheit, einzelPreis, gesamtPreis;
  if (entry.SupportsMengen()) {
    menge = GetValueFormattedAsMenge(entry.GetMenge().GetValue(), 3);
    // A quantity may have no unit; the cell then stays empty.
    if (const IEinheit* const unit = entry.GetMenge().GetEinheit()) einheit = unit->GetKurzBez();
  }
  if (entry.SupportsPreise()) {
    // A price that carries apportioned amounts goes before the plain unit price, which serves when
    // there is none.
    const Y_Currency preis =
        entry.GetArtikelPreis().GetUmgelegtenPreis(m_ansicht).value_or(entry.GetEinzelPreis(m_ansicht));
    Y_CurrencyFormat format = CreateCurrencyFormat();
    // Compares the price with itself at two places: 12.50 keeps the usual format, 12.345 differs
    // from its rounded value and is shown with three.
    if (preis != preis.Round(2)) format.SetNbrOfDecimals(3);  // as the bid has it
    einzelPreis = format.ToString(preis);
    // The mark "NEP" replaces only the total; the unit price beside it is still shown.
    gesamtPreis = entry.IsPreisDarstNEP() ? YTextOf(L"NEP") : GetValueFormattedAsPreis(entry.GetGesamtPreis(m_ansicht));
  }
  // Only a category brings its short name. For other entries the description cell stays empty,
  // since the texts of the tender are not part of a bid.
  WritePosRow(report, {nummer, entry.IsCategoryEntry() ? entry.GetKurzBez() : Y_LStringW(), menge, einheit, einzelPreis,
                       gesamtPreis});
  // Additions follow as rows of their own, with the label in the number column. The cells not
  // named here are empty.
  for (const Y_LvTabEntryTsbInfo& ergaenzung : entry.GetTextErgaenzungen())
    WritePosRow(report, {L"[TB] " + ergaenzung.GetLbl(), ergaenzung.GetText()});
}

void Reporter::WritePosRow(Y_Report& report, const std::array<Y_LStringW, 6>& cells) {
  report.AddFormat(Tag::Row, true);
  // All six cells are written, empty ones too, so that the rows stay in line with the six column
  // heads.
  for (std::size_t i = 0; i < cells.size(); ++i) WriteCell(report, cells[i], {}, i < 4 ? Tag::Default : Tag::Right);
  report.AddFormat(Tag::Row, false);
}

bool Reporter::WriteTotalsToReport(Y_Report& report, Lv& lv) {
  report.AddLine();
  report.AddElement(Tag::Heading1, YTextOf(L"REPORT_LV_SUMMEN"));
  report.AddLine();
  report.AddNewLine();
  Y_SumTabSummenErsteller summen;
  // Fails before the table is opened, so that no open table is left in the report.
  if (!summen.DoWork(&lv)) return YFail(GetError(), summen.GetError());
  report.AddFormat(Tag::Table, true).AddCSSAttribute(L"align=\"right\"; width=30%");
  bool isFirst = true;
  // Each tax rate gets three rows: net sum, rate and gross sum. A bill with two rates thus shows
  // six rows, while the export names a rate only if there is just one.
  for (const Y_SummeJeMwstEntry& summe : summen.GetBruttoBetraegeJeMwst(m_ansicht)) {
    // True only on the first pass, so the blank line stands between the groups and not above the
    // first.
    if (!std::exchange(isFirst, false)) report.AddNewLine();
    WriteSummenRowToReport(report, L"REPORT_SUMME", GetValueFormattedAsPreis(summe.NettoSumme));
    WriteSummenRowToReport(report, L"REPORT_UMSATZSTEUER_PRZ", GetValueFormattedAsProzent(summe.MwstPrz.GetValue(), 2));
    WriteSummenRowToReport(report, L"REPORT_SUMME", GetValueFormattedAsPreis(summe.BruttoSumme));
  }
  CloseTable(report);
  report.AddNewLine();
  return true;
}

void Reporter::WriteSummenRowToReport(Y_Report& report, Text key, Text value) {
  report.AddFormat(Tag::Row, true);
  for (Text text : {YTextOf(key), value})
    report.AddElement(Tag::Cell, text).AddCSSAttribute(L"style=\"font-weight:bold;text-align:right\"");
  report.AddFormat(Tag::Row, false);
}

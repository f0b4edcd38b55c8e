// The print marks of a document, and the report of its state.
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegUwWertErmittler.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YReport.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Def = std::unique_ptr<Y_FieldContainerDef>;

// Ties a print mark to two member functions of the list of dates: "contains" tells whether the
// date is there, "get" fetches it. FillPathField asks the first before it calls the second, so a
// missing date is never fetched.
struct TerminMarke {
  Y_LStringW key;
  bool (Y_BelegTerminListe::*contains)() const;
  Y_Termin (Y_BelegTerminListe::*get)() const;
};
// FillPathField searches these rows from the top and returns at the first mark that matches. A
// further date of the planning needs only another row here, with both functions.
const TerminMarke terminMarken[] = {
    {L"BELEG_NP_LIEFERTERMIN", &Y_BelegTerminListe::ContainsLieferTermin, &Y_BelegTerminListe::GetLieferTermin},
    {L"BELEG_NP_MONTAGETERMIN", &Y_BelegTerminListe::ContainsMontageTermin, &Y_BelegTerminListe::GetMontageTermin},
    {L"BELEG_NP_AUFMASSTERMIN", &Y_BelegTerminListe::ContainsAufmassTermin, &Y_BelegTerminListe::GetAufmassTermin},
    {L"BELEG_NP_VERKAUFSPREISDATUM", &Y_BelegTerminListe::ContainsVerkaufsPreisTermin,
     &Y_BelegTerminListe::GetVerkaufsPreisTermin},
    {L"BELEG_NP_NACHFASSDATUM", &Y_BelegTerminListe::ContainsNachfassTermin, &Y_BelegTerminListe::GetNachfassTermin}};

// What stands for a missing document is up to the caller: the report passes "-", the print mark an
// empty text. The mark therefore counts as filled even when there is no reference document.
Y_LStringW Nummer(const std::unique_ptr<Y_ShortBelegListEntry>& beleg, const Y_LStringW& keine) {
  return beleg ? beleg->GetBelegNummer() : keine;
}

// The server owns the definition and the caller gets a plain pointer to it. "create" runs only
// while the name is unknown. When it yields nothing, nothing is registered, so the next call tries
// again and this one returns what the server has under that name.
const Y_FieldContainerDef* Registered(const Y_LStringW& name, const std::function<Def()>& create) {
  auto& server = Y_FieldContainerDefServer::GetInstance();
  if (!server.GetDef(name))
    if (Def def = create()) server.RegisterDef(name, std::move(def));
  return server.GetDef(name);
}

// A definition whose marks could not be created is dropped here, so that a half-filled one is
// never registered.
const Y_FieldContainerDef* DruckTextDef(const Y_LStringW& name) {
  return Registered(name, [&] {
    auto def = std::make_unique<Y_FieldContainerDef>(name);
    return Y_SumTabEntryDruckTextMarken::CreateFieldContainerDef(*def) ? std::move(def) : nullptr;
  });
}

// Label and value travel as one text, split again at the '|' that is passed along: "Status" and
// "offen" become "Status: |offen". Neither may contain that character itself. With no rows the
// head is still written.
void WriteTable(Y_Report& report, const Y_LStringW& titelKey,
                const std::vector<std::pair<Y_LStringW, Y_LStringW>>& rows) {
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow({YTextOf(L"BEREICH"), YTextOf(titelKey)});
  for (const auto& [label, value] : rows) report.AddTableDataRow(label + L": |" + value, L'|');
  report.AddFormat(Y_ReportEntry::Table, false);
  report.AddNewLine();
}
}  // namespace

const Y_FieldContainerDef* Y_Beleg::GetFieldContainerDefAbschlagsSummenEntry() {
  return DruckTextDef(L"Abz_DruckText");
}
const Y_FieldContainerDef* Y_Beleg::GetFieldContainerDefTeilRechnungsSummenEntry() {
  return DruckTextDef(L"Tre_DruckText");
}

// It is registered under another name than the one it carries itself ("Beleg"). The work space
// matters only until the first success: later calls get the registered definition, whatever work
// space they pass.
const Y_FieldContainerDef* Y_Beleg::GetFieldContainerDefVorNachtext(IWorkSpace* workSpace) {
  return Registered(L"Beleg_Vor_Nachtext", [&]() -> Def {
    Y_VKBelegMarken marken;
    Y_Error error;
    auto def = std::make_unique<Y_FieldContainerDef>(L"Beleg");
    if (marken.Init(workSpace, error) && marken.CreateVariablenDef(*def)) return def;
    YReportError(error);
    return nullptr;
  });
}

// A key that can be split is a path: its head selects a part of the document, which then answers
// the rest. Any other key is a plain text of the document. False means that the mark was not
// filled; for a plain text the item is then left as it was.
bool Y_Beleg::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const {
  if (Y_LStringW head, rest; Y_FieldContainerItem::SplitKey(key, head, rest))
    return FillPathField(head, rest, item, info);
  const std::optional<Y_LStringW> text = GetFieldText(key, info);
  if (text) item.GetValue().SetStringValue(*text);
  // An empty text is an answer too: only a missing one makes the mark fail.
  return text.has_value();
}

// Once a head matches, its part alone decides the result. No later branch is tried when that part
// does not know the rest.
bool Y_Beleg::FillPathField(const Y_LStringW& head, const Y_LStringW& rest, Y_FieldContainerItem& item,
                            Y_FieldContainerInfo* info) const {
  const auto is = [&](const Y_LStringW& mark) { return Y_FieldContainerItem::CompareKeys(head, mark); };
  // Takes a pointer to whatever offers FillFieldContainer. A null one, such as a document without
  // its process, answers false instead of being called.
  const auto ask = [&](const auto* part) { return part && part->FillFieldContainer(rest, item, info); };
  const auto askDatum = [&](const X_Date& datum) {
    Y_QuendPrinting::Y_DateValue value;
    value.Set(datum);
    return ask(&value);
  };
  // This path has one level more than the others: after the head, the rest must split again into
  // NP_MANDANT and the mark that the client fills. A rest of a single piece fails, as does a
  // missing client.
  if (is(L"SYSTEM")) {
    const IMandant* mandant = YGetMandantenServer().GetMandant();
    Y_LStringW teil, mark;
    return mandant && Y_FieldContainerItem::SplitKey(rest, teil, mark) &&
           Y_FieldContainerItem::CompareKeys(teil, L"NP_MANDANT") && mandant->FillFieldContainer(mark, item, info);
  }
  if (is(L"BELEG_BEARBEITER")) return ask(GetLastBearbeiter());
  if (is(L"VSX_ERFASSER")) return ask(GetBearbeiter());
  if (is(L"BELEG_NP_ANSCHRIFT")) return ask(&m_anschrift);
  if (is(L"GPX_NP_LIEFERANSCHRIFT")) return ask(&GetLieferAnschrift());  // a partner company has another one
  if (is(L"GPX_NP_RECHNUNGSANSCHRIFT")) return ask(&m_rechnungsAnschrift);
  if (is(L"NP_VORGANG")) return ask(m_vorgang);
  if (is(L"NP_MEHRWERTSTEUER")) return ask(&m_mwst);
  // The document is asked again with the rest alone, so NP_TERMINE followed by the path of a
  // delivery date ends in the table of dates on the second pass. Each pass takes one head off the
  // key, which ends the recursion.
  if (is(L"NP_TERMINE")) return ask(this);  // a group of its own marks
  if (is(L"BELEG_NP_BELEGDATUM")) return askDatum(m_belegDatum);
  if (is(L"BELEG_NP_ERFASSUNGSDATUM")) return askDatum(m_erfassungsDatum);
  if (is(L"BELEG_NP_UEBERNAHMEDATUM")) return askDatum(m_uebernahmeDatum);
  for (const TerminMarke& marke : terminMarken) {
    if (!is(marke.key)) continue;
    const Y_BelegTerminListe& termine = GetPlanungsDaten(false).GetTermine();
    // A date that is not set leaves the mark unfilled. The fetched one is a temporary, which lives
    // just long enough to fill the item.
    return (termine.*marke.contains)() && (termine.*marke.get)().FillFieldContainer(rest, item, info);
  }
  return false;
}

// No value means that the mark is unknown or cannot be answered now; FillFieldContainer turns that
// into false.
std::optional<Y_LStringW> Y_Beleg::GetFieldText(const Y_LStringW& key, const Y_FieldContainerInfo* info) const {
  const auto is = [&](const Y_LStringW& mark) { return Y_FieldContainerItem::CompareKeys(key, mark); };
  if (is(L"BELEG_ART")) return GetBelegArt().GetT();
  if (is(L"BELEG_NUMMER")) return GetBelegNummer();
  if (is(L"BELEG_BEZEICHNUNG")) return GetBezeichnung(IRTFStream::GetNewLineText());
  if (is(L"REF_BELEG_NUMMER")) return Nummer(GetShortReferenzBelegRef(), {});
  if (is(L"BELEG_ENTRY_ERLOESKONTO")) return YGetKurzBez(GetDefaultErloesKonto()).GetValue();
  if (is(L"BELEG_ENTRY_FIBUKOSTENSTELLE")) return YGetKurzBez(GetDefaultFIBUKostenStelle()).GetValue();
  if (is(L"GPX_NP_VERTRIEBSGEBIET")) return YGetKurzBez(GetVertriebsGebiet()).GetValue();

  // The others depend on the language of the print.
  const IFormatContext* context = info ? info->GetFormatContext() : nullptr;
  // Without a format context there is no language, so even the known marks below remain
  // unanswered.
  if (!context) return {};
  const Y_LStringW isoCode = context->GetISOLanguageCode();
  // A language that the server does not know falls through to the end and yields no value.
  if (is(L"NP_BELEG_ART_SPR"))
    if (const ISprache* sprache = YGetSpracheServer().GetSpracheByIsoCode(isoCode))
      return sprache->GetText(GetBelegArt().Get());
  Y_LStringW wert;
  // The mark is compared first, so the calculation runs only for a key that wants it. If it fails,
  // its text is not used.
  if (is(L"BELEG_NP_UW_WERT_QM") && Y_BelegUwWertErmittler().DoWorkJeQm(this, isoCode, wert)) return wert;
  if (is(L"BELEG_NP_UW_WERT_STK") && Y_BelegUwWertErmittler().DoWorkJeStk(this, isoCode, wert)) return wert;
  return {};
}

// A document outside a process writes nothing at all and returns false, so the caller can tell
// this from a report with empty tables.
bool Y_Beleg::GetBelegStateReport(Y_Report& report) const {
  if (!m_vorgang) return false;
  report.AddElement(Y_ReportEntry::Heading3, YTextOf(L"LUMO_BELEGSTATUS"));
  report.AddNewLine();
  m_zaehler.GetReport(report);
  report.AddNewLine();
  m_activities.GetReport(report);
  report.AddNewLine();

  // Only the statuses that this kind of document supports get a row.
  std::vector<std::pair<Y_LStringW, Y_LStringW>> rows;
  if (SupportsBAStatus()) rows.emplace_back(YTextOf(L"CASESVC_BASTATUS"), m_baStatus.GetT());
  if (SupportsLieferStatus()) rows.emplace_back(YTextOf(L"CASESVC_LIEFERSTATUS"), m_lieferStatus.GetT());
  if (SupportsVertragStatus()) rows.emplace_back(YTextOf(L"CASESVC_VERTRAGSSTATUS"), m_vertragStatus.GetT());
  if (SupportsBetriebsStatus()) rows.emplace_back(YTextOf(L"CASESVC_BESCHAFFUNGSSTATUS"), m_betriebsStatus.GetT());
  if (SupportsAbrechnungsStatus()) rows.emplace_back(YTextOf(L"ACCTSVC_ABRSTATUS"), m_abrechnungsStatus.GetT());
  if (SupportsGutschriftsStatus()) rows.emplace_back(YTextOf(L"CASESVC_GUTSCHRIFTSSTATUS"), m_gutschriftsStatus.GetT());
  if (SupportsUebernahmeStatus()) rows.emplace_back(YTextOf(L"BELEGSTATUSART_UEBERNSTATUS"), m_uebernahmeStatus.GetT());
  WriteTable(report, L"STATUS", rows);

  // These three rows are written in any case, with "-" where the document is not found.
  WriteTable(report, L"REFERENZIERTE_BELEGE",
             {{YTextOf(L"ERF_HAUPTAUFTRAG"), Nummer(FindShortBeleg(GetRefHauptAuftragId()), L"-")},
              {YTextOf(L"NP_REFERENZBELEG"), Nummer(GetShortReferenzBelegRef(), L"-")},
              {YTextOf(L"VORGAENGERBELEG"), Nummer(GetShortVorgaengerBelegRef(), L"-")}});

  rows.clear();
  // Here a predecessor that is not found is left out, unlike in the table above. Without any, only
  // the head remains.
  for (const Y_ID& kid : m_vorgaengerIds)
    if (const auto beleg = FindShortBeleg(kid)) rows.emplace_back(beleg->GetBelegArt().GetT(), beleg->GetBelegNummer());
  WriteTable(report, L"UEBERNAHME_BELEGE", rows);
  return true;
}

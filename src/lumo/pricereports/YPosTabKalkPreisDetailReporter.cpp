/*
 * Lists the materials and working times behind the calculated price of one entry. DoWork first
 * loads the calculation scheme and empties the material list, then the visit collects the
 * materials, and GetReport writes both tables. The working times are not collected by the visit
 * but created while their table is written. The scheme loaded at the start supplies the factors
 * for them.
 */
#include "lumo/pricereports/YPosTabKalkPreisDetailReporter.h"

#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YKalkulationSettings.h"

using enum Y_ReportEntry::AT_Format;
using Reporter = Y_PosTabKalkPreisDetailReporter;

bool Reporter::DoWork(IPosTabEntry* entry, Y_Report& report) {
  if (!entry) return false;
  bool ok = Init(entry);
  ok &= entry->Visit(*this);
  return GetReport(report, entry) && ok;
}

bool Reporter::Init(IPosTabEntry* entry) {
  entry->GetKalkulationsSchema(m_kalkSchema);
  // Without this, a second run would add its pieces to those of the entry before.
  m_materialListe.RemoveAll();
  return Y_LumoReportVisitor::Init(entry);
}

bool Reporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&entry);
  const Y_TechnikTeil* technik = Y_TechnikTeil::Von(&entry);
  // Texts and imported entries get no hint.
  m_ohneDetails = !variante && !technik && !(kind & (WithoutGoods | AnyImported));
  bool ok = true;
  // What is built names each piece of material: equal ones share a row, but for panes.
  if (kind & (KonstruktionsEntry | KonstruktionsVarEntry | AnbauEntry)) {
    // A variant supplies its own list, and other entries of these kinds count on being a
    // Y_TechnikTeil. The pieces go in one at a time, each with the number 1, and a null piece
    // makes the result false without ending the loop. A technical part of another kind hands over
    // its list as it stands.
    for (const Y_Material* material : variante ? variante->GetMaterialListe() : technik->GetMaterialListe())
      ok &= AddEinzelMaterial(material, 1);
  } else if (technik) m_materialListe = technik->GetMaterialListe();
  return ok;
}

bool Reporter::AddEinzelMaterial(const Y_Material* material, int anzahl) {
  return material && Y_PosTabMaterialErmittler::AddTo(m_materialListe, *material, anzahl);
}

Y_Currency Reporter::GetMaterialSumme(IPosTabEntry* entry) {
  const auto preis = entry ? CreatePreis(*entry, Y_PosTabEntryPreis::KalkLevel()) : nullptr;
  // An entry for which no price can be created counts as zero, so the sum line is still written.
  return preis ? preis->GetEkPreis().GetValue() : Y_Currency();
}

bool Reporter::GetReport(Y_Report& report, IPosTabEntry* entry) {
  if (m_ohneDetails) ReportNoKalkDetails(&report);
  return WritePage(report, entry, YTextOf(L"REPORT_KALKDETAILS_UEBERSICHT"), [&] {
    const bool ok = WriteMaterialToReport(entry, &report);
    // The call stands before ok, so the times are written even if the materials failed.
    return WriteZeitenToReport(entry, &report) && ok;
  });
}

bool Reporter::WriteMaterialToReport(IPosTabEntry* entry, Y_Report* report) {
  if (!entry || !report) return false;
  Y_ObjektKalkulationSettings settings;
  // An entry without settings of its own is shown with the default ones.
  if (entry->HasObjektKalkulationSettings()) entry->GetObjektKalkulationSettings(settings);
  report->AddFormat(Block, true).SetCSSClassID(L"main");
  WriteAbschnitt(*report, L"MATERIALIEN");
  Y_Currency tabellen;  // not shown: the sum below is the purchase price
  const bool ok = WritePosMaterialienToReport(*report, m_materialListe, settings, tabellen);
  WriteSummenZeilen(*report, {GetEvaluatedString(L"REPORT_MATERIALSUMME", GetEkPreisAsString(GetMaterialSumme(entry)))},
                    Heading2, true);
  report->AddFormat(Block, false);
  return ok;
}

bool Reporter::WriteZeitenToReport(IPosTabEntry* entry, Y_Report* report) {
  const auto zeiten = entry && report ? CreateZeit(*entry) : nullptr;
  // An entry without working times is no failure: the section is left out and the result is true.
  // A missing time object gives false.
  if (!zeiten || zeiten->IsEmpty()) return zeiten != nullptr;
  report->AddFormat(Block, true).SetCSSClassID(L"main");
  WriteAbschnitt(*report, L"STOCKSVC_ZEITEN");
  BeginTable(*report, {{L"STOCKSVC_PLATZ", L"key15"},
                       {L"BEZEICHNUNG", L"key50"},
                       {L"KOSTENSTELLE", L"key20"},
                       {L"FERTIGUNGSSTUNDEN", L"key20"},
                       {L"RUESTZEIT_FAKTOR", L"key15"},
                       {L"FERTIGUNGSSTUNDEN_MAL_FAKTOR", L"key20"},
                       {L"BASESVC_FAKTOR", L"key15"},
                       {L"FERTIGUNGSZEIT", L"key20"},
                       {L"BASESVC_VORGABEZEITEN_STUNDENSATZ", L"key20"}});
  for (int index = 0; const Y_EinzelZeit& zeit : zeiten->GetEinzelZeiten()) {
    // Hours count for all workers: 1.5 hours with 2 workers are 3 hours. If the time including
    // set-up is 1.8 hours, the next line gives 3.6, and a factor of 1.1 makes 3.96 in the last
    // column of hours.
    const double stunden = zeit.GetVorgabeZeit().GetArbeitsStunden() * zeit.GetArbeiterAnzahl();
    const double mitRuesten = zeit.GetRuestZeitAbhVorgabeZeit().GetArbeitsStunden() * zeit.GetArbeiterAnzahl();
    const double ruestFaktor = zeit.GetRuestZeitFaktor().GetValue();  // 0 shows that there is none
    // The start value 1 leaves the hours unchanged where the scheme does not set the factor. The
    // result of the call is not looked at.
    double faktor = 1;
    m_kalkSchema.GetFertFaktorByKid(zeit.GetKostenStelleId(), faktor);
    BeginRow(*report, index++);
    // The cells must follow the headings: three texts, five numbers and the hourly rate make nine
    // columns.
    for (Text text : {MakeString(zeit.GetArbeitsPlatzNr()), zeit.GetArbeitsPlatzBez(), zeit.GetKostenStelleBez()})
      WriteCell(*report, text);
    for (const double zahl : {stunden, ruestFaktor, mitRuesten, faktor, faktor * mitRuesten})
      WriteZahl(*report, GetValueFormattedAsMenge(zahl, 3));
    WriteZahl(*report, GetValueFormattedAsPreis(zeit.GetStundenSatz()));
  }
  report->AddFormat(Block, false);
  return true;
}

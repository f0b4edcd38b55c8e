/*
 * Small writers, each putting one group of values under fixed keys, so that the different print
 * trees spell them alike. They keep no state and write into the item the caller hands over, which
 * therefore decides where a group stands. Those returning bool report a failed write or
 * preparation; the void ones treat absent data as something to print blank. Several use the same
 * key, "bezeichnung" for example, and so need separate items.
 */
#include "lumo/printdata/YDruckItem.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YAnswerScope.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace Y_DruckItem {
namespace {
// The head of a document writes the sales area under this same designation key, so what the value
// means depends on the item it stands in.
constexpr Keys s_provisionsGruppe{L"provisionsgruppenschluessel", L"provisionsgruppenbezeichnung"};
constexpr Keys s_erloesKonto{L"erloeskontoschluessel", L"erloeskontobezeichnung"};
constexpr Keys s_kostenStelle{L"fibukostenstelleschluessel", L"fibukostenstellebezeichnung"};

// Ab is the smallest scope in which the date is written. It is compared with ">=", so the order of
// the enumerators of Termine is part of the rule and must not be changed casually.
struct TerminKey {
  AT_BelegTermin Art;
  Y_LStringW Key;
  Termine Ab = Termine::Alle;
};
// Maps each kind of date to its key. A kind that has no row here is silently not printed.
constexpr TerminKey s_termine[] = {
    {AT_BelegTermin::NachfassTermin, L"nachfasstermin"},
    {AT_BelegTermin::LieferTermin, L"liefertermin", Termine::NurLieferung},
    {AT_BelegTermin::FertigungsBeginn, L"fertigungsbeginn"},
    {AT_BelegTermin::MontageTermin, L"montagetermin"},
    {AT_BelegTermin::AufmassTermin, L"aufmasstermin"},
    {AT_BelegTermin::VerkaufsPreisTermin, L"verkaufspreisdatum"},
    {AT_BelegTermin::GueltigkeitsTermin, L"gueltigkeitstermin"},
    {AT_BelegTermin::GlasLieferTermin, L"lieferterminglas", Termine::NurLieferung},
    {AT_BelegTermin::RolladenLieferTermin, L"lieferterminrolladen", Termine::NurLieferung},
    {AT_BelegTermin::UserTermin, L"user_termin"},
    {AT_BelegTermin::KapaLieferTermin, L"kapaliefertermin", Termine::NurLieferung},
    {AT_BelegTermin::KapaFertigungsBeginn, L"kapafertigungsbeginn"},
    // These follow those of the document, under the same keys.
    {AT_BelegTermin::MawiGlasLieferTermin, L"lieferterminglas", Termine::MitDenenDerModule},
    {AT_BelegTermin::MawiRolladenLieferTermin, L"lieferterminrolladen", Termine::MitDenenDerModule},
    {AT_BelegTermin::MoplaMontageTermin, L"montagetermin", Termine::MitDenenDerModule},
};
}  // namespace

// Both keys are written even for a null record; the designation is null then. Callers can
// therefore pass the result of a lookup without checking it.
void AddStammsatz(Y_ExchangeItemClass& item, const Keys& keys, const Y_Stammsatz* satz) {
  item.AddItem(keys.Schluessel, YGetKurzBez(satz));
  item.AddItem(keys.Bezeichnung, satz ? X_String(satz->GetLangBez()) : X_String());
}

void AddKonten(Y_ExchangeItemClass& item, const IBeleg& beleg) {
  AddStammsatz(item, s_erloesKonto, beleg.GetDefaultErloesKonto());
  AddStammsatz(item, s_kostenStelle, beleg.GetDefaultFIBUKostenStelle());
}

void AddZuordnungen(Y_ExchangeItemClass& item, const Zuordnungen& ids) {
  AddStammsatz(item, WarenGruppe, YGetWarenGruppenServer().GetEntry(ids.WarenGruppe));
  // Unlike the other three, this group is left out entirely when its id is null. An id that is set
  // but not found still writes its keys.
  if (!ids.ProvisionsGruppe.IsNull())
    AddStammsatz(item, s_provisionsGruppe, YGetProvisionsGruppenServer().GetEntry(ids.ProvisionsGruppe.ToKid()));
  AddStammsatz(item, s_erloesKonto, YGetErloesKontenServer().GetEntry(ids.ErloesKonto));
  AddStammsatz(item, s_kostenStelle, YGetFIBUKostenStelleServer().GetEntry(ids.KostenStelle));
}

// Writes two keys from one: "bearbeiter" gives the name under "bearbeiter" and the id under
// "bearbeiterid".
void AddBearbeiter(Y_ExchangeItemClass& item, const Y_LStringW& key, const IUser* user) {
  item.AddItem(key, YGetName(user));
  item.AddItem(key + L"id", YGetKid(user));
}

// Shares the key "bezeichnung" with AddVorgangsNummer, so document and process must not be written
// into the same item.
void AddBelegNummer(Y_ExchangeItemClass& item, const IBeleg& beleg) {
  item.AddItem(L"belegnr", beleg.GetBelegNummer());
  item.AddItem(L"bezeichnung", beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
}

void AddVorgangsNummer(Y_ExchangeItemClass& item, const Y_VkVorgang& vorgang) {
  item.AddItem(L"vorgangnr", vorgang.GetVorgangsNummer());
  item.AddItem(L"bezeichnung", vorgang.GetBezeichnung(IRTFStream::GetNewLineText()));
  item.AddItem(L"project_dir", vorgang.GetProjectDirFolder().GetFileName());
}

void AddBaunummern(Y_ExchangeItemClass& item, const IPositionEntry& position) {
  const Y_PositionsStatus* const status = position.GetPosState();
  // The key is always written: without a status, or with one that has no such numbers, its value
  // is an empty string.
  item.AddItem(L"baunummerlist",
               status && status->ContainsBaunummern() ? status->GetBaunummernAsString(L", ") : Y_LStringW());
}

// Writes two children, what is required ("anforderungen") and what the construction achieves
// ("eigenschaften"). Both use the key "thermal_insulation", which is why they are kept apart.
bool AddLeistung(Y_ExchangeItemClass& item, const Y_KonstruktionsEntry& konstruktion) {
  const Y_KonstruktionsAnforderung verlangt = konstruktion.GetAnforderungsDaten();
  auto& anforderungen = item.AddNew<Y_ExchangeItemClass>(L"anforderungen");
  anforderungen.AddItem(L"range_of_use", konstruktion.GetEinsatzBereich().Get());
  anforderungen.AddItem(L"windload", verlangt.GetWindlastWert().Get());
  anforderungen.AddItem(L"airpermeability", verlangt.GetLuftdurchlaessigkeitsWert().Get());
  anforderungen.AddItem(L"divingrain", verlangt.GetSchlagregenDichtheitsWert().Get());  // as its readers spell it
  // A failure is remembered, not returned at once, so the achieved values are still written.
  const bool ok = YAddObject(anforderungen, L"thermal_insulation", verlangt.GetWaermeschutzWert());

  auto& eigenschaften = item.AddNew<Y_ExchangeItemClass>(L"eigenschaften");
  // Without this information the child exists but lacks these three keys.
  if (const Y_TechnikMerkmalInfo* const merkmale = konstruktion.GetTechnikInfos().GetTechnikMerkmalInfo()) {
    eigenschaften.AddItem(L"profilegroup", merkmale->GetIProfilsystem());
    eigenschaften.AddItem(L"lighttransmittance", merkmale->GetLichtTransmission());
    eigenschaften.AddItem(L"energytransmittance", merkmale->GetEnergieTransmission());
  }
  const Y_TechnikUwWertInfo* const uw = konstruktion.GetTechnikInfos().GetTechnikUwWertInfo();
  // A missing value counts as success. The bare number gets the unit that requirements use, so the
  // two values can be compared on paper. Testing ok last makes sure this one is written first.
  return (!uw || YAddObject(eigenschaften, L"thermal_insulation",
                            Y_Menge(uw->GetUwWert(), Y_KonstruktionsAnforderung::GetWaermeschutzEinheit()))) &&
         ok;
}

// Writes the dates that have a row in s_termine and belong to the requested scope, in the order in
// which the document lists them.
bool AddTermine(Y_ExchangeItemClass& item, const IBeleg& beleg, Termine welche) {
  // The scope has to be open before the dates are fetched, because it is asked afterwards whether
  // all answers were there. What is missing becomes a hint and does not affect the result.
  const Y_AnswerScope answers;
  const Y_BelegTerminListe& termine = beleg.GetPlanungsDaten(true).GetTermine();
  Y_Error missing;
  if (!answers.AreComplete(missing)) YGetActiveErrorHandler().HandleHints(missing);  // asking for dates is silent
  bool ok = true;
  for (const Y_BelegTermin& termin : termine) {
    const auto zeile = std::ranges::find(s_termine, termin.GetKind(), &TerminKey::Art);
    // The comparison with the end must come first, as zeile may be dereferenced only if a row was
    // found. With Termine::Alle a GueltigkeitsTermin, whose row keeps the default Ab, passes as
    // Alle >= Alle. A failed date does not stop the ones after it.
    if (zeile != std::end(s_termine) && welche >= zeile->Ab) ok &= YAddObject(item, zeile->Key, termin);
  }
  return ok;
}

bool AddSkonto(Y_ExchangeItemClass& item, const Y_SkontoZahlungsBedingung& skonto, Y_LumoAnsicht ansicht) {
  // Prepares the condition for this view before its values are read. If it fails, nothing has been
  // written yet.
  if (!skonto.InitSkontoZahlungsData(ansicht)) return false;
  item.AddItem(L"forderungsdatum", skonto.GetNettoFaelligkeitsDatum());
  item.AddItem(L"nettofaelligkeit", skonto.GetNettoFaelligkeitsTage());
  item.AddItem(L"skontofaehigesumme", skonto.GetSkontoZahlung().GetSummeSkonto());
  item.AddItem(L"zuzahlenderbetrag", skonto.GetZuZahlenderBetrag(ansicht));
  // The sequence is added even if the condition has no steps. With two steps it holds two
  // "skontoeintrag" items, in the order of the condition.
  auto& stufen = item.AddNew<Y_ExchangeItemSequence>(L"skontoeintraege");
  for (const Y_Skontoeintrag& eintrag : skonto.GetSkontoEintrage()) {
    auto& stufe = stufen.AddNew<Y_ExchangeItemClass>(L"skontoeintrag");
    stufe.AddItem(L"skontosatz", eintrag.GetProzentSatz().GetValue());
    stufe.AddItem(L"skontotage", eintrag.GetFaelligkeitsTage());
    stufe.AddItem(L"skontodatum", eintrag.GetFaelligkeitsDatum());
    stufe.AddItem(L"skontobetrag", eintrag.GetSkontoBetrag());
    stufe.AddItem(L"zahlbetrag", eintrag.GetSummeBrutto());
  }
  return true;
}

const Y_Stammsatz* FindZahlungsBedingung(const Y_Zahlung* zahlung) {
  // Null stands for "no condition" and may go straight to AddStammsatz. The key is tested before
  // it is converted for the lookup.
  if (!zahlung || !zahlung->HasZahlungsKey()) return nullptr;
  return YGetSkontoZahlungServer().GetEntry(zahlung->GetZahlungsKey().ToKid());
}

}  // namespace Y_DruckItem

/*
 * Writes the head of a printed document into the exchange tree, from its numbers and people down
 * to the texts around the positions and the note. BaseBelegDataToExchangeItem runs the steps in a
 * fixed order and gives the process and each text a child item of their own. The steps read the
 * view from m_ansicht, and the texts also need m_textFormat, so both have to be set before the
 * head is written. A step that can fail returns false, which ends the run, and an abort between
 * two groups ends it the same way.
 */
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/managers/YBelegTextManager.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using namespace Y_DruckItem;

bool Y_BelegDruckDatenErsteller::BaseBelegDataToExchangeItem(IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  AddKopfWerte(beleg, item);
  // The head values are already in the tree when this check fails. It has to stay ahead of the
  // next statement, which dereferences the process.
  if (!beleg.GetVorgang()) return YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  // The process gets its own item because it uses keys that the head uses too, such as
  // "bearbeiter", "lastbearbeiter" and "bezeichnung".
  if (!VorgangDataToExchangeItem(*beleg.GetVorgang(), item.AddNew<Item>(L"parent_vorgang")) || HasToAbort())
    return false;
  if (!AddKonditionen(beleg, item) || !AddAnschriften(item, L"beleganschrift", beleg) || HasToAbort()) return false;
  if (!AddTermine(item, beleg, Termine::Alle) || !AddBelegSummen(beleg, item)) return false;

  // The result is only kept here and tested after the text before the positions has been written,
  // so a failure in the requirements does not keep that text out of the tree. The text after the
  // positions is no longer reached then.
  const bool empfehlung = EinsatzEmpfehlungToExchangeItem(beleg, item.AddNew<Item>(L"anforderungen"));
  if (!VorTextToExchangeItem(beleg, item.AddNew<Item>(L"belegvortext")) || !empfehlung || HasToAbort()) return false;
  if (!NachTextToExchangeItem(beleg, item.AddNew<Item>(L"belegnachtext")) || HasToAbort()) return false;
  // The note is read without a view and no marks are filled in it, unlike the two texts above. The
  // item "belegnotiz" is added only once the note could be read.
  IRTFStream notiz;
  return beleg.GetNotiz().GetText(notiz, GetError()) && AddLangText(item.AddNew<Item>(L"belegnotiz"), notiz);
}

void Y_BelegDruckDatenErsteller::AddKopfWerte(const IBeleg& beleg, Item& item) const {
  // Whatever is not the view of the Mandant counts as the customer's. Templates get this twice: as
  // a localised text to print and as a flag to branch on.
  const bool kunde = !m_ansicht.IsMandantActive();
  item.AddItem(L"ansicht", kunde ? YTextOf(L"LUMO_KUNDEN_ANSICHT") : YTextOf(L"LUMO_MANDANTEN_ANSICHT"));
  item.AddItem(L"kundenansicht", kunde);
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  AddBelegNummer(item, beleg);
  AddBearbeiter(item, L"bearbeiter", beleg.GetBearbeiter());
  AddBearbeiter(item, L"lastbearbeiter", beleg.GetLastBearbeiter());
  item.AddItem(L"aenderungsdatum", beleg.GetAenderungsDatum());
  item.AddItem(L"belegdatum", beleg.GetBelegDatum());
  item.AddItem(L"erfassungsdatum", beleg.GetErfassungsDatum());
  item.AddItem(L"uebernahmedatum", beleg.GetUebnahmeDatum());
  AddKonten(item, beleg);
  // Under these keys the templates read the short name and the designation of the sales area.
  AddStammsatz(item, {L"vertriebsgebietbezeichnung", L"provisionsgruppenbezeichnung"}, beleg.GetVertriebsGebiet());
  // The child "refbeleg" is added without a condition, so a template can address it in each
  // document.
  const auto referenz = beleg.GetShortReferenzBelegRef();
  item.AddNew<Item>(L"refbeleg").AddItem(L"refbelegnummer", YGetBelegNummer(referenz));
}

// Fills the item it is given with the number, people, partner and addresses of the process. An
// abort after the addresses leaves out the partner assignments.
bool Y_BelegDruckDatenErsteller::VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  AddVorgangsNummer(item, vorgang);
  AddBearbeiter(item, L"bearbeiter", vorgang.GetBearbeiter());
  AddBearbeiter(item, L"lastbearbeiter", vorgang.GetLastBearbeiter());
  const Y_QuendObjInfo& partner = vorgang.GetGpInfo(true);
  item.AddItem(L"gp_nr", partner.GetNr());
  item.AddItem(L"gp_nr_intern", partner.GetNrIntern());
  if (!AddAnschriften(item, L"kundenanschrift", vorgang) || HasToAbort()) return false;
  // Relations and invoice recipient share one sequence, relations first. Their result is held back
  // and combined last, so the recipient is written even if a relation failed.
  auto& zuordnungen = item.AddNew<Y_ExchangeItemSequence>(L"gpzuordnungen");
  const bool relationen = vorgang.GetGpRelationen().ToExchangeItem(&zuordnungen);
  return vorgang.GetRechnungsEmpfaenger().ToExchangeItem(&zuordnungen) && relationen;
}

// Currency, regional schema and language are each asked for the current view. If the currency
// cannot be written, none of the other conditions are.
bool Y_BelegDruckDatenErsteller::AddKonditionen(const IBeleg& beleg, Item& item) const {
  if (!YAddObject(item, L"belegwaehrung", beleg.GetWaehrung(m_ansicht))) return false;
  const IRegionalschema* const region = beleg.GetRegschema(m_ansicht);
  item.AddItem(L"belegregionalschemaid", YGetKid(region));
  item.AddItem(L"belegregionalschemakurzbez", YGetKurzBez(region));
  item.AddItem(L"belegregionalschemaisosprachcode", beleg.GetIsoSprachCode(m_ansicht));
  item.AddItem(L"mwstberechnung", beleg.GetMwstSettings().GetMwstBerechnungsArt().Get());
  return item.AddItem(L"mwstdoppel", beleg.GetMwstSettings().IsDoppelBerechnungAktiv());
}

// Calculates the totals once with a local Y_SumTabSummenErsteller and then reads each amount
// through the table of getters.
bool Y_BelegDruckDatenErsteller::AddBelegSummen(IBeleg& beleg, Item& item) {
  using Ersteller = Y_SumTabSummenErsteller;
  // Each row pairs a key with the getter that supplies it. A further amount needs only a row here,
  // provided its getter takes a view and returns a Y_Currency.
  static constexpr std::pair<Y_LStringW, Y_Currency (Ersteller::*)(Y_LumoAnsicht) const> betraege[] = {
      {L"beleg_netto", &Ersteller::GetZuZahlenderBetragNetto},
      {L"beleg_mwst", &Ersteller::GetZuZahlenderBetragMwst},
      {L"beleg_mwst_para13", &Ersteller::GetSummeMwst$13},
      {L"beleg_zahlbetrag", &Ersteller::GetZuZahlenderBetragBrutto},
      {L"beleg_skontobetrag", &Ersteller::GetSkontofaehigerBetragBrutto},
      {L"beleg_dienstleistungsbetrag", &Ersteller::GetDienstleistungsBetragBrutto},
  };
  // A kind of document without totals skips the calculation but still gets all the keys, each with
  // a default X_Currency in place of an amount.
  const bool mitSummen = beleg.SupportsBelegSummen();
  Ersteller summen(Ersteller::MitDienstleistung);
  // The calculation must run before a getter is called. Its errors collect in the local object, so
  // they are handed over to GetError here before that object goes away.
  if (mitSummen && !summen.DoWork(&beleg)) return YFail(GetError(), summen.GetError());
  for (const auto& [key, getter] : betraege) item.AddItem(key, mitSummen ? (summen.*getter)(m_ansicht) : X_Currency());
  return true;
}

// Being static, this has no access to GetError: a failure shows in the return value alone, and
// that depends only on the height of the building. Wind load is written for Mitte and Rand, air
// and rain values of the Fen group for Mitte only.
bool Y_BelegDruckDatenErsteller::EinsatzEmpfehlungToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_EinsatzEmpfehlung& empfehlung = beleg.GetEinsatzEmpfehlungsDaten();
  item.AddItem(L"created_at", empfehlung.GetCreationDateTime());
  item.AddItem(L"creator", empfehlung.GetServiceProvider().Get());
  item.AddItem(L"windloadmiddlefield", empfehlung.GetFenWindlastMitte().Get());
  item.AddItem(L"windloadborderfield", empfehlung.GetFenWindlastRand().Get());
  item.AddItem(L"doorprotectedwindfield", empfehlung.GetTuerWindlastGeschuetzt().Get());
  item.AddItem(L"doornotprotectedwindfield", empfehlung.GetTuerWindlastUngeschuetzt().Get());
  item.AddItem(L"airpermeabilitymiddlefield", empfehlung.GetFenLuftdurchlaessigkeitMitte().Get());
  item.AddItem(L"doorprotectedairfield", empfehlung.GetTuerLuftdurchlaessigkeitGeschuetzt().Get());
  item.AddItem(L"doornotprotectedairfield", empfehlung.GetTuerLuftdurchlaessigkeitUngeschuetzt().Get());
  item.AddItem(L"divingrainmiddlefield", empfehlung.GetFenSchlagregenDichtheitMitte().Get());
  item.AddItem(L"doorprotectedrainfield", empfehlung.GetTuerSchlagregenDichtheitGeschuetzt().Get());
  item.AddItem(L"doornotprotectedrainfield", empfehlung.GetTuerSchlagregenDichtheitUngeschuetzt().Get());
  item.AddItem(L"windzonefield", empfehlung.GetWindZone());
  return YAddObject(item, L"heightofconstruction", empfehlung.GetGebaeudeHoehe());
}

// ---- The texts before and after the positions

struct Y_BelegDruckDatenErsteller::BelegText {
  // Reader and error key are what differs between the two texts apart from their manager, so
  // AddBelegText can serve both.
  bool (IBeleg::*Lies)(IRTFStream&, Y_LumoAnsicht, Y_Error&) const;
  Y_LStringW Fehler;
};

// The manager is a temporary. It lives until the call has returned, which is long enough because
// AddBelegText does not keep it.
bool Y_BelegDruckDatenErsteller::VorTextToExchangeItem(const IBeleg& beleg, Item& item) {
  return AddBelegText(beleg, {&IBeleg::GetVorText, L"ERF_ERR_VORTEXT_CREATION_FAILED"},
                      Y_BelegVorTextManager(m_workSpace), item);
}

bool Y_BelegDruckDatenErsteller::NachTextToExchangeItem(const IBeleg& beleg, Item& item) {
  return AddBelegText(beleg, {&IBeleg::GetNachText, L"ERF_ERR_NACHTEXT_CREATION_FAILED"},
                      Y_BelegNachTextManager(m_workSpace), item);
}

// Reads the text in the current view, lets the manager fill its marks and exports it in
// m_textFormat. Reasons gather in a local error first, so that GetError receives them beneath the
// key that names the text concerned.
bool Y_BelegDruckDatenErsteller::AddBelegText(const IBeleg& beleg, const BelegText& art, Y_BelegTextManager&& manager,
                                              Item& item) {
  Y_Error grund;
  IRTFStream text, anderer;
  // A failure here is wrapped twice: the manager's error goes under
  // ERF_ERR_TECTEXT_CREATION_FAILED, and that in turn under art.Fehler, for example
  // ERF_ERR_VORTEXT_CREATION_FAILED.
  const auto fuelleMarken = [&] {
    const Y_FormatContext context = beleg.GetFormatContext(m_ansicht);
    if (manager.CreateText(&beleg, text, &context) && manager.FillTextMarken(&beleg, text, &context)) return true;
    return YFail(grund, L"ERF_ERR_TECTEXT_CREATION_FAILED", {}, manager.GetError());
  };
  // The order matters: marks can be filled only in a text that was read, and the export must see
  // them filled. An empty text skips the manager but is still exported.
  if (!(beleg.*art.Lies)(text, m_ansicht, grund) || !(text.IsEmpty() || fuelleMarken()) ||
      !LangTextToExchangeItem(text, m_textFormat, &item, grund))
    return YFail(GetError(), art.Fehler, {}, grund);
  // Nothing to print in this view, so the other view is read to see whether the text exists there.
  // Errors of that second read are dropped on purpose through NoError(), since it only serves a
  // hint and must not fail the print.
  if (text.IsEmpty() && (beleg.*art.Lies)(anderer, m_ansicht.Andere(), NoError())) NoteUnuebersetztes(anderer);
  return true;
}

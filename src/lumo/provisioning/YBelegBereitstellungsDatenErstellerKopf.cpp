// The head of a document in the provisioning data, with its addresses and partners.
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "platform/appfw/YSubItem.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_BelegBereitstellungsDatenErsteller;

bool Ersteller::KopfToExchangeItem(const IBeleg& beleg, Item& item) {
  if (!BaseBelegDataToExchangeItem(beleg, item)) return false;
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return YFail(GetError(), L"ERR_CASESVC_VORGANG_NOTFOUND");  // Mode_NurKopf has not looked for it yet
  if (!HasMode(Mode_Kompakt)) ArchitektenListeToExchangeItem(*vorgang, item);
  VertreterListeToExchangeItem(*vorgang, item);
  MitarbeiterListeToExchangeItem(*vorgang, item);
  AnschriftToExchangeItem(beleg, item);
  LieferAnschriftToExchangeItem(beleg, item);
  ArchitektenAnschriftToExchangeItem(*vorgang, item);

  bool ok = BelegEinstellungenToExchangeItem(beleg, item);
  ok &= BelegSummenToExchangeItem(beleg.GetSummenDaten(), item);
  ok &= PosOrderingToExchangeItem(beleg.GetPositionsDaten(), item);
  if (HasMode(Mode_Kompakt)) return ok;
  KalkSchemaToExchangeItem(beleg.GetKalkulationsSchema(), item);
  ok &= ObjKalkSettingsToExchangeItem(beleg, item);
  return HinweisToExchangeItem(beleg.GetNotiz(), item) && ok;
}

bool Ersteller::BestellKopfToExchangeItem(const Y_OutTransferBeleg& bestellung, Item& item) {
  bool ok = BaseBelegDataToExchangeItem(bestellung, item);
  AnschriftToExchangeItem(bestellung, item);
  AddAnschriftMitKontakten(item.AddNew<Item>(L"lieferanschrift"), bestellung.GetLieferAnschrift(),
                           bestellung.GetLieferItKontakte());
  ok &= BelegSummenToExchangeItem(bestellung.GetSummenDaten(), item);
  if (!HasMode(Mode_Kompakt)) ok &= HinweisToExchangeItem(bestellung.GetNotiz(), item);
  return ok;
}

bool Ersteller::BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  item.AddItem(L"belegid", beleg.GetKid());
  item.AddItem(L"belegart", art.Get());
  item.AddItem(L"translated_belegart", art.GetT());
  item.AddItem(L"belegnr", beleg.GetBelegNummer());
  item.AddItem(L"belegart_code", art.GetDBKey());
  item.AddItem(L"bezeichnung", beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
  if (HasMode(Mode_NurKopf)) return true;

  item.AddItem(L"bezeichnung_no_crlf", beleg.GetBezeichnung(L" "));
  item.AddItem(L"gpid", beleg.GetGpId());
  const Y_QuendObjInfo& gp = beleg.GetGpInfo(true);  // asked for anew, for the addresses too
  item.AddItem(L"gpnummer", gp.GetNr());
  item.AddItem(L"gpnummer_int", gp.GetNrIntern());
  if (gp.GetAdditionalDataItem(L"umstid")) item.AddItem(L"gpumstid", beleg.GetGpUmstId(false));
  AddUser(item, L"bearbeiter_shortname", L"bearbeiter_name", beleg.GetBearbeiter());
  AddUser(item, L"lastbearbeiter_shortname", L"lastbearbeiter_name", beleg.GetLastBearbeiter());
  AddBelegDaten(item, beleg);

  if (!beleg.GetVorgang()) return YFail(GetError(), L"ERR_CASESVC_VORGANG_NOTFOUND");
  VorgangDataToExchangeItem(*beleg.GetVorgang(), item);
  item.AddItem(L"belegwaehrung", beleg.GetWaehrung(m_ansicht).GetBezeichnung());
  item.AddItem(L"belegisowaehrung", beleg.GetWaehrung(m_ansicht).GetIsoCode());
  item.AddItem(L"belegisosprachcode", beleg.GetIsoSprachCode(m_ansicht));
  return true;
}

void Ersteller::VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  item.AddItem(L"vorgangid", vorgang.GetKid());
  item.AddItem(L"vorgangnummer", vorgang.GetVorgangsNummer());
  item.AddItem(L"vorgangbezeichnung", vorgang.GetBezeichnung(IRTFStream::GetNewLineText()));
}

// The base data of the construction modules that the positions use
bool Ersteller::BelegEinstellungenToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_BelegEinstellungen* const einstellungen = beleg.GetEinstellungsDaten();
  Y_TechnikModulKeyList benutzt;
  if (!beleg.GetPositionsDaten()->GetContainedTechnikModulKeys(benutzt)) return false;

  bool ok = true;
  auto& liste = item.AddNew<Liste>(L"belegeinstellungen");
  for (const Y_BelegEinstellung* einstellung : einstellungen->GetConstIterator()) {
    const auto giltFuer = [&](const Y_TechnikModulKey& key) {
      return einstellungen->GetEinstellung(key) == einstellung;
    };
    if (!einstellung->IsKonstruktionEinstellung() || !einstellung->HasGrunddaten() ||
        std::ranges::none_of(benutzt, giltFuer))
      continue;
    Item& block = liste.AddNew<Item>(L"belegeinstellung");
    block.AddItem(L"grunddaten", X_Blob(einstellung->GetGrunddaten().GetDatenBlob()));
    ok &= TechnikKeyToExchangeItem(einstellung->GetTecKey(), block);
    if (einstellung->HasGrunddatenMerkmale()) block.AddItem(einstellung->GetGrunddatenMerkmale()->CreateCopy());
  }
  return ok;
}

bool Ersteller::ObjKalkSettingsToExchangeItem(const IBeleg& beleg, Item& item) {
  item.AddItem(L"has_objkalksettings", beleg.HasObjektKalkulationSettings());
  return YAddObject(item, L"objkalksettings", beleg.GetObjektKalkulationSettings());
}

bool Ersteller::BelegPlanungsDatenToExchangeItem(const Y_BelegPlanung& planung, Item& item) {
  const bool ok = YAddList(item, L"techniktermine", planung.GetTermine());
  return YAddObject(item, L"tourinfo", planung.GetTourInfos()) && ok;
}

bool Ersteller::BelegSummenToExchangeItem(Y_SumTab* sumTab, Item& item) {
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(sumTab)) return YFail(GetError(), summen.GetError());
  item.AddItem(L"pos_belegsumme", summen.GetSummePos(m_ansicht));
  item.AddItem(L"netto__belegsumme", summen.GetSummeNetto(m_ansicht));  // spelled as its readers expect it
  item.AddItem(L"brutto_belegsumme", summen.GetSummeBrutto(m_ansicht));
  return true;
}

void Ersteller::KalkSchemaToExchangeItem(const Y_KalkSchema& schema, Item& item) {
  auto& liste = item.AddNew<Liste>(L"fertigungszuschlagliste");
  for (const Y_FertZuschlag& zuschlag : schema.GetConstFertZuschlagIterator()) {
    Item& block = liste.AddNew<Item>(L"fertigungszuschlag");
    block.AddItem(L"kostenstelleid", zuschlag.GetIdKostenStelle());
    block.AddItem(L"kostenstelle", YGetKurzBez(zuschlag.GetKostenStelle()).GetValue());
    block.AddItem(L"gemeinkostenzuschlag", zuschlag.GetGemeinKostenZuschlag());
    block.AddItem(L"zeitfaktor", zuschlag.GetZeitFaktor());
  }
}

bool Ersteller::PosOrderingToExchangeItem(const Y_PosTab* posTab, Item& item) {
  if (!posTab) return false;
  Y_Kid_Array kids;
  for (const IPositionEntry* position : *posTab) kids.AddTail(position->GetKid());
  return YAddObject(item, L"posids", kids);
}

// ---- Addresses and partners

void Ersteller::AnschriftToExchangeItem(const IBeleg& beleg, Item& item) {
  Item& block = item.AddNew<Item>(L"beleganschrift");
  AddGpNummern(block, beleg.GetGpNummer(false), beleg.GetGpNummerIntern(false));
  AddAnschriftMitKontakten(block, beleg.GetAnschrift(), beleg.GetItKontakte(), &Y_ItKontakt::IsAdressenVerbindung);
}

void Ersteller::LieferAnschriftToExchangeItem(const IBeleg& beleg, Item& item) {
  Item& block = item.AddNew<Item>(L"lieferanschrift");
  AddGpNummern(block, beleg.GetGpNummer(false), beleg.GetGpNummerIntern(false));
  const Y_Anschrift& anschrift =
      beleg.GetLieferAnschrift().IsEmpty() ? beleg.GetAnschrift() : beleg.GetLieferAnschrift();
  AddAnschriftMitKontakten(block, anschrift, beleg.GetItKontakte(), &Y_ItKontakt::IsLieferAdressenVerbindung);
}

void Ersteller::ArchitektenAnschriftToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  const Y_GpToGpRelation* const architekt =
      vorgang.GetGpRelationen().pFind(&Y_GpToGpRelation::IsRelationTypeArchitekt, true);
  if (!architekt) return;
  Item& block = item.AddNew<Item>(L"architektenschrift");  // spelled as its readers expect it
  AddGpNummern(block, architekt->GetGpIdentnummer(), architekt->GetGpIdentnummerIntern());
  AddAnschriftMitKontakten(block, architekt->GetGpAnschrift(), architekt->GetGpItKontaktListe());
}

void Ersteller::ArchitektenListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  AddGpListe(item, L"architektenliste", vorgang, &Y_GpToGpRelation::IsRelationTypeArchitekt);
}

void Ersteller::MitarbeiterListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  AddGpListe(item, L"mitarbeiterliste", vorgang, &Y_GpToGpRelation::IsRelationTypeServiceMitarbeiter);
}

void Ersteller::VertreterListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  AddGpListe(item, L"vertreterliste", vorgang, &Y_GpToGpRelation::IsRelationTypeVertreter);
}

void Ersteller::AddAnschriftMitKontakten(Item& item, const Y_Anschrift& anschrift, const Y_ItKontaktListe& kontakte,
                                         bool (Y_ItKontakt::*gehoertDazu)() const) {
  AddAnschrift(item, anschrift);
  auto& liste = item.AddNew<Liste>(L"itkontaktliste");
  for (const Y_ItKontakt& kontakt : kontakte)
    if (!gehoertDazu || (kontakt.*gehoertDazu)()) ItKontaktToExchangeItem(kontakt, liste.AddNew<Item>(L"itkontakt"));
}

void Ersteller::ItKontaktToExchangeItem(const Y_ItKontakt& kontakt, Item& item) {
  item.AddItem(L"type", kontakt.GetVerbindungsArt());
  item.AddItem(L"value", kontakt.GetWert());
  item.AddItem(L"comment", kontakt.GetKommentar());
}

#include "lumo/evaluation/YPosTabAuswertDatenErsteller.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/evaluation/YMengeAuswertDatenErsteller.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_PosTabAuswertDatenErsteller;

namespace {
using Preis = Y_PosTabEntryPreis;
// The keys are spelled as their readers expect them, mistakes included. These know no coating.
const std::pair<Y_LStringW, Y_Preis (Preis::*)() const> s_betraege[] = {
    {L"matsumme_holz", &Preis::GetHolzMaterialKosten},
    {L"matsumme_profil", &Preis::GetProfilMaterialKosten},
    {L"matsumme_anstrich", &Preis::GetAnstrichMaterialKosten},
    {L"matsumme_glas", &Preis::GetGlasMaterialKosten},
    {L"matsumme_fuellung", &Preis::GetFuellungMaterialKosten},
    {L"matsumme_beschlag", &Preis::GetBeschlagMaterialKosten},
    {L"matsumme_zubehoer", &Preis::GetArtikelMaterialKosten},
    {L"matsumme_zusatzteile", &Preis::GetZusatzTeileMaterialKosten},
    {L"matgmksumme_holz", &Preis::GetHolzMaterialGMKosten},
    {L"matgmksumme_profil", &Preis::GetProfilMaterialGMKosten},
    {L"matgmksumme_anstrich", &Preis::GetAnstrichMaterialGMKosten},
    {L"matgmksumme_glas", &Preis::GetGlasMaterialGMKosten},
    {L"matgmksumme_fuellung", &Preis::GetFuellungMaterialGMKosten},
    {L"matgmksumme_beschlag", &Preis::GetBeschlagMaterialGMKosten},
    {L"matgmksumme_zubehoer", &Preis::GetArtikelMaterialGMKosten},
    {L"matgmksumme_zusatzteile", &Preis::GetZusatzTeileMaterialGMKosten},
    {L"ekpreis", &Preis::GetEkPreis},
    {L"materialpreis", &Preis::GetMaterialPreis},
    {L"materialgmk", &Preis::GetMaterialGMKosten},
    {L"lohnkosten", &Preis::GetLohnKosten},
    {L"fertikungsgmk", &Preis::GetFertigungsGMKosten},
    {L"herstellkosten", &Preis::GetHerstellKosten},
    {L"herstellzuschag", &Preis::GetHerstellZuschlag},
    {L"selbstkosten", &Preis::GetSelbstKosten},
    {L"selbstzuschlag", &Preis::GetSelbstKostenZuschlag},
    {L"vkzuschlag", &Preis::GetVerkaufsZuschlag},
    {L"vkpreis", &Preis::GetVkPreisBasis},
    {L"formelkorrektur", &Preis::GetFormelKorrektur},
    {L"basispreis", &Preis::GetVkBasisPreis},
    {L"rabattbetrag_intern", &Preis::GetRabattBetragIntern},
    {L"grundpreis", &Preis::GetGrundPreis},
    {L"rabattbetrag_extern", &Preis::GetRabattBetragExtern},
    {L"artikelpreis", &Preis::GetArtikelPreis},
    {L"db", &Preis::GetDeckungsBeitrag},
    {L"gewinn", &Preis::GetGewinn},
};

void AddMerkmale(Y_ExchangeItemClass& item, const IPosTabEntry& entry) {
  item.AddItem(L"uid", entry.GetKid());
  item.AddItem(L"stueck", entry.GetStueck());
  item.AddItem(L"vkartikelnummer", entry.GetArtikelNr());
  item.AddItem(L"vkartikelnummerintern", entry.GetArtikelNrIntern());
  item.AddItem(L"kurzbezeichnung", entry.GetKurzBez());
  item.AddItem(L"sortierkennzeichen", entry.GetSortKz());
  item.AddItem(L"warentarifnummer", entry.GetLieferInfo().GetWarenTarifNr());
  item.AddItem(L"notiz", entry.GetNotiz(IPosTabEntry::GetNotizNewLineText()));
  item.AddItem(L"bedarf", YGetGezeigteArt(entry).IsBedarf());
  item.AddItem(L"nachtrag", entry.IsNachtrag());
  item.AddItem(L"alternativ", YGetGezeigteArt(entry).IsAlternativ());
  item.AddItem(L"skontierbar", entry.IsSkontoFaehig());
  item.AddItem(L"rabattierbar", entry.IsKundenRabattFaehig());
}

void AddPreis(Y_ExchangeItemClass& item, const Preis& preis) {
  const IPreisBasis* const basis = preis.GetPreisBasis();
  const IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  item.AddItem(L"preisbasis", basis ? X_String(basis->GetAtPreisBasis().Get()) : X_String());
  item.AddItem(L"auswertbasis", auswertung ? X_String(auswertung->ClassName()) : X_String());
  for (const auto& [key, get] : s_betraege) item.AddItem(key, (preis.*get)().GetValue());
  item.AddItem(L"rabattsatz_extern", preis.GetRabattProzentExtern());
}
}  // namespace

Ersteller::Y_PosTabAuswertDatenErsteller(Item* ziel, IWorkerThread* thread)
    : Y_AuswertDatenErstellerBasis(ziel, thread), Y_PosTabBaumErsteller({}, GetError()) {
  AddVersion(GetPosTabDataVersionNbr());
}

bool Ersteller::DoWork(Y_PosTab* posTab, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat&) {
  m_langTextFormat = langText;
  return posTab ? VisitPosTab(posTab) : YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_NULL_KEY");
}

bool Ersteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) {
  return entry.IsPosition() ? PositionToExchangeItem(static_cast<IPositionEntry&>(entry), kind, item)
                            : UnterEntryToExchangeItem(entry, kind, item);
}

bool Ersteller::PositionToExchangeItem(IPositionEntry& position, Kinds kind, Item& item) {
  bool ok = PosTabEntryToExchangeItem(position, item);
  if (ok) {
    item.AddItem(L"positionsnummer", position.GetPosNbr().ToString());
    item.AddItem(L"posnummerarchitekt", position.GetPosNbrArchitekt().ToString());
    item.AddItem(L"posnummerintern", position.GetPosNbrIntern().ToString());
  }
  if (kind == FreePositionEntry) return ok;
  ok &= YAddObject(item, L"liefertermin", position.GetLieferTermin());
  ok &= YAddObject(item, L"montagetermin", position.GetMontageTermin());
  if (kind != KonstruktionsEntry) return ok;

  auto& infos = item.AddNew<Liste>(L"technikinfos");
  for (const Y_TechnikInfoBasis* info : static_cast<Y_KonstruktionsEntry&>(position).GetTechnikInfos())
    if (!info->IsTechnikGeometrieInfo() && !info->IsTechnikRawDataInfo())
      ok &= YAddObject(infos, info->LowerClassName(), *info);
  return ok;
}

bool Ersteller::UnterEntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) {
  bool ok = PosTabEntryToExchangeItem(entry, item);
  if (ok) {
    item.AddItem(L"intern", IsIntern(entry));
    item.AddItem(L"preisdarstellung", entry.GetPreisDarst().Get());
  }
  if (kind == AnbauEntry) ok &= YAddList(item, L"technikinfos", static_cast<Y_AnbauEntry&>(entry).GetTechnikInfos());
  return ok;
}

bool Ersteller::PosTabEntryToExchangeItem(IPosTabEntry& entry, Item& item) {
  IRTFStream text;
  if (!entry.GetLangText(text, m_ansicht)) return false;
  const auto preis = entry.CreatePreisBearbeiter(m_ansicht, Preis::MaterialLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);

  AddMerkmale(item, entry);
  AddPreis(item, *preis);
  Y_DruckItem::AddZuordnungen(
      item, {entry.GetWarenGruppe(), entry.GetProvision(), entry.GetErloeskonto(), entry.GetFibuKostenStelle()});
  bool ok = MwstDataToExchangeItem(entry.GetIdMwstKey(), entry.GetIdMwst2Key(), *m_mwst, item);
  item.AddItem(
      L"rabattgruppe",
      YGetKurzBez(HasRabattGruppe(entry) ? YGetRabattGruppenServer().GetEntry(entry.GetRabattGruppe()) : nullptr));
  ok &= MengeToExchangeItem(entry, item);
  ok &= Y_DatenExportHelper::MengeToExchangeItem(entry.GetGewicht(), item.AddNew<Item>(L"gewicht"));
  return LangTextToExchangeItem(text, item.AddNew<Item>(L"postext")) && ok;
}

bool Ersteller::MengeToExchangeItem(IPosTabEntry& entry, Item& item) {
  const auto menge = entry.CreateMengenBearbeiter(true);
  if (!menge) return YFail(GetError(), L"ERF_ERR_MENGENBEARBEITER_CREATION_FAILED", entry);
  Y_MengeAuswertDatenErsteller ersteller(&item, GetWorkerThread());
  return menge->Visit(ersteller) || YFail(GetError(), ersteller.GetError());
}

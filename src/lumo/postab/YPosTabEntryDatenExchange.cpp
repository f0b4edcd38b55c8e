#include <bit>

#include "lumo/postab/YEntryTeile.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YStammdaten.h"

namespace {

constexpr int s_version = 3;

struct EbenenKeys {
  Y_LStringW Version, Id, PosArt, MietSatz;
};

const EbenenKeys& GetKeys(Y_PosTabEntryDaten::AT_Ebene ebene) {
  static constexpr EbenenKeys keys[] = {
      {L"y_positionentry", L"positionsid", L"positionsart", L"monatlichermietsatz"},
      {L"y_subpositionentry", L"zubehoerid", L"zubehoerart", L"mietpreissatz"},
      {L"y_folgezubehoerentry", L"folgezubehoerid", L"folgezubehoerart", L"monatlichermietsatz"},
      {L"y_posextensionentry", L"posergaenzungsid", L"positionsart", {}}};
  return keys[std::countr_zero(unsigned(ebene))];
}

template <class Server>
X_String KurzBez(const Server& server, const Y_ID& kid) {
  const Y_Stammsatz* const satz = server.GetEntry(kid);
  return satz ? X_String(satz->GetKurzBez()) : X_String();
}

struct Schreiber {
  Y_ExchangeItemClass& item;

  template <class T>
  void operator()(const Y_LStringW& key, const T& wert) const {
    if constexpr (std::derived_from<T, IEnum>) item.AddItem(key, wert.Get());
    else if constexpr (std::same_as<T, Y_PosNummer>) item.AddItem(key, wert.ToString());
    else if constexpr (std::same_as<T, Y_Preis>) item.AddItem(key, wert.GetValue());
    else if constexpr (std::same_as<T, Y_Prozent>) item.AddItem(key, wert.IsNormal() ? wert.GetValue() : X_Double());
    else item.AddItem(key, wert);
  }
  template <class Server>
  void Name(const Y_LStringW& key, Server& (*server)(), const Y_ID& kid) const {
    item.AddItem(key, KurzBez(server(), kid));
  }
  void Text(const Y_LStringW& key, const Y_ID& kid) const { item.AddItem(key + L"_as_string", kid.ToString()); }
};

// What is missing or null leaves the field as it is. Names and texts are for other readers: the ids count.
struct Leser {
  const Y_ExchangeItemClass& item;

  template <class T>
  void operator()(const Y_LStringW& key, T& wert) const {
    YReadValue(item, key, wert);
  }
  template <class T>
  void operator()(const Y_LStringW& key, X_DataType<T>& wert) const {
    if (T gelesen; YReadValue(item, key, gelesen)) wert = gelesen;
  }
  void operator()(const Y_LStringW& key, Y_AtLumoSymbol& symbol) const {
    if (Y_LStringW text; YReadValue(item, key, text)) symbol.Set(text);
  }
  void operator()(const Y_LStringW& key, Y_PosNummer& nummer) const {
    Y_LStringW text;
    if (!YReadValue(item, key, text)) return;
    if (text.IsEmpty()) nummer = {};  // parsed, it would be a number of one empty level
    else nummer.FromString(text, NoError());
  }
  void operator()(const Y_LStringW& key, Y_Preis& preis) const {
    if (Y_Currency betrag; YReadValue(item, key, betrag)) preis.SetValue(betrag);
  }
  void operator()(const Y_LStringW& key, Y_Prozent& satz) const {
    if (double wert = 0; YReadValue(item, key, wert)) satz.SetValue(wert);
  }
  template <class Server>
  void Name(const Y_LStringW&, Server, const Y_ID&) const {}
  void Text(const Y_LStringW&, const Y_ID&) const {}
};

}  // namespace

template <class Wert>
void Y_PosTabEntryDaten::ItemTexte(Wert wert) {
  const bool position = m_ebene == Position, extension = m_ebene == Extension;
  wert(L"kurzbezeichnung", m_kurzBez);
  wert(L"positionsnummer", m_posNbr);
  if (position) wert(L"posnummerarchitekt", m_posNbrArchitekt);
  if (position) wert(L"posnummerintern", m_posNbrIntern);
  wert(L"vkartikelnummer", m_artikelNr);
  wert(L"vkartikelnummerintern", m_artikelNrIntern);
  wert(L"notiz", m_notiz);
  if (!extension) wert(L"sortierkennzeichen", m_sortKz);
  if (position) wert(L"extsyskey", m_extSysKey);
  if (!extension) wert(GetKeys(m_ebene).MietSatz, m_mietSatz);
  wert(L"preisversymbol", m_preisSymbol);
  wert(L"textbasis", m_textBasis);
  wert(L"preisbasis", m_preisBasis);
}

template <class Wert>
void Y_PosTabEntryDaten::ItemIds(Wert wert) {
  const bool extension = m_ebene == Extension;
  if (!extension) {
    wert.Name(L"warengruppe", YGetWarenGruppenServer, m_warenGruppe);
    wert.Name(L"provigruppe", YGetProvisionsGruppenServer, m_provision);
    wert.Name(L"erloeskonto", YGetErloesKontenServer, m_erloeskonto);
    wert.Name(L"fibukostenstelle", YGetFIBUKostenStelleServer, m_fibuKostenStelle);
    wert.Name(L"datengeber", YGetDatengeberServer, m_datengeber.GetValue());
    wert.Name(L"mwstkey", YGetMWSTKeySystemServer, m_mwstKey);
    wert.Name(L"mwstkey2", YGetMWSTKeySystemServer, m_mwst2Key);
  }
  wert.Name(L"dbschema_key", YGetPreisDBSchemaServer, m_dbSchema);
  wert(GetKeys(m_ebene).Id, m_kid);
  wert.Text(GetKeys(m_ebene).Id, m_kid);
  if (!extension) {
    wert(L"mwstkeyid", m_mwstKey);
    wert(L"mwstkey2id", m_mwst2Key);
    wert(L"erloeskontoid", m_erloeskonto);
    wert(L"fibukostenstelleid", m_fibuKostenStelle);
    wert(L"provigruppeid", m_provision);
    wert(L"warengruppeid", m_warenGruppe);
  }
  wert(L"dbschema_id", m_dbSchema);
  if (!extension) wert(L"datengeberid", m_datengeber);
}

template <class Wert>
void Y_PosTabEntryDaten::ItemWerte(Wert wert) {
  const bool position = m_ebene == Position, extension = m_ebene == Extension;
  ItemTexte(wert);
  ItemIds(wert);
  if (!position && !extension) wert(L"lieferdatum", m_lieferDatum);
  wert(L"posanzahl", m_stueck);
  if (!extension) wert(L"iszukauf", m_zukaufArtikel);
  wert(L"skontierbar", m_skontoFaehig);
  wert(L"rabattierbar", m_kundenRabattFaehig);
  if (!position) wert(L"intern", m_intern);
  if (!extension) wert(L"skizzedrucken", m_skizzeDrucken);
  if (!extension) wert(L"dienstleistung", m_dienstleistung);
  if (HatKinder()) wert(L"auszuweisenderstueckpreis", m_mandantPreise.Stueck);
  wert(L"auszuweisendereinzelpreis", m_mandantPreise.Einzel);
  wert(L"auszuweisendergesamtpreis", m_mandantPreise.Gesamt);
  if (HatKinder()) wert(L"gpauszuweisenderstueckpreis", m_gpPreise.Stueck);
  wert(L"gpauszuweisendereinzelpreis", m_gpPreise.Einzel);
  wert(L"gpauszuweisendergesamtpreis", m_gpPreise.Gesamt);
}

// ---- Writing

bool Y_PosTabEntryDaten::DatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  item.AddVersionEntry(s_version, GetKeys(m_ebene).Version);
  const_cast<Y_PosTabEntryDaten*>(this)->ItemWerte(Schreiber{item});  // only names the members

  bool ok = true;
  if (!HatKinder()) ok &= YTeilToItem(item, L"picture", m_picture, info);
  ok &= m_langText.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"langbezeichnung"), info);
  if (HatKinder()) ok &= YTeilToItem(item, L"picture", m_picture, info);
  ok &= YTeilToItem(item, L"inkonsistenten", m_fehler, info);
  ok &= YTeilToItem(item, L"artikelmenge", m_artikelMenge, info);
  ok &= YTeilToItem(item, L"artikelpreis", m_artikelPreis, info);
  ok &= YTeilToItem(item, L"artikelzeit", m_artikelZeit, info);
  ok &= YTeilToItem(item, L"artikelgewicht", m_artikelGewicht, info);
  ok &= YTeilToItem(item, L"lieferinfo", m_lieferInfo, info);
  return ok;
}

bool Y_PosTabEntryDaten::PosArtToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  const bool ok = YTeilToItem(item, GetKeys(m_ebene).PosArt, *m_posArt, info);
  return (!m_lvPosInfo || YTeilToItem(item, L"lvposinfo", *m_lvPosInfo, info)) && ok;
}

// ---- Reading

const Y_ExchangeItem* YRequiredTeil(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
  const Y_ExchangeItem* const teil = item.GetItem(key);
  if (!teil) YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
  return teil;
}

int Y_PosTabEntryDaten::DatenFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const int version = item.CheckVersionRange(GetKeys(m_ebene).Version, 1, s_version);
  if (version < 1 || !PosArtFromItem(item, info)) return 0;
  ItemWerte(Leser{item});
  return TeileFromItem(item, version, info) ? version : 0;
}

bool Y_PosTabEntryDaten::PosArtFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const Y_LStringW& key = GetKeys(m_ebene).PosArt;
  const Y_ExchangeItemClass* const teil = item.GetItemClass(key);
  Y_LStringW className;
  if (teil) YReadValue(*teil, L"classname", className);
  std::unique_ptr<Y_PosTabEntryArt> art = Y_PosTabEntryArt::CreateObjByClassName(className);
  if (!art) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
  SetzePosArt(std::move(art));
  return m_posArt->FromExchangeItem(teil, info);
}

bool Y_PosTabEntryDaten::TeileFromItem(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info) {
  Y_LStringW text;
  if (version < 3 && YReadValue(item, L"warentarifnr", text)) m_lieferInfo.SetWarenTarifNr(text);
  if (version < 3 && YReadValue(item, L"bestellcode", text)) m_lieferInfo.SetBestellCode(text);
  if (version >= 3 && !YTeilFromItem(item, L"lieferinfo", m_lieferInfo, info)) return false;

  if (item.GetItem(L"picture")) m_picture.Empty();
  if (!YTeilFromItem(item, L"langbezeichnung", m_langText, info) || !YTeilFromItem(item, L"picture", m_picture, info) ||
      !YTeilFromItem(item, L"artikelmenge", m_artikelMenge, info) ||
      !YTeilFromItem(item, L"artikelpreis", m_artikelPreis, info) ||
      !YTeilFromItem(item, L"artikelzeit", m_artikelZeit, info))
    return false;
  if (version == 1 && m_ebene != Position && YReadValue(item, L"preisdarstellung", text))
    SetzeAltePreisDarstellung(text);
  if (const Y_ExchangeItem* const gewicht = item.GetItem(L"artikelgewicht"))
    m_artikelGewicht.FromExchangeItem(gewicht, info);  // an entry can do without

  const Y_ExchangeItem* const lvPosInfo = item.GetItem(L"lvposinfo");
  m_lvPosInfo = lvPosInfo ? std::make_unique<Y_QuendObjInfo>() : nullptr;
  return !lvPosInfo || m_lvPosInfo->FromExchangeItem(lvPosInfo, info);
}

void Y_PosTabEntryDaten::SetzeAltePreisDarstellung(const Y_LStringW& key) {
  if (IPreisBasis* const basis = m_artikelPreis.GetPreisBasis()) basis->SetPreisDarstTo(Y_AtZubehoerPreisDarst(key));
}

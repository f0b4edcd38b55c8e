/*
 * Carries the data of one entry, at whichever of four levels it stands, to and from an exchange
 * item. The Item methods serve both directions: a Y_Fields made by ToItem writes the members they
 * name, one made by FromItem fills them. The level in m_ebene decides which keys take part and
 * what some of them are called. Reading has a fixed order: the version first, then the kind of the
 * entry, then values and parts. What versions before 3 kept under keys of their own is read only
 * and moved to where it belongs now.
 */
#include <bit>

#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YStammdaten.h"

namespace {

// From 3 on ItemTeile expects lieferinfo, below that it goes to ReadAlteWerte. A change of the
// layout needs a new number here and a branch there.
constexpr int s_version = 3;

struct EbenenKeys {
  Y_LStringW Version, Id, PosArt, MietSatz;
};

// The place of the bit is the row: a level of 4 has two zeros behind it and takes row 2. So the
// rows must stand in the order of the bits, and exactly one bit must be set. An extension has no
// key for the rent, which is why ItemTexte leaves it out there.
const EbenenKeys& GetKeys(Y_PosTabEntryDaten::AT_Ebene ebene) {
  static constexpr EbenenKeys keys[] = {
      {L"y_positionentry", L"positionsid", L"positionsart", L"monatlichermietsatz"},
      {L"y_subpositionentry", L"zubehoerid", L"zubehoerart", L"mietpreissatz"},
      {L"y_folgezubehoerentry", L"folgezubehoerid", L"folgezubehoerart", L"monatlichermietsatz"},
      {L"y_posextensionentry", L"posergaenzungsid", L"positionsart", {}}};
  return keys[std::countr_zero(unsigned(ebene))];  // the levels are single bits
}

// A number travels as text. Writing goes through the local copy and leaves nummer alone, as
// DatenToItem needs, being const.
void NummerField(Y_Fields& f, const Y_LStringW& key, Y_PosNummer& nummer) {
  Y_LStringW text = nummer.ToString();
  f(key, text);
  if (f.IsLoading()) nummer.Restore(text);
}

}  // namespace

void Y_PosTabEntryDaten::ItemTexte(Y_Fields& f) {
  const bool position = m_ebene == Position, extension = m_ebene == Extension;
  f(L"kurzbezeichnung", m_kurzBez);
  NummerField(f, L"positionsnummer", m_posNbr);
  if (position) NummerField(f, L"posnummerarchitekt", m_posNbrArchitekt);
  if (position) NummerField(f, L"posnummerintern", m_posNbrIntern);
  f(L"vkartikelnummer", m_artikelNr);
  f(L"vkartikelnummerintern", m_artikelNrIntern);
  f(L"notiz", m_notiz);
  // Written only when there is something in it, but asked for on every reading below a position,
  // since the item alone can tell.
  if (!position && (f.IsLoading() || !m_reserveText.IsEmpty())) f(L"reservetext", m_reserveText);
  if (!extension) f(L"sortierkennzeichen", m_sortKz);
  if (position) f(L"extsyskey", m_extSysKey);
  if (!extension) f(GetKeys(m_ebene).MietSatz, m_mietSatz);
  f(L"preisversymbol", m_preisSymbol, f.IfKnown);
  f(L"textbasis", m_textBasis, f.IfKnown | f.IfSet);
  f(L"preisbasis", m_preisBasis, f.IfKnown | f.IfSet);
}

// Master data pass twice: with their server for the short name, and further down as the plain id
// under a key that ends in id.
void Y_PosTabEntryDaten::ItemIds(Y_Fields& f) {
  const bool extension = m_ebene == Extension;
  if (!extension) {
    f.WriteShortName(L"warengruppe", YGetWarenGruppenServer(), m_warenGruppe);
    f.WriteShortName(L"provigruppe", YGetProvisionsGruppenServer(), m_provision);
    f.WriteShortName(L"erloeskonto", YGetErloesKontenServer(), m_erloeskonto);
    f.WriteShortName(L"fibukostenstelle", YGetFIBUKostenStelleServer(), m_fibuKostenStelle);
    f.WriteShortName(L"datengeber", YGetDatengeberServer(), m_datengeber.GetValue());
    f.WriteShortName(L"mwstkey", YGetMWSTKeySystemServer(), m_mwstKey);
    f.WriteShortName(L"mwstkey2", YGetMWSTKeySystemServer(), m_mwst2Key);
  }
  f.WriteShortName(L"dbschema_key", YGetPreisDBSchemaServer(), m_dbSchema);
  f(GetKeys(m_ebene).Id, m_kid);
  if (f.IsLoading() && !m_kid.IsValid()) m_kid = Y_KidFactory::GetNewKid();  // other programs need not know our ids
  f.WriteOnly(GetKeys(m_ebene).Id + L"_as_string", m_kid.ToString());
  if (!extension) {
    f(L"mwstkeyid", m_mwstKey);
    f(L"mwstkey2id", m_mwst2Key);
    f(L"erloeskontoid", m_erloeskonto);
    f(L"fibukostenstelleid", m_fibuKostenStelle);
    f(L"provigruppeid", m_provision);
    f(L"warengruppeid", m_warenGruppe);
  }
  f(L"dbschema_id", m_dbSchema);
  if (!extension) f(L"datengeberid", m_datengeber);
}

void Y_PosTabEntryDaten::ItemWerte(Y_Fields& f) {
  const bool position = m_ebene == Position, extension = m_ebene == Extension;
  ItemTexte(f);
  ItemIds(f);
  // Left are the two levels between position and extension, the accessories and what follows them.
  if (!position && !extension) f(L"lieferdatum", m_lieferDatum);
  f(L"posanzahl", m_stueck);
  if (!extension) f(L"iszukauf", m_zukaufArtikel);
  f(L"skontierbar", m_skontoFaehig);
  f(L"rabattierbar", m_kundenRabattFaehig);
  if (!position) f(L"intern", m_intern);
  if (!extension) f(L"skizzedrucken", m_skizzeDrucken);
  if (!extension) f(L"dienstleistung", m_dienstleistung);
  if (HasKinder()) f(L"auszuweisenderstueckpreis", m_mandantPreise.Stueck);
  f(L"auszuweisendereinzelpreis", m_mandantPreise.Einzel);
  f(L"auszuweisendergesamtpreis", m_mandantPreise.Gesamt);
  if (HasKinder()) f(L"gpauszuweisenderstueckpreis", m_gpPreise.Stueck);
  f(L"gpauszuweisendereinzelpreis", m_gpPreise.Einzel);
  f(L"gpauszuweisendergesamtpreis", m_gpPreise.Gesamt);
}

void Y_PosTabEntryDaten::ItemTeile(Y_Fields& f, int version) {
  if (f.Has(L"picture")) m_picture.Empty();  // else it keeps what its item leaves out
  if (!HasKinder()) f(L"picture", m_picture, f.Required);
  f(L"langbezeichnung", m_langText, f.Required | f.InSequence);
  if (HasKinder()) f(L"picture", m_picture, f.Required);  // the same, only further behind
  if (!f.IsLoading()) f(L"inkonsistenten", m_fehler);     // for others, who know it by this name
  f(L"artikelmenge", m_artikelMenge, f.Required);
  f(L"artikelpreis", m_artikelPreis, f.Required);
  f(L"artikelzeit", m_artikelZeit, f.Required);
  // Written here, but read by DatenFromItem itself, where a missing weight does not make the whole
  // entry fail.
  if (!f.IsLoading()) f(L"artikelgewicht", m_artikelGewicht);
  if (version >= 3) f(L"lieferinfo", m_lieferInfo, f.Required);
  else ReadAlteWerte(f, version);
}

// The values go into local strings first, and one that stays null leaves its member as it was. The
// price display was a key of its own only in version 1 and only below a position, so an item of
// version 2 is not asked for it.
void Y_PosTabEntryDaten::ReadAlteWerte(Y_Fields& f, int version) {
  X_String tarif, bestellCode, darstellung;
  f(L"warentarifnr", tarif);
  f(L"bestellcode", bestellCode);
  if (version == 1 && m_ebene != Position) f(L"preisdarstellung", darstellung);
  if (!tarif.IsNull()) m_lieferInfo.SetWarenTarifNr(tarif.GetValue());
  if (!bestellCode.IsNull()) m_lieferInfo.SetBestellCode(bestellCode.GetValue());
  if (!darstellung.IsNull()) SetAltePreisDarstellung(darstellung.GetValue());
}

// ---- Writing

bool Y_PosTabEntryDaten::DatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  // The kind of the entry is not written here: PosArtToItem does that, whereas DatenFromItem reads
  // both.
  Y_Fields f = Y_Fields::ToItem(&item, info);
  const int version = f.Version(GetKeys(m_ebene).Version, s_version);
  const_cast<Y_PosTabEntryDaten*>(this)->ItemWerte(f);  // only names the members
  const_cast<Y_PosTabEntryDaten*>(this)->ItemTeile(f, version);
  return !f.HasFailed();
}

bool Y_PosTabEntryDaten::PosArtToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  // The result is kept and tested last, so that lvposinfo is written even if the kind failed.
  // Having no m_lvPosInfo is no failure; m_posArt must be there.
  const bool ok = YAddObject(item, GetKeys(m_ebene).PosArt, *m_posArt, info);
  return (!m_lvPosInfo || YAddObject(item, L"lvposinfo", *m_lvPosInfo, info)) && ok;
}

// ---- Reading

int Y_PosTabEntryDaten::DatenFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  // Gives the version that was read, or 0 for failure. Without a usable version or kind it stops
  // before any value is touched; a field that fails later gives 0 too, but by then other members
  // are already filled.
  Y_Fields f = Y_Fields::FromItem(&item, info);
  const int version = f.Version(GetKeys(m_ebene).Version, s_version, f.Required);
  if (version < 1 || !PosArtFromItem(item, info)) return 0;
  ItemWerte(f);
  ItemTeile(f, version);
  YReadObject(item, L"artikelgewicht", m_artikelGewicht, info, Y_IfMissing::Skip);  // an entry can do without
  // Cleared first, so that an entry read a second time does not keep the old object when the item
  // brings none.
  m_lvPosInfo = nullptr;
  f(L"lvposinfo", m_lvPosInfo);
  return f.HasFailed() ? 0 : version;
}

// Without the part the class name stays empty, and if no kind comes of it, the error names the
// key. A new kind is put in place before its data are read, so it stays even when reading them
// fails.
bool Y_PosTabEntryDaten::PosArtFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const Y_LStringW& key = GetKeys(m_ebene).PosArt;
  const Y_ExchangeItemClass* const teil = item.GetItemClass(key);
  Y_LStringW className;
  if (teil) YReadValue(*teil, L"classname", className);
  std::unique_ptr<Y_PosTabEntryArt> art = Y_PosTabEntryArt::CreateObjByClassName(className);
  if (!art) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
  PutPosArt(std::move(art));
  return m_posArt->FromExchangeItem(teil, info);
}

// The display belongs to the price basis; where the price has none, the old value is dropped.
void Y_PosTabEntryDaten::SetAltePreisDarstellung(const Y_LStringW& key) {
  if (IPreisBasis* const basis = m_artikelPreis.GetPreisBasis()) basis->SetPreisDarstTo(Y_AtZubehoerPreisDarst(key));
}

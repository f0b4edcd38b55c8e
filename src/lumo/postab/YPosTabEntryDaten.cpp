/*
 * Sets up, copies and fills the data that entries of all levels share. The constructor ties the
 * article parts and the status to the entry. Master data enters through DatenFromStammdaten, which
 * ends with the accounts in KontierungFromStammdaten. Both read through Lies where the technique
 * module has a key of its own.
 */
#include "lumo/postab/YPosTabEntryDaten.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YStepLog.h"
#include "platform/trade/YWaehrung.h"

// CopyDaten gets here through the assignment of the base struct, so a copy takes the amounts but
// keeps the currencies that PutWaehrung gave it.
Y_EntryPreise& Y_EntryPreise::operator=(const Y_EntryPreise& other) {
  Stueck.SetValue(other.Stueck);
  Einzel.SetValue(other.Einzel);
  Gesamt.SetValue(other.Gesamt);
  return *this;
}

Y_PosTabEntryDaten::Y_PosTabEntryDaten(IPosTabEntry& entry, AT_Ebene ebene, const Y_ID& kid)
    : m_kid(kid), m_entry(entry), m_ebene(ebene) {
  m_artikelMenge.SetObserver(&entry);
  m_artikelPreis.SetObserver(&entry);
  m_artikelGewicht.SetObserver(&entry);
  m_artikelZeit.SetObserver(&entry);
  // From here on m_posArt is never null, which CopyDaten relies on when it dereferences the status
  // of its source.
  PutPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
}

Y_PosTabEntryDaten::~Y_PosTabEntryDaten() = default;

void Y_PosTabEntryDaten::PutPosArt(std::unique_ptr<Y_PosTabEntryArt> art) {
  m_posArt = std::move(art);
  m_posArt->SetOwner(&m_entry);
}

void Y_PosTabEntryDaten::PutWaehrung(Y_LumoAnsicht ansicht, const Y_Waehrung& waehrung) {
  m_artikelPreis.SetWaehrung(ansicht, &waehrung);
  Y_EntryPreise& preise = Preise(ansicht);
  for (Y_Preis* preis : {&preise.Stueck, &preise.Einzel, &preise.Gesamt}) preis->SetWaehrung(&waehrung);
  preise.Stueck.SetRunder(waehrung.GetRunder());  // the others are computed from it
}

// The base assignment covers neither the status nor the bill-of-quantities info, as both are held
// by unique_ptr. Each is cloned, so the two entries share no object, and a source without info
// clears that of the target. The id and m_abgeteilt stay untouched.
void Y_PosTabEntryDaten::CopyDaten(const Y_PosTabEntryDaten& source) {
  Y_PosTabEntryWerte::operator=(source);
  PutPosArt(source.m_posArt->CreateCopy());
  // Must follow PutPosArt, since it fills the new status and not the one just replaced.
  m_posArt->TakeEigene(*source.m_posArt);
  m_lvPosInfo = source.m_lvPosInfo ? std::make_unique<Y_QuendObjInfo>(*source.m_lvPosInfo) : nullptr;
}

// ---- Master data

template <class T>
bool Y_PosTabEntryDaten::Lies(const Y_ExchangeItemClass& data, T& field, const Y_LStringW& key,
                              const Y_LStringW& technikKey) const {
  // The second key is tried only if the first gave nothing. A position with just "nr" gets its
  // article number from it; an accessory with the same record fails.
  const bool auchTechnik = m_ebene == Position || m_ebene == Extension;
  return YReadValue(data, key, field) || (auchTechnik && YReadValue(data, technikKey, field));
}

// The article number is the one value that must be there, and without it nothing further is read.
// Results of the other reads are ignored.
bool Y_PosTabEntryDaten::DatenFromStammdaten(const Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  const bool position = m_ebene == Position;
  const auto lies = [&](auto& field, const Y_LStringW& key) { return YReadValue(data, key, field); };
  if (!Lies(data, m_artikelNr, L"vk_artikelnummer", L"nr")) return ReportFehlendenWert(L"vk_artikelnummer", log);
  Lies(data, m_kurzBez, L"vk_bezeichnung", L"kurzbez");
  lies(m_artikelNrIntern, L"nrintern");
  // Of two schemes that a position may have, that of the technique module goes first.
  if (!position || !lies(m_dbSchema, L"id_dbschema")) lies(m_dbSchema, L"kid_dbschema");
  // Goes through a local, so that without a rate m_mietSatz keeps its state.
  if (double satz = 0; lies(satz, L"monatlichermietsatz")) m_mietSatz.SetValue(satz);
  lies(m_kundenRabattFaehig, L"rabattierbar");
  lies(m_skontoFaehig, L"skontierbar");
  lies(m_zukaufArtikel, L"is_zukauf");
  lies(m_skizzeDrucken, position ? Y_LStringW(L"skizzedrucken") : Y_LStringW(L"zubskizzedrucken"));
  lies(m_dienstleistung, L"dienstleistung");
  LieferInfoFromStammdaten(data);
  return KontierungFromStammdaten(data);
}

bool Y_PosTabEntryDaten::KontierungFromStammdaten(const Y_ExchangeItemClass& data) {
  Lies(data, m_mwstKey, L"kid_mwst", L"id_mwst");
  Lies(data, m_mwst2Key, L"kid_mwst2", L"id_mwst2");
  Lies(data, m_warenGruppe, L"kid_warengruppe", L"id_warengruppe");
  Lies(data, m_provision, L"kid_provision", L"id_provision");
  if (Y_ID kid; Lies(data, kid, L"kid_datengeber", L"iddatengeber")) m_datengeber = kid;
  Lies(data, m_sortKz, L"sortkennung", L"sortierkennzeichen");
  // Both start as "no entry", which is what the document's manager gets to resolve if the record
  // names none.
  Y_ID konto = Y_KidFactory::GetKidKeinenEintrag(), kostenStelle = konto;
  Lies(data, konto, L"kid_erloeskonto", L"id_erloeskonto");
  Lies(data, kostenStelle, L"kid_fibukostenstelle", L"id_fibukostenstelle");
  // If the revenue account cannot be determined, the cost centre is not tried and the whole import
  // returns false.
  return Y_BelegManager::GetResultingErloesKonto(m_entry.GetPosTab(), konto, m_erloeskonto) &&
         Y_BelegManager::GetResultingKostenStelle(m_entry.GetPosTab(), kostenStelle, m_fibuKostenStelle);
}

// Values that the record lacks leave the delivery info as it was. Delivery days are read on
// request only, which DatenFromStammdaten does not make.
void Y_PosTabEntryDaten::LieferInfoFromStammdaten(const Y_ExchangeItemClass& data, bool mitLieferTagen) {
  Y_LStringW code;
  if (YReadValue(data, L"eancode", code)) m_lieferInfo.SetEANCode(code);
  if (YReadValue(data, L"bestellcode", code)) m_lieferInfo.SetBestellCode(code);
  if (YReadValue(data, L"warentarifnr", code)) m_lieferInfo.SetWarenTarifNr(code);
  if (int tage = 0; mitLieferTagen && YReadValue(data, L"liefertage", tage)) m_lieferInfo.SetLieferTage(tage);
}

bool Y_PosTabEntryDaten::ReportFehlendenWert(const Y_LStringW& key, Y_ErrorLog& log) {
  return YFail(log, L"YAPPFW_ERR_MISSING_XVALUE", {key});
}

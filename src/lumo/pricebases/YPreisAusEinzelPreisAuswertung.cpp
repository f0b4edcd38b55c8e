/*
 * Holds a unit price as fixed amounts: list, purchase and sales price and the installation share
 * of the purchase price. The Set methods fill it from an article, a technical article, a surcharge
 * or an import, while the Update methods renew the prices and leave schema, waste rate and flags
 * alone. UpdateZuordnungsDaten does the reverse. The readers check the keys they require before
 * they write, and they call SetMontage after the prices, since it deals with a share of the
 * purchase price.
 */
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"

#include "lumo/postab/IPosTabEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/screen/YResource.h"

namespace {
constexpr Y_LStringW s_dbSchema = L"saveddeckungsbeitragsschema";

// Null for a missing article as well as for a missing inner item, so callers may use *artikel once
// the result is not null.
const Y_ExchangeItemClass* GetEinzelPreis(const Y_ExchangeItemClass* artikel, Y_Error& error) {
  return artikel ? YRequiredClass(*artikel, L"artikeleinzelpreis", &error) : nullptr;
}
bool HasKeys(const Y_ExchangeItemClass& item, const Y_String_Array& keys, Y_Error& error) {
  return Y_YappfwModulHelper::CheckXKeyPresence(keys, &item, error);
}
}  // namespace

Y_PreisAusEinzelPreisAuswertung::Y_PreisAusEinzelPreisAuswertung(const Y_Waehrung* waehrung)
    : Y_PreisAuswertung(Art::EinzelPreis, waehrung) {}

Y_LStringW Y_PreisAusEinzelPreisAuswertung::GetBezeichnung() const { return YTextOf(L"LUMO_EINZELPREIS"); }
bool Y_PreisAusEinzelPreisAuswertung::CanBeSetByArtkelPreis() const {
  // A list price alone does not stand in the way.
  return !m_ekUpdate && m_ekPreis.IsZero() && m_vkPreis.IsZero();
}
bool Y_PreisAusEinzelPreisAuswertung::IsEqual(const IAuswerteBasis* other) const {
  const auto* const andere = other ? other->GetPreisAusEinzelPreisAuswertung() : nullptr;
  return andere && AreDoublesEqual(andere->m_verschnittSatz, m_verschnittSatz) && andere->m_editable == m_editable &&
         andere->m_ekUpdate == m_ekUpdate && HasGleichePreise(*andere);
}

bool Y_PreisAusEinzelPreisAuswertung::SetUseforEkUpdate(bool use) {
  m_ekUpdate = use;
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetLPreis(const Y_Currency& preis) {
  m_lPreis = preis;
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetUrEkPreis(const Y_Currency& preis, const Y_Currency& montage) {
  m_ekPreis = preis;
  m_montageEkPreis = montage;
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetAuswertBasisDatenByArtkelPreis(const Y_Currency& preis, bool mitMontage) {
  // Sold at cost: a price of 80 becomes both purchase and sales price. An earlier list price
  // stays.
  m_ekPreis = m_vkPreis = preis;
  SetMontage(mitMontage);
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) {
  if (!Y_PreisAuswertung::SetAufpreisAuswerteBasisDaten(other, error)) return false;
  // The result is the difference of two prices, so it is neither edited by hand nor renewed by
  // price updates. Where the base class fails, both flags keep their values.
  m_editable = m_ekUpdate = false;
  return true;
}
std::unique_ptr<Y_PreisAusEinzelPreisAuswertung>
Y_PreisAusEinzelPreisAuswertung::ChangePreisBasisToPreisAusEinzelPreis() const {
  return std::make_unique<Y_PreisAusEinzelPreisAuswertung>(*this);
}

// The schema plays no part, since the sales price is stored. With 25 stored each purpose gets 25;
// with 0 a partial calculation gets 0 and the others get an empty value, which says that no sales
// price is set.
X_Currency Y_PreisAusEinzelPreisAuswertung::GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema&) const {
  // Without one, a partial calculation adds the profit rate to the costs; a unit price is kept there, even zero.
  return m_vkPreis.IsZero() && fuer != Fuer::TeilKalk ? X_Currency() : m_vkPreis;
}
bool Y_PreisAusEinzelPreisAuswertung::LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                                                           Y_MaterialPreise& preise) const {
  // Cleared first, because AddTail below appends and the surcharge is to end up with exactly one
  // empty price.
  preise.RemoveAll();
  if (!entry.IsZuschlagFaktorEntry()) return Y_PreisAuswertung::LoadTeilKalkMaterial(entry, material, preise);
  preise.AddTail(Y_MaterialPreisArtikel());  // a surcharge has no material
  return true;
}

// A number behind a field is the first stored version that has it. The order is part of the stored
// format, so a new field goes to the end with a higher version.
void Y_PreisAusEinzelPreisAuswertung::Fields(Y_Fields& f, int) {
  f(L"lpreis", m_lPreis, 3);
  f(L"ekpreis", m_ekPreis);
  f(L"vkpreis", m_vkPreis);
  f(L"verschnittsatz", m_verschnittSatz);
  f(L"dbschema", m_dbSchema);
  f(L"montageekpreis", m_montageEkPreis, 2);
  f(L"ekupdate", m_ekUpdate, 4);
  f(L"editable", m_editable, 5);
}

// ---- Master data and imported data

void Y_PreisAusEinzelPreisAuswertung::TakePreise(const Y_ExchangeItemClass& item, const Y_LStringW& listenPreisKey) {
  // The list price has its own key because an article calls it "listenpreis" and a technical
  // article "lpreis". Results are not looked at here: the callers have checked the keys before.
  YReadValue(item, listenPreisKey, m_lPreis);
  YReadValue(item, L"ekpreis", m_ekPreis);
  YReadValue(item, L"vkpreis", m_vkPreis);
}
bool Y_PreisAusEinzelPreisAuswertung::AdoptStammdaten(const Y_ExchangeItemClass& artikel,
                                                      const Y_ExchangeItemClass& einzelPreis, Y_Error& error) {
  // The flag for updates stands in the article, schema and waste rate in its inner item. All that
  // can fail comes before the first member is written, with the schema read into a copy, so a
  // false return leaves the object as it was.
  if (!HasKeys(einzelPreis, {s_dbSchema}, error) || !HasKeys(artikel, {L"ekupdate"}, error)) return false;
  Y_PreisDBSchema dbSchema = m_dbSchema;
  if (!dbSchema.FromExchangeItem(einzelPreis.GetItem(s_dbSchema))) return false;
  m_dbSchema = dbSchema;
  m_editable = true;
  YReadValue(artikel, L"ekupdate", m_ekUpdate);
  TakeVerschnittSatz(einzelPreis);
  return true;
}

bool Y_PreisAusEinzelPreisAuswertung::SetAuswerteBasisDatenByArtikel(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const artikel = YItemClass(item);
  const Y_ExchangeItemClass* const preise = GetEinzelPreis(artikel, error);
  // AdoptStammdaten stands last because it writes members when it succeeds. A missing price key
  // must have ended the call by then.
  if (!preise || !HasKeys(*preise, {L"listenpreis", L"ekpreis", L"vkpreis"}, error) ||
      !AdoptStammdaten(*artikel, *preise, error))
    return false;
  TakePreise(*preise, L"listenpreis");
  SetMontage(IsMontage(*artikel));
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem* item,
                                                                            Y_Error& error) {
  const Y_ExchangeItemClass* const artikel = YItemClass(item);
  // Here the prices stand in the article itself, while the inner item gives schema and waste rate.
  // That is why both are required, and why the prices are checked before AdoptStammdaten writes.
  if (!artikel || !HasKeys(*artikel, {L"ekpreis", L"vkpreis", L"lpreis"}, error)) return false;
  const Y_ExchangeItemClass* const preise = GetEinzelPreis(artikel, error);
  if (!preise || !AdoptStammdaten(*artikel, *preise, error)) return false;
  TakePreise(*artikel, L"lpreis");
  SetMontage(IsMontage(*artikel));
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetAuswerteBasisDatenByZuschlag(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const zuschlag = YItemClass(item);
  // TakeKalkulation comes last, after the checks for its keys and for "montageart", so that a
  // surcharge with a gap is turned down before values are taken over.
  if (!zuschlag || !HasKeys(*zuschlag, GetKalkulationsKeys(), error) ||
      !YRequiredValue(*zuschlag, L"montageart", &error) || !TakeKalkulation(*zuschlag, error))
    return false;
  // A surcharge is not edited by hand, but price updates may change it.
  m_editable = false;
  m_ekUpdate = true;
  SetMontage(IsMontage(*zuschlag));
  return true;
}
bool Y_PreisAusEinzelPreisAuswertung::SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const import = YItemClass(item);
    if (!import) return false;
    // An import is the opposite of a surcharge: open to editing and closed to price updates. No
    // key is required, and a price that the import does not name keeps its value. Schema and waste
    // rate are cleared, since those of an earlier filling do not belong to the imported prices.
    m_editable = true;
    m_ekUpdate = false;
    YReadValue(*import, L"l_preis", m_lPreis);
    YReadValue(*import, L"ek_preis", m_ekPreis);
    YReadValue(*import, L"vk_preis", m_vkPreis);
    m_dbSchema.Reset();
    m_verschnittSatz = 0.0;
    SetMontage(IsMontage(*import));
    return true;
  });
}

bool Y_PreisAusEinzelPreisAuswertung::UpdateAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const artikel = YItemClass(item);
    const Y_ExchangeItemClass* const preise = GetEinzelPreis(artikel, error);
    // "montageart" is required too, as the installation share is set anew along with the prices.
    if (!preise || !HasKeys(*preise, {L"listenpreis", L"ekpreis", L"vkpreis"}, error) ||
        !HasKeys(*artikel, {L"montageart"}, error))
      return false;
    TakePreise(*preise, L"listenpreis");
    SetMontage(IsMontage(*artikel));
    return true;
  });
}
bool Y_PreisAusEinzelPreisAuswertung::UpdateAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem* item,
                                                                               Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const artikel = YItemClass(item);
    if (!artikel || !HasKeys(*artikel, {L"lpreis", L"ekpreis"}, error)) return false;
    // The share for installation follows the price. Where there was none, only the article knows.
    const bool montage = m_ekPreis.IsZero() ? IsMontage(*artikel) : !m_montageEkPreis.IsZero();
    // Must be worked out before the new prices overwrite the old ones. With 100 and 100 before and
    // a new purchase price of 120, the sales price follows to 120; with 100 and 150 it stays at
    // 150. A sales price of 170 named by the article wins over both, but not over a schema with
    // rates, which reckons from the 120.
    const bool zumEkPreis = m_vkPreis.IsZero() || m_vkPreis == m_ekPreis;
    YReadValue(*artikel, L"lpreis", m_lPreis);
    YReadValue(*artikel, L"ekpreis", m_ekPreis);
    Y_Currency vkPreis;  // zero: it names none
    YReadValue(*artikel, L"vkpreis", vkPreis);
    // Without rates it would be sold at cost, as only one is that was before, or had no price yet.
    if (m_dbSchema != Y_PreisDBSchema()) m_vkPreis = ComputeVkPreis(m_ekPreis, m_dbSchema);
    else if (!vkPreis.IsZero()) m_vkPreis = vkPreis;
    else if (zumEkPreis) m_vkPreis = m_ekPreis;
    SetMontage(montage);
    return true;
  });
}
// Besides schema and waste rate this opens the price for editing and takes the article's flag for
// updates.
bool Y_PreisAusEinzelPreisAuswertung::UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const artikel = YItemClass(item);
  const Y_ExchangeItemClass* const preise = GetEinzelPreis(artikel, error);
  return preise && AdoptStammdaten(*artikel, *preise, error);
}

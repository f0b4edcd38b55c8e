/*
 * Takes the prices of an entry from a price table, using a formula that says where to look. The
 * table is known by its name in m_kurzBez, or by a copy in m_tabelle that comes from stored data
 * and wins while it exists. Filling from master data or an import sets name and formula and zeroes
 * the prices; Aktualisiere then looks them up and stores them. The formula is kept untranslated
 * and is turned into the user's notation, with the decimal separator, on its way in and out.
 */
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/pricebases/YPreisTabellenZugriff.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/calc/YModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YValidator.h"

Y_PreisAusPreisTabellenAuswertung::Y_PreisAusPreisTabellenAuswertung(const Y_Waehrung* waehrung)
    : Y_PreisAuswertung(Art::PreisTabelle, waehrung) {}

Y_LStringW Y_PreisAusPreisTabellenAuswertung::GetBezeichnung() const {
  return Y_TechnikAuswertArt::PreisAusPreistabellenAuswertung().GetTText();
}
bool Y_PreisAusPreisTabellenAuswertung::IsEqual(const IAuswerteBasis* other) const {
  const auto* const andere = other ? other->GetPreisAusPreisTabellenAuswertung() : nullptr;
  return andere && AreDoublesEqual(andere->m_verschnittSatz, m_verschnittSatz) && andere->m_kurzBez == m_kurzBez &&
         andere->m_formel == m_formel && HasGleichePreise(*andere);
}
bool Y_PreisAusPreisTabellenAuswertung::CheckAuswerteBasis(Y_Error& error) const {
  if (!m_tabelle && m_kurzBez.IsEmpty()) return YFail(error, L"ERF_ERR_PREISTAB_ASSIGNMENT_MISSING");
  if (m_formel.IsEmpty()) return YFail(error, L"ERF_ERR_PREISTABFORMEL_MISSING", {m_kurzBez});
  // The formula can be tested only against a table held here. With just a name it passes once it
  // is not empty, and a wrong one shows up in Aktualisiere.
  Y_Error details;
  return !m_tabelle || Y_ModulHelper::IsValidPreisTabellenFormel(*m_tabelle, m_formel, details) ||
         YFail(error, L"ERF_ERR_PREISTABFORMEL_INVALID", {m_formel, m_kurzBez}, details);
}

// ---- Table and formula

X_String Y_PreisAusPreisTabellenAuswertung::GetPreisTabFormel() const {
  // A stored formula that cannot be parsed gives an empty text.
  Y_PreisTabellenFormel formel(m_tabelle.get());
  return formel.SetFormel(m_formel) ? formel.GetFormelByTranslation(GetDecSeparator()) : Y_LStringW();
}
std::unique_ptr<Y_Validator> Y_PreisAusPreisTabellenAuswertung::CreatePreisTabFormelValidator() const {
  return Y_PreisTabellenFormel(m_tabelle.get()).CreateValidator(GetDecSeparator());
}
bool Y_PreisAusPreisTabellenAuswertung::SetPreisTabelle(const Y_PreisTabelle* tabelle) {
  if (!tabelle) return false;
  // Only name and schema are taken. The copy held so far has to go, since Aktualisiere would
  // prefer it to the new name.
  m_kurzBez = tabelle->GetKurzBez();
  m_dbSchema = tabelle->GetSchema();
  m_tabelle.reset();
  return true;
}
bool Y_PreisAusPreisTabellenAuswertung::SetPreisTabFormel(const Y_LStringW& text) {
  Y_PreisTabellenFormel formel;
  // Text that does not parse leaves the old formula in place.
  if (!formel.SetFormelByTranslation(text, GetDecSeparator())) return false;
  m_formel = formel.GetFormel();
  return true;
}
bool Y_PreisAusPreisTabellenAuswertung::SetPreisTabFormelUntranslated(const Y_LStringW& formel) {
  // Taken without parsing, so it must already be in the stored notation.
  m_formel = formel;
  return true;
}
bool Y_PreisAusPreisTabellenAuswertung::SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) {
  if (!Y_PreisAuswertung::SetAufpreisAuswerteBasisDaten(other, error)) return false;
  m_formel = {};  // the difference of two prices is in no table
  return true;
}

// The prices are those of this look-up even when it fails: an old one would belong to other measures. The user has to
// know at once, since the line then costs nothing, and what enters or changes it succeeds.
bool Y_PreisAusPreisTabellenAuswertung::Aktualisiere(const IPosTabEntry* entry, Fuer fuer, Y_Error& error) {
  Y_TabellenPreisValue preis;
  Y_Error details;
  // The entry must not be null: it is used unchecked here and for the installation share.
  const Y_PreisTabellenZugriff zugriff(*entry);
  // Matters only for the look-up by name; a table held here is asked without it.
  const bool zumVerkauf = fuer == Fuer::VkPreis || fuer == Fuer::TeilKalk;
  const bool gefunden =
      m_tabelle ? zugriff.ErmittlePreisTabellenPreis(*m_tabelle, m_formel, preis, details)
                : zugriff.ErmittlePreisTabellenPreisPerService(m_kurzBez, m_formel, zumVerkauf, preis, details);
  m_lPreis = preis.ListenPreis;
  m_ekPreis = preis.EkPreis;
  m_vkPreis = preis.VkPreis;
  SetMontage(entry->IsMontageArtikel());
  if (gefunden) return true;
  // The cause is wrapped once and used twice: as a hint under the name of the line, for the user,
  // and as the error for the caller.
  Y_Error gruende;
  YFail(gruende, L"ERF_ERR_PREISTAB_VALUE_INVALID", {m_kurzBez}, details);
  Y_Error hinweis;
  hinweis.AddTailError(Y_LumoHelper::GetPosTabEntryIdentification(entry, false));
  hinweis.AddTailDetailError(gruende);
  YGetActiveErrorHandler().HandleHints(hinweis);
  return YFail(error, gruende);
}

// ---- Storage and exchange

void Y_PreisAusPreisTabellenAuswertung::SetWaehrung(const Y_Waehrung* waehrung) {
  m_waehrung = waehrung;
  if (!m_tabelle) return;
  // A table gets its currency when it is made, so a new one is made for the new currency and the
  // contents are copied over.
  auto tabelle = std::make_unique<Y_PreisTabelle>(waehrung);
  tabelle->CopyFrom(*m_tabelle);
  m_tabelle.reset(tabelle.release());
}

void Y_PreisAusPreisTabellenAuswertung::Fields(Y_Fields& f, int version) {
  const bool isItem = version == 0, hatNurTabelle = !isItem && version < 8;  // name and schema were those of the table
  // Loading starts without a table, so none is left from before. Versions 1 to 7 need one at once,
  // because the next step reads straight into it.
  if (f.IsLoading()) m_tabelle.reset(hatNurTabelle ? new Y_PreisTabelle : nullptr);
  if (hatNurTabelle) f({}, *m_tabelle);
  if (bool vorhanden = m_tabelle != nullptr; isItem) f(L"usefullpreistab", vorhanden);  // for others: never read
  f(L"preistabelle", static_cast<std::unique_ptr<Y_PreisTabelle>&>(m_tabelle), 8);
  f(L"preistabnr", m_kurzBez, 8);
  f(L"dbschema", m_dbSchema, 8);
  f(L"zugriffsformel", m_formel);
  f(L"verschnittsatz", m_verschnittSatz, 2);
  f(L"lastpreistabzugriffs_lp", m_lPreis, 5);
  f(L"lastpreistabzugriffs_vk", m_vkPreis, 8);
  f(L"lastpreistabzugriffs_ek", m_ekPreis, 3);
  f(L"lastpreistabzugriffs_montageek", m_montageEkPreis, 4);
  // Version 6 has a flag at the end that is read and dropped.
  if (bool unbenutzt = false; version == 6) f({}, unbenutzt);
  if (!f.IsLoading() || !m_tabelle) return;
  // An item and the versions before 8 take name and schema from the table, even where the item
  // names them itself. From version 8 on the stored ones stand.
  if (isItem || hatNurTabelle) {
    m_kurzBez = m_tabelle->GetKurzBez();
    m_dbSchema = m_tabelle->GetSchema();
  }
  SetWaehrung(m_waehrung);  // the table rounds to it
}

// ---- Master data and imported data

bool Y_PreisAusPreisTabellenAuswertung::ReadFormel(const Y_ExchangeItemClass& item, Y_LStringW& formel,
                                                   Y_Error& error) const {
  // A record without a formula is no error and leaves the caller's value: empty in
  // SetAuswerteBasisDaten, the present formula in UpdateAuswerteBasisDaten.
  Y_LStringW text;
  if (!YReadValue(item, L"preistabellenformel", text)) return true;
  Y_PreisTabellenFormel neue;
  if (!neue.SetFormelByTranslation(text, GetDecSeparator(), &error)) return false;
  formel = neue.GetFormel();
  return true;
}
bool Y_PreisAusPreisTabellenAuswertung::TakeTabelle(const Y_ExchangeItemClass& item, Y_Error& error) {
  // Loaded into a local table first, so a record that cannot be read changes nothing. The prices
  // go to zero because they came from the former table, and stay so until the next look-up.
  Y_PreisTabelle tabelle(m_waehrung);
  if (!tabelle.LoadFromStammdaten(item, error)) return false;
  TakeVerschnittSatz(item);
  SetZeroPreise();
  return SetPreisTabelle(&tabelle);
}

bool Y_PreisAusPreisTabellenAuswertung::SetAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  Y_LStringW formel;
  // The formula waits in a local until the table is taken too, so a failure of either leaves the
  // old one.
  if (!daten || !ReadFormel(*daten, formel, error) || !TakeTabelle(*daten, error)) return false;
  m_formel = formel;
  return true;
}
bool Y_PreisAusPreisTabellenAuswertung::UpdateAuswerteBasisDaten(const IPosTabEntry*, const Y_ExchangeItem* item,
                                                                 Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const daten = YItemClass(item);
    Y_LStringW formel = m_formel, kurzBez;
    if (!daten || !ReadFormel(*daten, formel, error)) return false;
    // Of an article the table stands in an item of its own. It is the one that the first filling took, whatever else
    // the record says of its name. Where a record has none, the table is called like the article.
    const Y_ExchangeItemClass* const eigene = daten->GetItemClass(L"artikelpreistabelle");
    Y_PreisTabelle tabelle;
    // The name is sought in this order: the article's own table item, a table in the record
    // itself, "basis_artikelnummer", then "preistabelle". Only the first two load a table, and
    // just for its name.
    if (eigene || daten->GetItem(L"preistabelle_preistab_as_blob")) {
      if (!tabelle.LoadFromStammdaten(eigene ? *eigene : *daten, error)) return false;
      kurzBez = tabelle.GetKurzBez();
    } else if (!YReadValue(*daten, L"basis_artikelnummer", kurzBez)) {
      YReadValue(*daten, L"preistabelle", kurzBez);
    }
    // The formula is renewed even where no table is named; the old table then stays. Prices and
    // schema are not touched here and wait for the next look-up.
    m_formel = formel;
    if (kurzBez.IsEmpty()) return true;
    m_kurzBez = kurzBez;
    m_tabelle.reset();  // an old copy would win over the name
    return true;
  });
}
bool Y_PreisAusPreisTabellenAuswertung::UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  // The formula stays, but the prices are zeroed with the change of table and have to be looked up
  // again.
  return daten && TakeTabelle(*daten, error);
}
bool Y_PreisAusPreisTabellenAuswertung::SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const import = YItemClass(item);
    // The one value an import must have, checked before anything is changed.
    const Y_ExchangeValue* const kurzBez = import ? YRequiredValue(*import, L"preistab_nr", &error) : nullptr;
    if (!kurzBez) return false;
    m_kurzBez = kurzBez->GetStringValue();
    // Emptied first, so that without "preistab_formel" no formula of the former table is left. The
    // text is taken as it stands, not translated as in ReadFormel.
    m_formel = {};
    YReadValue(*import, L"preistab_formel", m_formel);
    m_tabelle.reset();
    m_dbSchema.Reset();
    TakeVerschnittSatz(*import);
    SetZeroPreise();
    return true;
  });
}

/*
 * Prices constructions and attachments from their list of materials. The shared base calculates
 * price bases and creates or updates evaluations, while the two derived managers only supply the
 * entry and its material list. Evaluations come in three kinds, by material and times, by price
 * table or by the technical module, and those by price table also renew the entry's long text.
 */
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YAnbauEntryTextManager.h"
#include "lumo/managers/YKonstruktionsEntryTextManager.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YXTechnikAuswertung.h"
#include "lumo/settlement/YAnbauEntryPreisManager.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YTechnikData.h"

using Manager = Y_KonstruktivPreisManager;

// A failed load still gives a basis, one that carries the error instead of prices.
Manager::PreisBasis Manager::Calculate(const Kalkulation& k) {
  Ladung l;
  if (!l.FuerKalkulation(m_entry, k.auswertung)) return Neu<Y_KonstruktionsKalkPreisBasis>(l.error);
  // If the evaluation does not depend on material, only the first material price is adjusted;
  // otherwise the whole list is gone through.
  if (k.auswertung.DependsOnMaterial()) AdjustMaterialPreise(GetMaterialListe(), l.preise, k.settings);
  else AdjustErstenMaterialPreis(m_entry, l.preise, k.settings);
  return Neu<Y_KonstruktionsKalkPreisBasis>(l.preise, k.zeit, k.schema);
}

Manager::PreisBasis Manager::CalculateTeil(const Kalkulation& k) {
  using Basis = Y_KonstruktionsTeilKalkPreisBasis;
  Ladung l;
  if (!l.FuerTeilKalkulation(m_entry, k.auswertung, GetMaterialListe())) return Neu<Basis>(l.error);
  AdjustMaterialPreise(GetMaterialListe(), l.preise, k.settings);
  // Without a loaded sales price the profit rate of the schema determines the basis; with one,
  // that price is handed over instead.
  if (l.vkPreis.IsNull()) return Neu<Basis>(l.preise, k.zeit, k.schema, l.dbSchema.GetGewinnSatz());
  return Neu<Basis>(l.preise, k.zeit, k.schema, l.vkPreis.ToCurrency());
}

std::unique_ptr<IAuswerteBasis> Manager::CreateKalkAuswerteBasis() {
  // The entry is checked first because GetMaterialListe dereferences it.
  return m_entry ? CreateMaterialAuswertung(GetMaterialListe(), Y_MaterialPreis::Art::Konstruktion) : nullptr;
}

bool Manager::NeueAuswertung(Y_ArtikelPreis& preis, Y_ExchangeItemClass& item, Daten daten) {
  Y_TechnikAuswertArt art;
  if (!ParseAuswertArt(item, art)) return false;
  if (art.IsMatUndZeitenAuswertung()) return SetMaterialAuswertung(preis, item, daten, &GetMaterialListe());
  if (!art.IsPreisAusPreistabellenAuswertung()) return SetTechnikAuswertung(preis, item, daten);
  // The text is renewed only after the evaluation was set, so a failure there leaves it alone.
  return SetTabellenAuswertung(preis, item, daten) && UpdateTabellenText(preis, item);
}

// Updates the basis that the price already has and never changes its kind; without a basis it
// fails.
bool Manager::UpdateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) {
  IAuswerteBasis* const basis = preis.GetAuswerteBasis();
  if (!m_entry || !item || !basis) return false;
  if (auto* const material = basis->GetMaterialUndZeitenAuswertung())
    return material->UpdateAuswerteBasisDaten(item, GetMaterialListe(), m_error);
  if (auto* const tabelle = basis->GetPreisAusPreisTabellenAuswertung())
    return tabelle->UpdateAuswerteBasisDaten(m_entry, item, m_error) && UpdateTabellenText(preis, *item);
  auto* const technik = basis->GetXTechnikAuswertung();
  // A basis of none of the three kinds has nothing to update here, which counts as success.
  return !technik || technik->UpdateAuswerteBasisDaten(item, m_error);
}

bool Manager::UpdateTabellenText(Y_ArtikelPreis& preis, Y_ExchangeItem& item) {
  if (m_entry->IsAnbauEntry()) return UpdateLangText(Y_AnbauEntryTextManager(m_entry), preis, item);
  return UpdateLangText(Y_KonstruktionsEntryTextManager(m_entry), preis, item);
}

// An entry of another class becomes null in the cast, so the methods that test m_entry fail on it.
Y_KonstruktionsEntryPreisManager::Y_KonstruktionsEntryPreisManager(IPosTabEntry* entry)
    : Y_KonstruktivPreisManager(dynamic_cast<Y_KonstruktionsEntry*>(entry)) {}
Y_KonstruktionsEntry* Y_KonstruktionsEntryPreisManager::GetKonstruktionsEntry() const {
  // The unchecked cast holds because the constructor lets in only this class or null.
  return static_cast<Y_KonstruktionsEntry*>(m_entry);
}
const Y_MaterialListe& Y_KonstruktionsEntryPreisManager::GetMaterialListe() const {
  // Needs an entry: callers must have ruled out null before they ask for the list.
  return GetKonstruktionsEntry()->GetMaterialListe();
}

// Same rule as for constructions: m_entry is an attachment or null, on which the cast in
// GetAnbauEntry relies.
Y_AnbauEntryPreisManager::Y_AnbauEntryPreisManager(IPosTabEntry* entry)
    : Y_KonstruktivPreisManager(dynamic_cast<Y_AnbauEntry*>(entry)) {}
Y_AnbauEntry* Y_AnbauEntryPreisManager::GetAnbauEntry() const { return static_cast<Y_AnbauEntry*>(m_entry); }
const Y_MaterialListe& Y_AnbauEntryPreisManager::GetMaterialListe() const {
  return GetAnbauEntry()->GetMaterialListe();
}

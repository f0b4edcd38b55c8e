/*
 * Chooses and fills the evaluation basis from which the price of an article entry comes, guided by
 * the data item that arrives with it. NeueAuswertung chooses a new basis, for technical entries by
 * "technikauswertart", for others by "artikelart". UpdateAuswerteBasis instead keeps the kind of
 * basis that the price has and feeds it new data, except where a price table has given way to a
 * single price. CreateKalkAuswerteBasis builds a basis from materials for a calculation.
 */
#include "lumo/settlement/YArtikelEntryPreisManager.h"

#include "lumo/managers/YArtikelEntryTextManager.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YXTechnikAuswertung.h"
#include "lumo/prices/YVereinbarung.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/calc/YAtArtikelArt.h"

using Manager = Y_ArtikelEntryPreisManager;

namespace {
constexpr Y_LStringW s_nichtUnterstuetzt = L"ERF_ERR_AUSWERTEBASIS_NOT_SUPPORTED_KEY";
}

bool Manager::NeueAuswertung(Y_ArtikelPreis& preis, Y_ExchangeItemClass& item, Daten daten) {
  if (m_entry->IsTechnikEntry()) return NeueTechnikAuswertung(preis, item, daten);
  const Y_ExchangeValue* const key = YRequiredValue(item, L"artikelart", &m_error);
  if (!key) return false;
  const auto ist = [&](const Y_AtArtikelArt& art) { return key->GetStringValue() == art.Get(); };
  if (ist(Y_AtArtikelArt::Einzelpreis())) return SetEinzelPreisAuswertung(preis, item, daten);
  if (!ist(Y_AtArtikelArt::Preistabelle())) {
    // The template kind is named in the message by its GetT text, another kind by the raw value of
    // the item.
    const Y_AtArtikelArt vorlage = Y_AtArtikelArt::ArtikelVorlage();
    return YFail(m_error, s_nichtUnterstuetzt,
                 {ist(vorlage) ? vorlage.GetT() : key->GetStringValue(), GetIdentification(true)});
  }
  Y_ExchangeItemClass* const tabelle = item.GetItemClass(L"artikelpreistabelle");
  if (!tabelle) return YFail(m_error, L"YAPPFW_ERR_MISSING_XITEM", {L"artikelpreistabelle"});
  // The table basis has to be set first, because UpdateLangText reads it back from the price.
  return SetTabellenAuswertung(preis, *tabelle, daten) &&  // with all data the entry builds its whole text itself
         (daten == Daten::Alle || UpdateLangText(Y_ArtikelEntryTextManager(m_entry), preis, *tabelle));
}

bool Manager::NeueTechnikAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten) {
  Y_TechnikAuswertArt art;
  if (!ParseAuswertArt(item, art)) return false;
  if (art.IsMatUndZeitenAuswertung())
    return SetMaterialAuswertung(preis, item, daten, GetTechnikMaterialListe(m_entry));
  if (art.IsPreisAusEinzelPreisAuswertung()) return SetEinzelPreisAuswertung(preis, item, daten);
  // Whatever is neither of the two kinds above becomes a Y_XTechnikAuswertung, so a kind added
  // later would land here too.
  return SetTechnikAuswertung(preis, item, daten);
}

bool Manager::SetEinzelPreisAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten) {
  return SetAuswertungAus<Y_PreisAusEinzelPreisAuswertung>(preis, item, daten, [&](auto& neue) {
    return m_entry->IsTechnikEntry() ? neue.SetAuswerteBasisDatenByTechnikArtikel(&item, m_error)
                                     : neue.SetAuswerteBasisDatenByArtikel(&item, m_error);
  });
}

bool Manager::UpdateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) {
  IAuswerteBasis* const basis = preis.GetAuswerteBasis();
  if (!m_entry || !YItemClass(item) || !basis || !preis.GetPreisBasis()) return false;
  // Master data price it by the piece now. A table in place of one price would need measures that the entry has not.
  if (Y_AtArtikelArt art; basis->GetPreisAusPreisTabellenAuswertung() && !m_entry->IsTechnikEntry() &&
                          YReadValue(*YItemClass(item), L"artikelart", art) && art.IstEinzelpreis())
    return CreateAuswerteBasis(preis, item);
  if (basis->IsFremdAuswertung()) return true;  // another system has priced it
  if (auto* const technik = basis->GetXTechnikAuswertung()) return technik->UpdateAuswerteBasisDaten(item, m_error);
  if (auto* const material = basis->GetMaterialUndZeitenAuswertung()) {
    const Y_MaterialListe* const liste = GetTechnikMaterialListe(m_entry);
    return liste && material->UpdateAuswerteBasisDaten(item, *liste, m_error);
  }

  // The kinds handled below write into an error of their own, so that it can go to the price basis
  // as well as to m_error.
  Y_Error error;
  bool erfolg = false;
  // A technical entry with a price table matches neither branch and ends in the error for
  // unsupported evaluations.
  if (auto* const einzel = basis->GetPreisAusEinzelPreisAuswertung()) {
    // Read before the update, which works on the evaluation of this same price.
    m_warNurGetippt = YIsNurGetippt(preis);
    erfolg = m_entry->IsTechnikEntry() ? einzel->UpdateAuswerteBasisDatenByTechnikArtikel(item, error)
                                       : einzel->UpdateAuswerteBasisDaten(item, error);
  } else if (auto* const tabelle = basis->GetPreisAusPreisTabellenAuswertung(); tabelle && !m_entry->IsTechnikEntry())
    erfolg = tabelle->UpdateAuswerteBasisDaten(m_entry, item, error);
  else return YFail(m_error, s_nichtUnterstuetzt, {basis->ClassName(), GetIdentification(true)});
  if (!error.IsEmpty()) preis.GetPreisBasis()->AddError(error);  // so that the price shows it
  m_error.AddTailError(error);
  return erfolg;
}

std::unique_ptr<IAuswerteBasis> Manager::CreateKalkAuswerteBasis() {
  const Y_MaterialListe* const material = GetTechnikMaterialListe(m_entry);
  // With an empty list CreateMaterialAuswertung falls back on the entry's own purchase prices,
  // where the installation share is already split off. The toggle below therefore needs a list
  // with materials, and an installation price of zero, so that a share which is there already is
  // not switched again.
  auto auswertung = material ? CreateMaterialAuswertung(*material, Y_MaterialPreis::Art::Artikel) : nullptr;
  // What an installation article costs is all for installation. Without materials its price has that share already.
  if (auswertung && !material->IsEmpty() && m_entry->IsMontageArtikel() && auswertung->GetMontageUrEkPreis().IsZero())
    auswertung->ToggleMontagePart();
  return auswertung;
}

/*
 * Holds the steps that price managers with an evaluation basis share. Creating a basis and
 * changing the assignment both end in the virtual NeueAuswertung, whose override comes back to the
 * Set methods here; those name the kind of basis and fill it through SetAuswertungAus.
 * ChangeAuswertungToKalkulation turns a price into a calculated one and puts the old evaluation
 * back when the scheme yields no price. CreateMaterialAuswertung delivers the material basis, with
 * one replacement row if no materials are listed.
 */
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/managers/YPosTabEntryTextManager.h"
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YXTechnikAuswertung.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/core/YDouble.h"

using Manager = Y_AuswertenderPreisManager;

bool Manager::CreateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) {
  Y_ExchangeItemClass* const daten = YItemClass(item);
  return m_entry && daten && NeueAuswertung(preis, *daten, Daten::Alle);
}
bool Manager::UpdateZuordnungsDaten(Y_ArtikelPreis& preis, const Y_MultiState&, Y_ExchangeItem* item) {
  Y_ExchangeItemClass* const daten = YItemClass(item);
  return m_entry && daten && NeueAuswertung(preis, *daten, Daten::Zuordnung);
}

bool Manager::ChangeAuswertungToKalkulation(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit) {
  if (!HasAuswertung(preis)) return false;
  std::unique_ptr<IAuswerteBasis> bisherige;
  if (!preis.GetAuswerteBasis()->IsMaterialUndZeitenAuswertung()) {
    // The copy has to be taken before Install puts another basis into the price. A price that had
    // a material basis already skips both steps and leaves bisherige empty.
    bisherige = preis.GetAuswerteBasis()->CreateCopy(nullptr);
    if (!Install(preis, CreateKalkAuswerteBasis())) return false;
  }
  if (!RenewPreisBasisKalkulation(preis, true, true, zeit)) return false;
  const IPreisBasis* const basis = preis.GetPreisBasis();
  // Where KeepsPreisBasis holds, the result is accepted whatever price basis came out; otherwise
  // it must be the article calculation.
  if (KeepsPreisBasis() || basis->GetAtPreisBasis().IstArtikelKalkulation()) return true;
  // The scheme gives no price. The old one stays, and with it what it comes from.
  Y_Error gruende;
  // The reasons are read while the failed calculation still stands in the price, before the old
  // evaluation returns.
  basis->GetError().ToError(gruende);
  if (bisherige) preis.SetAuswerteBasis(std::move(bisherige));
  return YFail(m_error, L"ERF_ERR_PREISBASIS_UPDATE_FAILED", {}, gruende);
}

bool Manager::ParseAuswertArt(const Y_ExchangeItemClass& item, Y_TechnikAuswertArt& art) {
  const Y_ExchangeItemClass* const daten = YRequiredClass(item, L"technikauswertart", &m_error);
  return daten && Y_TechnikTeil::ReadTeil(daten, art, L"Technik-Auswertart", m_error);
}

bool Manager::SetMaterialAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten,
                                    const Y_MaterialListe* material) {
  return SetAuswertungAus<Y_MaterialUndZeitenAuswertung>(preis, item, daten, [&](auto& neue) {
    // A null list fails before the basis is filled, so callers may pass the result of
    // GetTechnikMaterialListe without a test.
    return material && neue.SetAuswerteBasisDaten(&item, *material, m_error);
  });
}
bool Manager::SetTechnikAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten) {
  return SetAuswertungAus<Y_XTechnikAuswertung>(preis, item, daten,
                                                [&](auto& neue) { return neue.SetAuswerteBasisDaten(&item, m_error); });
}
// A sender who knows of no table cannot have chosen a design in it: the standard one of the master data holds.
bool Manager::SetTabellenAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItem& item, Daten daten) {
  const IAuswerteBasis* const bisher = preis.GetAuswerteBasis();
  // A price on a single-price basis that gets Daten::Zuordnung is read with Daten::Alle; with a
  // table basis, or with none yet, daten stays as it came.
  const bool ohneWahl = bisher && !bisher->IsPreisAusPreisTabellenAuswertung();
  return SetAuswertungAus<Y_PreisAusPreisTabellenAuswertung>(
      preis, item, ohneWahl ? Daten::Alle : daten,
      [&](auto& neue) { return neue.SetAuswerteBasisDaten(&item, m_error); });
}

bool Manager::UpdateLangText(Y_PosTabEntryTextManager&& texte, Y_ArtikelPreis& preis, Y_ExchangeItem& item) {
  if (texte.UpdatePreisTabellenLangText(preis.GetAuswerteBasis(), &item)) return true;
  return YFail(m_error, texte.GetError());
}

std::unique_ptr<IAuswerteBasis> Manager::CreateMaterialAuswertung(const Y_MaterialListe& material,
                                                                  Y_MaterialPreis::Art ersatzArt) {
  Y_MaterialPreise preise;
  if (!material.IsEmpty()) {
    if (!preise.InitByMaterialListe(material)) return nullptr;
  } else if (const auto preis =
                 m_entry->CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::KalkLevel())) {
    const double menge = m_entry->GetMenge().GetValue();
    const auto jeEinheit = [&](Y_KostenAnteil anteil) {  // the price that comes of it is multiplied by the quantity
      // A purchase price of 100 at quantity 4 gives 25 for one unit, and 4 times 25 is 100 again.
      // At quantity 0 the price is not divided.
      const Y_Currency einkauf = preis->GetEpEigenenEinkauf(anteil);
      return AreDoublesEqual(menge, 0) ? einkauf : Y_Currency::FromDouble(einkauf.ToDouble() / menge);
    };
    preise.AddTail(Y_MaterialPreis(ersatzArt, jeEinheit(Y_KostenAnteil::Artikel), jeEinheit(Y_KostenAnteil::Montage)));
  } else {
    YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {GetIdentification(false)});
    return nullptr;
  }
  return std::make_unique<Y_MaterialUndZeitenAuswertung>(preise, m_waehrung);
}

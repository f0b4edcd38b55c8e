/*
 * Values an entry by the prices of its materials. The list m_materialPreise is the stored state:
 * the rounded purchase price comes from it, and the sales price follows from that by the rates of
 * a schema. A filling first takes the prices from the entry's material list and then the article's
 * master data, which may turn the first material into installation, so a price has to be there
 * before. The entry can also be turned into one unit price, which keeps the sum and drops the
 * materials.
 */
#include "lumo/pricebases/YMaterialUndZeitenAuswertung.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/calc/YModulHelper.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreis.h"

Y_MaterialUndZeitenAuswertung::Y_MaterialUndZeitenAuswertung(const Y_Waehrung* waehrung)
    : Y_MaterialAuswertung(Art::MaterialUndZeiten, waehrung) {}
Y_MaterialUndZeitenAuswertung::Y_MaterialUndZeitenAuswertung(const Y_MaterialPreise& preise, const Y_Waehrung* waehrung)
    : Y_MaterialUndZeitenAuswertung(waehrung) {
  m_materialPreise = preise;
}

Y_LStringW Y_MaterialUndZeitenAuswertung::GetBezeichnung() const {
  return Y_TechnikAuswertArt::MatUndZeitenAuswertung().GetTText();
}
bool Y_MaterialUndZeitenAuswertung::ToggleMontagePart() {
  return m_materialPreise.Anzahl() > 0 && m_materialPreise[0].ToggleMontagePart();
}
Y_Currency Y_MaterialUndZeitenAuswertung::GetGerundetenEkPreis() const { return Y_Preis(GetUrEkPreis(), m_waehrung); }

std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> Y_MaterialUndZeitenAuswertung::ChangePreisBasisToPreisAusEinzelPreis()
    const {
  auto einzelPreis = Y_MaterialAuswertung::ChangePreisBasisToPreisAusEinzelPreis();
  // As one price, the sum of the materials is the sales price too, and no longer knows what of it is installation.
  einzelPreis->SetUrEkPreis(GetGerundetenEkPreis(), {});
  einzelPreis->SetVkPreis(GetGerundetenEkPreis());
  return einzelPreis;
}

// The schema the entry points to goes first; m_dbSchema counts where the server has none for its
// id.
Y_PreisDBSchema Y_MaterialUndZeitenAuswertung::GetDbSchemaVon(const IPosTabEntry& entry) const {
  const auto* const schema = YGetPreisDBSchemaServer().GetEntry(entry.GetIdDbSchema());
  return schema ? schema->GetWert() : m_dbSchema;
}
// The sales price is reckoned from the rounded purchase price with the schema passed in, not with
// m_dbSchema. Purposes other than VkPreis and TeilKalk get the purchase price itself.
X_Currency Y_MaterialUndZeitenAuswertung::GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema& dbSchema) const {
  if (fuer == Fuer::TeilKalk) return {};  // it follows from the costs
  return fuer == Fuer::VkPreis ? ComputeVkPreis(GetGerundetenEkPreis(), dbSchema) : GetGerundetenEkPreis();
}
// Hands out the stored prices and ignores the list passed in, so a changed list counts only after
// UpdateMaterialPreise.
bool Y_MaterialUndZeitenAuswertung::LoadMaterial(Fuer, const IPosTabEntry*, const Y_MaterialListe*,
                                                 Y_MaterialPreise& preise) const {
  preise = m_materialPreise;
  return true;
}

void Y_MaterialUndZeitenAuswertung::Fields(Y_Fields& f, int version) {
  // Version 1 has an id ahead of the prices and version 4 a flag ahead of the schema. Both are
  // read into a throwaway, else the fields after them would be read from the wrong place.
  if (Y_ID unbenutzt; version == 1) f({}, unbenutzt);
  f(L"materialpreise", m_materialPreise);
  f(L"verschnittsatz", m_verschnittSatz, 3);
  if (bool unbenutzt = false; version == 4) f({}, unbenutzt);
  f(L"dbschema", m_dbSchema, 4);
}

// ---- Master data

// With an installation article all of its first material is installation. Where some was already, the first toggle
// takes that back.
bool Y_MaterialUndZeitenAuswertung::TakeMontage(const Y_ExchangeItemClass& item, Y_Error& error) {
  return !IsMontage(item) ||
         (ToggleMontagePart() && (!m_materialPreise[0].MontagePreis().IsZero() || ToggleMontagePart())) ||
         YFail(error, L"YAPPFW_ERR_MISSING_XITEM", {L"materialliste"});
}
bool Y_MaterialUndZeitenAuswertung::AdoptStammdaten(const Y_ExchangeItemClass& item, Y_Error& error) {
  TakeVerschnittSatz(item);
  if (!TakeMontage(item, error)) return false;
  // The section with the schema may be missing, and m_dbSchema then stays. Where it is there, it
  // must name a schema.
  const Y_ExchangeItemClass* const preis = item.GetItemClass(Y_ArtikelMehrfachpreis::StaticLowerClassName());
  if (!preis) return true;
  const Y_ExchangeItemClass* const dbSchema = YRequiredClass(*preis, L"preisdbschema", &error);
  return dbSchema && m_dbSchema.FromExchangeItem(dbSchema);
}
bool Y_MaterialUndZeitenAuswertung::SetAuswerteBasisDaten(const Y_ExchangeItem* item, const Y_MaterialListe& material,
                                                          Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  // The prices come first because TakeMontage toggles the first of them; the other way round it
  // would mark a price that is then replaced.
  return daten && UpdateMaterialPreise(material) && AdoptStammdaten(*daten, error);
}
bool Y_MaterialUndZeitenAuswertung::UpdateAuswerteBasisDaten(const Y_ExchangeItem* item,
                                                             const Y_MaterialListe& material, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  // Waste rate and schema stay as they are, unlike in SetAuswerteBasisDaten.
  return daten && UpdateMaterialPreise(material) && TakeMontage(*daten, error);
}
bool Y_MaterialUndZeitenAuswertung::UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  if (!daten) return false;
  if (m_materialPreise.IsEmpty()) m_materialPreise = Y_MaterialPreise(true);  // one that may be installation
  return AdoptStammdaten(*daten, error);
}
bool Y_MaterialUndZeitenAuswertung::SetAuswerteBasisDatenByImported(const Y_ExchangeItem*, Y_Error&) {
  m_materialPreise = Y_MaterialPreise(true);
  return true;
}

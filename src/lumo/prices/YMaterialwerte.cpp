// What the material of an entry's article is worth: the list of the technical module where it has one, else its price.
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YFolgeZubehoerPreis.h"
#include "lumo/prices/YPosExtensionPreis.h"
#include "lumo/prices/YZubehoerPreis.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"

// The template argument names the entry class that has a material list. Another entry, or an empty
// list, falls back on the material price shares. The test for an empty list is needed:
// BewerteErstesMaterial takes the first element unasked.
template <class TechnikEntry>
auto Y_PreisAufbau::BewerteArtikel() const -> Materialwerte {
  if (const auto* const technik = dynamic_cast<const TechnikEntry*>(m_entry);
      technik && !technik->GetMaterialListe().IsEmpty())
    return BewerteErstesMaterial(technik->GetMaterialListe(), technik->GetMontageArt());
  return {GetEpMaterialPreisAnteilArtikel(), GetEpMontageMaterialPreisAnteilArtikel()};
}
// Values the whole list, not just its first material. Null is allowed and is treated like an empty
// list: the entry's own purchase takes its place.
auto Y_PreisAufbau::BewerteKonstruktion(const Y_MaterialListe* material) const -> Materialwerte {
  if (material && !material->IsEmpty()) return BewerteMaterial(*material);
  return {GetEpEigenenEinkauf(Y_KostenAnteil::Artikel), GetEpEigenenEinkauf(Y_KostenAnteil::Montage)};
}

// A position that is no construction is valued like an article, by the first material of its list
// or by its price.
auto Y_PositionsPreis::BerechneMaterialwerte() const -> Materialwerte {
  const auto* const konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(m_entry);  // an imported one is none
  return konstruktion ? BewerteKonstruktion(&konstruktion->GetMaterialListe())
                      : BewerteArtikel<Y_TechnikArtikelEntry>();
}
auto Y_PosExtensionPreis::BerechneMaterialwerte() const -> Materialwerte {
  // Other extensions, such as a surcharge factor, have no material, so both values stay at their
  // defaults.
  if (!m_entry->IsAnbauEntry()) return {};
  const auto* const anbau = dynamic_cast<const Y_AnbauEntry*>(m_entry);  // null: an imported one
  return BewerteKonstruktion(anbau ? &anbau->GetMaterialListe() : nullptr);
}
auto Y_ZubehoerPreis::BerechneMaterialwerte() const -> Materialwerte {
  return BewerteArtikel<Y_TechnikZubehoerEntry>();
}
auto Y_FolgeZubehoerPreis::BerechneMaterialwerte() const -> Materialwerte {
  return BewerteArtikel<Y_TechnikStueckListEntry>();
}

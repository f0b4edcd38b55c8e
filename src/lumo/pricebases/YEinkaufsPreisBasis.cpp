/*
 * Keeps a list price, purchase amounts and a material list in step with an evaluation. An update
 * loads the new data first; an evaluation of material and times replaces the stored data outright,
 * any other goes through TakeEkPreise, which is told whether an adjusted purchase price may stay.
 */
#include "lumo/pricebases/YEinkaufsPreisBasis.h"

#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/core/YMultiState.h"

Y_EinkaufsPreisBasis::Y_EinkaufsPreisBasis(const Y_Waehrung* waehrung)
    : Y_PreisBasis(Art::Einkauf, Material::Liste, waehrung) {}
Y_EinkaufsPreisBasis::Y_EinkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                           const X_Currency& listenPreis, const Y_MaterialPreise& material)
    : Y_EinkaufsPreisBasis(waehrung) {
  m_preisDarst = darstellung;
  m_listenPreis = listenPreis;
  SetMaterial(material);
}

bool Y_EinkaufsPreisBasis::UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update,
                                                                 IAuswerteBasis* auswertung) {
  if (!auswertung) return false;
  X_Currency listenPreis;
  Y_MaterialPreise material;
  // The load fills locals, so a failure ends the update before anything is assigned. It still
  // answers true; only a null evaluation gives false.
  if (!Load([&](Y_Error& error) { return auswertung->LoadEkPreisBasisData(entry, listenPreis, material, error); }))
    return true;
  if (auswertung->IsMaterialUndZeitenAuswertung()) {
    m_listenPreis = listenPreis;
    SetMaterial(material);
    return true;
  }
  const Y_MultiState grund(update);
  // A new evaluation that depends on the dimensions counts like DropEkAnpassung: the adjustment is
  // not kept.
  const bool neuesMass = grund.IsStateSet(NeueAuswertung) && auswertung->DependsOnVermassung();
  TakeEkPreise(entry, *auswertung, listenPreis, !grund.IsStateSet(DropEkAnpassung) && !neuesMass, false);
  return true;
}

void Y_EinkaufsPreisBasis::Fields(Y_PreisBasisFields& f) {
  f.Version(StaticClassName(), 3);
  f.Inner([this](Y_PreisBasisFields& inner) { Y_PreisBasis::Fields(inner); });
  f(L"listenpreis", m_listenPreis, 3);
  f(L"einkaufspreis", m_ek[0]);
  f(L"montageeinkaufspreis", m_ek[1], 2);
  f(L"materialpreise", m_material);
}

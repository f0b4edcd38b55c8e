/*
 * Collects materials in one list and notes under each material's key which entries need it. Both
 * sides split an aluminium profile into its components, so the notes go by the same parts as the
 * list.
 */
#include "lumo/production/YPosTabMatPreisRechnerMaterialErmittler.h"

#include "lumo/postab/IPosTabEntry.h"

bool Y_PosTabMatPreisRechnerMaterialErmittler::AddEinzelMaterial(IPosTabEntry* entry, const Y_Material* material,
                                                                 int anzahl) {
  if (!material) return false;
  bool ok = AddTo(m_material, *material, anzahl);
  const Y_MaterialAluProfil* profil = material->GetMaterialAluProfil();
  if (!profil) return AddMatPosRef(entry, material) && ok;
  for (const Y_Material* teil : profil->GetAsMaterialListe())  // as the list has it: by its components
    ok &= AddMatPosRef(entry, teil);
  return ok;
}

bool Y_PosTabMatPreisRechnerMaterialErmittler::AddMatPosRef(const IPosTabEntry* entry, const Y_Material* material) {
  if (!entry || !material) return false;
  // The key depends on the version of the compare mode, so the mode has to be set before materials
  // are added.
  m_matPosRefs[material->GetObjKalkKey(m_material.GetCompareMode().GetVersion()).GetKey()].Add(entry->GetKid());
  return true;
}

#pragma once
#include "lumo/production/YPosTabMatPreisRechnerMaterialErmittler.h"

// Of the materials that prices are calculated from, those that are cut from bars.
class Y_PosTabOptimierbaresMaterialErmittler : public Y_PosTabMatPreisRechnerMaterialErmittler {
  Y_CLASS(Y_PosTabOptimierbaresMaterialErmittler)
  using Y_PosTabMatPreisRechnerMaterialErmittler::Y_PosTabMatPreisRechnerMaterialErmittler;

 protected:
  bool AddEinzelMaterial(IPosTabEntry* entry, const Y_Material* material, int anzahl) override {
    if (!material) return false;
    return !material->IsOptimierbar() ||
           (m_material.AddMerged(material->CreateCopy(), anzahl) && AddMatPosRef(entry, material));
  }
};

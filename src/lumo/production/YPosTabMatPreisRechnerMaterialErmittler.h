#pragma once
#include "lumo/process/YStringKidSetMap.h"
#include "lumo/production/YPosTabMaterialErmittler.h"

// The materials that the prices of a document are calculated from, in one list, each with the entries that need it.
class Y_PosTabMatPreisRechnerMaterialErmittler : public Y_PosTabMaterialErmittler {
  Y_CLASS(Y_PosTabMatPreisRechnerMaterialErmittler)
  explicit Y_PosTabMatPreisRechnerMaterialErmittler(IWorkerThread* thread = nullptr)
      : Y_PosTabMaterialErmittler(int(MitStueckzahl) | NurKalkuliertes, thread) {}
  const Y_StringKidSetMap& GetMatPosRefs() const { return m_matPosRefs; }  // by the text of GetObjKalkKey

 protected:
  bool AddEinzelMaterial(IPosTabEntry* entry, const Y_Material* material, int anzahl) override;
  bool AddMatPosRef(const IPosTabEntry* entry, const Y_Material* material);

 private:
  Y_StringKidSetMap m_matPosRefs;
};

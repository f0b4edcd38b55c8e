#pragma once
#include "lumo/transfer/YPosTabPrueferBasis.h"

// For orders that say only how their technical entries are to be built: the technique module builds them.
class Y_PosTabFremdDatenPruefer : public Y_PosTabPrueferBasis {
 protected:
  Y_PosTabFremdDatenPruefer(int mode, int assembleMode, IWorkerThread* thread)
      : Y_PosTabPrueferBasis(mode, thread, L"LUMO_ASSEMBLY_POS"), m_assembleMode(assembleMode) {}
  bool RegisterAssemblySteps(const Y_ID& kid, const Class* importDaten, Y_ErrorLog& log) override;  // no steps: false
  bool Check(IPosTabEntry& entry, Kinds kind) override;
  bool PruefeTechnikDaten(Y_KonstruktionsEntry& konstruktion);
  using Y_PosTabPrueferBasis::PruefeTechnikDaten;

 private:
  const int m_assembleMode;  // tells the module whose steps they are
};

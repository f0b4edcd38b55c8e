#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/transfer/YPosTabPrueferBasis.h"

// For the positions of an Orgadata file: texts, subtotals and articles, which no technique module has to build.
class Y_PosTabOrgadataDatenPruefer : public Y_PosTabPrueferBasis {
  Y_CLASS(Y_PosTabOrgadataDatenPruefer)
  Y_PosTabOrgadataDatenPruefer(int mode, IWorkerThread* thread)
      : Y_PosTabPrueferBasis(mode, thread, L"LUMO_CHECK_POS") {}

 protected:
  bool Knows(const IPosTabEntry& entry) const override { return entry.IsPosition() && !entry.IsKonstruktionsEntry(); }
  bool RegisterAssemblySteps(const Y_ID&, const Class*, Y_ErrorLog&) override { return true; }
  bool Check(IPosTabEntry& entry, Kinds kind) override { return ImportServiceSatz(entry, kind); }
};

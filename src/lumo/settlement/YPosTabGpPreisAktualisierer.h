#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/managers/YGpPreisAktualisiererBasis.h"

// Has entries and all below them convert their prices into the business partner's currency anew.
class Y_PosTabGpPreisAktualisierer final : public Y_GpPreisAktualisiererBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabGpPreisAktualisierer)
  explicit Y_PosTabGpPreisAktualisierer(IWorkerThread* thread = nullptr);
  bool DoWork(Y_PosTab* posTab) { return VisitPosTab(posTab); }
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
};

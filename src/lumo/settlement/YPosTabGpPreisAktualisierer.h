#pragma once
#include "lumo/managers/YGpPreisAktualisiererBasis.h"
#include "lumo/postab/IPosTabEntryVisitor.h"

// Has entries and all below them convert their prices into the business partner's currency anew. Imported ones keep
// theirs.
class Y_PosTabGpPreisAktualisierer final : public Y_GpPreisAktualisiererBasis, public IPosTabEntryVisitor {
  Y_CLASS(Y_PosTabGpPreisAktualisierer)
  explicit Y_PosTabGpPreisAktualisierer(IWorkerThread* thread = nullptr);
  bool DoWork(Y_PosTab* posTab) { return VisitPosTab(posTab); }

  bool VisitPosTab(Y_PosTab* posTab) override;
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* entry) override;
  Y_POSTABENTRY_KINDS(Y_VISIT)
#undef Y_VISIT

 private:
  bool Aktualisiere(IPosTabEntry* entry);
};

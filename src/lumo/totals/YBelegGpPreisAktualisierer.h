#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/managers/YGpPreisAktualisiererBasis.h"

// After a new rate of exchange: converts the prices of a document anew, first those of its positions with their
// subtotals, then those of its totals lines. Kinds whose prices are settled stay as they are. The caller renews the
// totals.
class Y_BelegGpPreisAktualisierer : public Y_GpPreisAktualisiererBasis, public IBelegVisitor {
  Y_CLASS(Y_BelegGpPreisAktualisierer)
  explicit Y_BelegGpPreisAktualisierer(IWorkerThread* thread) : Y_GpPreisAktualisiererBasis(thread) {}
  bool DoWork(IBeleg* beleg);
  bool Aktualisiere(IBeleg* beleg);  // one of any kind

  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;
  bool VisitHauptAuftrag(Y_HauptAuftrag* beleg) override;
  bool VisitRechnung(Y_Rechnung* beleg) override;
  bool VisitVertrag(Y_Vertrag* beleg) override;
};

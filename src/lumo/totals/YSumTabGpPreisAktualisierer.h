#pragma once
#include "lumo/managers/YGpPreisAktualisiererBasis.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// After a new rate of exchange: converts the amounts that were entered into totals lines anew.
class Y_SumTabGpPreisAktualisierer : public Y_GpPreisAktualisiererBasis, public ISumTabEntryVisitor {
  Y_CLASS(Y_SumTabGpPreisAktualisierer)
  explicit Y_SumTabGpPreisAktualisierer(IWorkerThread* thread) : Y_GpPreisAktualisiererBasis(thread) {}
  bool DoWork(Y_SumTab* table) { return VisitSumTab(table); }

  bool VisitSumTab(Y_SumTab* table) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) override;
  bool VisitLieferartEntry(Y_LieferartEntry* zeile) override;
  bool VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) override;
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) override;
  bool VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) override;
};

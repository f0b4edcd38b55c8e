#pragma once
#include "lumo/managers/YGpPreisAktualisiererBasis.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

// After a new rate of exchange: converts the amounts that were entered into totals lines anew.
class Y_SumTabGpPreisAktualisierer : public Y_GpPreisAktualisiererBasis, public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabGpPreisAktualisierer)
  explicit Y_SumTabGpPreisAktualisierer(IWorkerThread* thread) : Y_GpPreisAktualisiererBasis(thread) {}
  bool DoWork(Y_SumTab* table) { return VisitSumTab(table); }
  // A line of another document, whose rate of exchange may be another
  static std::unique_ptr<ISumTabEntry> CreateCopy(const ISumTabEntry& zeile, Y_SumTab& table);

  bool VisitSumTab(Y_SumTab* table) override;

 private:
  bool VisitLine(ISumTabEntry& line) override;
};

#pragma once
#include "lumo/reports/YBelegReporterBasis.h"

// The main sums of a document, from the basis to the amount to pay.
class Y_BelegSummenReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegSummenReporter)
  explicit Y_BelegSummenReporter(IWorkerThread* thread) : Y_BelegReporterBasis(Summen, thread) {}

 protected:
  struct Y_BelSumEntry {
    Y_LStringW Key;
    Y_Currency Betrag;
  };
  bool VisitBelegBasis(IBeleg* beleg) override;
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  bool WriteSummenDatenToReport(Y_Report& report) const;

 private:
  std::vector<Y_BelSumEntry> m_zeilen;
};

/*
 * Runs Y_PosTabZeitenReporter over the whole document. It shares the family Fertigung with the
 * material report, so the same kinds of document get it.
 */
#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/reports/YPosTabZeitenReporter.h"

// The working times of a document.
class Y_BelegZeitenReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegZeitenReporter)
  explicit Y_BelegZeitenReporter(IWorkerThread* thread) : Y_BelegReporterBasis(Fertigung, thread) {}

 protected:
  bool VisitBelegBasis(IBeleg* beleg) override {
    Y_PosTabZeitenReporter reporter(GanzerBeleg, GetWorkerThread());
    // On failure, the error of the local reporter is passed on.
    return reporter.DoWork(beleg, *m_report) || YFail(GetError(), reporter.GetError());
  }
  bool WriteHinweis() override { return ReportNoZeitenDetails(m_report); }
};

/*
 * Reports the weights of a document by running a Y_PosTabGewichtReporter over it with the same
 * worker thread, and takes over the errors of that reporter when it fails.
 */
#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/reports/YPosTabGewichtReporter.h"

// The weights of a document.
class Y_BelegGewichtReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegGewichtReporter)
  explicit Y_BelegGewichtReporter(IWorkerThread* thread) : Y_BelegReporterBasis(Fertigung, thread) {}

 protected:
  bool VisitBelegBasis(IBeleg* beleg) override {
    Y_PosTabGewichtReporter reporter(GetWorkerThread());
    return reporter.DoWork(beleg, *m_report) || YFail(GetError(), reporter.GetError());
  }
  bool WriteHinweis() override { return ReportNoGewichtDetails(m_report); }
};

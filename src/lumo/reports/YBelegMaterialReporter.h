/*
 * Runs Y_PosTabMaterialReporter over the whole document into the report of the current run, or
 * writes a hint where the kind has no such report.
 */
#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/reports/YPosTabMaterialReporter.h"

// The material of a document.
class Y_BelegMaterialReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegMaterialReporter)
  explicit Y_BelegMaterialReporter(IWorkerThread* thread) : Y_BelegReporterBasis(Fertigung, thread) {}

 protected:
  bool VisitBelegBasis(IBeleg* beleg) override {
    Y_PosTabMaterialReporter reporter(GanzerBeleg, GetWorkerThread());
    // The inner reporter is local, so its error is passed on here.
    return reporter.DoWork(beleg, *m_report) || YFail(GetError(), reporter.GetError());
  }
  bool WriteHinweis() override { return ReportNoMaterialDetails(m_report); }
};

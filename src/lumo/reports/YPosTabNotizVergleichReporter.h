/*
 * Declares a comparison report whose VisitEntry fills the rows of a side through AddNotiz;
 * WriteTabelle changes the length of both sides, so it has to run after all lines are collected.
 */
#pragma once
#include "lumo/reports/YPosTabVergleichReporterBasis.h"

// The notes of two positions, line by line.
class Y_PosTabNotizVergleichReporter : public Y_PosTabVergleichReporterBasis {
  Y_CLASS(Y_PosTabNotizVergleichReporter)
  explicit Y_PosTabNotizVergleichReporter(int mode, IWorkerThread* thread = nullptr)
      : Y_PosTabVergleichReporterBasis(mode, thread, L"REPORT_NOTIZ_VERGLEICH", L"NOTIZEN") {}

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddNotiz(Text notiz, wchar_t separator);
  void WriteTabelle(Y_Report& report) override;
};

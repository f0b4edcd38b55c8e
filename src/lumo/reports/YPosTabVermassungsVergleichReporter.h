/*
 * Supplies the base class with its two parts: VisitEntry collects the measures of the side being
 * visited, and WriteTabelle writes them. The work starts in the inherited DoWork.
 */
#pragma once
#include "lumo/reports/YPosTabVergleichReporterBasis.h"

// The quantities and dimensions of two positions.
class Y_PosTabVermassungsVergleichReporter : public Y_PosTabVergleichReporterBasis {
  Y_CLASS(Y_PosTabVermassungsVergleichReporter)
  explicit Y_PosTabVermassungsVergleichReporter(int mode, IWorkerThread* thread = nullptr)
      : Y_PosTabVergleichReporterBasis(mode, thread, L"REPORT_VERMASSUNG_VERGLEICH", L"VERMASSUNG") {}

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddVermassung(const Y_PosTabEntryMenge* menge);
  void WriteTabelle(Y_Report& report) override;
};

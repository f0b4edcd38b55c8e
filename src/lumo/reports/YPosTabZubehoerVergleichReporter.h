#pragma once
#include "lumo/reports/YPosTabVergleichReporterBasis.h"

// The accessories of two positions and their parts, with the quantities for one piece of the position.
class Y_PosTabZubehoerVergleichReporter : public Y_PosTabVergleichReporterBasis {
  Y_CLASS(Y_PosTabZubehoerVergleichReporter)
  explicit Y_PosTabZubehoerVergleichReporter(int mode, IWorkerThread* thread = nullptr)
      : Y_PosTabVergleichReporterBasis(mode, thread, L"REPORT_ZUBEHOER_VERGLEICH", L"POSITIONSKOMPONENTE_ZUBEHOERE") {}

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void AddZubehoer(const IPosTabEntry& entry);
  void WriteTabelle(Y_Report& report) override;
};

#pragma once
#include "lumo/reports/YPosTabGewichtJePosReporterBasis.h"

// A row for every position of a document, with all that hangs below it.
class Y_PosTabGewichtJePosReporter : public Y_PosTabGewichtJePosReporterBasis {
  Y_CLASS(Y_PosTabGewichtJePosReporter)
  explicit Y_PosTabGewichtJePosReporter(IWorkerThread* thread = nullptr)
      : Y_PosTabGewichtJePosReporterBasis(GanzerBeleg | Summiert, thread) {}
  bool DoWork(IBeleg* beleg, Y_Report& report) { return ReportBeleg(beleg, report); }

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddGewicht(IPositionEntry* position, int stueck);
  bool WriteHeaderToReport(Y_Report& report) override;
};

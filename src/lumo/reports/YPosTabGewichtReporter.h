#pragma once
#include "lumo/reports/YPosTabGewichtJePosReporterBasis.h"

// A row for every entry that stands for goods: of a document with all its pieces, or of one piece of a position with
// its alternatives.
class Y_PosTabGewichtReporter : public Y_PosTabGewichtJePosReporterBasis {
  Y_CLASS(Y_PosTabGewichtReporter)
  explicit Y_PosTabGewichtReporter(IWorkerThread* thread = nullptr)
      : Y_PosTabGewichtJePosReporterBasis(MitAlternativen | Summiert, thread) {}  // DoWork has modes of its own
  bool DoWork(IBeleg* beleg, Y_Report& report);
  bool DoWork(IPositionEntry* position, Y_Report& report);

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddGewicht(const IPosTabEntry* entry, int faktor);
  bool WriteHeaderToReport(Y_Report& report) override;

 private:
  class Zaehler;
};

/*
 * Declares a comparison report that hands its base two text keys and one row per instruction;
 * VisitEntry gathers the rows through AddBAnweisung and WriteTabelle prints them, so the walk has
 * to come before the writing.
 */
#pragma once
#include "lumo/reports/YPosTabVergleichReporterBasis.h"

// The machining instructions of two constructions, with those of their accessories and parts.
class Y_PosTabBAnweisungsVergleichReporter : public Y_PosTabVergleichReporterBasis {
  Y_CLASS(Y_PosTabBAnweisungsVergleichReporter)
  explicit Y_PosTabBAnweisungsVergleichReporter(int mode, IWorkerThread* thread = nullptr)
      : Y_PosTabVergleichReporterBasis(mode, thread, L"REPORT_BANWEISUNG_VERGLEICH",
                                       L"BASESVC_BEARBEITUNGSANWEISUNG_TITLE") {}

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddBAnweisung(const Y_ArtikelBAnweisung* anweisung);
  void WriteTabelle(Y_Report& report) override;
};

/*
 * Declares a reporter that is its own visitor: DoWork sends it to the position, the visit fills
 * the items of the base class, and GetReport then writes them out.
 */
#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/status/YStatusReporterBasis.h"

// One position with its data, its picture and its states.
class Y_PosTabStatusReporter : public Y_StatusReporterBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabStatusReporter)
  using Y_StatusReporterBasis::Y_StatusReporterBasis;
  bool DoWork(IPositionEntry* position, Y_Report& report);

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitPositionEntry(IPositionEntry* position);
  bool GetReport(Y_Report& report, IPositionEntry* position);
};

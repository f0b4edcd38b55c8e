#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/status/YStatusReporterBasis.h"

// One item of a bill of quantities with its data and how far it has been handed over.
class Y_LvTabStatusReporter : public Y_StatusReporterBasis, public ILvTabEntryVisitor {
  Y_CLASS(Y_LvTabStatusReporter)
  using Y_StatusReporterBasis::Y_StatusReporterBasis;
  bool DoWork(ILvTabEntry* entry, Y_Report& report);
  bool VisitItemEntry(Y_ItemEntry* entry) override;
  bool VisitSubItemEntry(Y_SubItemEntry* entry) override;
  bool VisitMarkupItemEntry(Y_MarkupItemEntry* entry) override;

 protected:
  bool VisitPositionEntry(ILvTabEntry* entry);
  bool GetReport(Y_Report& report, ILvTabEntry* entry);
  bool WriteLvTabToReport(Y_Report& report);
};

#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"
#include "lumo/reports/YUnterNummern.h"

// One table in the caller's report: how many bytes each entry takes when it is stored, and for what.
class Y_PosTabSizeReporter : public Y_LumoReportVisitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSizeReporter)
  Y_PosTabSizeReporter(Y_PosTab* posTab, Y_Report* report) : m_posTab(posTab), m_report(report) {}
  bool DoWork() { return VisitPosTab(m_posTab); }
  bool VisitPosTab(Y_PosTab* posTab) override;

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  static bool WriteSizeRowToReport(Y_Report& report, Text nummer, const Y_Int32_Array& sizes);
  static int GetPosChildEntrysSize(const IPositionEntry* position);
  static int GetSubPosChildEntrysSize(const IZubehoerEntry* zubehoer);

 private:
  Y_PosTab* const m_posTab;
  Y_Report* const m_report;
  Y_UnterNummern m_nummern;
};

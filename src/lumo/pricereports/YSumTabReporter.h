#pragma once
#include "lumo/reports/YLumoReportVisitor.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

// The totals table of a document as a block in another report. The mode MitAlternativen also shows the sums before and
// of the discounts.
class Y_SumTabReporter : public Y_LumoReportVisitor, public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabReporter)
  explicit Y_SumTabReporter(int mode, IWorkerThread* thread = nullptr) : Y_LumoReportVisitor(mode, thread) {}
  bool DoWork(Y_SumTab* sumTab, Y_Report& report);
  bool VisitSumTab(Y_SumTab* sumTab) override;
  bool VisitMwstSummenEntry(Y_MwstSummenEntry* line) override;

 protected:
  bool VisitLine(ISumTabEntry& line) override;
  bool WriteCSSToReport(Y_Report& report) const override { return AddStyleSheet(report, L"totals"); }
  bool WriteHeaderToReport(Y_Report& report) const;  // opens the table
  bool WriteZuAbschlagVorMwstToReport(const ISumTabEntry* line);

 private:
  struct Zeile {
    Y_LStringW Css;
    std::optional<Y_Currency> Netto = {};
    std::optional<double> Prozent = {};
    Y_Currency Summe;
  };
  Zeile GetZuAbschlag(const ISumTabEntry& line, Text css) const;
  bool WriteZeile(const ISumTabEntry& line, const Zeile& zeile);
  void WriteDruckTextValueToReport(const ISumTabEntry& line, Text css);

  Y_Report* m_report = nullptr;
};

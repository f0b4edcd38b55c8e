#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"

// Shows a bill of quantities as the bid that it would become; any other document leaves the report empty. A section
// that cannot be written is left out, and makes the answer false.
class Y_BelegGaebX84PreviewReporter : public Y_LumoReportVisitor, public IBelegVisitor {
  Y_CLASS(Y_BelegGaebX84PreviewReporter)
  explicit Y_BelegGaebX84PreviewReporter(IWorkerThread* thread = nullptr) : Y_LumoReportVisitor(thread) {}
  bool DoWork(IBeleg* beleg, Y_Report& report);
  bool VisitLeistungsVerzeichnis(Y_LeistungsVerzeichnis* lv) override;

 protected:
  using Lv = Y_LeistungsVerzeichnis;
  static void WriteVorschauCSSToReport(Y_Report& report);
  bool WriteGaebBelegToReport(Y_Report& report, Lv& lv);
  void WriteGaebInfoToReport(Y_Report& report) const;
  bool WriteProjectToReport(Y_Report& report, const Lv& lv);
  bool WriteAwardToReport(Y_Report& report, const Lv& lv);
  static void WriteAwardInfoToReport(Y_Report& report, const Lv& lv);
  bool WriteBidderToReport(Y_Report& report, const Lv& lv);
  void WriteBoQToReport(Y_Report& report, const Lv& lv) const;
  void WriteBoQInfoToReport(Y_Report& report, const Lv& lv) const;
  static void WriteUpCompToReport(Y_Report& report, const Lv& lv);
  static void WriteCtlgInfoToReport(Y_Report& report);
  bool WriteBoQBodyToReport(Y_Report& report, const Lv& lv);
  void WriteLvPosToReport(Y_Report& report, const ILvTabEntry& entry) const;
  bool WriteTotalsToReport(Y_Report& report, Lv& lv);

  static void WriteDefaultRowToReport(Y_Report& report, Text key, Text value);
  static void WriteBoQRowToReport(Y_Report& report, Text typeKey, const Y_LvTabFormatStufe& stufe);
  static void WriteSummenRowToReport(Y_Report& report, Text key, Text value);

 private:
  struct Zeile {
    Y_LStringW Key, Value = {};
  };
  static void WriteSection(Y_Report& report, Y_ReportEntry::AT_Format heading, Text key,
                           const std::vector<Zeile>& zeilen);
  // The last two of six cells stand on the right.
  static void WritePosRow(Y_Report& report, const std::array<Y_LStringW, 6>& cells);

  Y_Report* m_report = nullptr;
};

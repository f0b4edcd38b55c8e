#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/reports/YReportSeite.h"

// A process on one page: its title, editor and address, and a table of its documents.
class Y_VorgangOverviewReporter : public Y_AnyBelegVisitor, private Y_ReportSeite {
  Y_CLASS(Y_VorgangOverviewReporter)
  Y_VorgangOverviewReporter(Y_VkVorgang* vorgang, Y_Report* report) : m_vorgang(vorgang), m_report(report) {}
  bool DoWork();
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool WriteCSSToReport();
  void WriteKopfdatenToReport(Text title) { WriteTitel(*m_report, title); }
  void WriteBearbeiterUndAnschrift(const Y_VkVorgang& vorgang);

  Y_VkVorgang* const m_vorgang;
  Y_Report* const m_report;
};

#pragma once
#include "lumo/process/IVorgangVisitor.h"

// A table of the documents of a process.
class Y_VorgangOverviewReporter : public IVorgangVisitor {
  Y_CLASS(Y_VorgangOverviewReporter)
  Y_VorgangOverviewReporter(Y_VkVorgang* vorgang, Y_Report* report) : m_vorgang(vorgang), m_report(report) {}
  bool DoWork();

 protected:
  Y_VkVorgang* const m_vorgang;
  Y_Report* const m_report;
};

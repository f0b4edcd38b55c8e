#pragma once
#include "lumo/process/IVorgangVisitor.h"

// How many bytes a process and each of its documents take when they are stored.
class Y_VorgangSizeReporter : public IVorgangVisitor {
  Y_CLASS(Y_VorgangSizeReporter)
  Y_VorgangSizeReporter(Y_VkVorgang* vorgang, Y_Report* report) : m_vorgang(vorgang), m_report(report) {}
  bool DoWork();

 protected:
  Y_VkVorgang* const m_vorgang;
  Y_Report* const m_report;
};

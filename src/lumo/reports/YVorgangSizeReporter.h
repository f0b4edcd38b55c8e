#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"

// How many bytes a process and each of its documents take when they are stored. It reads all documents.
class Y_VorgangSizeReporter : public Y_AnyBelegVisitor {
  Y_CLASS(Y_VorgangSizeReporter)
  Y_VorgangSizeReporter(Y_VkVorgang* vorgang, Y_Report* report) : m_vorgang(vorgang), m_report(report) {}
  bool DoWork();
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;
  bool VisitLvAbrechnung(Y_LvAbrechnung* beleg) override { return beleg && m_report; }  // it weighs next to nothing

 protected:
  bool VisitBeleg(IBeleg& beleg) override;
  bool WriteBelegRowsToReport(IBeleg* beleg);
  bool WriteTransferBelegRowsToReport(IBeleg* beleg);

 private:
  void BeginTable(const Y_LStringW& className, const Y_LStringW& nummer);
  void EndTable();
  int WriteRow(const Y_LStringW& label, int size);  // answers the size
  void WritePositionenRow(const IBeleg& beleg);

  Y_VkVorgang* const m_vorgang;
  Y_Report* const m_report;
};

#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"

// Where the host asks for a report of a document. Its kind decides: the report, the hint that it has none, or nothing.
class Y_BelegReporterBasis : public Y_LumoReportVisitor, public Y_AnyBelegVisitor {
  Y_CLASSNAME(Y_BelegReporterBasis)
  bool DoWork(IBeleg* beleg, Y_Report& report);

 protected:
  enum AT_Familie { Fertigung, Preise, PreisVergleich, Summen, Provision };  // reports that the same kinds have
  Y_BelegReporterBasis(AT_Familie familie, IWorkerThread* thread) : Y_LumoReportVisitor(thread), m_familie(familie) {}

  bool VisitBeleg(IBeleg& beleg) override;
  virtual bool VisitBelegBasis(IBeleg* beleg) = 0;  // writes the report
  virtual bool WriteHinweis() { return ReportNoPreisDetails(m_report); }
  std::nullptr_t ReportUnbekanntenAufbau(const Y_AtPreisReportAufbau& aufbau);

  Y_Report* m_report = nullptr;  // during a run

 private:
  const AT_Familie m_familie;
};

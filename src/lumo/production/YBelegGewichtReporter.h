#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"

// The weight report of a document, or the hint that its kind has none. Bills of quantities get neither.
class Y_BelegGewichtReporter : public Y_LumoReportVisitor, public IBelegVisitor {
  Y_CLASS(Y_BelegGewichtReporter)
  explicit Y_BelegGewichtReporter(IWorkerThread* thread) : Y_LumoReportVisitor(thread) {}
  bool DoWork(IBeleg* beleg, Y_Report& report);

  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;
  bool VisitHauptAuftrag(Y_HauptAuftrag* beleg) override;
  bool VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) override;
  bool VisitLieferschein(Y_Lieferschein* beleg) override;
  bool VisitRechnung(Y_Rechnung* beleg) override;
  bool VisitTeilRechnung(Y_TeilRechnung* beleg) override;
  bool VisitSchlussRechnung(Y_SchlussRechnung* beleg) override;
  bool VisitAbschlagsZahlung(Y_AbschlagsZahlung*) override { return ReportNoGewichtDetails(m_report); }
  bool VisitGutschrift(Y_Gutschrift*) override { return ReportNoGewichtDetails(m_report); }
  bool VisitBuergschaftsRechnung(Y_BuergschaftsRechnung*) override { return ReportNoGewichtDetails(m_report); }
  bool VisitVertrag(Y_Vertrag*) override { return ReportNoGewichtDetails(m_report); }

 protected:
  bool VisitBelegBasis(IBeleg* beleg);

 private:
  Y_Report* m_report = nullptr;  // during a run
};

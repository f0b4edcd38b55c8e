/*
 * Reports the weights of a document, whatever its kind. DoWork lends the report to the visitor and
 * lets the document call the method for its own type; these methods all lead to VisitBelegBasis,
 * where a Y_PosTabGewichtReporter does the work.
 */
#include "lumo/production/YBelegGewichtReporter.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/reports/YPosTabGewichtReporter.h"

bool Y_BelegGewichtReporter::DoWork(IBeleg* beleg, Y_Report& report) {
  m_report = &report;
  const bool ok = beleg && beleg->Visit(*this);
  // The report belongs to the caller, so the pointer must not outlive the run. A null document
  // gets here too, with false as its result.
  m_report = nullptr;
  return ok;
}

bool Y_BelegGewichtReporter::VisitAngebot(Y_Angebot* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitAuftrag(Y_Auftrag* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitHauptAuftrag(Y_HauptAuftrag* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitLieferschein(Y_Lieferschein* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitRechnung(Y_Rechnung* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitTeilRechnung(Y_TeilRechnung* beleg) { return VisitBelegBasis(beleg); }
bool Y_BelegGewichtReporter::VisitSchlussRechnung(Y_SchlussRechnung* beleg) { return VisitBelegBasis(beleg); }

bool Y_BelegGewichtReporter::VisitBelegBasis(IBeleg* beleg) {
  if (!m_report) return false;
  Y_PosTabGewichtReporter reporter(GetWorkerThread());
  if (reporter.DoWork(beleg, *m_report)) return true;
  // The reporter is local and its errors would vanish with it, so they are added to those of this
  // visitor.
  GetError().AddTailError(reporter.GetError());
  return false;
}

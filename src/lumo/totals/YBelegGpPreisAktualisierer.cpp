/*
 * Converts a document's prices in three steps: positions, subtotals, totals lines. DoWork lets the
 * document choose the visit method for its kind, and the five kinds overridden here all lead to
 * Aktualisiere. Calling Aktualisiere directly skips that choice.
 */
#include "lumo/totals/YBelegGpPreisAktualisierer.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"
#include "lumo/totals/YPosTabSummenAktualisierer.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"

bool Y_BelegGpPreisAktualisierer::DoWork(IBeleg* beleg) { return beleg && beleg->Visit(*this); }

bool Y_BelegGpPreisAktualisierer::VisitAngebot(Y_Angebot* beleg) { return Aktualisiere(beleg); }
bool Y_BelegGpPreisAktualisierer::VisitAuftrag(Y_Auftrag* beleg) { return Aktualisiere(beleg); }
bool Y_BelegGpPreisAktualisierer::VisitHauptAuftrag(Y_HauptAuftrag* beleg) { return Aktualisiere(beleg); }
bool Y_BelegGpPreisAktualisierer::VisitRechnung(Y_Rechnung* beleg) { return Aktualisiere(beleg); }
bool Y_BelegGpPreisAktualisierer::VisitVertrag(Y_Vertrag* beleg) { return Aktualisiere(beleg); }

bool Y_BelegGpPreisAktualisierer::Aktualisiere(IBeleg* beleg) {
  if (!beleg) return false;
  Y_PosTabGpPreisAktualisierer positionen(GetWorkerThread());
  Y_PosTabSummenAktualisierer zwischenSummen(beleg->GetPositionsDaten());
  Y_SumTabGpPreisAktualisierer zeilen(GetWorkerThread());
  // The order matters: subtotals add up converted positions, and the totals lines come after both.
  // A failure keeps the later steps from running.
  if (positionen.DoWork(beleg->GetPositionsDaten()) && zwischenSummen.DoWork() &&
      zeilen.DoWork(beleg->GetSummenDaten()))
    return true;
  // Whichever step failed, its error is passed on.
  GetError().AddTailError(positionen.GetError());
  GetError().AddTailError(zwischenSummen.GetError());
  return YFail(GetError(), zeilen.GetError());
}

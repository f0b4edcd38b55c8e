/*
 * Takes a visitor through the positions of a table in the order of GetVariantenZuletzt, reports
 * progress and heeds an abort; the first position that fails ends the run. Two more helpers let
 * subclasses go into the children of an entry and refresh the subtotals.
 */
#include "lumo/totals/YEintragsAktualisierer.h"

#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/production/YLaufBericht.h"
#include "lumo/totals/YPosTabSummenAktualisierer.h"
#include "platform/core/YHostCall.h"

namespace {
struct Fortschritt : Y_LaufBericht {
  Fortschritt(const Y_LStringW& textKey, IWorkerThread* thread, int anzahl) : Y_LaufBericht(textKey, nullptr, thread) {
    m_nProgressCount = anzahl;
  }
  using Y_LaufBericht::ReportProgress;
};
}  // namespace

bool Y_EintragsAktualisierer::VisitMitFortschritt(const Y_PosTab* posTab, Y_Error& error, IWorkerThread* thread,
                                                  const Y_LStringW& textKey) {
  if (!posTab) return false;
  Fortschritt fortschritt(textKey, thread, posTab->Anzahl());
  for (IPositionEntry* position : Y_LumoVisitorHelper::GetVariantenZuletzt(*posTab)) {
    // Asked before each position, so one that has begun is finished. An abort returns false
    // without adding to error here.
    if (YHasToAbort(thread)) return false;
    fortschritt.ReportProgress(position);
    if (!YNamed(position->Visit(*this), error, position)) return false;
  }
  return true;
}

bool Y_EintragsAktualisierer::VisitEigeneKinder(IPosTabEntry& entry, Kinds kind, Y_Error& error) {
  // An entry without the Parents kind counts as a success.
  return !(kind & Parents) || VisitChildren(entry, error);
}

bool Y_EintragsAktualisierer::UpdateZwischenSummen(Y_PosTab* posTab, Y_Error& error) {
  Y_PosTabSummenAktualisierer summen(posTab);
  const bool aktuell = summen.DoWork();
  error.AddTailError(summen.GetError());
  return aktuell;
}

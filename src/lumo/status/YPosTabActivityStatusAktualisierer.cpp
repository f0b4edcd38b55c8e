/*
 * Recomputes the stored status of the material optimisation activity from the constructions of a
 * table. DoWork looks up that status, the walk adds sub states to m_status, and the result
 * replaces the stored one. If the walk fails, the stored one stays as it was.
 */
#include "lumo/status/YPosTabActivityStatusAktualisierer.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"

bool Y_PosTabActivityStatusAktualisierer::DoWork(Y_PosTab* table, Y_ActivityStatusListe& statuses) {
  Y_ActivityStatus* const stored = statuses.pFind(&Y_ActivityStatus::GetActivity, m_status.GetActivity());
  if (!stored) return table;
  if (table) m_status.SetMemoryTo(table->Anzahl());
  if (!VisitPosTab(table)) return false;
  // The old status is read before it is overwritten. The move empties m_status, so an object
  // serves one run.
  m_status.DetermineNewStatus(*stored);
  *stored = std::move(m_status);
  return true;
}

bool Y_PosTabActivityStatusAktualisierer::VisitPosTab(Y_PosTab* table) {
  return Y_LumoVisitorHelper::VisitPosTabEntrys(table, *this, GetError(), this);
}

bool Y_PosTabActivityStatusAktualisierer::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  if (!entry) return false;
  const Y_MaterialListe& material = entry->GetMaterialListe();
  if (material.RequiresOptimierung() || material.ContainsOptimierung())
    m_status.AddSubState(entry->GetKid(), entry->IsMaterialOptimierungOffen());
  return true;
}

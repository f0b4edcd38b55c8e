/*
 * Walks a document position by position and has its entries recalculate their prices, reporting
 * progress on the way. Visiting a position leads to VisitEntry, which does the entry first and
 * then goes down to its children. A request to abort or the first failure ends the walk; prices
 * done by then stay changed.
 */
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"

Y_PosTabGpPreisAktualisierer::Y_PosTabGpPreisAktualisierer(IWorkerThread* thread)
    : Y_GpPreisAktualisiererBasis(thread) {
  m_progressText = YTextOf(L"LUMO_UPDATE_GPPREIS");
}

bool Y_PosTabGpPreisAktualisierer::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  m_current = 0;
  m_total = posTab->Anzahl();
  return Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
    if (HasToAbort()) return false;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), m_progressText, position.GetPosNbr().ToString(),
                                              m_current++, m_total, true);
    return YNamed(position.Visit(*this), GetError(), &position);
  });
}

bool Y_PosTabGpPreisAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Passes over the children too, but counts as success so that the walk goes on.
  if (kind & WithoutGoods) return true;
  return entry.RecalcGpPreis() && VisitChildren(entry, GetError());
}

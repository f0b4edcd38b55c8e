/*
 * Runs a discount scheme over a document, a position table or a single entry. The two calls that
 * take settings go through Begin first, which keeps the flag for the scheme and reloads the
 * discount groups and schemes. The private VisitEntry then applies the scheme to an entry before
 * it goes on to the children.
 */
#include "lumo/totals/YBelegRabatteAktualisierer.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"

void Y_BelegRabatteAktualisierer::Begin(const Y_LumoRabattierungsSettings& settings) {
  m_useInitialRG = settings.UseInitialRG();
  Y_LumoHelper::ReloadRabattgruppen();
  Y_LumoHelper::ReloadRabattSchema();
}

bool Y_BelegRabatteAktualisierer::DoWork(IBeleg* beleg, const Y_LumoRabattierungsSettings& settings) {
  if (!beleg) return false;
  Begin(settings);
  // The subtotals come last and only after success, so that they are not renewed from
  // half-discounted positions.
  return VisitPosTab(beleg->GetPositionsDaten()) && UpdateZwischenSummen(beleg->GetPositionsDaten(), GetError());
}

bool Y_BelegRabatteAktualisierer::VisitEntry(IPosTabEntry* entry, const Y_LumoRabattierungsSettings& settings) {
  if (!entry) return false;
  Begin(settings);
  return YNamed(entry->Visit(*this), GetError(), entry);
}

bool Y_BelegRabatteAktualisierer::VisitPosTab(Y_PosTab* posTab) {
  return VisitMitFortschritt(posTab, GetError(), GetWorkerThread(), L"LUMO_RABATTIERE_POS");
}

bool Y_BelegRabatteAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (Unberuehrt | FreePositionEntry)) return true;
  return entry.ApplyRabattSchema(m_schema, m_useInitialRG) && VisitEigeneKinder(entry, kind, GetError());
}

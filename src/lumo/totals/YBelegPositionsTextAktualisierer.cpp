/*
 * Has the entries of the position table renew their long texts, each before its own children.
 * Skipped entries answer success, and their children are not visited from here.
 */
#include "lumo/totals/YBelegPositionsTextAktualisierer.h"

#include "lumo/postab/IPosTabEntry.h"

bool Y_BelegPositionsTextAktualisierer::DoWork() {
  return VisitMitFortschritt(m_posTab, GetError(), GetWorkerThread(), L"LUMO_GENERIERE_POSTEXT");
}

bool Y_BelegPositionsTextAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // The texts of the last two are typed.
  if (kind & (Unberuehrt | FreePositionEntry | KonstruktionsVarEntry)) return true;
  return entry.AktualisiereLangText() && VisitEigeneKinder(entry, kind, GetError());
}

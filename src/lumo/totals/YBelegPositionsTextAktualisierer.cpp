#include "lumo/totals/YBelegPositionsTextAktualisierer.h"

#include "lumo/postab/IPosTabEntry.h"

bool Y_BelegPositionsTextAktualisierer::DoWork() {
  return VisitMitFortschritt(m_posTab, GetError(), GetWorkerThread(), L"LUMO_GENERIERE_POSTEXT");
}

bool Y_BelegPositionsTextAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (Unberuehrt | FreePositionEntry | KonstruktionsVarEntry)) return true;
  return entry.AktualisiereLangText() && VisitEigeneKinder(entry, kind, GetError());
}

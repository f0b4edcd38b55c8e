#include "lumo/totals/YBelegMwstAktualisierer.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_BelegMwstAktualisierer::DoWork(IBeleg* beleg) {
  if (!beleg) return false;
  Y_PosTab* posTab = beleg->GetPositionsDaten();
  Y_SumTab* sumTab = beleg->GetSummenDaten();
  Beginne(beleg->GetMwstSettings());
  m_varianten.clear();
  if (!sumTab || !VisitMitFortschritt(posTab, GetError(), GetWorkerThread(), L"LUMO_UPDATE_MWSTSETTINGS")) return false;
  for (Y_KonstruktionsVarEntry* variante : m_varianten)
    if (const X_Id& basis = variante->GetRefKonstruktionId(); !basis.IsNull())
      variante->UpdatePosBezug(basis.GetValue());
  if (!AktualisiereZeilen(*sumTab) || !sumTab->UpdatePositionsSummen(posTab, GetError())) return false;
  ZeigeErsetzungen();
  return true;
}

bool Y_BelegMwstAktualisierer::VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) {
  if (entry) m_varianten.push_back(entry);
  return entry;
}

bool Y_BelegMwstAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  return (kind & Unberuehrt) || (AktualisiereMwstKeys(&entry) && VisitEigeneKinder(entry, kind, GetError()));
}

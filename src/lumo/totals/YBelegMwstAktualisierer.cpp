/*
 * Applies a document's VAT settings to its entries, then to its totals lines, and adds up the
 * positions last, under the keys that are valid by then. Replacements are shown only if all of
 * this succeeds.
 */
#include "lumo/totals/YBelegMwstAktualisierer.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_BelegMwstAktualisierer::DoWork(IBeleg* beleg) {
  if (!beleg) return false;
  Y_PosTab* posTab = beleg->GetPositionsDaten();
  Y_SumTab* sumTab = beleg->GetSummenDaten();
  Begin(beleg->GetMwstSettings());
  if (!sumTab || !VisitMitFortschritt(posTab, GetError(), GetWorkerThread(), L"LUMO_UPDATE_MWSTSETTINGS")) return false;
  if (!UpdateZeilen(*sumTab) || !sumTab->UpdatePositionsSummen(posTab, GetError())) return false;
  ShowErsetzungen();
  return true;
}

bool Y_BelegMwstAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Entries without goods and those taxed like their basis are passed over together with their
  // children.
  return (kind & WithoutGoods) || Y_KonstruktionsVarEntry::IsBesteuertWieBasis(entry) ||
         (UpdateMwstKeys(&entry) && VisitEigeneKinder(entry, kind, GetError()));
}

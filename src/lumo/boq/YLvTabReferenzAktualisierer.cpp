#include "lumo/boq/YLvTabReferenzAktualisierer.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntry.h"

bool Y_LvTabReferenzAktualisierer::DoWork() {
  // No unit gets another id, but one that is unknown here becomes an error.
  if (!m_table || !PrepareErsetzungsMap({L"einheitenliste", L"mwstkeyliste"})) return false;
  const Y_LvTab::SummenSperre sperre(*m_table);  // the sums of the categories name the keys too
  for (ILvTabEntry* const zeile : *m_table) {
    if (HasToAbort()) return false;
    auto& entry = static_cast<Y_LvTabEntry&>(*zeile);  // each for itself: a main item would pass its keys on
    if (Y_ID key; ReplaceRef(entry.GetIdMwstKey(), key)) entry.Y_LvTabEntry::SetIdMwstKey(key);
    const Y_ID zweiter = entry.GetIdMwst2Key();  // if any: a missing one would be noted as one that had to stay
    if (Y_ID key; zweiter.IsValid() && ReplaceRef(zweiter, key)) entry.Y_LvTabEntry::SetIdMwst2Key(key);
  }
  return true;
}

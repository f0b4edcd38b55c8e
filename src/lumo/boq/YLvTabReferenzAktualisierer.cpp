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
    if (Y_ID key; entry.GetIdMwst2Key().IsValid() && ReplaceRef(entry.GetIdMwst2Key(), key))
      entry.Y_LvTabEntry::SetIdMwst2Key(key);
  }
  return true;
}

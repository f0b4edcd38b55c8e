/*
 * Notes the supplier of each goods entry, unless it is null or the id for no entry, then descends;
 * other entries are skipped with their children.
 */
#include "lumo/checkers/YPosTabDatengeberErmittler.h"

#include "lumo/postab/IPosTabEntry.h"
#include "platform/core/YKidFactory.h"

bool Y_PosTabDatengeberErmittler::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!(kind & AnyGoods)) return true;
  const X_Id datengeber = entry.GetIdDatengeber();
  if (!datengeber.IsNull() && datengeber.GetValue() != Y_KidFactory::GetKidKeinenEintrag())
    m_datengeber.Add(datengeber.GetValue());
  return VisitChildren(entry, GetError());
}

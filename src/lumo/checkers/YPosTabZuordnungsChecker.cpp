/*
 * Asks an entry through the stored getter and logs it when the answer is the id for no entry.
 */
#include "lumo/checkers/YPosTabZuordnungsChecker.h"

#include "lumo/postab/YLumoHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YStepLog.h"

bool Y_PosTabZuordnungsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!(kind & (AnyGoods | FreePositionEntry | ZuschlagFaktorEntry))) return true;
  const bool assigned = (entry.*m_zuordnung)() != Y_KidFactory::GetKidKeinenEintrag();
  if (!assigned) YFail(m_log, m_errKey, {Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
  // The children come first here, so an unassigned entry still has them visited.
  return (!(kind & Parents) || VisitAllChildren(entry)) && assigned;
}

#include "lumo/checkers/YPosTabUniquenessChecker.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YStepLog.h"

bool Y_PosTabUniquenessChecker::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  bool unique = true;
  for (IPositionEntry* position : *posTab) unique &= position->Visit(*this);
  return unique;
}

bool Y_PosTabUniquenessChecker::CheckUnique(const Y_LStringW& value, const IPosTabEntry& entry) {
  if (m_seen.insert(value).second) return true;
  Y_Error error;
  error.AddTailErrKey(m_errKey, {value, Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
  m_log.AddError(error);
  return false;
}

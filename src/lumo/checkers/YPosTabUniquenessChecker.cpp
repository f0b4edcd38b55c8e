/*
 * Keeps the values seen so far in a set: of 5, 7 and 5, the first two pass and the third is
 * logged, while the visit goes on to the remaining positions.
 */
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
  return m_seen.insert(value).second ||
         YFail(m_log, m_errKey, {value, Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
}

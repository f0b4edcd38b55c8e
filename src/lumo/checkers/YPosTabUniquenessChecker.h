#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/core/YErrorLog.h"

// Lists every position that repeats what must be unique in its table. One checker serves one run.
class Y_PosTabUniquenessChecker : public IPosTabEntryVisitor {
  Y_CLASS(Y_PosTabUniquenessChecker)
  explicit Y_PosTabUniquenessChecker(const Y_LStringW& errKey = {}) : m_errKey(errKey) {}
  bool DoWork(Y_PosTab* posTab) { return VisitPosTab(posTab); }
  bool VisitPosTab(Y_PosTab* posTab) override;
  Y_ErrorLog& GetError() { return m_log; }

 protected:
  bool CheckUnique(const Y_LStringW& value, const IPosTabEntry& entry);

 private:
  const Y_LStringW m_errKey;
  std::set<Y_LStringW> m_seen;
  Y_ErrorLog m_log;
};

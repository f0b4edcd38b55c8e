#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "platform/core/YErrorLog.h"

// Lists every entry of a bill of quantities that breaks one rule. Its log only grows.
class Y_LvTabChecker : public IConstLvTabEntryVisitor {
 public:
  bool VisitLvTab(const Y_LvTab* lvTab) override;  // true: there is none
#define Y_VISIT(Kind) bool Visit##Kind(const Y_##Kind* entry) override;
  Y_LVTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
  Y_ErrorLog& GetError() { return m_log; }

 protected:
  explicit Y_LvTabChecker(const Y_LStringW& errKey) : m_errKey(errKey) {}
  virtual bool BreaksRule(const ILvTabEntry& entry) const = 0;

 private:
  bool Check(const ILvTabEntry* entry);
  const Y_LStringW m_errKey;
  Y_ErrorLog m_log;
};

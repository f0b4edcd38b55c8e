/*
 * Walks a bill of quantities and logs the entries that break the rule of the derived checker. The
 * Visit methods made by the macro all end in Check, which asks BreaksRule and writes the log.
 */
#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YPerfDescEntry.h"
#include "lumo/boq/YRemarkEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "lumo/checkers/YLvTabNullPreisChecker.h"
#include "lumo/checkers/YLvTabTextErgaenzungsChecker.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/core/YStepLog.h"

#define Y_VISIT(Kind) \
  bool Y_LvTabChecker::Visit##Kind(const Y_##Kind* entry) { return Check(entry); }
Y_LVTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT

bool Y_LvTabChecker::VisitLvTab(const Y_LvTab* lvTab) {
  if (!lvTab) return false;
  bool ok = true;
  // Uses &= because && would stop at the first failure and leave later breaches out of the log.
  for (const ILvTabEntry* entry : *lvTab) ok &= entry->Visit(*this);
  return ok;
}

bool Y_LvTabChecker::Check(const ILvTabEntry* entry) {
  // A null entry yields false without a log line; one that keeps the rule yields true.
  if (!entry || !BreaksRule(*entry)) return entry;
  return YFail(m_log, m_errKey, {Y_LumoHelper::GetLvTabEntryIdentification(entry)});
}

bool Y_LvTabNullPreisChecker::BreaksRule(const ILvTabEntry& entry) const {
  // Entries that cannot carry a price pass.
  return entry.SupportsPreise() && entry.GetEinzelPreis(Y_LumoAnsicht::Mandant()).IsZero();
}

bool Y_LvTabTextErgaenzungsChecker::BreaksRule(const ILvTabEntry& entry) const {
  // A part has copies of those of its main item.
  return !entry.IsSubItemEntry() && !entry.IsCategoryEntry() && entry.HasTextErgaenzungen() &&
         entry.GetTextErgaenzungen().pFind(&Y_LvTabEntryTsbInfo::GetText, Y_LStringW());
}

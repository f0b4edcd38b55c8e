#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"

// Renews the subtotals of a position table. Standard positions, those on demand and each group of alternatives are
// added up apart; a subtotal takes the sum of its own kind, which then begins again.
class Y_PosTabSummenAktualisierer : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSummenAktualisierer)
  explicit Y_PosTabSummenAktualisierer(Y_PosTab* posTab) : m_posTab(posTab) {}
  bool DoWork();
  Y_Error& GetError() { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  Y_PosTab* const m_posTab;
  Y_Error m_error;
  std::map<Y_ID, Y_JeAnsicht<Y_Currency>> m_summen;
};

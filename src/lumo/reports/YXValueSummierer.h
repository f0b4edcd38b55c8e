#pragma once
#include "platform/core/YExchangeItem.h"
#include "platform/core/YExchangeVisitor.h"

// Adds up one value of all items of a name, at any depth below the root: a column of a report.
class Y_XValueSummierer : public IExchangeItemVisitor {
  Y_CLASS(Y_XValueSummierer)
  explicit Y_XValueSummierer(Y_ExchangeItem* root) : m_root(root) {}

  // False: no root, or one of the items lacks the value; the sum then stays as it was.
  bool DoWork(const Y_LStringW& itemKey, const Y_LStringW& valueKey, double& sum);
  bool DoWork(const Y_LStringW& itemKey, const Y_LStringW& valueKey, Y_Currency& sum);
  bool VisitItem(Y_ExchangeItemClass* item, bool enter, const Y_LStringW& name) override;

 private:
  template <class Wert>
  bool SumUp(const Y_LStringW& itemKey, const Y_LStringW& valueKey, Wert& sum);

  Y_ExchangeItem* m_root;  // not owned
  Y_LStringW m_itemKey;
  std::function<bool(const Y_ExchangeItemClass&)> m_add;  // during a run
};

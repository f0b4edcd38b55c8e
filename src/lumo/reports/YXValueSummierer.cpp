/*
 * Walks an exchange tree from its root and adds up a value; SumUp stores the adding step in m_add,
 * and VisitItem calls it for matching names.
 */
#include "lumo/reports/YXValueSummierer.h"

#include "platform/appfw/YRequired.h"

template <class Wert>
bool Y_XValueSummierer::SumUp(const Y_LStringW& itemKey, const Y_LStringW& valueKey, Wert& sum) {
  Wert gesamt{};
  m_itemKey = itemKey;
  m_add = [&](const Y_ExchangeItemClass& item) {
    Wert wert{};
    const bool vorhanden = YReadValue(item, valueKey, wert);
    gesamt += wert;
    return vorhanden;
  };
  const bool ok = m_root && m_root->AcceptForAllChildren(*this);
  // The step holds references to locals of this call, so it must not outlive it.
  m_add = nullptr;
  if (ok) sum = gesamt;
  return ok;
}

bool Y_XValueSummierer::DoWork(const Y_LStringW& itemKey, const Y_LStringW& valueKey, double& sum) {
  return SumUp(itemKey, valueKey, sum);
}
bool Y_XValueSummierer::DoWork(const Y_LStringW& itemKey, const Y_LStringW& valueKey, Y_Currency& sum) {
  return SumUp(itemKey, valueKey, sum);
}

bool Y_XValueSummierer::VisitItem(Y_ExchangeItemClass* item, bool enter, const Y_LStringW&) {
  // Counts an item on entering only, so it is not added again on leaving.
  return item && (!enter || !m_add || item->GetName().CompareNoCase(m_itemKey) != 0 || m_add(*item));
}

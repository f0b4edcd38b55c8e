#pragma once
#include "lumo/boq/YLvSummen.h"
#include "platform/trade/YVisitor.h"

// The net sums of a whole bill of quantities: of its outermost categories with their discounts, or, where it has none,
// of its items. False: see GetError.
class Y_LvTabSummenErsteller final : public Y_Visitor {
  Y_CLASS(Y_LvTabSummenErsteller)
  explicit Y_LvTabSummenErsteller(int mode = 0) : Y_Visitor(nullptr, mode) {}
  bool DoWork(const Y_LvTab* table);
  const Y_NettoSummenListe& GetNettoSummen(Y_LumoAnsicht ansicht) const { return m_summen.Get(ansicht); }
  Y_Currency GetNettoSumme(Y_LumoAnsicht ansicht) const { return GetNettoSummen(ansicht).GetNettoSumme(); }

 private:
  Y_LvSummen m_summen;
};

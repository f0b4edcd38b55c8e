#pragma once
#include "lumo/crm/YSumTabDatenErsteller.h"

// The totals lines of the evaluation data: without settled customer discounts, and no deduction has a VAT key.
class Y_SumTabAuswertDatenErsteller : public Y_SumTabDatenErsteller {
  Y_CLASS(Y_SumTabAuswertDatenErsteller)
  explicit Y_SumTabAuswertDatenErsteller(IWorkerThread* thread);  // into "summen"
  Y_SumTabAuswertDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

 private:
  bool IsAusgelassen(const ISumTabEntry& zeile) const override;
  bool MwstNachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) override;
  bool VisitErhoehendenEinbehalt() override;
};

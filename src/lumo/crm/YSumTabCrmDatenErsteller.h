/*
 * Adapts the shared totals writer to the CRM through three overrides that concern VAT fields and
 * retentions.
 */
#pragma once
#include "lumo/crm/YSumTabDatenErsteller.h"

// The totals lines of the CRM data.
class Y_SumTabCrmDatenErsteller : public Y_SumTabDatenErsteller {
  Y_CLASS(Y_SumTabCrmDatenErsteller)
  explicit Y_SumTabCrmDatenErsteller(IWorkerThread* thread);  // into "summenliste"
  Y_SumTabCrmDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

 private:
  bool MwstZeileToExchangeItem(const Y_MwstSummenEntry& zeile, Item& item) override;
  bool MwstNachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) override;
  // Such a retention is accepted: it keeps its amounts but gets no VAT fields.
  bool VisitErhoehendenEinbehalt() override { return true; }
};

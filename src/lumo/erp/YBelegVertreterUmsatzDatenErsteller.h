#pragma once
#include "lumo/erp/YBuchungsDatenErstellerBasis.h"

// The turnover, profit and margin of an order, an invoice or a credit note for each commission group. Other kinds, down
// payments and guarantees among them, write nothing.
class Y_BelegVertreterUmsatzDatenErsteller : public Y_BuchungsDatenErstellerBasis {
  Y_CLASS(Y_BelegVertreterUmsatzDatenErsteller)
  explicit Y_BelegVertreterUmsatzDatenErsteller(Y_ExchangeItemClass* ziel)
      : Y_BuchungsDatenErstellerBasis(ziel, nullptr) {}
  bool DoWork(IBeleg* beleg, const X_Int32& nachtrag);  // of that supplement alone, from 1; null: of all but these

 protected:
  bool BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item);
  bool BelegSummenDatenToExchangeItem(const IBeleg* beleg, const Y_VertreterSummenErsteller& summen,
                                      Y_ExchangeItem* item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool AddHerkunft(IBeleg& beleg);
};

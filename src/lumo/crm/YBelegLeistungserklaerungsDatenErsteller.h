#pragma once
#include "lumo/crm/YLeistungserklaerungsDatenErstellerBasis.h"
#include "lumo/documents/YAnyBelegVisitor.h"

// The data for the declarations of performance of the windows and doors of a quote, an order, a main order or a
// delivery note. The other kinds have none, and that is no failure.
class Y_BelegLeistungserklaerungsDatenErsteller : public Y_LeistungserklaerungsDatenErstellerBasis,
                                                  public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegLeistungserklaerungsDatenErsteller)
  using Y_LeistungserklaerungsDatenErstellerBasis::Y_LeistungserklaerungsDatenErstellerBasis;

  bool DoWork(IBeleg* beleg, const Y_LeistungserklaerungsSettings& settings);

 protected:
  void HeaderDataToExchangeItem(Item& item) const;
  void FirmenDataToExchangeItem(Item& item) const;
  bool BelegDataToExchangeItem(const IBeleg& beleg, Item& item);
  bool PositionsDataToExchangeItem(Y_PosTab* posTab, Item& item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};

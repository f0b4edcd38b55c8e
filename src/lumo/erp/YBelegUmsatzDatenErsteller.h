#pragma once
#include "lumo/erp/YBuchungsDatenErstellerBasis.h"
#include "platform/trade/YAtUmsatzAnalyseArt.h"

// The turnover of an invoice, a partial or final invoice or a credit note, net and gross, for each carrier and VAT key.
// Other kinds write nothing.
//   beleg.Visit(ersteller)
class Y_BelegUmsatzDatenErsteller : public Y_BuchungsDatenErstellerBasis {
  Y_CLASS(Y_BelegUmsatzDatenErsteller)
  explicit Y_BelegUmsatzDatenErsteller(const Y_AtUmsatzAnalyseArt& art)
      : Y_BuchungsDatenErstellerBasis(L"umsatzdaten", nullptr), m_art(art) {}
  Y_BelegUmsatzDatenErsteller(const Y_AtUmsatzAnalyseArt& art, Y_ExchangeItemClass& ziel)
      : Y_BuchungsDatenErstellerBasis(&ziel, nullptr), m_art(art) {}

 protected:
  bool BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item);
  bool BelegSummenDatenToExchangeItem(const IBeleg* beleg, const Y_UmsatzSummenErsteller& summen, Y_ExchangeItem* item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  const Y_Stammsatz* GetTraeger(const Y_ID& kid) const;

  const Y_AtUmsatzAnalyseArt m_art;
};

#pragma once
#include "lumo/erp/YBuchungsDatenErstellerBasis.h"

// Writes the booking of one document flat into the host's record: the process, the document, its amounts, and for an
// invoice its terms and the down payments that it deducts. Only orders, invoices and credit notes have one.
class Y_BuchungsErsteller : public Y_BuchungsDatenErstellerBasis {
  Y_CLASS(Y_BuchungsErsteller)
  explicit Y_BuchungsErsteller(Y_ExchangeItemClass* satz) : Y_BuchungsDatenErstellerBasis(satz, nullptr) {}
  bool DoWork(Y_VkVorgang* vorgang, const Y_ID& belegId, bool ohneLetztenNachtrag);
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 protected:
  bool VisitVorgangBasis(const Y_VkVorgang* vorgang, Y_ExchangeItemClass* satz);
  bool VisitBelegBasis(const IBeleg* beleg, Y_ExchangeItemClass* satz);
  bool VisitSkontoZahlungsBedingung(const Y_SkontoZahlungsBedingung* bedingung, Y_ExchangeItem* satz);
  // One item for each run of lines of the same down payment; with a filter only for those of that one.
  bool VisitAbschlagZahlungen(const Y_SumTab* sumTab, const X_Id& filter, Y_ExchangeItemClass* satz);
  bool VisitAbschlagZahlungen(const Y_SumTab* sumTab, Y_ExchangeItemClass* satz) {
    return VisitAbschlagZahlungen(sumTab, {}, satz);
  }

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool BookAuftrag(const IBeleg& auftrag, const Y_SumTabSummenErsteller& summen);
  bool BookRechnung(const IBeleg& rechnung, const Y_SumTabSummenErsteller& summen);
  bool BookGutschrift(const IBeleg& gutschrift, const Y_SumTabSummenErsteller& summen);
  void AddReferenzBeleg(const IBeleg& beleg);
  void AddForderung(Y_Currency umsatz, const Y_SumTabSummenErsteller& summen);
  bool AddZahlung(const IBeleg& rechnung, const Y_SumTabSummenErsteller& summen);
  bool AddAbschlaege(const IBeleg& rechnung);

  Y_ID m_belegId;
  bool m_ohneLetztenNachtrag = false;
};

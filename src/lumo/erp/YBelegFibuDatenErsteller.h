#pragma once
#include "lumo/erp/YBuchungsDatenErstellerBasis.h"

// What a financial-accounting interface needs of an invoice or a credit note: the customer, the sums by VAT key and by
// account, the down payments on their temporary account, and the terms. Other kinds write nothing.
class Y_BelegFibuDatenErsteller : public Y_BuchungsDatenErstellerBasis {
  Y_CLASS(Y_BelegFibuDatenErsteller)
  explicit Y_BelegFibuDatenErsteller(IWorkerThread* thread)
      : Y_BuchungsDatenErstellerBasis(L"belegfibudaten", thread) {}
  Y_BelegFibuDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread)
      : Y_BuchungsDatenErstellerBasis(ziel, thread) {}

  // wieBerechnet: down payments count as they were billed, whatever was received. ohneAbzuege: the sums of a final
  // invoice are those of the whole order, before its partial invoices and down payments.
  bool DoWork(IBeleg* beleg, bool wieBerechnet, bool ohneAbzuege);

 protected:
  bool BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item);
  bool VertreterListeToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item);
  bool ArchitektenListeToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item);
  bool RefBelegToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item);
  bool BelegSummenDatenToExchangeItem(const IBeleg* beleg, const Y_FibuSummenErsteller& summen, Y_ExchangeItem* item);
  bool BelegZahlungsDatenToExchangeItem(const Y_Zahlung* zahlung, Y_ExchangeItem* item, const Y_AtVKBelegArt& art);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool AddRechnung(IBeleg& beleg);
  bool AddAbschlag(IBeleg& abschlag);
  static void AddAbschlagsSummen(const IBeleg& abschlag, const Y_SumTabSummenErsteller& summen, Item& item);
  static void AddKontierung(Item& item, const Y_Stammsatz* konto, const Y_Stammsatz* kostenStelle);
  static void AddMwstKey(Item& item, const Y_ID& key, const Y_Prozent& satz);
  // A sequence with an item for each sum, which the function begins, and its gross amount. The rates are those of the
  // document, unless others are given.
  struct Namen {
    Y_LStringW liste, summe;
  };
  template <class Liste, class Beginne>
  void AddSummen(const IBeleg& beleg, const Namen& namen, const Liste& summen, const std::vector<Y_Currency>& brutto,
                 Item& item, Beginne beginne, const std::vector<Y_Prozent>* saetze = nullptr);
  static void AddTeilRechnungen(const IBeleg& beleg, Y_SummenJeMwstListe& betraege);
  void Log(const IBeleg& beleg) const;

  bool m_wieBerechnet = false, m_ohneAbzuege = false;
};

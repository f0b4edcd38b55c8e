#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Brings the gross sum of a document to an amount that the user chooses, by a surcharge line before VAT. What no net
// amount can reach goes onto the largest VAT.
class Y_BruttoSummenController : public IObject {
  Y_CLASS(Y_BruttoSummenController)
  Y_BruttoSummenController(Y_LumoAnsicht ansicht, Y_SumTab* table) : m_sumTab(table), m_ansicht(ansicht) {}
  bool ChangeBruttoSummeTo(Y_Currency ziel);  // false: the table is as it was
  bool ChangeBruttoSummeTo(Y_BruttoSummenEntry* zeile, Y_Currency ziel);
  // To one amount in each view, where parts make up for a whole: also by a surcharge beside several rates of VAT, which
  // is taxed at the usual one. In the customer's currency it may lack a cent. Null: there is no line that does it.
  static Y_ZuAbschlagEntry* StelleAusgleich(Y_SumTab& summen, const Y_JeAnsicht<Y_Currency>& ziel);
  // Which takes what no net amount can reach; null: nothing is taxed
  static Y_MwstSummenEntry* FindGroessteMwst(const Y_SumTab& table, Y_LumoAnsicht ansicht);
  Y_Error& GetError() { return m_error; }

 private:
  bool Search(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel);
  bool CheckZuschlag(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel, Y_SummenJeMwstListe& summen);
  Y_Currency OhneMwst(Y_Currency brutto, const Y_SummenJeMwstListe& summen) const;
  bool Aktualisiere(Y_SummenJeMwstListe& brutto);  // the table; answers its new sums
  bool AdaptMwstSumme(Y_Currency betrag);

  Y_SumTab* const m_sumTab;
  const Y_LumoAnsicht m_ansicht;
  bool m_zuschlagErlaubt = false;
  Y_Error m_error;
};

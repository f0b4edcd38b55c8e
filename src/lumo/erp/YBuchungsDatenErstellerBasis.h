#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YSummenBasisListEntry.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "platform/trade/YVisitor.h"

class Y_Stammsatz;

// What the creators of data for the books share. All amounts are in the company's currency, with the signs that they
// have in the document. A run ends at the first step that fails; what was written before stays.
class Y_BuchungsDatenErstellerBasis : public Y_DataVisitor, public Y_AnyBelegVisitor {
  Y_CLASSNAME(Y_BuchungsDatenErstellerBasis)
  Y_ExchangeItemClass* GetExchangeData() const { return GetZiel(); }

 protected:
  using Item = Y_ExchangeItemClass;
  static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();
  Y_BuchungsDatenErstellerBasis(Item* ziel, IWorkerThread* thread);  // the caller's; may be null
  Y_BuchungsDatenErstellerBasis(const Y_LStringW& eigenesZiel, IWorkerThread* thread);

  // Parts of the tree
  struct Keys {
    Y_LStringW id, kurzBez;
  };
  static void AddStammsatz(Item& item, const Keys& keys, const Y_Stammsatz* satz, const X_Id& ohne = {});
  static void AddBelegKennung(Item& item, const IBeleg& beleg);  // kind, number and title
  static void AddBetraege(Item& item, Y_Currency netto, Y_Currency brutto);
  static void AddBelegSummen(Item& item, Y_Currency netto, Y_Currency brutto);
  enum class Land { Ohne, Mit };
  bool AddRegion(Item& item, const IBeleg& beleg, Y_LumoAnsicht ansicht, Land land);  // and its currency
  bool AddUrBelege(IBeleg& beleg);

  // The gross amounts of a list's net sums, in their order. Each VAT key has the tax that the document shows under it.
  // Without that (null) they go by the rates.
  bool DetermineBruttoSummen(const IBeleg& beleg, const Y_NettoSummenListe& summen, const Y_SummenJeMwstListe* gezeigt,
                             Y_ZielwertController& brutto);
  template <class Entry>
  bool DetermineBruttoSummen(const IBeleg& beleg, const Y_SummenBasisListe<Entry>& summen,
                             const Y_SummenJeMwstListe* gezeigt, Y_ZielwertController& brutto) {
    Y_NettoSummenListe netto;
    for (const Entry& summe : summen)
      netto.AddTail({.NettoSumme = summe.NettoSumme, .IdMwst = summe.IdMwst, .IdMwst2 = summe.IdMwst2});
    return DetermineBruttoSummen(beleg, netto, gezeigt, brutto);
  }
  static Y_Prozent BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key);

  // A copy of the payment data with the sums of that evaluation
  static std::unique_ptr<Y_Zahlung> CreateAktuelleZahlung(const Y_Zahlung& zahlung,
                                                          const Y_SumTabSummenErsteller& summen);

 private:
  bool DetermineBruttoNachSatz(const IBeleg& beleg, const Y_NettoSummenListe& summen, Y_ZielwertController& brutto);
};

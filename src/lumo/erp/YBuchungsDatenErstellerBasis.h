#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/settlement/YZielwertController.h"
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

  // The gross amounts of a list's net sums, in their order. With a target they are corrected until they add up to it.
  template <class Liste>
  bool ErmittleBruttoSummen(const IBeleg& beleg, const Liste& summen, const X_Currency& ziel,
                            Y_ZielwertController& brutto) {
    for (const auto& summe : summen)
      if (!AddBrutto(beleg, summe.NettoSumme, summe.IdMwst, summe.IdMwst2, brutto)) return false;
    return ziel.IsNull() || brutto.VerrechneBetrag(ziel.GetValue() - brutto.GetSumme()) ||
           ScheitereAnDifferenz(brutto, ziel.GetValue());
  }
  static Y_Prozent BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key);

  // A copy of the payment data with the sums of that evaluation. Null: failed.
  static std::unique_ptr<Y_Zahlung> CreateAktuelleZahlung(const Y_Zahlung& zahlung,
                                                          const Y_SumTabSummenErsteller& summen);

 private:
  bool AddBrutto(const IBeleg& beleg, Y_Currency netto, const Y_ID& key, const Y_ID& key2,
                 Y_ZielwertController& brutto);
  bool ScheitereAnDifferenz(const Y_ZielwertController& brutto, Y_Currency ziel);
};

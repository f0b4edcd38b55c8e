#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

struct Y_PreisWerte {
  Y_Currency VkBasisPreis, RabattBetragIntern;
  double RabattProzentIntern = 0;  // 10 is 10 %
  Y_Currency GrundPreis, RabattBetragExtern;
  double RabattProzentExtern = 0;
  Y_Currency ArtikelPreis;
  double KorrArtikelPreis = 0;  // the article price as it was set, before rounding
  // The basic price behind it, of which discounts in percent are taken: 0.125 for each of a thousand screws that were
  // agreed at 125.00. Null: the rounded one.
  X_Double KorrGrundPreis;

  double GetKorrGrundPreis() const {
    return KorrGrundPreis.IsNull() ? GrundPreis.ToDouble() : KorrGrundPreis.GetValue();
  }
  bool HasArtikelPreisAbweichung() const;  // rounding changed the article price
};

// The prices of an article in one currency, each amount rounded as the currency is:
//   VkBasisPreis - RabattBetragIntern = GrundPreis     (what the price basis yields, less the internal discount)
//   GrundPreis   - RabattBetragExtern = ArtikelPreis   (less the discount that the business partner sees)
struct Y_PreisKette : Y_PreisWerte {
  const Y_Waehrung* Waehrung = nullptr;  // of the document, which outlives it
  Y_Preis AlsPreis(Y_Currency betrag) const;
  Y_Preis AlsPreis(double betrag) const;
  bool CheckRechenKette() const;                        // both equations hold
  bool HasRabatteVon(const Y_PreisWerte& werte) const;  // the same percentages
  // Whether these lead from the base price to the article price. With a surcharge, not every cent can be reached.
  bool FolgtAusProzenten() const;
  bool IsAngepasst() const { return !RabattBetragIntern.IsZero() || !FolgtAusProzenten(); }

  // Forward: what follows is computed anew with its percentage.
  void ComputeFrom(Y_Currency vkBasisPreis);
  void ChangeVerkaufsPreisTo(Y_Currency preis, bool preisKonstanz);  // constant: the basic price stays
  void ChangeRabattBetragInternTo(Y_Currency betrag);
  void ChangeRabattProzentInternTo(double prozent);
  void ChangeRabattBetragExternTo(Y_Currency betrag);
  void ChangeRabattProzentExternTo(double prozent);
  // Backward: the sales base price stays, the internal discount takes up the difference.
  void ChangeGrundPreisTo(Y_Currency preis);
  void ChangeArtikelPreisTo(double preis);  // the external percentage stays too, except at 100 %
  void SetKorrArtikelPreis(double preis);   // the rounded one and all others stay
  void SetKorrGrundPreis(double preis);     // and what follows from it with the external percentage
  void HoldArtikelPreis();                  // it was agreed for all units: discounts are not rounded for each

 private:
  void SetArtikelPreis(double preis);
  void SetGrundPreis(Y_Currency preis);  // and the external discount after it
  void TakeKorrGrundPreis();             // if there is one, in front of the article price
  void BerechneRabattIntern();           // between the two prices; without a sales base price it moves
};

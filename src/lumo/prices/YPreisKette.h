#pragma once
#include "platform/core/YCurrency.h"
#include "platform/fwd.h"

struct Y_PreisWerte {
  Y_Currency VkBasisPreis, RabattBetragIntern;
  double     RabattProzentIntern = 0;                  // 10 is 10 %
  Y_Currency GrundPreis, RabattBetragExtern;
  double     RabattProzentExtern = 0;
  Y_Currency ArtikelPreis;
  double     KorrArtikelPreis = 0;                     // the article price as it was set, before rounding
};

// The prices of an article in one currency, each amount rounded as the currency is:
//   VkBasisPreis - RabattBetragIntern = GrundPreis     (what the basis yields, less the internal discount)
//   GrundPreis   - RabattBetragExtern = ArtikelPreis   (less the discount that the business partner sees)
struct Y_PreisKette : Y_PreisWerte {
  const Y_Waehrung* Waehrung = nullptr;                // of the document, which outlives it
  Y_Preis    AlsPreis(Y_Currency betrag) const;
  Y_Preis    AlsPreis(double betrag) const;
  Y_Currency Runde(double betrag) const;
  bool HasArtikelPreisAbweichung() const;              // rounding changed the article price
  bool CheckRechenKette() const;                       // both equations hold

  // Towards the article price; the percentages that are not named stay.
  void ChangeVerkaufsPreisTo(Y_Currency preis, bool preisKonstanz);  // constant: the basic price stays
  void ChangeRabattBetragInternTo(Y_Currency betrag);
  void ChangeRabattProzentInternTo(double prozent);
  void ChangeRabattBetragExternTo(Y_Currency betrag);
  void ChangeRabattProzentExternTo(double prozent);
  // Towards the sales base price, which stays: the internal discount takes up the difference. Without one it moves.
  void ChangeGrundPreisTo(Y_Currency preis);
  void ChangeArtikelPreisTo(double preis);             // the external percentage stays, except at 100 %
  void BerechneVorwaerts();

 private:
  void BerechneRabattIntern();                         // from sales base price and basic price
  void BerechneRabattExtern();                         // from basic price and its percentage, with the article price
  void SetArtikelPreis(double preis);
};

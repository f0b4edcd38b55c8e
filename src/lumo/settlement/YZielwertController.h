#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"
#include "platform/trade/YProzent.h"

// Splits an amount so that the rounded parts add up to it exactly. The caller fills it with the amounts of what shares,
// distributes, and reads the parts back in the same order. The last of the largest parts takes what rounding leaves.
class Y_ZielwertController : public Y_ObjArray<Y_Currency> {
 public:
  using Betraege = std::vector<Y_Currency>;
  Y_ZielwertController() = default;                           // does not round
  explicit Y_ZielwertController(const Y_Waehrung* waehrung);  // rounds as the currency does; may be null
  Y_ZielwertController(const Y_Waehrung* waehrung, const IRunder* runder);

  // The amount is that percentage of the parts. Where these have both signs, each then changes by this share of itself:
  // 10 % off lowers a charge and what is taken back alike. A fixed amount is always spread by size.
  void SetProzent(const Y_Prozent& prozent) { m_prozent = prozent; }

  // In proportion to the size of the parts, or evenly when all are zero. False only when there are no parts.
  bool VerteileBetrag(Y_Currency ziel);                             // the parts become those of ziel, with its sign
  bool VerteileZahlungsBetrag(Y_Currency ziel, Betraege& anteile);  // appends them, the own parts stay
  bool VerrechneBetrag(Y_Currency betrag);                          // adds it to the parts
  // The last of the largest parts takes the difference. False: it is too small (GetError); nothing changes.
  bool KorrigiereRundungsDifferenz(Y_Currency ziel) { return KorrigiereRundungsDifferenz(ziel, *this); }
  bool KorrigiereRundungsDifferenz(Y_Currency ziel, Betraege& betraege);

  const Y_Waehrung* GetWaehrung() const { return m_waehrung; }
  Y_Currency Runde(double betrag) const;  // as it rounds the parts
  Y_Currency GetSumme() const;
  Y_Currency GetSummeAbsolut() const;  // of the sizes
  const Y_Error& GetError() const { return m_error; }
  static bool IstZielwertErreicht(Y_Currency ziel, const Betraege& betraege);
  // Answers the sum.
  static Y_Currency ErmittleGroesstenTeil(const Betraege& betraege, Y_Currency& groesster, int& index);

 private:
  bool IsAnteilig() const;                       // each part takes the percentage of itself
  Betraege GetAnteile(Y_Currency betrag) const;  // rounded

  Y_Error m_error;
  Y_Prozent m_prozent;                     // 0: a fixed amount
  const Y_Waehrung* m_waehrung = nullptr;  // both not owned
  const IRunder* m_runder = nullptr;
};

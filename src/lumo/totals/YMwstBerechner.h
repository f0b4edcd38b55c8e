#pragma once
#include "lumo/fwd.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YObject.h"
#include "platform/trade/YProzent.h"

// Computes VAT, rounded as its currency is. A percentage without a value gives none.
class Y_MwstBerechner : public IObject {
  Y_CLASS(Y_MwstBerechner)
  explicit Y_MwstBerechner(const Y_Waehrung* waehrung);  // not owned; null: Y_InfoException
  Y_MwstBerechner();                                     // the company's; the same when it has none
  void SetWaehrung(const Y_Waehrung* waehrung) { m_waehrung = waehrung; }

  Y_Currency GetMwstBetrag(Y_Currency netto, const Y_Prozent& satz) const;
  Y_Currency GetBruttoBetrag(Y_Currency netto, const Y_Prozent& satz) const;
  Y_Currency GetEnthaltenenMwstBetrag(Y_Currency brutto, const Y_Prozent& satz) const;
  Y_Currency GetNettoBetrag(Y_Currency brutto, const Y_Prozent& satz) const;

  // As the VAT lines of a document, each of which has one key and is rounded by itself. A key without rate has no VAT.
  Y_Currency GetMwstBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings& settings) const;

  // By a document's settings: rounded once for each key, under double taxation for each pair of keys. False: no
  // settings or a key without rate; an amount then stays as it was, a price becomes zero.
  bool GetBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings, Y_Currency& brutto) const;
  bool GetBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings, Y_Preis& brutto) const;
  bool GetSkontofaehigenBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                     Y_Currency& brutto) const;
  bool GetSkontofaehigenBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                     Y_Preis& brutto) const;
  bool GetNettoBetrag(Y_Currency brutto, const Y_MwstSettings* settings, const Y_ID& key, const Y_ID& key2,
                      Y_Currency& netto) const;
  bool GetNettoBetrag(Y_Currency brutto, const Y_MwstSettings* settings, const Y_ID& key, const Y_ID& key2,
                      Y_Preis& netto) const;

  // The rate of the first key, under double taxation plus that of the second. None: as above.
  static std::optional<Y_Prozent> GetGesamtSatz(const Y_MwstSettings* settings, const Y_ID& key, const Y_ID& key2);

 private:
  const Y_Waehrung* m_waehrung;
};

class Y_GewinnSatzBerechner : public IObject {
  Y_CLASS(Y_GewinnSatzBerechner)
  static Y_Prozent CalcGewinnSatz(Y_Currency verkauf, Y_Currency gewinn);  // of the costs; infinite without any
};

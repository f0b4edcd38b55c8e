#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YCurrency.h"

// Changes the surcharges of totals lines so that their sum changes by an amount: by their size, or evenly when all are
// zero. The largest takes what rounding leaves; false, and reported, where it cannot.
class Y_SumTabPreisVerrechner {
 public:
  Y_SumTabPreisVerrechner(Y_LumoAnsicht ansicht, const Y_SumTab* sumTab);  // the table gives the currency; may be null
  bool VerrechneBetrag(const Y_SumTabEntryListe& zeilen, const Y_Currency& betrag);
  Y_Currency BerechneGesamtSumme(const Y_SumTabEntryListe& zeilen) const;
  Y_Currency BerechneGesamtSummeAbsolut(const Y_SumTabEntryListe& zeilen) const;

 private:
  bool AdaptZielwert(const Y_SumTabEntryListe& zeilen, Y_Currency ziel) const;
  bool SetBetrag(ISumTabEntry& zeile, Y_Currency betrag) const;

  const Y_LumoAnsicht m_ansicht;
  const Y_Waehrung *const m_waehrung, *const m_andere;  // of the view, and of the other one
};

#pragma once
#include "platform/core/YCurrency.h"
#include "platform/fwd.h"

// How the calculators turn a computed number into money: once, by the currency, or to two places without one.
class Y_BetragsRunder {
 public:
  explicit Y_BetragsRunder(const Y_Waehrung* waehrung = nullptr);
  Y_Currency Runde(double betrag) const;  // what is no amount is reported and becomes zero
  Y_Currency GetAnteil(Y_Currency betrag, double prozent) const { return Runde(betrag.ToDouble() * prozent / 100); }

 private:
  const IRunder* m_runder;  // lives as long as the process
};

#pragma once
#include "lumo/totals/YMwstVisitorBasis.h"

// Carries the VAT settings of a bill of quantities into its priced entries and its totals lines, and renews its sums.
class Y_LvTabMwstAktualisierer final : public Y_MwstVisitorBasis {
  Y_CLASS(Y_LvTabMwstAktualisierer)
  using Y_MwstVisitorBasis::Y_MwstVisitorBasis;
  bool DoWork(Y_LeistungsVerzeichnis* beleg);

 private:
  bool Aktualisiere(ILvTabEntry& entry);
};

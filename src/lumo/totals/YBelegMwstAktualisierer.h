#pragma once
#include "lumo/totals/YEintragsAktualisierer.h"
#include "lumo/totals/YMwstVisitorBasis.h"

// Carries the VAT settings of a document into its entries and totals lines, and renews its totals.
class Y_BelegMwstAktualisierer : public Y_MwstVisitorBasis, public Y_EintragsAktualisierer {
  Y_CLASS(Y_BelegMwstAktualisierer)
  using Y_MwstVisitorBasis::Y_MwstVisitorBasis;
  bool DoWork(IBeleg* beleg);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
};

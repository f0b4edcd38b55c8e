#pragma once
#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/totals/YMwstVisitorBasis.h"

// Carries the VAT settings of a down payment into what it bills and into its totals lines, and renews its totals.
class Y_AbzTabMwstAktualisierer : public Y_MwstVisitorBasis, public IAbzTabEntryVisitor {
  Y_CLASS(Y_AbzTabMwstAktualisierer)
  using Y_MwstVisitorBasis::Y_MwstVisitorBasis;
  bool DoWork(Y_AbschlagsZahlung* beleg);

  bool VisitAbzTab(Y_AbzTab* table) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* zeile) override;
  bool VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) override;
  bool VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) override;
  bool VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) override;
};

#pragma once
#include "lumo/checkers/YReferenceFinder.h"
#include "lumo/deductions/IAbzTabEntry.h"

// The rows of a down payment use only the VAT keys of its settings, so this walk finds nothing of its own.
class Y_AbzTabReferenceChecker : public IAbzTabEntryVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_AbzTabReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitAbzTab(Y_AbzTab* abzTab) override;
};

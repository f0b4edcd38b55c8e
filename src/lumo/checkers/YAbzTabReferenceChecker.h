#pragma once
#include "lumo/checkers/YReferenceFinder.h"
#include "lumo/deductions/IAbzTabEntry.h"

// Finds a unit in the order positions that a down payment bills: it keeps them as they were then.
class Y_AbzTabReferenceChecker : public IAbzTabEntryVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_AbzTabReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitAbzTab(Y_AbzTab* abzTab) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* zeile) override;
};

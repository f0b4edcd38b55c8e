#pragma once
#include "lumo/checkers/YReferenceFinder.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Totals lines use only the VAT keys of their document's settings, which are searched before. So this walk finds
// nothing; it only ends the search when the user stops it.
class Y_SumTabReferenceChecker : public ISumTabEntryVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_SumTabReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitSumTab(Y_SumTab* sumTab) override;
};

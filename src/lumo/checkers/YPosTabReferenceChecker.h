#pragma once
#include "lumo/checkers/YReferenceFinder.h"
#include "lumo/entries/YAnyEntryVisitor.h"

// Finds a unit in the quantities of a position table. The document is reported for the first position that uses it, and
// once more for each entry below that does so too.
class Y_PosTabReferenceChecker : public Y_AnyEntryVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_PosTabReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
};

#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/checkers/YReferenceFinder.h"

// Finds a unit in the quantities of a bill of quantities.
class Y_LvTabReferenceChecker : public IConstLvTabEntryVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_LvTabReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitLvTab(const Y_LvTab* lvTab) override;
};

#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/totals/YSummenErstellerBasis.h"

// Adds up the entries of a position table. The visit of a position goes on to its children itself.
class Y_PosTabSummenErstellerBasis : public Y_SummenErstellerBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSummenErstellerBasis)
  using Y_SummenErstellerBasis::Y_SummenErstellerBasis;
  bool VisitPosTab(Y_PosTab* posTab) override { return VisitPositions(posTab, GetError()); }
};

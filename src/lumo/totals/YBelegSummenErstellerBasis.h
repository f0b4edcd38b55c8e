#pragma once
#include "lumo/totals/YPosTabSummenErstellerBasis.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Adds up the positions of a document, and then its totals lines in one or more passes.
class Y_BelegSummenErstellerBasis : public Y_PosTabSummenErstellerBasis, public ISumTabEntryVisitor {
  Y_CLASS(Y_BelegSummenErstellerBasis)
  using Y_PosTabSummenErstellerBasis::Y_PosTabSummenErstellerBasis;
  bool VisitSumTab(Y_SumTab* table) override;

 protected:
  virtual int GetAnzahlDurchlaeufe() const = 0;

  int m_durchlauf = 0;  // the one that runs, from 0
};

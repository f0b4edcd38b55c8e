#pragma once
#include "lumo/checkers/YReferenceFinder.h"
#include "lumo/documents/YAnyBelegVisitor.h"

// Before a unit, a VAT key or a regional scheme is deleted: finds the process or its first document that uses it.
class Y_VorgangReferenceChecker : public Y_AnyBelegVisitor, public Y_ReferenceFinder {
  Y_CLASS(Y_VorgangReferenceChecker)
  using Y_ReferenceFinder::Y_ReferenceFinder;
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool UsesMwstKey(const Y_MwstSettings& mwst) const;
  template <class Finder, class Visit, class Table>
  bool SearchTable(Visit visit, Table* table);
};

#pragma once
#include "lumo/checkers/YStammdatenRefCheckerBasis.h"
#include "lumo/entries/YAnyEntryVisitor.h"

// Repairs the references of all entries of a table; the log gets a heading for each position.
class Y_PosTabStammdatenRefChecker : public Y_AnyEntryVisitor, public Y_StammdatenRefCheckerBasis {
  Y_CLASS(Y_PosTabStammdatenRefChecker)
  Y_PosTabStammdatenRefChecker(Y_ErrorLog& log, const Y_Kid_Set& bleibendeGruppen)
      : m_log(log), m_bleibendeGruppen(bleibendeGruppen) {}
  bool VisitPosTab(Y_PosTab* posTab) override { return VisitPositions(posTab, m_error); }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_ErrorLog& m_log;
  const Y_Kid_Set& m_bleibendeGruppen;
};

#pragma once
#include "lumo/checkers/YStammdatenRefCheckerBasis.h"
#include "lumo/documents/YAnyBelegVisitor.h"

// Repairs the references of a document, its positions and its totals lines, and adds a log for it to the list, also
// when the repair did not get to its end.
class Y_BelegStammdatenRefChecker : public Y_AnyBelegVisitor, public Y_StammdatenRefCheckerBasis {
  Y_CLASS(Y_BelegStammdatenRefChecker)
  explicit Y_BelegStammdatenRefChecker(Y_ErrorLogList& logs) : m_logs(logs) { AktualisiereStdData(); }

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitBelegBasis(Y_Beleg& beleg, Y_ErrorLog& log);
  bool CheckPositionen(Y_Beleg& beleg, Y_ErrorLog& log);
  bool CheckSummen(Y_Beleg& beleg, Y_ErrorLog& log);
  void FindRabattierteGruppen(Y_Beleg& beleg, Y_ErrorLog& log);
  Y_ErrorLogList& m_logs;
  Y_Kid_Set m_rabattierteGruppen;  // deleted, but without them something would cost more
};

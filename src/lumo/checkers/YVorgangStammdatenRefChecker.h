#pragma once
#include "lumo/checkers/YStammdatenRefCheckerBasis.h"
#include "lumo/process/IVorgangVisitor.h"

// Repairs the references of a process itself, not those of its documents, and adds a log for it to the list.
class Y_VorgangStammdatenRefChecker : public IVorgangVisitor, public Y_StammdatenRefCheckerBasis {
  Y_CLASS(Y_VorgangStammdatenRefChecker)
  explicit Y_VorgangStammdatenRefChecker(Y_ErrorLogList& logs) : m_logs(logs) { AktualisiereStdData(); }
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 private:
  Y_ErrorLogList& m_logs;
};

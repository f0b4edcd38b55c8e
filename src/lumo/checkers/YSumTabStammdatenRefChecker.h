#pragma once
#include "lumo/checkers/YStammdatenRefCheckerBasis.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

class Y_GebuchteZeile;

// Repairs the references of all totals lines; the log gets a heading for each that has some.
class Y_SumTabStammdatenRefChecker : public Y_AnySumTabEntryVisitor, public Y_StammdatenRefCheckerBasis {
  Y_CLASS(Y_SumTabStammdatenRefChecker)
  Y_SumTabStammdatenRefChecker(Y_ErrorLog& log, const Y_Kid_Set& bleibendeGruppen)
      : m_log(log), m_bleibendeGruppen(bleibendeGruppen) {}
  bool VisitSumTab(Y_SumTab* sumTab) override;
  // The discount sums no longer stood for one goods group each: the document has to add up anew.
  bool HasRemovedRabattSummen() const { return m_rebuild; }

 private:
  bool VisitLine(ISumTabEntry& line) override;
  void CheckZeile(Y_GebuchteZeile& line);
  void CheckRabattSumme(Y_RabattSummenEntry& line);
  Y_ErrorLog& m_log;
  const Y_Kid_Set& m_bleibendeGruppen;  // deleted, but a discount needs them to find its goods
  Y_Kid_Set m_summedWarenGruppen;
  bool m_rebuild = false;
};

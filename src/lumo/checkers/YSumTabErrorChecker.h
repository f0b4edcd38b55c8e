#pragma once
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Marks the lines of a totals table that do not fit the document's positions or its VAT and discount settings, and
// takes the mark off all others.
class Y_SumTabErrorChecker : public ISumTabEntryVisitor {
  Y_CLASS(Y_SumTabErrorChecker)
  explicit Y_SumTabErrorChecker(Y_SumTab* sumTab) : m_sumTab(sumTab) {}
  bool DoWork() { return VisitSumTab(m_sumTab); }

  bool VisitSumTab(Y_SumTab* sumTab) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* line) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* line) override;
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* line) override;
  bool VisitLieferartEntry(Y_LieferartEntry* line) override;
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* line) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) override;
  bool VisitRabattSummenEntry(Y_RabattSummenEntry* line) override;

 private:
  bool IsAbsoluterAbschlagOnPositionen(const ISumTabEntry& line) const;
  bool CheckAbsoluterAbschlag(ISumTabEntry* line) const;
  Y_SumTab* m_sumTab;
};

#pragma once
#include "lumo/checkers/YRegionSettings.h"
#include "lumo/totals/YEintragsAktualisierer.h"
#include "platform/trade/YVisitor.h"

// Rounds the unit prices that the positions show, and renews the subtotals. The article takes up the difference; one
// without quantity cannot, and the price stays.
class Y_BelegRunder : public Y_Visitor, public Y_EintragsAktualisierer {
  Y_CLASS(Y_BelegRunder)
  Y_BelegRunder(Y_PosTab* posTab, IWorkerThread* thread) : Y_Visitor(thread), m_posTab(posTab) {}
  bool DoWork(const Y_RundungsSettings& settings);
  bool RundePosition(IPositionEntry* position, const Y_AtRundung& rundung);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  Y_PosTab* const m_posTab;
  Y_RundungsSettings m_settings;
};

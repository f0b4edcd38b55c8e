#pragma once
#include "lumo/totals/YEintragsAktualisierer.h"
#include "platform/trade/YVisitor.h"

// Generates the long texts of all entries anew; or those of one position, when that is visited by it.
class Y_BelegPositionsTextAktualisierer : public Y_Visitor, public Y_EintragsAktualisierer {
  Y_CLASS(Y_BelegPositionsTextAktualisierer)
  Y_BelegPositionsTextAktualisierer(Y_PosTab* posTab, IWorkerThread* thread) : Y_Visitor(thread), m_posTab(posTab) {}
  bool DoWork();

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  Y_PosTab* const m_posTab;
};

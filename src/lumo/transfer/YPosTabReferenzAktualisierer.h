#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

// Gives the entries of a position table from another company the master data of this one.
class Y_PosTabReferenzAktualisierer final : public Y_ReferenzAktualisiererBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabReferenzAktualisierer)
  Y_PosTabReferenzAktualisierer(Y_PosTab* table, const Y_ExchangeItemClass* header, IWorkerThread* thread)
      : Y_ReferenzAktualisiererBasis(header, thread), m_table(table) {}
  bool DoWork() { return m_table && PrepareErsetzungsMap() && VisitPosTab(m_table); }
  bool VisitPosTab(Y_PosTab* table) override { return VisitPositions(table, GetError(), GetWorkerThread()); }

 private:
  bool PrepareErsetzungsMap();
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  Y_PosTab* const m_table;
};

#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/calc/YBelegStatistik.h"
#include "platform/trade/YVisitor.h"

// What the production's statistics know about an article position or a construction. Other lines leave the record as
// it is; a variant is refused.
class Y_PosTabPisStatistikObjectErsteller : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabPisStatistikObjectErsteller)
  explicit Y_PosTabPisStatistikObjectErsteller(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  explicit Y_PosTabPisStatistikObjectErsteller(int mode, IWorkerThread* thread = nullptr) : Y_Visitor(thread, mode) {}

  bool DoWork(IPosTabEntry* entry);
  const Y_PisPosStatistik& GetStatistik() const { return m_statistik; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool FillStatistik(const IPosTabEntry& entry);

  Y_PisPosStatistik m_statistik;
};

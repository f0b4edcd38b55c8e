/*
 * Gathers supplier ids while visiting the positions of a table; DoWork and VisitPosTab do the
 * same, and GetDatengeberListe gives the result afterwards.
 */
#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YObjSet.h"
#include "platform/trade/YVisitor.h"

// Collects the data suppliers that the entries of a table come from.
class Y_PosTabDatengeberErmittler : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabDatengeberErmittler)
  explicit Y_PosTabDatengeberErmittler(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  bool DoWork(Y_PosTab* posTab) { return VisitPosTab(posTab); }
  bool VisitPosTab(Y_PosTab* posTab) override { return VisitPositions(posTab, GetError(), GetWorkerThread()); }
  const Y_Kid_Set& GetDatengeberListe() const { return m_datengeber; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  // Not cleared between runs, so a second table adds to the first.
  Y_Kid_Set m_datengeber;
};

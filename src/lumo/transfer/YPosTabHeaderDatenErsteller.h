/*
 * Runs a visitor over the entries of one position table to fill a header, with DoWork as the way
 * in.
 */
#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Names in the header the master data that the entries of a position table refer to.
class Y_PosTabHeaderDatenErsteller final : public Y_HeaderDatenErstellerBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabHeaderDatenErsteller)
  Y_PosTabHeaderDatenErsteller(Y_PosTab* table, Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(header, thread), m_table(table) {}
  // Here no header comes from the caller, so the sequence keys are inserted at once.
  Y_PosTabHeaderDatenErsteller(Y_PosTab* table, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(thread), m_table(table) {
    InsertXSeqKeys();
  }
  bool DoWork() { return VisitPosTab(m_table); }
  bool VisitPosTab(Y_PosTab* table) override { return VisitPositions(table, GetError(), GetWorkerThread()); }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddEinheiten(IPosTabEntry& entry);

  // Not owned; it must live until DoWork has returned.
  Y_PosTab* const m_table;
};

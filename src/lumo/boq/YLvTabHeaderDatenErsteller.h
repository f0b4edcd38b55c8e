#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Names the units and VAT keys of a bill of quantities in the header of transfer data.
class Y_LvTabHeaderDatenErsteller final : public Y_HeaderDatenErstellerBasis {
  Y_CLASS(Y_LvTabHeaderDatenErsteller)
  Y_LvTabHeaderDatenErsteller(const Y_LvTab* table, Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(header, thread), m_table(table) {}
  Y_LvTabHeaderDatenErsteller(const Y_LvTab* table, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(thread), m_table(table) {
    InsertXSeqKeys();
  }
  bool DoWork() { return VisitLvTab(m_table); }
  bool VisitLvTab(const Y_LvTab* table);

 private:
  bool AddRefs(const ILvTabEntry& entry);

  const Y_LvTab* const m_table;
};

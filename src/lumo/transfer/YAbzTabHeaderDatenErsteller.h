#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Names in the header the master data that the rows of a deductions table refer to.
class Y_AbzTabHeaderDatenErsteller final : public Y_HeaderDatenErstellerBasis {
  Y_CLASS(Y_AbzTabHeaderDatenErsteller)
  Y_AbzTabHeaderDatenErsteller(Y_AbzTab* table, Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(header, thread), m_table(table) {}
  Y_AbzTabHeaderDatenErsteller(Y_AbzTab* table, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(thread), m_table(table) {
    InsertXSeqKeys();
  }
  bool DoWork();

 private:
  Y_AbzTab* const m_table;
};

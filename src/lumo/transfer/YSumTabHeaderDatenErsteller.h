#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Names in the header the master data that the lines of a totals table refer to.
class Y_SumTabHeaderDatenErsteller final : public Y_HeaderDatenErstellerBasis {
  Y_CLASS(Y_SumTabHeaderDatenErsteller)
  Y_SumTabHeaderDatenErsteller(Y_SumTab* table, Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(header, thread), m_table(table) {}
  Y_SumTabHeaderDatenErsteller(Y_SumTab* table, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(thread), m_table(table) {
    InsertXSeqKeys();
  }
  bool DoWork();

 private:
  Y_SumTab* const m_table;
};

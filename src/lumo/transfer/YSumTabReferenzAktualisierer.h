#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

// Gives the lines of a totals table from another company the master data of this one.
class Y_SumTabReferenzAktualisierer final : public Y_ReferenzAktualisiererBasis {
  Y_CLASS(Y_SumTabReferenzAktualisierer)
  Y_SumTabReferenzAktualisierer(Y_SumTab* table, const Y_ExchangeItemClass* header, IWorkerThread* thread)
      : Y_ReferenzAktualisiererBasis(header, thread), m_table(table) {}
  bool DoWork();

 private:
  Y_SumTab* const m_table;
};

#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

// Gives the rows of a deductions table from another company the master data of this one.
class Y_AbzTabReferenzAktualisierer final : public Y_ReferenzAktualisiererBasis {
  Y_CLASS(Y_AbzTabReferenzAktualisierer)
  Y_AbzTabReferenzAktualisierer(Y_AbzTab* table, const Y_ExchangeItemClass* header, IWorkerThread* thread)
      : Y_ReferenzAktualisiererBasis(header, thread), m_table(table) {}
  bool DoWork();

 private:
  Y_AbzTab* const m_table;
};

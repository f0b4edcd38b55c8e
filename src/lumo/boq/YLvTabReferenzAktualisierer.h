#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

// Gives the entries of a bill of quantities from another company the VAT keys of this one.
class Y_LvTabReferenzAktualisierer final : public Y_ReferenzAktualisiererBasis {
  Y_CLASS(Y_LvTabReferenzAktualisierer)
  Y_LvTabReferenzAktualisierer(Y_LvTab* table, const Y_ExchangeItemClass* header, IWorkerThread* thread = nullptr)
      : Y_ReferenzAktualisiererBasis(header, thread), m_table(table) {}
  bool DoWork();

 private:
  Y_LvTab* const m_table;
};

#pragma once
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"
#include "lumo/transfer/YTransferDatenErstellerBasis.h"

// Writes the discounts, surcharges and retentions that stand before VAT, in the company's currency: table.Visit(this).
class Y_SumTabTransferDatenErsteller final : public Y_TransferDatenErstellerBasis, public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabTransferDatenErsteller)
  Y_SumTabTransferDatenErsteller(Y_ExchangeItemClass* item, IWorkerThread* thread)
      : Y_TransferDatenErstellerBasis(item, thread) {
    Init();
  }
  explicit Y_SumTabTransferDatenErsteller(IWorkerThread* thread) : Y_TransferDatenErstellerBasis(thread) { Init(); }
  bool VisitSumTab(Y_SumTab* table) override;

 private:
  void Init();
  bool VisitLine(ISumTabEntry& line) override;

  Y_ExchangeItemSequence* m_liste = nullptr;
};

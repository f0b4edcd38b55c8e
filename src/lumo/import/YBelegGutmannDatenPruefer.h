#pragma once
#include "lumo/transfer/YBelegPrueferBasis.h"

// Makes ordinary positions of those of a Gutmann order.
class Y_BelegGutmannDatenPruefer final : public Y_BelegPrueferBasis {
  Y_CLASS(Y_BelegGutmannDatenPruefer)
  explicit Y_BelegGutmannDatenPruefer(IWorkerThread* thread) : Y_BelegPrueferBasis(ModeNone, thread) {}

 private:
  bool Check(Y_InTransferBeleg& beleg) override;
};

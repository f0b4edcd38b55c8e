#pragma once
#include "lumo/transfer/YBelegPrueferBasis.h"

// Makes ordinary positions of those of an order or an inquiry from the web shop.
class Y_BelegWebShopDatenPruefer final : public Y_BelegPrueferBasis {
  Y_CLASS(Y_BelegWebShopDatenPruefer)
  explicit Y_BelegWebShopDatenPruefer(IWorkerThread* thread) : Y_BelegPrueferBasis(ModeNone, thread) {}

 private:
  bool Check(Y_InTransferBeleg& beleg) override;
};

#pragma once
#include "lumo/transfer/YBelegPrueferBasis.h"

// Matches settings, positions and totals of a document from a transfer file with the master data of this company.
class Y_BelegTransferDatenPruefer final : public Y_BelegPrueferBasis {
  Y_CLASS(Y_BelegTransferDatenPruefer)
  explicit Y_BelegTransferDatenPruefer(IWorkerThread* thread) : Y_BelegPrueferBasis(ModeNone, thread) {}
  bool DoWork(Y_InTransferBeleg* beleg, const Y_TransferBelegImportSettings& settings);

 private:
  bool Check(Y_InTransferBeleg& beleg) override;
};

#pragma once
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Reads the discounts and surcharges of transfer data as imported lines, whatever their kind.
class Y_SumTabTransferDatenEinleser final : public Y_TransferDatenEinleserBasis {
  Y_CLASS(Y_SumTabTransferDatenEinleser)
  Y_SumTabTransferDatenEinleser(Y_ExchangeItemClass* quelle, int mode, IWorkerThread* thread);
  bool DoWork(Y_SumTab* table, const Y_TransferBelegImportSettings& settings);
};

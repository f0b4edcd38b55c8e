#pragma once
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Appends the entries of a tender's "posliste" to the table of a bill of quantities. False: one of them failed (see
// GetError) and the others are there, or the worker had to abort.
class Y_PosTabLvDatenEinleser final : public Y_TransferDatenEinleserBasis {
  Y_CLASS(Y_PosTabLvDatenEinleser)
  Y_PosTabLvDatenEinleser(Y_ExchangeItemClass* quelle, IWorkerThread* thread);
  bool DoWork(Y_LvTab* table);

 private:
  ILvTabEntry* ImportierePosition(Y_LvTab& table, Y_ExchangeItemClass& item, int anzahl);  // null: failed
};

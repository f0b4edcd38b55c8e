#pragma once
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Makes own discounts, delivery kinds and surcharges of imported lines, by their short names. One that this company
// does not have stays an imported line that carries its errors; who watches the run is told at once in a hint.
class Y_SumTabTransferDatenPruefer final : public Y_TransferDatenEinleserBasis {
  Y_CLASS(Y_SumTabTransferDatenPruefer)
  Y_SumTabTransferDatenPruefer(int mode, IWorkerThread* thread);
  bool DoWork(Y_SumTab* source, Y_SumTab* target, const Y_TransferBelegImportSettings& settings);

 private:
  void ProcessImportedZuAbschlagEntry(Y_SumTab& target, const Y_ImportedZuAbschlagEntry& imported);
  static bool ImportStammdaten(Y_ZuAbschlagVorMwstEntry& line, Y_Error& error);
};

#pragma once
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Looks the add-ons of imported settings up in the own data-entry module. One that it does not know stays, with its
// error. Who watches the run, in the window of a worker thread, is told at once in a hint.
class Y_BelegEinstellungsTransferDatenPruefer final : public Y_TransferDatenEinleserBasis,
                                                      public IBelegEinstellungsVisitor {
  Y_CLASS(Y_BelegEinstellungsTransferDatenPruefer)
  Y_BelegEinstellungsTransferDatenPruefer(int mode, IWorkerThread* thread);
  bool DoWork(Y_BelegEinstellungen* einstellungen, const Y_TransferBelegImportSettings&);
  bool VisitBelegEinstellung(Y_BelegEinstellung& einstellung) override;
  bool VisitBelegEinstellungAnbautenEntry(Y_BelegEinstellungAnbautenEntry& anbau) override;

 private:
  bool PruefeAnbauEinstellung(Y_BelegEinstellungAnbautenEntry& anbau, Y_Error& gruende);
};

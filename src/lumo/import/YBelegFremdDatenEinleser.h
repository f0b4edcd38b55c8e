#pragma once
#include "lumo/transfer/YBelegEinleserBasis.h"

// The head that orders from Gutmann and from the web shop have alike.
class Y_BelegFremdDatenEinleser : public Y_BelegEinleserBasis {
 protected:
  explicit Y_BelegFremdDatenEinleser(IWorkerThread* thread) : Y_BelegEinleserBasis(ModeNone, thread) {}
  template <class PosTabEinleser>
  bool ImportBestellung(Y_InTransferBeleg& beleg);

 private:
  bool ImportiereLieferAnschrift(Y_TransferBeleg& beleg);
  bool ImportiereTermine(IBeleg& beleg);
  bool ImportiereNotiz(IBeleg& beleg);
};

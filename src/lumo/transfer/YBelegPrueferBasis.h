#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// The second pass over an incoming document that a reader has filled: its tables are replaced by checked ones. A
// document of a kind that the format does not have passes unchanged.
class Y_BelegPrueferBasis : public Y_AnyBelegVisitor, public Y_TransferDatenEinleserBasis {
 public:
  bool DoWork(IBeleg* beleg);

 protected:
  Y_BelegPrueferBasis(int mode, IWorkerThread* thread) : Y_TransferDatenEinleserBasis(nullptr, mode, thread) {}
  virtual bool Check(Y_InTransferBeleg& beleg) = 0;
  bool PruefePosTab(IBeleg& beleg, class Y_PosTabPrueferBasis&& pruefer);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};

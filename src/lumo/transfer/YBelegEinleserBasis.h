#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// Fills a new incoming document from the root of a file. All steps run, also after one has failed, so that one run
// names all that is wrong; the caller then drops the document.
class Y_BelegEinleserBasis : public Y_AnyBelegVisitor, public Y_TransferDatenEinleserBasis {
 protected:
  Y_BelegEinleserBasis(int mode, IWorkerThread* thread) : Y_TransferDatenEinleserBasis(nullptr, mode, thread) {}
  bool ReadBeleg(IBeleg* beleg, Y_ExchangeItemClass* root, const Y_LStringW& versionsKey, int version);
  virtual bool Reads(const Y_InTransferBeleg&) const { return true; }  // the format has documents of this kind
  virtual bool Importiere(Y_InTransferBeleg& beleg) = 0;

  // Steps that the formats share
  bool ImportKennung(Y_InTransferBeleg& beleg);  // designation, the sender's number, that of the transfer
  bool ImportNachfolgerArt(Y_EingehenderAustauschBeleg& beleg);
  bool ImportierePosTab(IBeleg& beleg, Y_TransferDatenBasis& einleser, const std::function<bool(Y_PosTab*)>& lies);
  const Y_ExchangeItem* Require(const Y_LStringW& name);  // null: missing, which is noted

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};

#pragma once
#include "lumo/transfer/YTransferImportBasis.h"

// Adds the positions of a file to a document, whoever has sent it, and has them evaluated by the own modules. After a
// failure the document is as it was.
class Y_TransferPositionsImportManager : public Y_TransferImportBasis {
  Y_CLASS(Y_TransferPositionsImportManager)
  Y_TransferPositionsImportManager(IBeleg* beleg, IWorkSpace*, IWorkerThread* thread)
      : Y_TransferImportBasis(thread), m_beleg(beleg) {}
  bool DoWork(const Y_TransferBelegImportSettings& settings);

 protected:
  static bool AktualisiereStdData();
  bool ProcessGutmannFormat(Y_ExchangeItemClass& root);
  bool ProcessTransferBelegFormat(Y_ExchangeItemClass& root, const Y_TransferBelegImportSettings& settings);

 private:
  template <class Einleser, class Pruefer, class... Settings>
  bool Process(Y_ExchangeItemClass& root, int auswertung, Einleser&& einleser, Pruefer&& pruefer,
               const Settings&... settings);

  IBeleg* m_beleg;
};

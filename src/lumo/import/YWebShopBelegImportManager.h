#pragma once
#include "lumo/transfer/YBelegImportBasis.h"

// Receives an order or an inquiry that the web shop has written as a file.
class Y_WebShopBelegImportManager : public Y_BelegImportBasis {
  Y_CLASS(Y_WebShopBelegImportManager)
  Y_WebShopBelegImportManager(Y_VkVorgang* vorgang, IWorkSpace*, IWorkerThread* thread)
      : Y_BelegImportBasis(vorgang, thread) {}

 protected:
  bool CanProcessBeleg(const Y_TransferBelegHeader& header, Y_Error& error) const override;
  Beleg ProcessDatei(const Datei& datei) override;
};

#pragma once
#include "lumo/transfer/YBelegImportBasis.h"

// Receives an inquiry, a purchase order or an exchange document: a transfer file, or a file of one of the other
// programs, as its header says.
class Y_TransferBelegImportManager : public Y_BelegImportBasis {
  Y_CLASS(Y_TransferBelegImportManager)
  Y_TransferBelegImportManager(Y_VkVorgang* vorgang, IWorkSpace*, IWorkerThread* thread)
      : Y_BelegImportBasis(vorgang, thread) {}

 protected:
  Beleg ProcessDatei(const Datei& datei) override;
  Beleg ProcessGutmannFormat(const Datei& datei);
  Beleg ProcessOrgadataFormat(const Datei& datei);
  Beleg ProcessTransferBelegFormat(const Datei& datei);
};

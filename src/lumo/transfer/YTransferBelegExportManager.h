#pragma once
#include "lumo/process/YDateiManager.h"
#include "platform/core/YExchangeItem.h"

// Writes an outgoing inquiry, purchase order or exchange document into the file that is sent to its receiver.
class Y_TransferBelegExportManager : public Y_DateiManager {
  Y_CLASS(Y_TransferBelegExportManager)
  Y_TransferBelegExportManager(IWorkSpace*, IWorkerThread* thread) : Y_DateiManager(thread) {}
  bool DoWork(Y_OutTransferBeleg* beleg, Y_TransferBelegExportSettings& settings);  // which get the name of the file

 protected:
  static bool PrepareTargetFile(const Y_OutTransferBeleg* beleg, const Y_TransferBelegExportSettings& settings,
                                Y_FileName& target, Y_Error& error);
  static bool ExportiereTransferBelegData(const Y_ExchangeItemClass& root, const Y_FileName& file, Y_Error& error) {
    return root.SaveXML(file, error);
  }
};

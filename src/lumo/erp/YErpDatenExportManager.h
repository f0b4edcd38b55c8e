#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/process/YDateiManager.h"

// Exports the calculation of a document as a workbook, on demand as another calculation scheme would make it. An older
// file of the same name is replaced only by a complete new one.
class Y_ErpDatenExportManager : public Y_DateiManager {
  Y_CLASS(Y_ErpDatenExportManager)
  Y_ErpDatenExportManager(IWorkSpace*, IWorkerThread* thread) : Y_DateiManager(thread) {}  // both may be null
  bool DoWork(IBeleg* beleg, const Y_ErpDatenExportSettings& settings);

 protected:
  static bool GetKalkSchema(const IBeleg* beleg, const Y_ID& kid, Y_KalkSchema& schema);
  bool ExportiereErpKalkulationsDaten(IBeleg* beleg, const Y_ErpDatenExportSettings& settings);
  // Names the target, and puts the template beside it as its draft.
  static bool PrepareTargetFile(const IBeleg* beleg, const Y_ErpDatenExportSettings& settings, Y_FileName& ziel,
                                Y_Error& error);

 private:
  bool CalculateAndExport(const IBeleg& beleg, const Y_ErpDatenExportSettings& settings);
  bool WriteDatei(const Y_ExchangeItemClass& daten, const Y_FileName& ziel);
};

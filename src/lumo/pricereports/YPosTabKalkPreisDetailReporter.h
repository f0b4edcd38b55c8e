#pragma once
#include "lumo/reports/YPosTabPosReporter.h"
#include "platform/trade/YKalkSchema.h"

// The materials and working times from which the price of one entry is calculated.
class Y_PosTabKalkPreisDetailReporter : public Y_PosTabPosReporter {
  Y_CLASS(Y_PosTabKalkPreisDetailReporter)
  explicit Y_PosTabKalkPreisDetailReporter(IWorkerThread* thread)
      : Y_PosTabPosReporter(MitAlternativen | EinzelPosition, thread) {}
  bool DoWork(IPosTabEntry* entry, Y_Report& report);

 protected:
  virtual bool Init(IPosTabEntry* entry);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddEinzelMaterial(const Y_Material* material, int anzahl);
  Y_Currency GetMaterialSumme(IPosTabEntry* entry);  // its purchase price, not the total of the tables
  bool GetReport(Y_Report& report, IPosTabEntry* entry);
  bool WriteMaterialToReport(IPosTabEntry* entry, Y_Report* report);
  bool WriteZeitenToReport(IPosTabEntry* entry, Y_Report* report);

 private:
  Y_KalkSchema m_kalkSchema;
  Y_MaterialListe m_materialListe;
  bool m_ohneDetails = false;
};

#pragma once
#include "lumo/reports/YPosTabPosReporter.h"
#include "platform/trade/YKalkulationSettings.h"

// The material of a document or of one piece of a position, a table for each kind; that for installation apart.
class Y_PosTabMaterialReporter : public Y_PosTabPosReporter {
  Y_CLASS(Y_PosTabMaterialReporter)
  using Y_PosTabPosReporter::Y_PosTabPosReporter;
  bool DoWork(IBeleg* beleg, Y_Report& report);
  bool DoWork(IPositionEntry* position, Y_Report& report);

 protected:
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  virtual bool GetReport(Y_Report& report, IPositionEntry* position);
  bool WriteMaterialDatenToReport(Y_Report& report);

 private:
  template <class... Quelle>
  bool Ermittle(int mode, Quelle... quelle);
  bool CheckMandant();

  Y_MaterialListe m_material, m_montageMaterial;
  Y_ObjektKalkulationSettings m_objektSettings;
};

#pragma once
#include "lumo/evaluation/YExportErstellerBasis.h"
#include "platform/calc/YExportSettings.h"

// The base of the creators of the data for declarations of performance.
class Y_LeistungserklaerungsDatenErstellerBasis : public Y_ExportErstellerBasis {
 public:
  Y_CLASSNAME(Y_LeistungserklaerungsDatenErstellerBasis)
  Y_LeistungserklaerungsDatenErstellerBasis(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, IWorkerThread* thread)
      : Y_ExportErstellerBasis(thread, ziel), m_workSpace(workSpace) {}
  int GetDataVersionNbr() const { return 1; }

 protected:
  // A class of wind load, air permeability or tightness against rain as the standard names it: "B3", or "npd" for none
  static Y_LStringW GetIftDinValue(const IEnum& klasse);

  IWorkSpace* const m_workSpace;
  Y_LeistungserklaerungsSettings m_settings;
};

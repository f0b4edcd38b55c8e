#pragma once
#include "lumo/evaluation/YBelegExportBasis.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YEinheitenUmrechner.h"

// The base of the creators of evaluation data. They write no pictures; the size is for creators that a host derives.
class Y_AuswertDatenErstellerBasis : public Y_BelegExportBasis {
 public:
  Y_CLASSNAME(Y_AuswertDatenErstellerBasis)
  explicit Y_AuswertDatenErstellerBasis(IWorkerThread* thread) : Y_BelegExportBasis(thread) {}
  Y_AuswertDatenErstellerBasis(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_BelegExportBasis(ziel, thread) {}

 protected:
  static Y_Size GetPictureSize() { return Y_GUIUnitConverter::GetSquare(40); }
};

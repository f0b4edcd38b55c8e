#pragma once
#include "lumo/prices/YPreisAufbau.h"

// The price of a line of a parts list: its own article and no more.
class Y_FolgeZubehoerPreis final : public Y_SubEntryPreis {
  Y_CLASS(Y_FolgeZubehoerPreis)
  Y_FolgeZubehoerPreis(IFolgeZubehoerEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void GetReport(Y_Report& report) const override;

 private:
  Materialwerte BerechneMaterialwerte() const override;
};

#pragma once
#include "lumo/prices/YPreisAufbau.h"

// The price of an attachment or a surcharge factor: its own article and no more.
class Y_PosExtensionPreis final : public Y_SubEntryPreis {
  Y_CLASS(Y_PosExtensionPreis)
  Y_PosExtensionPreis(IPosExtensionEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void GetReport(Y_Report& report) const override;

 private:
  Materialwerte BerechneMaterialwerte() const override;
};

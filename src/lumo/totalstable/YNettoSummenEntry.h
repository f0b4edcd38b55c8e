#pragma once
#include "lumo/totalstable/YSummenZeile.h"

// The sum after all lines before VAT.
class Y_NettoSummenEntry : public Y_SummenZeile {
  Y_SUMTAB_ZEILE(NettoSummenEntry)
  using Y_SummenZeile::Y_SummenZeile;

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
};

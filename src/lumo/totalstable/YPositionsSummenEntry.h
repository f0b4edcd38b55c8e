#pragma once
#include "lumo/totalstable/YSummenZeile.h"

// The sum of the positions, after their own discounts.
class Y_PositionsSummenEntry : public Y_SummenZeile {
  Y_SUMTAB_ZEILE(PositionsSummenEntry)
  using Y_SummenZeile::Y_SummenZeile;

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
};

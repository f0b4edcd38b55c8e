#pragma once
#include "lumo/totalstable/YSummenZeile.h"

// The sum of the positions before their own discounts.
class Y_PositionsSummenUnrabattiertEntry : public Y_SummenZeile {
  Y_SUMTAB_ZEILE(PositionsSummenUnrabattiertEntry)
  using Y_SummenZeile::Y_SummenZeile;

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
};

#pragma once
#include "lumo/totalstable/YSummenZeile.h"

// The sum of the positions before their own discounts.
class Y_PositionsSummenUnrabattiertEntry : public Y_SummenZeile {
  Y_SUMTAB_ZEILE(PositionsSummenUnrabattiertEntry)
  using Y_SummenZeile::Y_SummenZeile;
  bool DoAfterInsert() override;

 protected:
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
};

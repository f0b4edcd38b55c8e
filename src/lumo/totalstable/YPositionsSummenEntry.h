#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The sum of the positions, after their own discounts.
class Y_PositionsSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(PositionsSummenEntry)
  using Y_SumTabEntry::Y_SumTabEntry;
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override { return GetSummenZellen(ansicht); }
};

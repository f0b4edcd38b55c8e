#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// A line that only shows the running sum: it has no amount of its own, and gets its text when it is inserted.
class Y_SummenZeile : public Y_SumTabEntry {
 public:
  using Y_SumTabEntry::Y_SumTabEntry;
  bool DoAfterInsert() override { return CompleteDruckText(); }

 protected:
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override { return GetSummenZellen(ansicht); }
};

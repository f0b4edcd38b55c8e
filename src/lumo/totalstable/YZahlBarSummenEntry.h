#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// What the customer has to pay after all deductions.
class Y_ZahlBarSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(ZahlBarSummenEntry)
  using Y_SumTabEntry::Y_SumTabEntry;
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override { return GetSummenZellen(ansicht); }
};

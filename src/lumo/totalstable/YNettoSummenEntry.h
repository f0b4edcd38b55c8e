#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The sum after all lines before VAT.
class Y_NettoSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(NettoSummenEntry)
  using Y_SumTabEntry::Y_SumTabEntry;
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override { return GetSummenZellen(ansicht); }
};

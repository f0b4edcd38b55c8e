#pragma once
#include "lumo/deductions/YAbzTeilSumme.h"

// An amount that this down payment bills under one VAT key.
class Y_NeueAbzTeilSummenEntry final : public Y_AbzTeilSumme {
  Y_ABZ_ZEILE(NeueAbzTeilSummenEntry)
  using Y_AbzTeilSumme::Y_AbzTeilSumme;

 private:
  void OwnFields(Y_Fields& f, Y_Archive&) override {
    OwnVersion(f, 6);
    Mwst2Fields(f);
  }
};

#pragma once
#include "lumo/totalstable/YSummenZeile.h"

// What the customer has to pay after all deductions.
class Y_ZahlBarSummenEntry : public Y_SummenZeile {
  Y_SUMTAB_ZEILE(ZahlBarSummenEntry)
  using Y_SummenZeile::Y_SummenZeile;

  bool RenewDruckText();  // a credit note pays back what an invoice asks for

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
};

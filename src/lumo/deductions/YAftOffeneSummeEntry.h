#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// What earlier down payments have left of the order's value.
class Y_AftOffeneSummeEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AftOffeneSummeEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;
};

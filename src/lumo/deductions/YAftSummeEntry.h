#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// The value of the order: the sum of its part sums.
class Y_AftSummeEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AftSummeEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;
};

#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// What is left of the order's value after this down payment.
class Y_AftRestSummeEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AftRestSummeEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;
};

#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// What this down payment bills.
class Y_AbzZuZahlendeSummeEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AbzZuZahlendeSummeEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;
};

#pragma once
#include "lumo/postab/IPosTabEntry.h"

// Texts, subtotals and breaks: lines that nothing is sold with. Visitors have the kinds WithoutGoods for them.
inline bool YIsOhneWare(const IPosTabEntry& entry) {
  return entry.IsTextEntry() || entry.IsZwSumEntry() || entry.IsUmbruchEntry();
}

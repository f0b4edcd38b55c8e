#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "platform/trade/YMenge.h"

// Texts, subtotals and breaks: lines that nothing is sold with. Visitors have the kinds WithoutGoods for them.
inline bool YIsOhneWare(const IPosTabEntry& entry) {
  return entry.IsTextEntry() || entry.IsZwSumEntry() || entry.IsUmbruchEntry();
}

// A sum whose accessories are gone, or stand for themselves: no customer reads a line for 0 m.
inline bool YIsLeereSumme(const IPosTabEntry& entry) {
  return entry.IsSumZubehoerEntry() && entry.GetMenge().GetValue() == 0;
}

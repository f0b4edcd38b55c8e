#pragma once
#include "platform/core/YListPos.h"

// Searches a table outward from the last find, since what is asked for next mostly stands beside it. For what at most
// one row has. Invalid: none.
template <class Table, class Passt>
Y_ListPos YSucheNah(const Table& table, int& letzterFund, Passt passt) {
  const int anzahl = table.Anzahl(), start = std::min(letzterFund, anzahl);
  for (int abstand = 0; abstand < std::max(start, anzahl - start); ++abstand)
    for (const int index : {start + abstand, start - abstand - 1})
      if (auto* const zeile = table.pElement(index); zeile && passt(*zeile)) return Y_ListPos(letzterFund = index);
  return {};
}

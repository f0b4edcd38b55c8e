#pragma once
#include <map>

#include "platform/core/YObject.h"

// Maps the rows of a list in which runs of rows are folded into their first to the rows of the whole list.
class Y_ListGroupControl : public IObject {
  Y_CLASS(Y_ListGroupControl)
  void Init(int anzahl);                       // of the whole list; the groups stay
  void ReInit(int anzahl);                     // without groups
  bool SetItemGrouped(int erste, int letzte);  // false: no run of rows
  bool SetItemUnGrouped(int erste);            // true
  bool IsItemGrouped(int erste) const { return m_gruppen.contains(erste); }
  bool HasGrouping() const { return !m_zeilen.empty(); }
  int GetAnzPos() const { return HasGrouping() ? int(m_zeilen.size()) : m_anzahl; }
  int GetOriginalIdx(int zeile) const;

 private:
  void RenewZeilen();

  int m_anzahl = 0;
  std::multimap<int, int> m_gruppen;  // the last row by the first; what is folded twice is unfolded twice
  std::vector<int> m_zeilen;          // those that are shown; empty without groups
};

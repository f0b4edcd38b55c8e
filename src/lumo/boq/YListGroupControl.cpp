/*
 * Rebuilds the list of visible rows after each change to the groups or the length, so a lookup is
 * a plain index.
 */
#include "lumo/boq/YListGroupControl.h"

void Y_ListGroupControl::Init(int anzahl) {
  m_anzahl = anzahl;
  RenewZeilen();
}
void Y_ListGroupControl::ReInit(int anzahl) {
  m_gruppen.clear();
  Init(anzahl);
}

bool Y_ListGroupControl::SetItemGrouped(int erste, int letzte) {
  if (erste < 0 || letzte < erste) return false;
  m_gruppen.emplace(erste, letzte);
  RenewZeilen();
  return true;
}
bool Y_ListGroupControl::SetItemUnGrouped(int erste) {
  if (IsItemGrouped(erste)) m_gruppen.erase(m_gruppen.lower_bound(erste));
  RenewZeilen();
  return true;
}

int Y_ListGroupControl::GetOriginalIdx(int zeile) const {
  return std::size_t(zeile) < m_zeilen.size() ? m_zeilen[std::size_t(zeile)] : zeile;
}

// With 6 rows and a group from 2 to 4, the visible rows are 0, 1, 2 and 5, so row 3 on screen is
// row 5. A group that starts inside a folded run has no effect until that run is unfolded.
void Y_ListGroupControl::RenewZeilen() {
  m_zeilen.clear();
  if (m_gruppen.empty()) return;
  for (int zeile = 0; zeile < m_anzahl; ++zeile) {
    m_zeilen.push_back(zeile);
    if (IsItemGrouped(zeile))
      zeile = std::min(m_gruppen.lower_bound(zeile)->second, m_anzahl);  // a group may reach beyond the list
  }
}

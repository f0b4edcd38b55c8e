/*
 * Collects the positions above a given sum: it starts there and walks up, putting each find in
 * front, so that the list ends in table order.
 */
#include "lumo/postab/YPosForSumPosTabEntryFinder.h"

#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YPosTab.h"

bool Y_PosForSumPosTabEntryFinder::DoWork(const Y_ID& summe) {
  if (!m_posTab) return false;
  m_positionen.RemoveAll();
  Y_ListPos pos;
  return m_posTab->IsEmpty() ||
         (FindStart(summe, pos, L"Y_PosForSumPosTabEntryFinder - Startposition not found") && WalkUp(pos));
}

bool Y_PosForSumPosTabEntryFinder::VisitPosition(Y_PositionEntry& position) {
  m_positionen.AddHead(&position);
  return true;
}

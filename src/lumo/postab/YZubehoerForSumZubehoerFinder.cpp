/*
 * Walks up the table, from above a given position or from its end, and keeps for each article the
 * first accessory met that can be shown summed, which is the one nearest to the start.
 */
#include "lumo/postab/YZubehoerForSumZubehoerFinder.h"

#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerEntry.h"

bool Y_ZubehoerForSumZubehoerFinder::DoWork(const Y_ID& position) {
  if (!m_posTab || !m_posTab->GetOwner()) return false;
  m_found.Clear();
  if (m_posTab->IsEmpty()) return true;
  Y_ListPos pos;
  // The position itself is left out: at index 4 the walk visits 3 down to 0, and at index 0 it
  // begins at -1, visits nothing and succeeds with an empty list.
  return FindStart(position, pos, L"Y_ZubehoerForSumZubehoerFinder - übergebene Position not found") &&
         WalkUp(Y_ListPos(pos.GetIndex() - 1));
}

bool Y_ZubehoerForSumZubehoerFinder::DoWork() {
  m_found.Clear();
  return m_posTab && WalkUp(m_posTab->GetLastPos());
}

bool Y_ZubehoerForSumZubehoerFinder::GetZubehoerListe(Y_ListItemList& liste) const {
  m_found.ToListe(liste, &Y_ZubehoerEntry::GetKid);
  return true;
}

bool Y_ZubehoerForSumZubehoerFinder::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  if (entry && entry->CanBeUsedForSummierteDarstellung()) m_found.Add(*entry);
  return entry != nullptr;
}

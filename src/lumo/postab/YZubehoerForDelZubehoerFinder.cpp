/*
 * Walks the whole table downward and keeps the first accessory of each article, whether it can be
 * summed or not; sum positions are searched like articles, and no position is held back by
 * CanProcessPosition.
 */
#include "lumo/postab/YZubehoerForDelZubehoerFinder.h"

#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerEntry.h"

bool Y_ZubehoerForDelZubehoerFinder::DoWork() {
  // ByArtikel keeps plain pointers to entries of the table, so GetZubehoerListe has to be called
  // while they still exist.
  m_found.Clear();
  return m_posTab && WalkDown();
}

bool Y_ZubehoerForDelZubehoerFinder::GetZubehoerListe(Y_ListItemList& liste) const {
  m_found.ToListe(liste, &Y_ZubehoerEntry::GetArtikelId);
  return true;
}

bool Y_ZubehoerForDelZubehoerFinder::VisitSumPosTabEntry(Y_SumPosTabEntry* entry) {
  return entry && VisitPosition(*entry);
}

bool Y_ZubehoerForDelZubehoerFinder::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  if (entry) m_found.Add(*entry);
  return entry != nullptr;
}

/*
 * Walks the table and gathers the ids of the accessories whose article id equals the one given to
 * DoWork. Each run starts from an empty list, so GetZubehoerListe answers for the last run only.
 */
#include "lumo/entries/YDelZubehoerFinder.h"

#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerEntry.h"

bool Y_DelZubehoerFinder::DoWork(const Y_ID& artikel) {
  m_ids.RemoveAll();
  m_artikel = artikel;
  return m_posTab && WalkDown();
}

bool Y_DelZubehoerFinder::GetZubehoerListe(Y_Kid_Array& ids) const {
  ids = m_ids;
  return true;
}

bool Y_DelZubehoerFinder::VisitSumPosTabEntry(Y_SumPosTabEntry* entry) { return entry && VisitPosition(*entry); }

bool Y_DelZubehoerFinder::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  if (entry && entry->GetArtikelId() == m_artikel) m_ids.AddTail(entry->GetKid());
  return entry != nullptr;
}

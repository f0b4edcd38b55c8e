/*
 * Walks up the table from a sum-accessory position and collects the ids of matching accessories,
 * which one mode only lists and the other also marks. The walk has to meet the start entry before
 * its accessories, because that visit sets m_summe and nothing matches without it. The next sum of
 * the same article ends the search.
 */
#include "lumo/postab/YSumZubehoerFinder.h"

#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerEntry.h"

bool Y_SumZubehoerFinder::DoWork(const Y_ID& summe) {
  if (!m_posTab) return false;
  m_ids.RemoveAll();
  m_summe = nullptr;
  m_start = summe;
  Y_ListPos pos;
  return m_posTab->IsEmpty() ||
         (FindStart(summe, pos, L"Y_SumZubehoerFinder - Startposition not found") && WalkUp(pos));
}

bool Y_SumZubehoerFinder::GetZubehoerIds(Y_Kid_Array& ids) const {
  ids = m_ids;
  return true;
}

bool Y_SumZubehoerFinder::DoesZubehoerMatch(const Y_ZubehoerEntry* zubehoer) const {
  return m_summe && zubehoer && zubehoer->GetArtikelId() == m_summe->GetArtikelId();
}

// What is summed already stays so when its position has been delivered.
bool Y_SumZubehoerFinder::CanProcessPosition(const Y_PositionEntry* position) const {
  return m_mode == Summierte || Y_SumZubehoerVisitorBasis::CanProcessPosition(position);
}

bool Y_SumZubehoerFinder::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  if (!entry) return false;
  if (!DoesZubehoerMatch(entry)) return true;
  // One that names another sum is listed there, and would be billed twice.
  const bool own = entry->IsSummiertesZubehoer() && (entry->GetSumZubId().IsNull() || entry->GetSumZubId() == m_start);
  // An accessory that is left out still counts as a successful visit, so the walk goes on; why
  // CanSum refused it is not kept.
  if (m_mode == Summierte ? !own : !entry->CanBeUsedForSummierteDarstellung() || !m_summe->CanSum(*entry, NoError()))
    return true;
  m_ids.AddTail(entry->GetKid());
  // Summierbare changes nothing in the table. Summierte writes the id of the sum into the
  // accessory, and a failure there ends the walk.
  return m_mode == Summierbare || entry->SetSummiert(true, m_start);
}

bool Y_SumZubehoerFinder::VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) {
  if (!entry) return false;
  // The id is tested first because the start has the article of m_summe too and would otherwise
  // end its own search. Sums of other articles are passed over.
  if (entry->GetKid() == m_start) m_summe = entry;
  else if (m_summe && entry->GetArtikelId() == m_summe->GetArtikelId()) SetSearchFinished(true);
  return true;
}

/*
 * Collects and marks the parts list lines that one summed follow-up accessory covers. DoWork
 * clears the last result and visits the start entry. That visit notes the sum and its rank among
 * sums of the same article, then goes on to the owning position, which in turn visits the
 * accessories it refers to. Each of them gives at most one line, picked by article and rank, so
 * m_summe and m_earlier must be set before the accessories are reached.
 */
#include "lumo/postab/YSumFolgeZubehoerFinder.h"

#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"

bool Y_SumFolgeZubehoerFinder::DoWork(const Y_ID& summe) {
  if (!m_posTab) return false;
  m_ids.RemoveAll();
  m_summe = nullptr;
  if (m_posTab->IsEmpty()) return true;
  IPosTabEntry* start = m_posTab->pFindKeyExact(summe);
  if (!start) m_error.AddTailError(L"Y_SumZubehoerFinder - Startposition not found");
  return start && start->Visit(*this);
}

bool Y_SumFolgeZubehoerFinder::GetFolgeZubehoerIds(Y_Kid_Array& ids) const {
  ids = m_ids;
  return true;
}

bool Y_SumFolgeZubehoerFinder::DoesFolgeZubehoerMatch(const Y_StueckListEntry* line) const {
  return m_summe && line && line->GetArtikelId() == m_summe->GetArtikelId();
}

bool Y_SumFolgeZubehoerFinder::VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) {
  IPositionEntry* owner = entry ? entry->GetOwnerPosition() : nullptr;
  if (!owner) return false;
  m_summe = entry;
  m_earlier = 0;
  // Only sums that stand before this one in the owner's list count: of two for the same article
  // the first gets 0, the second 1.
  for (const IZubehoerEntry* other : *owner->GetZubehoerListe()) {
    if (other == entry) break;
    const auto* summe = dynamic_cast<const Y_SumFolgeZubehoerEntry*>(other);
    if (summe && summe->GetArtikelId() == entry->GetArtikelId()) ++m_earlier;
  }
  return owner->Visit(*this);
}

bool Y_SumFolgeZubehoerFinder::VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) {
  Y_Kid_Array ids;
  if (!entry || !entry->GetPosBezugsListe(ids)) return false;
  // Stops at the first id that is not found or whose visit fails; lines marked before that stay
  // marked and listed.
  return std::ranges::all_of(ids, [&](const Y_ID& kid) {
    IPosTabEntry* zubehoer = m_posTab->pFindKeyExact(kid);
    if (!zubehoer) m_error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {L"Y_ZubehoerEntry", kid.ToString()});
    return zubehoer && zubehoer->Visit(*this);
  });
}

bool Y_SumFolgeZubehoerFinder::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  if (!entry) return false;
  int earlier = 0;
  for (IFolgeZubehoerEntry* folge : *entry->GetFolgeZubehoerListe()) {
    auto* line = dynamic_cast<Y_StueckListEntry*>(folge);
    // The count rises only for lines that pass both checks, as || stops early: with m_earlier 1
    // the first match compares 0 < 1 and is skipped, the second 1 < 1 and is taken.
    if (!DoesFolgeZubehoerMatch(line) || !line->IsSummiertesZubehoer() || earlier++ < m_earlier) continue;
    m_ids.AddTail(line->GetKid());
    return line->SetSummiert(true, m_summe->GetKid());
  }
  // Too few matching lines are no error; this accessory then adds nothing.
  return true;
}

// Technical accessories are summed like plain ones: a line of theirs that no sum listed would be in no total.
bool Y_SumFolgeZubehoerFinder::VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) {
  return VisitZubehoerEntry(entry);
}

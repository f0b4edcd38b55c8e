#include "lumo/checkers/YPosTabEntryByLvPosInfoFinder.h"

#include "platform/appfw/YQuendObjInfo.h"

bool Y_PosTabEntryByLvPosInfoFinder::DoWork(const Y_PosTab* posTab, const Y_ID& lvPos) {
  m_lvPos = lvPos;
  return VisitPositions(posTab, GetError());
}

auto Y_PosTabEntryByLvPosInfoFinder::FindAll(const Y_PosTab* posTab) -> Index {
  Index index;
  Y_PosTabEntryByLvPosInfoFinder finder;
  finder.m_index = &index;
  finder.VisitPositions(posTab, finder.GetError());
  return index;
}

bool Y_PosTabEntryByLvPosInfoFinder::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (UmbruchEntry | SumFolgeZubehoerEntry | AnyImported)) return true;
  const Y_QuendObjInfo* const lvPos = entry.GetLvPosInfo();
  if (lvPos && m_index) (*m_index)[lvPos->GetKid()].AddTail(&entry);
  else if (lvPos && lvPos->GetKid() == m_lvPos) m_found.AddTail(&entry);
  return !(kind & (Parents | KonstruktionsVarEntry)) || VisitChildren(entry, GetError());
}

#include "lumo/checkers/YPosTabEntryByLvPosInfoFinder.h"

#include "platform/appfw/YQuendObjInfo.h"

bool Y_PosTabEntryByLvPosInfoFinder::DoWork(const Y_PosTab* posTab, const Y_ID& lvPos) {
  m_lvPos = lvPos;
  return VisitPositions(posTab, GetError());
}

bool Y_PosTabEntryByLvPosInfoFinder::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (UmbruchEntry | SumFolgeZubehoerEntry | AnyImported)) return true;
  if (entry.GetLvPosInfo() && entry.GetLvPosInfo()->GetKid() == m_lvPos) m_found.AddTail(&entry);
  return !(kind & (Parents | KonstruktionsVarEntry | SumZubehoerEntry)) || VisitChildren(entry, GetError());
}

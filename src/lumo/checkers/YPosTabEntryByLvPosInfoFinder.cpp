#include "lumo/checkers/YPosTabEntryByLvPosInfoFinder.h"

#include "platform/appfw/YQuendObjInfo.h"

bool Y_PosTabEntryByLvPosInfoFinder::DoWork(const Y_PosTab* posTab, const Y_ID& lvPos) {
  m_lvPos = lvPos;
  m_index.clear();
  return VisitPositions(posTab, GetError());
}

auto Y_PosTabEntryByLvPosInfoFinder::FindAll(const Y_PosTab* posTab) -> Index {
  Y_PosTabEntryByLvPosInfoFinder finder;
  finder.VisitPositions(posTab, finder.GetError());
  return std::move(finder.m_index);
}

bool Y_PosTabEntryByLvPosInfoFinder::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // A sum would stand beside its parts, and an imported entry names a bill of its sender.
  if (kind & (UmbruchEntry | SumFolgeZubehoerEntry | AnyImported)) return true;
  if (const Y_QuendObjInfo* const lvPos = entry.GetLvPosInfo()) m_index[lvPos->GetKid()].AddTail(&entry);
  return !(kind & (Parents | KonstruktionsVarEntry)) || VisitChildren(entry, GetError());
}

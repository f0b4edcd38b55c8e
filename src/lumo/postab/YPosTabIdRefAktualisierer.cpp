/*
 * Passes the ids of the entries and of the latest position through one map, so an old id gets the
 * same new one wherever it turns up first.
 */
#include "lumo/postab/YPosTabIdRefAktualisierer.h"

#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YKidFactory.h"

bool Y_PosTabIdRefAktualisierer::DoWork(Y_PosTab* posTab) {
  // Without this a second run would give the same new ids again to another copy.
  m_kids.clear();
  return VisitPosTab(posTab);
}

Y_ID Y_PosTabIdRefAktualisierer::MapKid(const Y_ID& kid) {
  const auto [place, neu] = m_kids.try_emplace(kid);
  if (neu) place->second = Y_KidFactory::GetNewKid();
  return place->second;
}

bool Y_PosTabIdRefAktualisierer::VisitPosTab(Y_PosTab* posTab) {
  if (posTab && posTab->HasLatestPosition())
    posTab->SetLatestPositionId(MapKid(posTab->GetLatestPositionId().GetValue()));
  return Y_LumoVisitorHelper::VisitPosTabEntrys(posTab, *this, GetError(), this);
}

bool Y_PosTabIdRefAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds) {
  entry.MapIds([this](const Y_ID& kid) { return MapKid(kid); });
  return VisitChildren(entry, GetError());
}

/*
 * Looks up pieces by id through a binary search in a sorted array, and gathers the faults of a
 * transition until the collector's destructor hands them on to the caller's error.
 */
#include "lumo/status/YStueckIndex.h"

#include "lumo/status/YPositionsStatus.h"

Y_StueckIndex::Y_StueckIndex(std::span<const Y_StueckStatus> stuecke, AT_Key key) {
  m_places.reserve(stuecke.size());
  for (int index = 0; const Y_StueckStatus& stueck : stuecke) {
    const X_Id kid = key == ByKid ? X_Id(stueck.GetKid()) : stueck.GetVorgKid();
    // A piece with a null id is left out, but index still counts it.
    if (!kid.IsNull()) m_places.push_back({kid.GetValue(), index, false});
    ++index;
  }
  // The index breaks ties, so among duplicate ids Lookup meets the earliest piece first.
  std::ranges::sort(m_places, {}, [](const Place& place) { return std::pair(place.Kid, place.Index); });
}

const Y_StueckIndex::Place* Y_StueckIndex::Lookup(const Y_ID& kid) const {
  auto place = std::ranges::lower_bound(m_places, kid, {}, &Place::Kid);
  for (; place != m_places.end() && place->Kid == kid; ++place)
    if (!place->Forgotten) return &*place;
  return nullptr;
}

int Y_StueckIndex::Find(const Y_ID& kid) const {
  const Place* place = Lookup(kid);
  return place ? place->Index : -1;
}

void Y_StueckIndex::Forget(const Y_ID& kid) {
  if (const Place* place = Lookup(kid)) m_places[std::size_t(place - m_places.data())].Forgotten = true;
}

Y_StueckFehler::~Y_StueckFehler() {
  // Without faults the hint is not reported either.
  if (m_faults.IsEmpty()) return;
  m_faults.AddHeadErrKey(m_hintKey);
  m_error.AddTailError(std::move(m_faults));
}

void Y_StueckFehler::NotFound(const Y_ID& kid) {
  m_faults.AddTailErrKey(L"ERF_ERR_POS_STK_NOT_FOUND_KEY", {kid.ToString()});
}

void Y_StueckFehler::Refused(const Y_StueckStatus& stueck) {
  m_faults.AddTailError(Y_PositionsStatus::GetStueckStatusInfoAsString(&stueck));
}

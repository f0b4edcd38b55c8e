/*
 * Measures how far follow-up work has got, in pieces, amounts or production stages, and reduces it
 * to a percentage and a status. Y_ProzessInfo reaches the concrete progress through
 * GetProgressIntern, so the status logic exists once for every kind. The map at the end exchanges
 * production progress per position, keyed by id.
 */
#include "platform/appfw/YProzessInfo.h"

#include <numeric>
#include "platform/core/YItemParts.h"

void Y_ProzessObjRef::Fields(Y_Fields& f) {
  f.Version(L"Y_ProzessObjRef", 1);
  f(L"identity", m_Identity);
  f(L"owneridentity", m_OwnerIdentity);
}

void Y_StkProgressInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_StkProgressInfo", 1);
  f(L"soll", m_Soll);
  f(L"ist", m_Ist);
  f(L"verworfen", m_Verworfen);
  f(L"mitverworfen", m_MitVerworfen);
}
// Without a positive target nothing is ever complete. Example: target 10, 7 done and 3 discarded
// gives 10 of 10 if discarded pieces count, else 7 of 10 and a level of 70.
bool Y_StkProgressInfo::IsComplete() const { return m_Soll > 0 && GetErledigt() >= m_Soll; }
bool Y_StkProgressInfo::IsNothingDone() const { return GetErledigt() == 0; }
double Y_StkProgressInfo::GetLevel() const { return m_Soll ? 100.0 * GetErledigt() / m_Soll : 0.0; }

void Y_BetragProgressInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_BetragProgressInfo", 1);
  f(L"soll", m_Soll);
  f(L"ist", m_Ist);
}
bool Y_BetragProgressInfo::IsComplete() const {
  // The comparison turns round for a negative target. With a target of -100, -120 is complete,
  // while -50 is not and gives a level of 50.
  return !m_Soll.IsZero() && (m_Soll > Y_Currency() ? m_Ist >= m_Soll : m_Ist <= m_Soll);
}
bool Y_BetragProgressInfo::IsNothingDone() const { return m_Ist.IsZero(); }
double Y_BetragProgressInfo::GetLevel() const {
  return m_Soll.IsZero() ? 0.0 : 100.0 * m_Ist.ToDouble() / m_Soll.ToDouble();
}

void Y_ProdProgressInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_ProdProgressInfo", 1);
  // The total m_stueck is not a stored field, so a newly loaded object knows only the pieces in
  // its stages until Reset sets a total, which also clears the stages.
  f(L"stufe1", m_stufen[0]);
  f(L"stufe2", m_stufen[1]);
  f(L"stufe3", m_stufen[2]);
}
void Y_ProdProgressInfo::Reset(int stueck) {
  m_stufen = {};
  m_stueck = stueck;
}
void Y_ProdProgressInfo::AddProcessLevels(int stufe1, int stufe2, int stufe3) {
  m_stufen[0] += stufe1;
  m_stufen[1] += stufe2;
  m_stufen[2] += stufe3;
}
void Y_ProdProgressInfo::AddProcessLevels(const Y_ProdProgressInfo& other) {
  AddProcessLevels(other.m_stufen[0], other.m_stufen[1], other.m_stufen[2]);
}
int Y_ProdProgressInfo::GetLevelCount(int stufe) const { return stufe >= 1 && stufe <= 3 ? m_stufen[stufe - 1] : 0; }
int Y_ProdProgressInfo::CountAlle() const {
  // The larger count wins. With a total of 10 and stages 2, 3 and 4, the sum is 9 and the level 40
  // percent; without a total it is 4 of 9, about 44.
  return std::max(m_stueck, std::accumulate(m_stufen.begin(), m_stufen.end(), 0));
}
bool Y_ProdProgressInfo::IsComplete() const { return m_stufen[2] > 0 && m_stufen[2] == CountAlle(); }
bool Y_ProdProgressInfo::IsNothingDone() const { return m_stufen == decltype(m_stufen){}; }
double Y_ProdProgressInfo::GetLevel() const {
  const int alle = CountAlle();
  return alle ? 100.0 * m_stufen[2] / alle : 0.0;
}

void Y_ProzessInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_ProzessInfo", 1);
  f(L"objref", m_ObjRef);
  f(L"refs", m_Refs);
  f(L"gueltig", m_Valid);
}
Y_AtProgressStatus Y_ProzessInfo::GetProgressStatus() const {
  const IProgress& progress = GetProgressIntern();
  if (progress.IsComplete()) return Y_AtProgressStatus::Fertig();
  // Whatever is neither complete nor untouched is partial, including a negative amount against a
  // positive target.
  return progress.IsNothingDone() ? Y_AtProgressStatus::Ohne() : Y_AtProgressStatus::Teilweise();
}

bool Y_QorvPosProzessInfoMap::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeNode* node = YItemNode(item);
  if (!node) return false;
  for (const auto& [kid, position] : *this) {
    Y_ExchangeItemClass& element = node->AddNew<Y_ExchangeItemClass>(position.LowerClassName());
    element.AddItem(L"posid", kid);
    // Stopping here leaves the elements added so far in the node, so the caller should discard the
    // item on false.
    if (!position.ToExchangeItem(&element, info)) return false;
  }
  return true;
}
bool Y_QorvPosProzessInfoMap::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeNode* node = YItemNode(item);
    if (!node) return false;
    // Reading goes into a separate map that is swapped in only after every child succeeded, so a
    // missing id or a bad position leaves the present content alone. A repeated id is read into
    // the same entry, not a second one.
    Y_QorvPosProzessInfoMap read;
    for (const auto& child : *node) {
      const Y_ExchangeValue* kid = YItemValue(child, L"posid");
      if (!kid || !read[kid->GetKidValue()].FromExchangeItem(child.get(), info)) return false;
    }
    swap(read);
    return true;
  });
}

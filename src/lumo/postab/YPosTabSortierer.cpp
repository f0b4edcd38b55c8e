/*
 * Puts the lines of a position table in the order of their position numbers. DoWork() first walks
 * the table, where VisitEntry() collates positions and the lines without number in the member
 * lists, then sorts the positions and hands the table one list of ids. The settings must be stored
 * before the walk, since they decide where a line without number goes.
 */
#include "lumo/postab/YPosTabSortierer.h"

#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"

bool Y_PosTabSortierer::DoWork(Y_PosTab* posTab, const Y_LumoSortSettings& settings) {
  m_settings = settings;
  m_positionen.clear();
  m_vorn.clear();
  m_wartende.clear();
  if (!VisitPosTab(posTab)) return false;

  std::ranges::stable_sort(m_positionen, [&](const Y_PosTabSortEntry& a, const Y_PosTabSortEntry& b) {
    // Descending swaps the operands instead of reversing the result, so equal numbers keep their
    // order here too.
    return settings.IsSortAsc() ? a.Nummer < b.Nummer : b.Nummer < a.Nummer;
  });
  // Take T1, P2, T2, P1, T3, ascending. Attached to the follower this gives T2, P1, T1, P2, T3;
  // attached to the previous one T1, P1, T3, P2, T2; with neither mode P1, P2, T1, T2, T3.
  Y_Kid_Array kids = m_vorn;
  for (const Y_PosTabSortEntry& position : m_positionen) std::ranges::copy(position.Zeilen, std::back_inserter(kids));
  std::ranges::copy(m_wartende, std::back_inserter(kids));

  // A subtotal adds up other positions now, and a sum may stand before what it sums.
  return posTab->OrderElements(kids) &&
         (posTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate) || posTab->AktualisiereAlles());
}

bool Y_PosTabSortierer::VisitPosTab(Y_PosTab* posTab) {
  return Y_LumoVisitorHelper::VisitPosTabEntrys(posTab, *this, GetError(), this);
}

bool Y_PosTabSortierer::VisitEntry(IPosTabEntry& entry, Kinds) {
  if (YIsOhneWare(entry)) AddNoSortablePosData(entry);
  else if (entry.IsPosition()) AddSortablePosData(static_cast<IPositionEntry&>(entry));
  return true;
}

void Y_PosTabSortierer::AddSortablePosData(const IPositionEntry& position) {
  Y_PosTabSortEntry& neu = m_positionen.emplace_back();
  neu.Nummer = m_settings.IsSortByLvNbr() ? position.GetPosNbrArchitekt() : position.GetPosNbr();
  // The swap puts the waiting lines ahead of the position's own id and leaves the waiting list
  // empty for the next position.
  if (m_settings.IsModeAttachToFollower()) neu.Zeilen.swap(m_wartende);
  neu.Zeilen.AddTail(position.GetKid());
}

void Y_PosTabSortierer::AddNoSortablePosData(const IPosTabEntry& zeile) {
  if (!m_settings.IsModeAttachToPrevious()) m_wartende.AddTail(zeile.GetKid());
  else (m_positionen.empty() ? m_vorn : m_positionen.back().Zeilen).AddTail(zeile.GetKid());
}

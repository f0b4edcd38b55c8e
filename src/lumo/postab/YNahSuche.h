#pragma once
#include <unordered_map>

#include "platform/core/YID.h"
#include "platform/core/YListPos.h"

// Finds the rows of a table. What is asked for next mostly stands beside the last find, so a search goes outward from
// there. Where that was a long way too often, a directory of the ids tells where else to look.
class Y_NahSuche {
 public:
  void BeginAt(int index) { m_letzterFund = m_gefragt = index; }

  // For what at most one row has. Invalid: none.
  template <class Table, class Passt>
  Y_ListPos Search(const Table& table, Passt passt) {
    const int index = SearchAround(table, m_letzterFund, table.Anzahl(), passt);
    if (index < 0) return {};
    return Y_ListPos(m_letzterFund = index);
  }
  // For the row that has the id, or holds what has it; jedeId(row, add) adds all ids in a row. What stands below twins,
  // such as the windows of two deliveries, has the same id in both: the row that was asked for last comes first.
  template <class Table, class Passt, class JedeId>
  Y_ListPos SearchKid(const Table& table, const Y_ID& kid, Passt passt, JedeId jedeId) {
    constexpr int nah = 4;
    if (auto* const zeile = table.pElement(m_gefragt); zeile && passt(*zeile)) return Y_ListPos(m_gefragt);
    if (const int index = SearchAround(table, m_letzterFund, nah, passt); index >= 0)
      return Y_ListPos(m_gefragt = m_letzterFund = index);
    const auto platz = m_plaetze.find(kid);
    // The search stays where it was: what is asked for in turn may not be in the directory.
    if (platz != m_plaetze.end() && platz->second != s_mehrere)
      if (const int index = SearchAround(table, platz->second, nah, passt); index >= 0)
        return Y_ListPos(m_gefragt = platz->second = index);
    const int vorher = m_letzterFund;
    const Y_ListPos pos = Search(table, passt);
    m_gefragt = m_letzterFund;
    if (table.pCurr(pos)) RememberWeg(table, std::abs(pos.GetIndex() - vorher), jedeId);
    return pos;
  }

 private:
  template <class Table, class Passt>
  static int SearchAround(const Table& table, int mitte, int weite, Passt passt) {
    const int anzahl = table.Anzahl(), start = std::min(mitte, anzahl);
    for (int abstand = 0; abstand < std::min(weite, std::max(start, anzahl - start)); ++abstand)
      for (const int index : {start + abstand, start - abstand - 1})
        if (auto* const zeile = table.pElement(index); zeile && passt(*zeile)) return index;
    return -1;
  }
  template <class Table, class JedeId>
  void RememberWeg(const Table& table, int weg, JedeId jedeId) {
    constexpr int oft = 8;  // so many times through the table cost more than the directory
    m_weg += weg;
    if (m_weg / oft < table.Anzahl()) return;
    m_weg = 0;
    m_plaetze.clear();
    for (int index = 0; index < table.Anzahl(); ++index)
      jedeId(*table.pElement(index), [&](const Y_ID& kid) {
        if (const auto [platz, neu] = m_plaetze.try_emplace(kid, index); !neu && platz->second != index)
          platz->second = s_mehrere;
      });
  }

  static constexpr int s_mehrere = -1;  // in place of a place: twins have it
  int m_letzterFund = 0, m_gefragt = 0, m_weg = 0;
  std::unordered_map<Y_ID, int> m_plaetze;  // as they were: rows have come and gone since
};

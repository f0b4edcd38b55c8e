#pragma once
#include <unordered_map>

#include "lumo/postab/YPosNummer.h"

// The numbers that the lines of a table have in the scheme of one agent, while many lines change. It follows the
// table's journal, so that a new line costs the same however many there are.
class Y_NummernVerzeichnis {
 public:
  void Folge(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent);  // before every question

  bool Knows(const IPosTabEntry& zeile) const { return m_texte.contains(&zeile); }
  bool IsFreiFuer(const IPosTabEntry& zeile, const Y_LStringW& text) const;  // of a line that it knows
  const Y_PosNummer& GetHoechste() const { return m_hoechste; }  // the first of equal ones; empty: none has a number

 private:
  // False: the highest number is yet to be found.
  bool ReadAlle(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent);
  bool FollowVermerke(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent);  // what is new in the journal
  void ReadText(const IPosTabEntry& zeile, const Y_PosNummer& nummer);
  bool Forget(const IPosTabEntry* zeile);  // which may be gone. False: it had the highest number
  void SearchHoechste(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent);
  bool FollowHoechste(const IPosTabEntry& zeile, const Y_PosNummer& nummer, bool isLetzte);

  unsigned m_stand = 0;  // of the journal
  std::size_t m_gelesen = 0;
  std::unordered_map<const IPosTabEntry*, Y_LStringW> m_texte;
  std::unordered_map<Y_LStringW, int> m_vergeben;  // to how many lines
  Y_PosNummer m_hoechste;
  const IPosTabEntry* m_traeger = nullptr;  // of the highest
};

/*
 * Keeps, for the lines that one agent is responsible for, the text of each number, how many lines
 * share a text, and which line has the highest number. Folge brings this up to date: while the
 * journal's Stand is unchanged it works through the new notes, otherwise it reads the whole table
 * again. Either path reports whether the highest number still holds, and only if not is the table
 * searched for it.
 */
#include "lumo/postab/YNummernVerzeichnis.h"

#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryNummerAgent.h"

using Journal = Y_PosTab::NummernJournal;
using Vermerk = Journal::Vermerk;

void Y_NummernVerzeichnis::Folge(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent) {
  const Journal& journal = posTab.GetNummernJournal();
  const bool hoechsteGilt = m_stand == journal.Stand ? FollowVermerke(posTab, agent) : ReadAlle(posTab, agent);
  if (!hoechsteGilt) SearchHoechste(posTab, agent);
  m_stand = journal.Stand;
  m_gelesen = journal.Vermerke.size();
}

bool Y_NummernVerzeichnis::ReadAlle(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent) {
  *this = {};
  for (const IPosTabEntry* zeile : posTab)
    if (agent.IsResponsibleFor(zeile)) ReadText(*zeile, agent.GetPosNbr(zeile));
  return false;
}

// The line that was noted last is read again: it may still have been in the making.
bool Y_NummernVerzeichnis::FollowVermerke(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent) {
  // With 3 notes read and 5 there, it starts at index 2. This needs a journal that only grows
  // while its Stand is the same.
  const std::span neue = std::span(posTab.GetNummernJournal().Vermerke).subspan(m_gelesen - (m_gelesen > 0));
  std::unordered_map<const IPosTabEntry*, const Vermerk*> entfernte;
  // A later removal overwrites an earlier one, so the last counts. For new, removed, new at one
  // address, the first two notes only forget and the third reads the line that is there now.
  for (const Vermerk& vermerk : neue)
    if (vermerk.Art == Journal::Entfernt) entfernte[vermerk.Entry] = &vermerk;
  bool hoechsteGilt = true;
  for (const Vermerk& vermerk : neue) {
    const IPosTabEntry* const zeile = vermerk.Entry;
    if (const auto weg = entfernte.find(zeile); weg != entfernte.end() && &vermerk <= weg->second) {
      hoechsteGilt &= Forget(zeile);  // it may be gone: another line can be where it was
      continue;
    }
    if (vermerk.Art == Journal::Neu ? !agent.IsResponsibleFor(zeile) : !m_texte.contains(zeile)) continue;
    ReadText(*zeile, agent.GetPosNbr(zeile));
    hoechsteGilt &= FollowHoechste(*zeile, agent.GetPosNbr(zeile), zeile == posTab.pLast());
  }
  return hoechsteGilt;
}

// Nobody has it, or only the line itself.
bool Y_NummernVerzeichnis::IsFreiFuer(const IPosTabEntry& zeile, const Y_LStringW& text) const {
  const auto vergeben = m_vergeben.find(text);
  // A count of 0 stays in the map and means free. If the line has the text itself, the count must
  // be exactly 1.
  return vergeben == m_vergeben.end() || vergeben->second == int(m_texte.at(&zeile) == text);
}

void Y_NummernVerzeichnis::ReadText(const IPosTabEntry& zeile, const Y_PosNummer& nummer) {
  const auto [platz, neu] = m_texte.try_emplace(&zeile);
  // The old text gives up its count before it is overwritten, so a line read twice counts once.
  if (!neu) --m_vergeben[platz->second];
  platz->second = nummer.ToString();
  ++m_vergeben[platz->second];
}

bool Y_NummernVerzeichnis::Forget(const IPosTabEntry* zeile) {
  const auto text = m_texte.find(zeile);
  if (text == m_texte.end()) return true;
  --m_vergeben[text->second];
  m_texte.erase(text);
  return zeile != m_traeger;
}

void Y_NummernVerzeichnis::SearchHoechste(const Y_PosTab& posTab, const Y_PosTabEntryNummerAgent& agent) {
  m_traeger = nullptr;
  for (const IPosTabEntry* zeile : posTab)
    if (m_texte.contains(zeile) && (!m_traeger || agent.GetPosNbr(zeile) > agent.GetPosNbr(m_traeger)))
      m_traeger = zeile;
  m_hoechste = m_traeger ? agent.GetPosNbr(m_traeger) : Y_PosNummer();
}

// False: only a search can tell, for the highest number has sunk, or an equal one may stand before it.
bool Y_NummernVerzeichnis::FollowHoechste(const IPosTabEntry& zeile, const Y_PosNummer& nummer, bool isLetzte) {
  // Equal numbers may print differently, such as "A7" and "a07", so the first one matters. The
  // last line cannot stand before the present holder.
  const std::weak_ordering vergleich = nummer <=> m_hoechste;
  if (vergleich < 0) return &zeile != m_traeger;
  if (vergleich == 0 && &zeile != m_traeger) return isLetzte || nummer.IsEmpty();
  m_hoechste = nummer;
  m_traeger = &zeile;
  return true;
}

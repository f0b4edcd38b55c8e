/*
 * Gives the accessory finders their common walk through the table. WalkDown or WalkUp visits the
 * entries, the visits of article-like positions all lead to VisitPosition, and this hands the
 * children to the same visitor, so that accessories arrive in the derived class. A derived class
 * sets its reach through CanProcessPosition and can end WalkUp early through m_finished.
 */
#include "lumo/postab/YSumZubehoerVisitorBasis.h"

#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/screen/YListItem.h"

using Self = Y_SumZubehoerVisitorBasis;

bool Self::VisitArtikelEntry(Y_ArtikelEntry* entry) { return entry && VisitPosition(*entry); }
bool Self::VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) { return VisitArtikelEntry(entry); }
bool Self::VisitFreeArtikelEntry(Y_FreeArtikelEntry* entry) { return entry && VisitPosition(*entry); }
bool Self::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) { return entry && VisitPosition(*entry); }
bool Self::VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) { return VisitZubehoerEntry(entry); }

bool Self::VisitPosition(Y_PositionEntry& position) {
  // A position that cannot be processed counts as success, or it would stop the whole walk.
  return !CanProcessPosition(&position) || Y_LumoVisitorHelper::VisitPosChildEntrys(&position, *this, m_error);
}

bool Self::CanProcessPosition(const Y_PositionEntry* position) const {
  return Y_BelegManager::CanPosBeUsedForSummierteDarstellung(position);
}

bool Self::VisitEntry(IPosTabEntry& entry) { return YNamed(entry.Visit(*this), m_error, &entry); }

// Does not look at m_finished; only a failed visit ends this walk early.
bool Self::WalkDown() {
  return std::ranges::all_of(*m_posTab, [&](IPosTabEntry* entry) { return VisitEntry(*entry); });
}

bool Self::WalkUp(Y_ListPos from) {
  // Left over from an earlier search, the flag would end this one before its first visit.
  m_finished = false;
  // The entry at from is visited too, and an index of -1 visits nothing and succeeds. The entry
  // that sets m_finished is still visited to its end.
  for (int i = from.GetIndex(); i >= 0 && !m_finished; --i)
    if (!VisitEntry(*m_posTab->pElement(i))) return false;
  return true;
}

bool Self::FindStart(const Y_ID& kid, Y_ListPos& pos, const Y_LStringW& notFound) {
  return m_posTab->pFindPosition(kid, pos) || YFail(m_error, L"STD_ERROR", {notFound});
}

void Self::ByArtikel::Add(Y_ZubehoerEntry& zubehoer) {
  // The first one found stands for its article: after AB1 a later ab1 with the same article id is
  // dropped, with another id it is kept. The vector keeps the order of finding, which the set does
  // not.
  if (m_artikel.emplace(zubehoer.GetArtikelId(), zubehoer.GetArtikelNr().ToLower()).second)
    m_zubehoer.push_back(&zubehoer);
}

void Self::ByArtikel::ToListe(Y_ListItemList& liste, const std::function<Y_ID(const Y_ZubehoerEntry&)>& kid) const {
  liste.RemoveAll();
  for (const Y_ZubehoerEntry* zubehoer : m_zubehoer)
    liste.AddTail(Y_ListItem({{}, kid(*zubehoer)}, zubehoer->GetArtikelNr(), zubehoer->GetKurzBez()));
}

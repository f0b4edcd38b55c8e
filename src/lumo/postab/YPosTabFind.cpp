/*
 * Looks up lines and entries of the table by id, number, origin or kind. Searches by id go through
 * pFindKeyExact, which can find an entry below a line, while pFindKey and the pFindPosition for an
 * id hand back the line that holds it. Searches for a single line report its place in pos where
 * the caller asks for it; those for several build a new list that the caller owns.
 */
#include "lumo/checkers/YPosTabEntryByLvPosInfoFinder.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabQueryObj.h"
#include "lumo/postab/YPosTabSubSetCreator.h"

namespace {

// The predecessor's id alone is not enough: a line without a position state never matches.
bool ComesFromPos(const IPositionEntry& position, const Y_ID& sourcePos) {
  return position.GetPosState() && position.GetVorgaengerPosId() == sourcePos;
}

}  // namespace

IPosTabEntry* Y_PosTab::pFindKeyExact(const Y_ID& kid, Y_ListPos& pos) const {
  IPosTabEntry* found = nullptr;
  const auto hasKid = [&](IPositionEntry& zeile) { return zeile.ElementKid(kid, found); };
  // The first callback tests one line, the second names the ids of a line and of what is below it,
  // so the id of an accessory leads to the line that holds it. ElementKid fills found on the way,
  // and found counts only if pos is valid.
  pos = m_suche.SearchKid(*this, kid, hasKid, [](IPositionEntry& zeile, const auto& add) {
    Y_LumoVisitorHelper::ForEachEntry(zeile, [&](const IPosTabEntry& entry) {
      add(entry.GetKid());
      return true;
    });
  });
  return IsValid(pos) ? found : nullptr;
}

IPosTabEntry* Y_PosTab::pFindKeyExact(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKeyExact(kid, pos);
}

IPositionEntry* Y_PosTab::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  pFindKeyExact(kid, pos);
  return pCurr(pos);
}

IPositionEntry* Y_PosTab::pFindPosition(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKey(kid, pos);
}

// Compares addresses and does not look into the given pointer, so null simply gives false.
bool Y_PosTab::IsZeile(const IPositionEntry* position) const {
  return IsValid(m_suche.Search(*this, [&](const IPositionEntry& zeile) { return &zeile == position; }));
}

IPositionEntry* Y_PosTab::pFindPosition(const Y_LStringW& posNbr, Y_ListPos& pos) const {
  return pFind([](const IPositionEntry& zeile) { return zeile.GetPosNbr().ToString(); }, posNbr, pos);
}

IPositionEntry* Y_PosTab::GetLatestPosition() const {
  return HasLatestPosition() ? pFindPosition(m_latestPosition.GetValue()) : nullptr;
}

// As it is printed: one that was typed does not know its document, and a line may have come from another one.
bool Y_PosTab::CheckPosNrEindeutigkeit(const Y_PosNummer& nummer) const {
  Y_ListPos pos;
  return !pFindPosition(nummer.ToString(), pos);
}

// ---- By where they come from

IPositionEntry* Y_PosTab::pFindUebernommenePosition(const Y_ID& sourcePos, const Y_ID& sourceBeleg,
                                                    Y_ListPos& pos) const {
  const auto passt = [&](const IPositionEntry& zeile) {
    return ComesFromPos(zeile, sourcePos) && zeile.GetVorgaengerBelegId() == sourceBeleg;
  };
  return pFind(passt, true, pos);
}

IPositionEntry* Y_PosTab::pFindUebernommenePosition(const Y_ID& sourcePos, Y_ListPos& pos) const {
  return pFind([&](const IPositionEntry& zeile) { return ComesFromPos(zeile, sourcePos); }, true, pos);
}

std::unique_ptr<Y_PosTabEntryListe> Y_PosTab::FindUebernommenePositionen(const Y_ID& sourcePos) const {
  auto liste = std::make_unique<Y_PosTabEntryListe>();
  for (IPositionEntry* zeile : m_entries)
    if (ComesFromPos(*zeile, sourcePos)) liste->AddTail(zeile);
  return liste;
}

std::unique_ptr<Y_PosTabEntryListe> Y_PosTab::FindUebernommeneLvPosTabEntrys(const Y_ID& lvPos) {
  Y_PosTabEntryByLvPosInfoFinder finder;
  // A failed search gives an empty list too, so the caller cannot tell it from one without hits.
  return std::make_unique<Y_PosTabEntryListe>(finder.DoWork(this, lvPos) ? finder.GetFound() : Y_PosTabEntryListe());
}

// ---- By kind and criteria

std::unique_ptr<Y_PosTabEntryListe> Y_PosTab::FindPosTabEntrys(const Y_MultiState& auswahl) {
  Y_PosTabSubSetCreator creator(auswahl);
  return creator.CreateSubSet(this) ? std::make_unique<Y_PosTabEntryListe>(*creator.GetSubSet()) : nullptr;
}

std::unique_ptr<Y_PosTabEntryListe> Y_PosTab::FindPosTabEntrys(const Y_MultiState& auswahl,
                                                               const Y_PosTabQueryObj* query) {
  // Without a query the result is null, not the unfiltered selection. Null also stands for a
  // failed selection or query, an empty list for no hits.
  std::unique_ptr<Y_PosTabEntryListe> alle = query ? FindPosTabEntrys(auswahl) : nullptr;
  if (!alle || alle->IsEmpty()) return alle;
  auto treffer = std::make_unique<Y_PosTabEntryListe>();
  Y_Error error;
  if (query->Find(*alle, *treffer, error)) return treffer;
  YReportError(error);
  return nullptr;
}

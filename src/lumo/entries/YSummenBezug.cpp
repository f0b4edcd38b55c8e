/*
 * Resolves a list of entry ids against a position table and turns it into the quantity of a
 * summing entry. Find does the lookup, and both the list of positions and the adding up build on
 * its result, which runs parallel to the ids. Adding up also tidies the list, since ids that no
 * longer fit leave it. Two remembered values, a hash of position numbers and a mark in the table's
 * journal, tell a caller whether something has changed; each question replaces the remembered
 * value, so a change is answered with true once.
 */
#include "lumo/entries/YSummenBezug.h"

#include <unordered_set>

#include "lumo/entries/YEntrySteps.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YRequired.h"

// When some are gone, as after a takeover, one walk through the table costs less than a search for each.
std::vector<IPosTabEntry*> Y_SummenBezug::Find(const Y_PosTab& posTab) const {
  std::vector<IPosTabEntry*> entries;
  for (const Y_ID& kid : *this) {
    entries.push_back(posTab.pFindKeyExact(kid));
    // The first gap discards what was collected so far; the walk resolves the whole list again, so
    // the result still has one place for each id.
    if (!entries.back()) return FindMitLuecken(posTab);
  }
  return entries;
}

std::vector<IPosTabEntry*> Y_SummenBezug::FindMitLuecken(const Y_PosTab& posTab) const {
  std::unordered_map<Y_ID, IPosTabEntry*> found(size());
  for (const Y_ID& kid : *this) found[kid] = nullptr;
  Y_LumoVisitorHelper::ForEachEntry(posTab, [&](IPosTabEntry& entry) {
    if (const auto wanted = found.find(entry.GetKid()); wanted != found.end() && !wanted->second)
      wanted->second = &entry;
    return true;
  });
  std::vector<IPosTabEntry*> entries;
  // Lookup goes by id, not by position in the table, so the order of the list is kept and an id
  // listed twice gets the same entry in both places.
  for (const Y_ID& kid : *this) entries.push_back(found[kid]);
  return entries;
}

bool Y_SummenBezug::GetPositionen(const Y_PosTab* posTab, Y_PositionsListe& positionen) const {
  // The search ends at the first entry that cannot be added; positions added before it stay in
  // positionen.
  return posTab && std::ranges::all_of(Find(*posTab), [&](IPosTabEntry* entry) {
           return positionen.AddTail(entry ? YPositionVon(*entry) : nullptr) != nullptr;
         });
}

bool Y_SummenBezug::Replace(const Y_ID& oldId, const Y_ID& newId) {
  const auto listed = std::ranges::find(*this, oldId);
  if (listed != end()) *listed = newId;
  return listed != end();
}

void Y_SummenBezug::Map(const IPosTabEntry::IdMapping& map) {
  for (Y_ID& kid : *this) kid = map(kid);
}

std::unique_ptr<Y_SummenBezug> Y_SummenBezug::CreateStateAfterBearbeitung(const Y_SummenBezug& vorher,
                                                                          const Y_SummenBezug& bearbeitet) const {
  const std::unordered_set<Y_ID> alte(vorher.begin(), vorher.end()), jetzige(begin(), end());
  auto neu = std::make_unique<Y_SummenBezug>();
  // With vorher A B C, bearbeitet A C D and the present list A B E, the result is A D E: C has
  // gone meanwhile, D came from the editor, B was taken out there, and E is new since the copy was
  // made.
  for (const Y_ID& kid : bearbeitet)
    if (!alte.contains(kid) || jetzige.contains(kid)) neu->AddTail(kid);
  for (const Y_ID& kid : *this)
    if (!alte.contains(kid)) neu->AddIfNew(kid);
  return neu;
}

bool Y_SummenBezug::Drop(const Y_ID& kid, const Y_LStringW& kind, Y_Error& error) {
  error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {kind, kid.ToString()});
  Remove(kid);
  return false;
}

bool Y_SummenBezug::AddUp(IPosTabEntry& summe, bool& neueNummern, const Y_LStringW& kind,
                          bool (*isOfKind)(const IPosTabEntry*)) {
  if (!summe.GetPosTab()) return false;
  Y_ArtikelMenge menge;
  menge = summe.GetArtikelMenge();  // without its observer
  menge.SetToZeroValue();
  std::vector<IPosTabEntry*> entries = Find(*summe.GetPosTab());
  // A list in which nothing fits is reported and kept, where the loop below would have emptied it.
  // An empty list passes and gives a quantity of zero.
  if (!entries.empty() && std::ranges::none_of(entries, isOfKind)) return Y_EntrySteps::ReportNotFound(kind, front());
  // Remove shortens the list during the loop; the copy keeps index i on the same id as entries[i].
  const Y_Kid_Array ids = *this;
  const bool vonZubehoeren = summe.IsSumZubehoerEntry() || summe.IsSumFolgeZubehoerEntry();
  for (std::size_t i = 0; i < entries.size(); ++i) {
    // An accessory that somebody has set apart is paid for in its position.
    if (!isOfKind(entries[i]) || (vonZubehoeren && !entries[i]->IsSummiertesZubehoer())) {
      Remove(ids[i]);
      entries[i] = nullptr;
      continue;
    }
    // Such an entry adds nothing but stays listed, and its numbers still go into the hash below.
    if (YZaehlt(summe) && !YZaehlt(*entries[i])) continue;
    Y_Error details;
    if (menge.AddMenge(entries[i]->GetArtikelMenge(), YStueckImBeleg(entries[i]), details.MitSammelModus())) continue;
    // The total was built in a local quantity, so the sum keeps its old one here, and neueNummern
    // is not set.
    return YReportError(L"ERF_ERR_CALCULATING_SUM_MENGE", {Y_LumoHelper::GetPosTabEntryIdentification(entries[i])},
                        details);
  }
  neueNummern = HasNewNumbers(entries);
  summe.GetDaten().m_artikelMenge = menge;
  summe.SetDirty(IPosTabEntry::CauseMenge);
  return true;
}

bool Y_SummenBezug::HasNewNumbers(const std::vector<IPosTabEntry*>& entries) {
  std::size_t nummern = 0;
  for (const IPosTabEntry* entry : entries) {
    const IPositionEntry* const position = entry ? YPositionVon(*entry) : nullptr;
    if (!position) continue;
    for (const auto nummer :
         {&Y_PosTabEntryWerte::m_posNbr, &Y_PosTabEntryWerte::m_posNbrIntern, &Y_PosTabEntryWerte::m_posNbrArchitekt}) {
      // Hashes 1 and 2 give 1 * 31 + 2 = 33, in the other order 63. Empty numbers multiply too, so
      // a number that moves to another field normally changes the result as well.
      nummern *= 31;  // so that two numbers cannot change places unnoticed
      if (!(position->GetDaten().*nummer).IsEmpty())
        nummern += std::hash<Y_LStringW>()((position->GetDaten().*nummer).ToString());
    }
  }
  // The first call has nothing to compare with: it remembers the hash and answers false.
  return std::exchange(m_nummern, nummern).value_or(nummern) != nummern;
}

bool Y_SummenBezug::IsVeraltet(const Y_PosTab* posTab) {
  // Outside that mode the mark is left as it is, so it may be old when the mode is next set.
  if (!posTab || !posTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate)) return false;
  const Y_PosTab::NummernJournal& journal = posTab->GetNummernJournal();
  const std::pair stand(journal.Stand, journal.Vermerke.size());
  return std::exchange(m_journalStand, stand) != stand;
}

bool Y_SummenBezug::ToItem(Y_ExchangeItem* item, const Y_LStringW& key) const {
  return YItemClass(item) && ToExchangeItem(&YItemClass(item)->AddNew<Y_ExchangeItemClass>(key));
}

bool Y_SummenBezug::FromItem(const Y_ExchangeItem* item, const Y_LStringW& key) {
  const Y_ExchangeItemClass* ids = YItemClass(item) ? YRequiredClass(*YItemClass(item), key) : nullptr;
  return ids && YReadItem(ids, [&] { return FromExchangeItem(ids); });
}

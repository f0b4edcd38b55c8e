/*
 * Keeps the entries below an owner in step with their surroundings: owner, kind, tax and the sums
 * that accessories belong to. A new entry gets its owner and its kind, then its place, and runs
 * its insert hook only after that. One that is deleted runs its hook while it still stands in the
 * list, and RemoveAt then hands it to the table. CopyFrom merges a source by id instead, so that
 * an entry found on both sides with the same class stays the same object.
 */
#include "lumo/subentries/YUnterEntryListe.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YJedeEinmal.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YMessage.h"
#include "platform/core/YEntlasse.h"

namespace {

// How the entries of a level are made
template <class Entry>
struct Fabrik;

// Pastes the level into three factory names: Y_CREATE(IZubehoerEntry, Zubehoer) yields
// CreateZubehoerByClassName, CreateZubehoerFromArchive and CreateZubehoerFromExchangeContainer.
// The general Fabrik has no body, so using it for an entry type without a line below does not
// compile.
#define Y_CREATE(Entry, Ebene) \
  template <> struct Fabrik<Entry> { \
    static constexpr auto ByClassName = Y_PosTabEntryFactory::Create##Ebene##ByClassName; \
    static constexpr auto FromArchive = Y_PosTabEntryFactory::Create##Ebene##FromArchive; \
    static constexpr auto FromItem = Y_PosTabEntryFactory::Create##Ebene##FromExchangeContainer; \
  };
Y_CREATE(IZubehoerEntry, Zubehoer)
Y_CREATE(IFolgeZubehoerEntry, FolgeZubehoer)
Y_CREATE(IPosExtensionEntry, PosErgaenzung)
#undef Y_CREATE

template <class Entry>
constexpr bool s_hatKinder = std::same_as<Entry, IZubehoerEntry>;

// An accessory that is summed is what its sum is, and its parts are what it is. Null: its sum has not come along.
const Y_PosTabEntryArt* GetArtFuer(const IPosTabEntry& entry, const Y_PosTabEntryArt* artDesOwners) {
  // Only a Y_ZubehoerEntry can look up its sum; a summed entry of another class falls back to the
  // kind of its owner.
  const auto* const zubehoer = entry.IsSummiertesZubehoer() ? dynamic_cast<const Y_ZubehoerEntry*>(&entry) : nullptr;
  if (!zubehoer) return artDesOwners;
  const Y_SumZubehoerEntry* const summe = zubehoer->FindSumme();
  return summe ? summe->GetPosArt() : nullptr;
}

// For a new entry bisher is null; when the owner changes its kind, bisher is the one that it had
// before.
bool GivePosArt(const Y_PosTabEntryArt* artDesOwners, IPosTabEntry& entry, const Y_PosTabEntryArt* bisher = nullptr) {
  const auto* const extension = dynamic_cast<const IPosExtensionEntry*>(&entry);
  const IPosExtensionEntry* const anbau = extension ? YGetAnbau(*extension) : nullptr;
  if (anbau && bisher) return true;  // which hands its own kind on
  const Y_PosTabEntryArt* const art = anbau ? anbau->GetPosArt() : GetArtFuer(entry, artDesOwners);
  // No kind to give counts as success: a summed accessory whose sum is not found keeps the kind it
  // has.
  if (!art) return true;
  // This compares pointers, not contents. Only a kind that comes straight from the owner is
  // combined with the entry's own through CreateUnter; one that comes from a sum is copied as it
  // is.
  return entry.SetPosArt(bisher && art == artDesOwners ? entry.GetPosArt()->CreateUnter(*art, *bisher)
                                                       : art->CreateCopy());
}

// Which of several equal attachments a surcharge factor belongs to shows only in its place.
void GivePosArtImPlatz(const Y_PosTabEntryArt* artDesOwners, IPosTabEntry& entry) {
  // Runs after the entry is in the list, as a second turn after the GivePosArt before it. It
  // passes no bisher, or GivePosArt would return early for an extension with an attachment.
  if (entry.IsZuschlagFaktorEntry()) GivePosArt(artDesOwners, entry);
}

// It may be a copy that was made for another owner, which counts other pieces and may be gone before it.
template <class Entry, class Owner>
void Adopt(Owner& owner, Entry& entry) {
  auto* const neuer = dynamic_cast<Y_UnterEntryBasis<Entry, Owner>*>(&entry);
  if (neuer && neuer->GetOwner() != &owner) neuer->SetOwner(&owner);
}

// Those of another article are sold or offered with this one from now on, and taxed with it where they are offset.
template <class Entry, class Owner>
bool FollowOwner(Y_UnterEntryListe<Entry, Owner>& liste, const Owner& owner, const IPosTabEntry* bisheriger) {
  const Y_PosTabEntryArt* const art = bisheriger ? bisheriger->GetPosArt() : nullptr;
  if (!art) return true;
  // The tax key is compared apart from the kind, since either can differ without the other.
  if (owner.GetIdMwstKey() != bisheriger->GetIdMwstKey())
    for (Entry* entry : liste) Y_EntrySteps::TakeMwstOfNeuemOwner(*entry, bisheriger);
  // With equal keys the entries keep their kinds. Otherwise the old kind goes along as bisher, so
  // that an entry which is an option by itself stays one.
  return owner.GetPosArt()->GetPosArtBeschreibungKey() == art->GetPosArtBeschreibungKey() ||
         liste.SetPosArt(owner.GetPosArt(), art);
}

// Those that the source has no more. What is summed leaves its sum.
template <class Entry, class Owner>
void RemoveEntfallene(Y_UnterEntryListe<Entry, Owner>& liste, const Y_UnterEntryListe<Entry, Owner>& source) {
  // Goes from the end to the front, because removing an entry moves only those behind it, which
  // have had their turn.
  for (Y_ListPos pos = liste.GetLastPos(); liste.IsValid(pos); pos = Y_ListPos(pos.GetIndex() - 1)) {
    Entry& entry = *liste.pCurr(pos);
    if (source.pFind(&IPosTabEntry::GetKid, entry.GetKid())) continue;
    // Has to come before RemoveAt: the hook finds the sum through the table, and the entry may be
    // destroyed once it is out.
    if (entry.IsSummiertesZubehoer() && Y_EntrySteps::IsInTabelle(entry)) entry.DoAfterDelete();
    liste.RemoveAt(pos);
  }
}

// One that stays in its place. What is summed goes on costing what its sum does.
template <class Entry>
bool TakeDatenVon(const Entry& vorlage, Entry& entry) {
  // The copy can bring other prices along, so those of the sum are put back afterwards, even when
  // the copy reports a failure.
  const bool ok = entry.CopyFrom(&vorlage);
  if (entry.IsSummiertesZubehoer() && Y_EntrySteps::IsInTabelle(entry))
    Y_SumZubehoerManager(entry.GetPosTab()).KeepSummenPreise(entry);
  return ok;
}

}  // namespace

// ---- Searches

template <class Entry, class Owner>
Entry* Y_UnterEntryListe<Entry, Owner>::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  // The element found and the entry returned can differ. If F is a follow-up accessory of A, the
  // id of F makes pFindElement return F, but this returns A; pos is the place of A in both cases.
  return pFindElement(kid, pos) ? this->pCurr(pos) : nullptr;
}

template <class Entry, class Owner>
Entry* Y_UnterEntryListe<Entry, Owner>::pFindKey(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKey(kid, pos);
}

template <class Entry, class Owner>
IPosTabEntry* Y_UnterEntryListe<Entry, Owner>::pFindElement(const Y_ID& kid, Y_ListPos& pos) const {
  IPosTabEntry* found = nullptr;
  // ElementKid answers whether the id is in this entry or below it, and sets found to the element
  // itself on the way.
  return this->pFind([&](Entry& entry) { return entry.ElementKid(kid, found); }, true, pos) ? found : nullptr;
}

template <class Entry, class Owner>
Entry* Y_UnterEntryListe<Entry, Owner>::pFindNummer(const Y_LStringW& artikelNr, Y_ListPos& pos) const {
  // Compares the entries of this level only; a follow-up accessory with that article number is not
  // found here.
  return this->pFind(&IPosTabEntry::GetArtikelNr, artikelNr, pos);
}

template <class Entry, class Owner>
Entry* Y_UnterEntryListe<Entry, Owner>::pFindNummer(const Y_LStringW& artikelNr) const {
  return this->pFind(&IPosTabEntry::GetArtikelNr, artikelNr);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Any(bool (IPosTabEntry::*frage)() const) const {
  return std::ranges::any_of(*this, frage);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::AnyMitKindern(const std::function<bool(const IPosTabEntry&)>& frage) const {
  return std::ranges::any_of(*this, [&](const Entry* entry) {
    // Has to be if constexpr: only accessories have a list of follow-ups, and the other branch
    // must not be compiled for the other levels. The recursion therefore ends one level down.
    if constexpr (s_hatKinder<Entry>) return frage(*entry) || entry->GetFolgeZubehoerListe()->AnyMitKindern(frage);
    else return frage(*entry);
  });
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::ContainsImportedEntrys() const {
  return AnyMitKindern(&IPosTabEntry::IsImported);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::ContainsServiceBasedEntrys() const {
  return AnyMitKindern(&IPosTabEntry::IsServiceBased);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const {
  // HasDatengeber is asked first, so that an entry without one does not match, whatever id it
  // returns.
  return AnyMitKindern([&](const IPosTabEntry& e) { return e.HasDatengeber() && e.GetIdDatengeber() == datengeber; });
}

template <class Entry, class Owner>
Y_Currency Y_UnterEntryListe<Entry, Owner>::GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const {
  Y_Currency summe;
  for (const Entry* entry : *this) summe += entry->GetVerrechnetenPreisAnteil(ansicht);
  return summe;
}

// ---- For all entries

template <class Entry, class Owner>
void Y_UnterEntryListe<Entry, Owner>::SetDirty(IPosTabEntry::AT_CauseForDirty cause) {
  for (Entry* entry : YHoldZeilen(*this)) entry->SetDirty(cause);  // its price may be asked for
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::SetPosArt(const Y_PosTabEntryArt* art, const Y_PosTabEntryArt* bisher) {
  bool ok = true;
  // Without a kind nothing is given and the answer is false, except for an empty list, which
  // answers true. The &= lets the loop go on after a refusal.
  for (Entry* entry : *this) ok &= art && GivePosArt(art, *entry, bisher);
  return ok;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::ToViewContainer(Y_ViewContainerSequenz& rows) const {
  bool ok = true;
  for (const Entry* entry : *this) ok &= entry->ToViewContainer(rows);
  return ok;
}

template <class Entry, class Owner>
void Y_UnterEntryListe<Entry, Owner>::HandleMengenChange(Owner& owner, const Y_LStringW& frageKey) {
  // Whatever is not entered by hand follows some other quantity.
  const auto folgt = [](const IPosTabEntry& entry) { return !entry.GetMengenBasis().IsHandEingabe(); };
  // The parts of an accessory can read a window too. Elsewhere they read the accessory, and go on following it.
  const bool mitTeilen = owner.IsKonstruktionsEntry();
  // If nothing follows, the user is not bothered with a question.
  if (!(mitTeilen ? AnyMitKindern(folgt) : std::ranges::any_of(*this, [&](Entry* entry) { return folgt(*entry); })))
    return;
  Y_Message frage = Y_Message::Frage(L"CAPTION_LUMO_MSG", frageKey);
  owner.ProcessMessage(frage);
  // Only a clear no cuts the ties; with any other answer the quantities go on following.
  if (frage.GetAntwort() != Y_Message::AntwortNein) return;
  for (Entry* entry : *this)
    if (mitTeilen) Y_EntrySteps::KeepMengeMitTeilen(entry);
    else entry->GetDaten().m_artikelMenge.ResetMengenBezug();
}

// ---- Changes

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::InsertElement(std::unique_ptr<Entry> entry) {
  if (!entry) return false;
  Y_ListPos pos;
  // Only extensions are ordered by rank. With ranks 1, 2, 2, 3 a new 2 goes before the 3, behind
  // its equals; a new 3 finds no greater rank, pos stays invalid and it goes to the end.
  if constexpr (std::same_as<Entry, IPosExtensionEntry>)
    this->pFind([&](const Entry& other) { return other.GetRang() > entry->GetRang(); }, true, pos);
  return this->IsValid(pos) ? this->InsertBefore(pos, std::move(entry)) : this->AddTail(std::move(entry));
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Append(Owner& owner, std::unique_ptr<Entry> entry) {
  // Kept as a plain pointer, since the unique_ptr is empty after the move while the steps below
  // still need the entry.
  Entry* const neu = entry.get();
  if (!neu) return false;
  Adopt(owner, *neu);
  GivePosArt(owner.GetPosArt(), *neu);
  InsertElement(std::move(entry));
  GivePosArtImPlatz(owner.GetPosArt(), *neu);
  neu->DoAfterInsert();
  return true;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Insert(Owner& owner, std::unique_ptr<Entry> entry, const Y_ID& before) {
  if (!entry) return false;
  Adopt(owner, *entry);
  entry->SetPosNbr(owner.GetPosNbr());
  GivePosArt(owner.GetPosArt(), *entry);
  Y_ListPos pos;
  // Only pos matters here, so the result is dropped. The id of a follow-up accessory puts the new
  // entry before the accessory that holds it.
  pFindKey(before, pos);
  Entry* const neu = this->InsertBefore(pos, std::move(entry));
  GivePosArtImPlatz(owner.GetPosArt(), *neu);
  neu->DoAfterInsert();
  return true;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Exchange(Owner& owner, const Y_ID& kid, std::unique_ptr<Entry> entry) {
  Y_ListPos pos;
  Entry* const bisher = pFindKey(kid, pos);
  // Both are checked before anything is changed, so a refusal leaves the list and the old entry as
  // they were.
  if (!entry || !bisher) return false;
  Adopt(owner, *entry);
  entry->SetPosNbr(bisher->GetPosNbr());
  GivePosArt(owner.GetPosArt(), *entry);
  // These answers are taken now because bisher may be gone after RemoveAt. The same id means a new
  // state of the same entry, another id a different entry in its place.
  const bool anderes = bisher->GetKid() != entry->GetKid();
  const bool andererArtikel = bisher->GetArtikelNr() != entry->GetArtikelNr();
  const bool warSummiert = bisher->IsSummiertesZubehoer(), summiert = entry->IsSummiertesZubehoer();
  // With the same id, the old one signs off only if it was summed and the new one is not. If both
  // are summed, the sum keeps its reference, and neither this nor the restoring below runs.
  if (anderes || (warSummiert && !summiert)) bisher->DoAfterDelete();
  // pos goes on naming the gap: with A, B, C and B exchanged, C moves up to index 1, and inserting
  // before it gives A, the new one, C.
  RemoveAt(pos);
  Entry& neu = *this->InsertBefore(pos, std::move(entry));
  GivePosArtImPlatz(owner.GetPosArt(), neu);
  // Waits until the new entry is in the list, where the manager can reach it through the table.
  if (summiert && (anderes || !warSummiert)) Y_SumZubehoerManager(owner.GetPosTab()).RestoreSumZubehoerReferenzen();
  if (anderes) {  // to its document it is a new one, but keeps the number
    const Y_PosNummer nummer = neu.GetPosNbr();
    neu.DoAfterInsert();
    neu.GetDaten().m_posNbr = nummer;
  } else if (andererArtikel) {
    // No insert hook runs for the same id, so the tax of a changed article is brought into line
    // here.
    Y_EntrySteps::AlignMwst(neu);
  }
  neu.DoAfterUpdate();
  return true;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Update(const Y_ID& kid, const Entry* source) {
  Entry* const entry = pFindKey(kid);
  // Compared before CopyFrom, which would make the two numbers equal.
  const bool andererArtikel = entry && source && entry->GetArtikelNr() != source->GetArtikelNr();
  if (!source || !entry || !entry->CopyFrom(source)) return false;
  if (andererArtikel) Y_EntrySteps::AlignMwst(*entry);
  if (entry->IsSummiertesZubehoer()) Y_SumZubehoerManager(entry->GetPosTab()).KeepSummenPreise(*entry);
  entry->DoAfterUpdate();
  return true;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Update(const Y_ID& kid, Y_ViewContainer& row) {
  Entry* const entry = pFindKey(kid);
  if (!entry || !entry->FromViewContainer(row)) return false;
  entry->DoAfterUpdate();
  return true;
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::Delete(const Y_ID& kid) {
  Y_ListPos pos;
  Entry* const entry = pFindKey(kid, pos);
  if (!entry) return false;
  // Despite its name the hook runs before the removal, as it needs the owner and the table. Its
  // answer does not stop the deletion. The id of a follow-up accessory takes out the whole
  // accessory that holds it.
  entry->DoAfterDelete();
  return RemoveAt(pos);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::RemoveAt(Y_ListPos pos) {
  std::unique_ptr<Entry> entry = this->ExtractAliveAt(pos);
  if (!entry) return false;
  // The table is found through the owner of the entry, so it is asked before the move. Without a
  // table the entry is destroyed when this method returns.
  if (Y_PosTab* const posTab = entry->GetPosTab()) posTab->Entlasse(std::move(entry));
  return true;
}

template <class Entry, class Owner>
void Y_UnterEntryListe<Entry, Owner>::RemoveAll() {
  while (!this->IsEmpty()) RemoveAt(this->GetLastPos());
}

// ---- Copies

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::CopyFrom(Owner* owner, const Y_UnterEntryListe& source) {
  if (&source == this) return true;
  // What has left the source goes first, so that the loop below only has to update, replace or
  // add.
  RemoveEntfallene(*this, source);
  bool ok = true, neueSummierte = false;
  std::map<Y_ID, Y_ID> neueIds;
  for (const Entry* vorlage : source) {
    Y_ListPos pos;
    Entry* const bisher = this->pFind(&IPosTabEntry::GetKid, vorlage->GetKid(), pos);
    // The same class takes the data in place and keeps its id. Another class needs a new object,
    // which then gets the old id and the old place.
    if (bisher && bisher->ClassName() == vorlage->ClassName()) {
      ok &= TakeDatenVon(*vorlage, *bisher);
      continue;
    }
    std::unique_ptr<Entry> neu = Fabrik<Entry>::ByClassName(owner, vorlage->ClassName());
    // Ends the copy halfway: what was taken over before stays, and the ids and sums below are not
    // adjusted.
    if (!neu) return false;
    if (bisher) neu->ChangeIdTo(vorlage->GetKid());
    ok &= neu->CopyFrom(vorlage);
    neueSummierte |= neu->IsSummiertesZubehoer();
    // If the source entry has id 7 and its copy id 12, an entry that names 7 names 12 after
    // MapIds. Ids that are not in the map stay as they are.
    neueIds[vorlage->GetKid()] = neu->GetKid();
    // New accessories go to the end, not to their place in the source: A, C copied from A, B, C
    // becomes A, C, B.
    if (bisher && RemoveAt(pos)) this->InsertBefore(pos, std::move(neu));
    else InsertElement(std::move(neu));
  }
  // A loop of its own, since an entry can name one that is copied after it.
  for (Entry* entry : *this)  // they name each other
    entry->MapIds([&](const Y_ID& kid) { return neueIds.contains(kid) ? neueIds[kid] : kid; });
  if (neueSummierte && Y_EntrySteps::IsInTabelle(*owner))
    Y_SumZubehoerManager(owner->GetPosTab()).RestoreSumZubehoerReferenzen();

  // FollowOwner stands before ok, so it runs even when a copy has failed. An empty source has no
  // first entry to ask for its owner, and has left this list empty too.
  return (source.IsEmpty() || FollowOwner(*this, *owner, source.pFirst()->GetOwner())) && ok;
}

template <class Entry, class Owner>
void Y_UnterEntryListe<Entry, Owner>::AppendCopies(Owner* owner, const Y_UnterEntryListe& source) {
  this->SetMemoryTo(this->Anzahl() + source.Anzahl());
  // Goes straight to the end without matching, ranks or hooks, behind whatever is here already;
  // the order of the source is kept.
  for (const Entry* entry : source) this->AddTail(entry->CreateCopy(owner));
}

// ---- Storage and exchange

template <class Entry, class Owner>
void Y_UnterEntryListe<Entry, Owner>::Fields(Y_Fields& f, Y_Archive& archive, Owner* owner) {
  if (!f.IsLoading()) return YStoreRows(*this, archive);
  RemoveAll();
  YLoadRows(*this, archive, Fabrik<Entry>::FromArchive, owner);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::ToExchangeItem(Y_ExchangeItem* sequence, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const node = YItemSequence(sequence);
  return node && YListToItem(*this, *node, info);
}

template <class Entry, class Owner>
bool Y_UnterEntryListe<Entry, Owner>::FromExchangeItem(const Y_ExchangeItemSequence& sequence, Owner* owner,
                                                       Y_ExchangeContainerInfo* info) {
  RemoveAll();
  // The article numbers are checked only when every row could be read. After a refusal the rows
  // read so far stay in the list.
  return YRowsFromItem(*this, sequence, info, Fabrik<Entry>::FromItem, owner) &&
         YIsJedeEinmal(*this, &IPosTabEntry::GetArtikelNr);
}

// The bodies are in this file only, so another pair of entry and owner would not link. A new level
// needs a line here and one with Y_CREATE above.
template class Y_UnterEntryListe<IZubehoerEntry, IPositionEntry>;
template class Y_UnterEntryListe<IFolgeZubehoerEntry, IZubehoerEntry>;
template class Y_UnterEntryListe<IPosExtensionEntry, IPositionEntry>;

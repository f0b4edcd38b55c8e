/*
 * Keeps the ordered references of a process to its documents and turns edits into marks, which a
 * save writes to the database and a reject takes back. The list has a mark besides those of its
 * references: SaveChanges does nothing without it, so an edit has to set it too. Positions count
 * the references marked deleted as well, while the walks with Status or Beleg in their names step
 * over them. Before a save writes anything, it registers with the transaction how each changed
 * reference gets its old state back. ReloadByObject instead takes over what another list of the
 * same process has read.
 */
#include "lumo/process/YVorgangRef1ToNBelege.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/YStorableBeleg.h"
#include "platform/core/YContains.h"
#include "platform/store/IWorkSpace.h"

// m_self holds nothing but the address of this object. Transactions get only weak pointers to it,
// so it expires together with the list.
Y_VorgangRef1ToNBelege::Y_VorgangRef1ToNBelege(IWorkSpace* workSpace)
    : m_workSpace(workSpace), m_self(std::make_shared<Y_VorgangRef1ToNBelege*>(this)) {}
Y_VorgangRef1ToNBelege::~Y_VorgangRef1ToNBelege() = default;

int Y_VorgangRef1ToNBelege::AnzahlDeleted() const {
  return int(std::ranges::count_if(m_refs, [](const auto& ref) { return ref->IsDeleted(); }));
}

bool Y_VorgangRef1ToNBelege::GetBelegRefs(Y_Kid_Array& kids) const {
  kids.RemoveAll();
  for (const auto& ref : m_refs) kids.AddTail(ref->GetKid());
  return true;
}

bool Y_VorgangRef1ToNBelege::GetDeleted(Y_Kid_Array& kids) const {
  kids.RemoveAll();
  for (const auto& ref : m_refs)
    if (ref->IsDeleted()) kids.AddTail(ref->GetKid());
  return true;
}

// ---- Changes

Y_ListPos Y_VorgangRef1ToNBelege::Insert(int index, std::unique_ptr<IBeleg> beleg) {
  if (!beleg) return {};
  // An index outside the list is moved to its nearer end: InsertBefore with a position before the
  // first inserts at 0, and InsertAfter at index 2 of three references appends at 3.
  index = std::clamp(index, 0, GetSize());
  m_refs.insert(m_refs.begin() + index, std::make_shared<Y_Ref1To1Beleg>(std::move(beleg), m_workSpace));
  pElement(index)->ModFlagToInsert();
  ModFlagToInsert();
  return Y_ListPos(index);
}

void Y_VorgangRef1ToNBelege::AddHead(std::unique_ptr<IBeleg> beleg) { Insert(0, std::move(beleg)); }
void Y_VorgangRef1ToNBelege::AddTail(std::unique_ptr<IBeleg> beleg) { Insert(GetSize(), std::move(beleg)); }
Y_ListPos Y_VorgangRef1ToNBelege::InsertBefore(Y_ListPos pos, std::unique_ptr<IBeleg> beleg) {
  return Insert(pos.GetIndex(), std::move(beleg));
}
Y_ListPos Y_VorgangRef1ToNBelege::InsertAfter(Y_ListPos pos, std::unique_ptr<IBeleg> beleg) {
  return Insert(pos.GetIndex() + 1, std::move(beleg));
}

bool Y_VorgangRef1ToNBelege::UpdateAt(Y_ListPos pos, const IBeleg* beleg) {
  const IBeleg* const own = pCurrBeleg(pos);
  if (!own) return false;
  // The addresses are compared, not the kids: the document is changed in place, and all that
  // happens here is the marking.
  if (own != beleg) {
    YGetActiveErrorHandler().ShowMessage(L"Änderung kann mit RejectChanges() nicht rückgängig gemacht werden");
    return false;
  }
  pCurr(pos)->ModFlagToUpdate();
  ModFlagToUpdate();
  return true;
}

void Y_VorgangRef1ToNBelege::RemoveAt(Y_ListPos pos) {
  if (!IsValid(pos)) return;
  ModFlagToDelete();
  // An inserted reference has no record to delete and goes at once, which moves those behind it up
  // by one. A stored one must stay, so that a save can delete its record or a reject can bring it
  // back.
  if (pCurr(pos)->IsInserted()) m_refs.erase(m_refs.begin() + pos.GetIndex());
  else pCurr(pos)->ModFlagToDelete();
}

void Y_VorgangRef1ToNBelege::RemoveAll() {
  // Runs from the back because RemoveAt may erase. Going forward over two inserted references, the
  // first removal would move the second to index 0, and index 1 would miss it.
  for (int index = GetSize() - 1; index >= 0; --index) RemoveAt(Y_ListPos(index));
}

std::unique_ptr<IBeleg> Y_VorgangRef1ToNBelege::ExtractAliveAt(Y_ListPos pos) {
  if (!IsValid(pos)) return nullptr;
  ModFlagToUpdate();
  // The document has to be taken out before its reference is erased. As the reference gets no
  // deletion mark, the next save does not touch the record.
  std::unique_ptr<IBeleg> beleg = pCurr(pos)->Reset();
  m_refs.erase(m_refs.begin() + pos.GetIndex());
  return beleg;
}

bool Y_VorgangRef1ToNBelege::AddInitialBelegRef(const Y_ID& kid) {
  const auto isIt = [&](const auto& ref) { return ref->GetKid() == kid && !ref->IsDeleted(); };
  if (std::ranges::any_of(m_refs, isIt)) return true;
  if (Y_Ref1To1Beleg* const deleted = pFindStatus(kid)) return deleted->RejectChanges();  // its record must stay
  m_refs.push_back(std::make_shared<Y_Ref1To1Beleg>(kid, m_workSpace));
  return true;
}

// Drops all pending changes, then keeps what is in kids, reloads it and appends the rest. The kept
// ones hold their place: a list of A and B given C and B becomes B, C. A failed reload makes the
// result false but does not stop the others.
bool Y_VorgangRef1ToNBelege::SetInitialBelegRefs(const Y_Kid_Array& kids) {
  RejectChanges();
  std::erase_if(m_refs, [&](const auto& ref) { return !kids.pFind(ref->GetKid()); });
  bool success = true;
  for (const auto& ref : m_refs) success &= ref->Reload(m_owner);
  for (const Y_ID& kid : kids) AddInitialBelegRef(kid);
  return success;
}

// ---- Walking and finding

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pElement(int index) const {
  return index >= 0 && index < GetSize() ? m_refs[std::size_t(index)].get() : nullptr;
}

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pNext(Y_ListPos& pos) const {
  pos = Y_ListPos(std::clamp(pos.GetIndex() + 1, 0, GetSize()));
  return pCurr(pos);
}

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pPrev(Y_ListPos& pos) const {
  // Any invalid position counts as the one behind the last. With three references an unset
  // position leads to index 2, then to 1, 0 and -1 with null; a further call starts at 2 again.
  pos = Y_ListPos((IsValid(pos) ? pos.GetIndex() : GetSize()) - 1);
  return pCurr(pos);
}

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pNextStatus(Y_ListPos& pos) const {
  Y_Ref1To1Beleg* ref = pNext(pos);
  while (ref && ref->IsDeleted()) ref = pNext(pos);
  return ref;
}

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pPrevStatus(Y_ListPos& pos) const {
  Y_Ref1To1Beleg* ref = pPrev(pos);
  while (ref && ref->IsDeleted()) ref = pPrev(pos);
  return ref;
}

// Running off one end resets the position and steps once more, which leads to the other end. There
// is no third try, so a list without a match gives null instead of looping.
Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::Cycle(Step step, Y_ListPos& pos) const {
  if (Y_Ref1To1Beleg* const ref = (this->*step)(pos)) return ref;
  Reset(pos);
  return (this->*step)(pos);
}

Y_Ref1To1Beleg* Y_VorgangRef1ToNBelege::pFindStatus(const Y_ID& kid) const {
  const auto found = std::ranges::find(m_refs, kid, &Y_Ref1To1Beleg::GetKid);
  return found == m_refs.end() ? nullptr : found->get();
}

IBeleg* Y_VorgangRef1ToNBelege::pLastBeleg() const {
  Y_ListPos pos;
  return pPrevBeleg(pos);
}

IBeleg* Y_VorgangRef1ToNBelege::pBeleg(int index) const {
  // Only live references are counted: with the first of three marked deleted, index 1 is the
  // third. A negative index finds nothing.
  for (Y_Ref1To1Beleg* ref : Y_VorgangRef1ToNStatusIterator{*this})
    if (index-- == 0) return BelegOf(ref);
  return nullptr;
}

IBeleg* Y_VorgangRef1ToNBelege::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  // The search gets the whole list, so that the position it finds also fits pElement; isIt keeps
  // the deleted ones out of the result.
  struct Alle {  // live or not
    const Y_VorgangRef1ToNBelege& belege;
    int Anzahl() const { return belege.GetSize(); }
    Y_Ref1To1Beleg* pElement(int index) const { return belege.pElement(index); }
    Y_Ref1To1Beleg* pCurr(Y_ListPos pos) const { return belege.pCurr(pos); }
  };
  const auto isIt = [&](const Y_Ref1To1Beleg& ref) { return ref.GetKid() == kid && !ref.IsDeleted(); };
  pos = m_suche.SearchKid(Alle{*this}, kid, isIt, [](const auto& ref, const auto& add) { add(ref.GetKid()); });
  return BelegOf(pCurr(pos));
}

IBeleg* Y_VorgangRef1ToNBelege::pFindKey(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKey(kid, pos);
}

X_DateTime Y_VorgangRef1ToNBelege::GetAenderungsDatumForBeleg(const Y_ID& kid) const {
  Y_Ref1To1Beleg* const ref = pFindStatus(kid);
  const Y_StorableBeleg* const record = ref ? ref->GetSrcObj(m_owner) : nullptr;
  return record ? record->GetTimestamp() : X_DateTime();
}

X_Id Y_VorgangRef1ToNBelege::GetLastBearbeiterForBeleg(const Y_ID& kid) const {
  Y_Ref1To1Beleg* const ref = pFindStatus(kid);
  const Y_StorableBeleg* const record = ref ? ref->GetSrcObj(m_owner) : nullptr;
  return record ? record->GetModUser() : X_Id();
}

bool Y_VorgangRef1ToNBelege::ChangeBelegLoadStrategy(int strategy) {
  for (int index = 0; strategy == 1 && index < GetSize(); ++index) BelegOf(pElement(index));
  return true;
}

// ---- The database

bool Y_VorgangRef1ToNBelege::SaveChanges() {
  if (!IsChanged()) return true;
  if (!m_workSpace || !m_workSpace->GetDatabase()) return YReportError(L"ERR_LUMO_VORGANG_OHNE_DATENBANK");
  Y_Error error;
  const bool saved = [&] {
    const Y_ErrorHandlerCookie cookie(error);  // nobody is to read a message while the others wait for the database
    Y_Transaction transaction(*m_workSpace->GetDatabase());
    // Has to come before the loop, since saving changes the very marks and records that are to be
    // remembered.
    RestoreOnRollback(transaction);
    // Walks over a copy, because the loop erases from m_refs.
    for (const auto& ref : Refs(m_refs)) {
      // Asked before the save, which may change the mark.
      const bool deleted = ref->IsDeleted();
      if (!ref->SaveChanges()) return false;
      if (deleted) std::erase(m_refs, ref);
    }
    ResetModFlag();
    return transaction.Commit(error);
  }();
  YReportError(error);
  return saved;
}

void Y_VorgangRef1ToNBelege::RestoreOnRollback(Y_Transaction& transaction) {
  // Registered from the back, so that the undoing runs from the front and each index fits again.
  // If A and B were deleted before C, A returns at 0 and then B at 1, which gives A, B, C.
  for (int index = GetSize() - 1; index >= 0; --index) {  // the last is undone first
    const auto& ref = m_refs[std::size_t(index)];
    if (!ref->IsChanged()) continue;
    transaction.OnRollback([alive = std::weak_ptr(m_self), index, ref, mark = Y_ModFlag(*ref), record = ref->m_record,
                            summary = ref->m_summary] {
      if (alive.expired()) return;
      Y_VorgangRef1ToNBelege& list = **alive.lock();
      Refs& refs = list.m_refs;
      if (mark.IsDeleted() && !YContains(refs, ref)) refs.insert(refs.begin() + std::min(index, list.GetSize()), ref);
      ref->m_record = record;
      ref->m_summary = summary;
      // A reference that is live now gets its old mark back. One deleted after the save keeps that
      // deletion, as its record is there again, unless it had been new before the save.
      if (!ref->IsDeleted()) static_cast<Y_ModFlag&>(*ref) = mark;
      else if (mark.IsInserted()) std::erase(refs, ref);  // deleted since, and now it never was stored
      // Without this mark the next SaveChanges would return at once and leave the restored changes
      // unsaved.
      list.ModFlagToUpdate();
    });
  }
}

// Also of a reference that has marked itself as deleted, since somebody else has deleted its record.
bool Y_VorgangRef1ToNBelege::RejectChangesExcept(const Y_Kid_Set& keep) {
  ResetModFlag();
  // Inserted references have no stored state to go back to, so they leave the list unless they are
  // to be kept.
  std::erase_if(m_refs, [&](const auto& ref) { return ref->IsInserted() && !keep.Contains(ref->GetKid()); });
  for (const auto& ref : m_refs) {
    if (!keep.Contains(ref->GetKid())) ref->RejectChanges();
    else if (ref->IsChanged()) ModFlagToUpdate();
  }
  return true;
}

bool Y_VorgangRef1ToNBelege::ReloadByObject(Y_VkVorgang* vorgang, const Y_VorgangRef1ToNBelege* other,
                                            const Y_Kid_Set& keep) {
  if (!other) return false;
  RejectChangesExcept(keep);
  std::erase_if(m_refs, [&](const auto& ref) {  // which the other user has deleted, maybe as well
    return (!ref->IsChanged() || ref->IsDeleted()) && !other->pFindStatus(ref->GetKid());
  });
  for (const auto& ref : m_refs) {
    Y_Ref1To1Beleg* const theirs = other->pFindStatus(ref->GetKid());
    // An open one may have changes that the host has not marked yet. It stays unless somebody else has saved it: then
    // no change of it could be saved.
    const bool istDerselbeStand = ref->m_record && theirs && theirs->m_record &&
                                  ref->m_record->GetTimestamp() == theirs->m_record->GetTimestamp();
    if (ref->IsChanged() || (istDerselbeStand && keep.Contains(ref->GetKid()))) continue;
    if (ref->IsRefObjectPresent() && !other->BelegOf(theirs)) return false;  // read by its own process, not by ours
    // theirs is not null here: an unchanged reference without a counterpart was erased above, and
    // a changed one has been skipped.
    if (!ref->ReloadByObject(vorgang, theirs)) return false;
  }
  for (const Y_Ref1To1Beleg* theirs : Y_VorgangRef1ToNStatusIterator{*other}) {
    // What the other list has only inserted is not stored yet and is left out. The rest is
    // appended with kid and summary.
    if (theirs->IsInserted() || pFindStatus(theirs->GetKid())) continue;
    m_refs.push_back(std::make_shared<Y_Ref1To1Beleg>(theirs->GetKid(), m_workSpace));
    pLast()->m_summary = theirs->m_summary;
  }
  return true;
}

// The list stays as it is: the process goes with it, unless the deletion fails or is undone.
bool Y_VorgangRef1ToNBelege::DeleteDependencies() {
  return std::ranges::all_of(m_refs, [](const auto& ref) { return ref->IsInserted() || ref->DeleteRecord(); });
}

bool Y_VorgangRef1ToNBelege::RemoveDependenciesFromWorkSpace() {
  m_refs.clear();
  ResetModFlag();
  return true;
}

void Y_VorgangRef1ToNBelege::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  // The count has to be that of the live references, as only they are written; LoadFromArchive
  // reads exactly as many as it says.
  archive.StoreInt32(Anzahl());
  for (const Y_Ref1To1Beleg* ref : Y_VorgangRef1ToNStatusIterator{*this}) ref->StoreToArchive(archive, info);
}

void Y_VorgangRef1ToNBelege::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  RemoveDependenciesFromWorkSpace();
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  for (int count = archive.LoadCount(); count > 0; --count) {
    auto ref = std::make_shared<Y_Ref1To1Beleg>(m_workSpace);
    ref->LoadFromArchive(archive, info);
    // The reference being read when the archive stops is dropped; those before it stay in the
    // list.
    if (archive.IsStopped()) return;
    m_refs.push_back(std::move(ref));
  }
}

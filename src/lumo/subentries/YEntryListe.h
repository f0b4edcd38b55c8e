#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "platform/core/YArchive.h"
#include "platform/core/YPtrArray.h"

// Entries that are gathered for an operation. Those that came as plain pointers stay their owners'.
template <class Entry>
class Y_EntryListe : public Y_PtrArray<Entry> {
 public:
  Entry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return this->pFind(&IPosTabEntry::GetKid, kid, pos); }
  Entry* pFindKey(const Y_ID& kid) const { return this->pFind(&IPosTabEntry::GetKid, kid); }
};

template <class Entry>
Y_Kid_Array YEntryKids(const Y_PtrArray<Entry>& entries) {
  Y_Kid_Array kids;
  for (const Entry* entry : entries) kids.AddTail(entry->GetKid());
  return kids;
}

// One class item for each entry, named by its class. False: one of them failed; all are written.
bool YEntryToSequence(const IPosTabEntry& entry, Y_ExchangeItemSequence& sequence, Y_ExchangeContainerInfo* info);
template <class Entry>
bool YEntriesToSequence(const Y_PtrArray<Entry>& entries, Y_ExchangeItemSequence& sequence,
                        Y_ExchangeContainerInfo* info) {
  bool ok = true;
  for (const Entry* entry : entries) ok &= YEntryToSequence(*entry, sequence, info);
  return ok;
}

// In an archive: the count, then the class name and the record of each. create reads the name; where it answers null,
// it has stopped the archive.
template <class Entry>
void YStoreEntries(const Y_PtrArray<Entry>& entries, Y_Archive& archive) {
  archive.StoreInt32(entries.Anzahl());
  for (const Entry* entry : entries) {
    entry->ClassName().StoreToArchive(archive);
    entry->StoreToArchive(archive);
  }
}

template <class Entry, class Create>
void YLoadEntries(Y_PtrArray<Entry>& entries, Y_Archive& archive, Create create) {
  for (int count = archive.LoadCount(); count > 0 && !archive.IsStopped(); --count) {
    std::unique_ptr<Entry> entry = create();
    if (entry) entry->LoadFromArchive(archive);
    if (!archive.IsStopped()) entries.AddTail(std::move(entry));
  }
}

// For copies of lists that own their entries. A copy keeps the owner of its source.
std::unique_ptr<IPosTabEntry> pCreateElementCopy(const IPosTabEntry& entry);
std::unique_ptr<IPositionEntry> pCreateElementCopy(const IPositionEntry& entry);
std::unique_ptr<IZubehoerEntry> pCreateElementCopy(const IZubehoerEntry& entry);
std::unique_ptr<IFolgeZubehoerEntry> pCreateElementCopy(const IFolgeZubehoerEntry& entry);
std::unique_ptr<IPosExtensionEntry> pCreateElementCopy(const IPosExtensionEntry& entry);

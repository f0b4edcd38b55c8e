#pragma once
#include "lumo/postab/IPosTabEntry.h"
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

// For copies of lists that own their entries. A copy keeps the owner of its source.
std::unique_ptr<IPosTabEntry> pCreateElementCopy(const IPosTabEntry& entry);
std::unique_ptr<IPositionEntry> pCreateElementCopy(const IPositionEntry& entry);
std::unique_ptr<IZubehoerEntry> pCreateElementCopy(const IZubehoerEntry& entry);
std::unique_ptr<IFolgeZubehoerEntry> pCreateElementCopy(const IFolgeZubehoerEntry& entry);
std::unique_ptr<IPosExtensionEntry> pCreateElementCopy(const IPosExtensionEntry& entry);

#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "platform/core/YPtrArray.h"

// Entries of any kind: the quantity server of an entry, the result of a search. It refers to them.
class Y_PosTabEntryListe : public Y_PtrArray<IPosTabEntry> {
 public:
  IPosTabEntry* pFindKey(const Y_ID& kid) const { return pFind(&IPosTabEntry::GetKid, kid); }
};

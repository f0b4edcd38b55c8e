#pragma once
#include "lumo/totalstable/ISumTabEntry.h"

inline std::unique_ptr<ISumTabEntry> pCreateElementCopy(const ISumTabEntry& zeile) { return zeile.CreateCopy(nullptr); }

// Totals lines. It owns those that it was given as std::unique_ptr, and refers to the others.
class Y_SumTabEntryListe : public Y_PtrArray<ISumTabEntry> {
  Y_CLASSNAME(Y_SumTabEntryListe)
  ISumTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&ISumTabEntry::GetKid, kid, pos); }
};

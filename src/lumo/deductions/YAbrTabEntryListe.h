#pragma once
#include "lumo/deductions/IAbrTabEntry.h"
#include "platform/core/YPtrArray.h"

// Lines outside a table. Those that came as plain pointers stay their owners'.
class Y_AbrTabEntryListe : public Y_PtrArray<IAbrTabEntry> {
 public:
  IAbrTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&IAbrTabEntry::GetKid, kid, pos); }
  IAbrTabEntry* pFindKey(const Y_ID& kid) const { return pFind(&IAbrTabEntry::GetKid, kid); }
  bool ToExchangeItem(Y_ExchangeItem* sequence, Y_ExchangeContainerInfo* info = nullptr) const;
};
inline std::unique_ptr<IAbrTabEntry> pCreateElementCopy(const IAbrTabEntry& zeile) { return zeile.CreateCopy(nullptr); }

#pragma once
#include "lumo/deductions/IAbzTabEntry.h"
#include "platform/core/YPtrArray.h"

// Rows outside a table. Those that came as plain pointers stay their owners'.
class Y_AbzTabEntryListe : public Y_PtrArray<IAbzTabEntry> {
 public:
  IAbzTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&IAbzTabEntry::GetKid, kid, pos); }
  IAbzTabEntry* pFindKey(const Y_ID& kid) const { return pFind(&IAbzTabEntry::GetKid, kid); }
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;  // adds a sequence
};
inline std::unique_ptr<IAbzTabEntry> pCreateElementCopy(const IAbzTabEntry& zeile) { return zeile.CreateCopy(nullptr); }

#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "platform/core/YPtrArray.h"

// Entries of a bill of quantities outside its table. It owns those that came as std::unique_ptr.
class Y_LvTabEntryListe : public Y_PtrArray<ILvTabEntry> {
 public:
  ILvTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&ILvTabEntry::GetKid, kid, pos); }
  ILvTabEntry* pFindKey(const Y_ID& kid) const { return pFind(&ILvTabEntry::GetKid, kid); }
  ILvTabEntry* pFindByLvNbr(const Y_LStringW& nummer, Y_ListPos& pos) const;  // as printed, whatever the case
  ILvTabEntry* pFindByLvNbr(const Y_LStringW& nummer) const;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;  // into a sequence
};
inline std::unique_ptr<ILvTabEntry> pCreateElementCopy(const ILvTabEntry& entry) { return entry.CreateCopy(nullptr); }

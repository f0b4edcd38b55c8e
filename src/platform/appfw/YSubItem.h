#pragma once
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

// An object that writes and reads itself, in an item of its own below that of its owner. False: it could not; the item
// stays. A class that names all its fields in one walk has f(key, object) for this.
template <class Item = Y_ExchangeItemClass>
bool YAddObject(Y_ExchangeNode& owner, const Y_LStringW& key, const auto& object,
                Y_ExchangeContainerInfo* info = nullptr) {
  return object.ToExchangeItem(&owner.AddNew<Item>(key), info);
}
bool YAddList(Y_ExchangeNode& owner, const Y_LStringW& key, const auto& list, Y_ExchangeContainerInfo* info = nullptr) {
  return YAddObject<Y_ExchangeItemSequence>(owner, key, list, info);
}

enum class Y_IfMissing { Fail, Hint, Skip };  // the first two tell the user

bool YReadObject(const Y_ExchangeItemClass& owner, const Y_LStringW& key, auto& object,
                 Y_ExchangeContainerInfo* info = nullptr, Y_IfMissing ifMissing = Y_IfMissing::Fail) {
  if (const Y_ExchangeItem* item = owner.GetItem(key)) return object.FromExchangeItem(item, info);
  if (ifMissing == Y_IfMissing::Hint) YGetActiveErrorHandler().HandleHint(L"YAPPFW_ERR_MISSING_XITEM", {key});
  return ifMissing != Y_IfMissing::Fail || YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
}

#pragma once
#include "platform/core/YExchangeItem.h"

// The value or list of that name below an item; null: it has none, or there is no item.
auto* YItemValue(const auto& item, const Y_LStringW& name) {
  auto* node = item ? item->GetExchangeItemClass() : nullptr;
  return node ? node->GetItemValue(name) : nullptr;
}
auto* YItemSequence(const auto& item, const Y_LStringW& name) {
  auto* node = item ? item->GetExchangeItemClass() : nullptr;
  return node ? node->GetItemSequence(name) : nullptr;
}

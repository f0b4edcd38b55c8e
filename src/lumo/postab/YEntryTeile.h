#pragma once
#include "platform/core/YExchangeItem.h"

// The objects that an entry owns, each in a sub-item of its exchange item. One that is missing is reported.
const Y_ExchangeItem* YRequiredTeil(const Y_ExchangeItemClass& item, const Y_LStringW& key);

template <class Teil>
bool YTeilToItem(Y_ExchangeItemClass& item, const Y_LStringW& key, const Teil& teil, Y_ExchangeContainerInfo* info) {
  return teil.ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(key), info);
}

template <class Teil>
bool YTeilFromItem(const Y_ExchangeItemClass& item, const Y_LStringW& key, Teil& teil, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItem* const source = YRequiredTeil(item, key);
  return source && teil.FromExchangeItem(source, info);
}

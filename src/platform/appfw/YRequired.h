#pragma once
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

// The parts without which an item cannot be read: null when missing, a value also when it is null. What is missing
// goes by its key into the collector, or else at once to the active error handler.
const Y_ExchangeValue* YRequiredValue(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                      Y_Error* error = nullptr);
const Y_ExchangeItemClass* YRequiredClass(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                          Y_Error* error = nullptr);
const Y_ExchangeItemSequence* YRequiredSequence(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                                Y_Error* error = nullptr);

// A value that may be missing or null: the field then stays as it was.
template <class T> void YReadValue(const Y_ExchangeItemClass& item, const Y_LStringW& key, T& field) {
  const Y_ExchangeValue* value = item.GetItemValue(key);
  if (value && !value->IsNull()) field = value->Get<X_DataType<T>>().GetValue();
}

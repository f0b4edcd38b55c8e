#pragma once
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

// The parts without which an item cannot be read. Null: it is missing, as is a value that is there but null. That is
// reported by its key: to the collector, or else at once to the active error handler.
const Y_ExchangeValue* YRequiredValue(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_Error* error = nullptr);
const Y_ExchangeItemClass* YRequiredClass(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                          Y_Error* error = nullptr);
const Y_ExchangeItemSequence* YRequiredSequence(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                                Y_Error* error = nullptr);

// A value that may be missing or null: then false, and the field stays as it was. So it does when an enumeration does
// not have the text, and when the value does not convert; that is reported, and fails the YReadItem around it.
template <class T>
bool YReadValue(const Y_ExchangeItemClass& item, const Y_LStringW& key, T& field) {
  const Y_ExchangeValue* value = item.GetItemValue(key);
  if (!value || value->IsNull()) return false;
  if constexpr (requires { field.Set(Y_LStringW()); }) {
    if (const Y_LStringW text = value->GetStringValue(); !text.IsEmpty()) field.Set(text);
  } else {
    const auto converted = value->Get<X_DataType<T>>();
    if (converted.IsNull()) return false;
    field = converted.GetValue();
  }
  return true;
}
// Always false: reports, as above, why a value that is there could not be read into its field. It has no text, or the
// enumeration does not have that key.
bool YRefuseValue(const Y_ExchangeValue& value, const Y_LStringW& enumeration, Y_Error* error);

// The same, and one that is missing or cannot be read is reported. A field that has a value keeps it for an empty key.
template <class T>
bool YReadRequired(const Y_ExchangeItemClass& item, const Y_LStringW& key, T& field, Y_Error* error = nullptr) {
  const Y_ExchangeValue* value = YRequiredValue(item, key, error);
  if (!value) return false;
  if constexpr (requires { field.Set(Y_LStringW()); }) {
    const Y_LStringW text = value->GetStringValue();
    return (text.IsEmpty() ? !field.IsEmpty() : field.Set(text)) || YRefuseValue(*value, field.ClassName(), error);
  } else {
    return YReadValue(item, key, field) || YRefuseValue(*value, {}, error);
  }
}

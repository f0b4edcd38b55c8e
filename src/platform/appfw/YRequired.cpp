#include "platform/appfw/YRequired.h"

template <class Part>
static const Part* Report(const Part* part, const Y_LStringW& message, const Y_LStringW& key, Y_Error* error) {
  if (part) return part;
  Y_Error own;
  (error ? *error : own).AddTailErrKey(message, {key});
  YGetActiveErrorHandler().HandleErrors(own);  // ignores an empty collector
  return nullptr;
}

const Y_ExchangeValue* YRequiredValue(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_Error* error) {
  const Y_ExchangeValue* value = item.GetItemValue(key);
  return Report(value && !value->IsNull() ? value : nullptr, L"YAPPFW_ERR_MISSING_XVALUE", key, error);
}
const Y_ExchangeItemClass* YRequiredClass(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_Error* error) {
  return Report(item.GetItemClass(key), L"YAPPFW_ERR_MISSING_XITEM", key, error);
}
const Y_ExchangeItemSequence* YRequiredSequence(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                                Y_Error* error) {
  return Report(item.GetItemSequence(key), L"YAPPFW_ERR_MISSING_XITEM", key, error);
}

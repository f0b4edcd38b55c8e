/*
 * Fetches the parts that an exchange item must have and reports a missing one by its key. The
 * lookups share one path: Require passes the pointer through and has Report tell of a null one,
 * either to the collector or to the user.
 */
#include "platform/appfw/YRequired.h"

static void Report(const Y_LStringW& message, const Y_StringParam_List& params, Y_Error* error) {
  if (error) error->AddTailErrKey(message, params);
  else YReportError(message, params);
}
template <class Part>
static const Part* Require(const Part* part, const Y_LStringW& message, const Y_LStringW& key, Y_Error* error) {
  if (!part) Report(message, {key}, error);
  return part;
}

const Y_ExchangeValue* YRequiredValue(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_Error* error) {
  const Y_ExchangeValue* value = item.GetItemValue(key);
  // Turns a value that is null into a null pointer, so callers need a single test.
  return Require(value && !value->IsNull() ? value : nullptr, L"YAPPFW_ERR_MISSING_XVALUE", key, error);
}
const Y_ExchangeItemClass* YRequiredClass(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_Error* error) {
  return Require(item.GetItemClass(key), L"YAPPFW_ERR_MISSING_XITEM", key, error);
}
const Y_ExchangeItemSequence* YRequiredSequence(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                                                Y_Error* error) {
  return Require(item.GetItemSequence(key), L"YAPPFW_ERR_MISSING_XITEM", key, error);
}

bool YRefuseValue(const Y_ExchangeValue& value, const Y_LStringW& enumeration, Y_Error* error) {
  const Y_LStringW text = value.GetStringValue();
  // The empty text is checked first, so it counts as missing for an enumeration too; only a text
  // that is there is quoted as an unknown key.
  if (text.IsEmpty()) Report(L"YAPPFW_ERR_MISSING_XVALUE", {value.GetName()}, error);
  else if (!enumeration.IsEmpty()) Report(L"YAPPFW_ERR_ENUM_KEY", {enumeration, YExcerpt(text)}, error);
  return false;  // what does not convert has been reported by its conversion
}

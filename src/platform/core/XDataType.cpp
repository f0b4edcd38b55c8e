/*
 * Turns values that may be null into text and back. Each type has a Write and a Read overload for
 * the same text form, and the templates at the end pick the pair by type. They deal with null
 * themselves, so no overload has to. Dates are read piece by piece from a view that shrinks from
 * the front, and anything left over makes the text malformed.
 */
#include "platform/core/XDataType.h"

#include <charconv>
#include <cmath>

#include "platform/core/YCharacters.h"
#include "platform/core/YMakeString.h"

namespace {
// The text form of each type, written and read.
Y_LStringW Write(const Y_LStringW& value) { return value; }
bool Read(const Y_LStringW& text, Y_LStringW& value) {
  value = text;
  return true;
}

Y_LStringW Write(Y_ID value) { return value.ToString(); }
bool Read(const Y_LStringW& text, Y_ID& value) { return value.FromString(text); }

Y_LStringW Write(Y_Currency value) { return value.ToString(); }
bool Read(const Y_LStringW& text, Y_Currency& value) { return value.FromString(text); }

Y_LStringW Write(bool value) { return value ? Y_LStringW(L"true") : L"false"; }
bool Read(const Y_LStringW& text, bool& value) {
  value = text == L"true" || text == L"1";
  return value || text == L"false" || text == L"0";
}

Y_LStringW Write(std::int32_t value) { return MakeString(value); }
bool Read(const Y_LStringW& text, std::int32_t& value) {
  std::int64_t number = 0;
  // The cast finds numbers that do not fit into 32 bits: 3000000000 becomes -1294967296, which
  // differs, so it is refused.
  if (!text.ToInt64(number) || number != std::int32_t(number)) return false;
  value = std::int32_t(number);
  return true;
}

Y_LStringW Write(double value) {
  if (std::isinf(value)) return value < 0 ? L"-INF" : Y_LStringW(L"INF");
  const double size = std::fabs(value);
  // Plain notation from 1e-7 to below 1e17: 12.5 gives "12.5", but 1e17 gives "1e+17". The longest
  // text, a negative number near 1e-7 with 17 digits, has 26 characters and fits the buffer.
  const bool isPlain = size == 0.0 || (size >= 1e-7 && size < 1e17);
  char text[32];  // the fewest digits that read back the same
  const auto form = isPlain ? std::chars_format::fixed : std::chars_format::scientific;
  return Y_LStringW::FromUtf8({text, std::to_chars(text, text + 32, value + 0.0, form).ptr});  // + 0.0 turns -0 into 0
}
bool Read(const Y_LStringW& text, double& value) {
  const bool isNegative = text == L"-INF";
  if (!isNegative && text != L"INF") return text.ToDouble(value);
  value = isNegative ? -HUGE_VAL : HUGE_VAL;
  return true;
}

// Takes a number of exactly so many digits, and the separator in front of it, from the text.
bool TakeDigits(std::wstring_view& text, const wchar_t* separator, std::size_t count, int& number) {
  // Surplus digits are left for the next separator to trip over: "2024-003-05" gives month 00,
  // then "3" stands where "-" is due.
  if (!text.starts_with(separator)) return false;
  text.remove_prefix(std::wcslen(separator));
  if (text.size() < count) return false;
  number = 0;
  for (wchar_t digit : text.substr(0, count)) {
    if (!YIsDigit(digit)) return false;
    number = number * 10 + (digit - L'0');
  }
  text.remove_prefix(count);
  return true;
}
bool TakeDate(std::wstring_view& text, Y_Date& date) {
  int year, month, day;
  if (!TakeDigits(text, L"", 4, year) || !TakeDigits(text, L"-", 2, month) || !TakeDigits(text, L"-", 2, day)) {
    return false;
  }
  date = Y_Date(year, month, day);
  return date.IsValid();
}

// What stands behind the seconds, of any length: other programs leave zeros out or write more places.
bool TakeFraction(std::wstring_view& text, int& milliseconds) {
  if (text.size() < 2 || text[0] != L'.') return text.empty();
  text.remove_prefix(1);
  // Digits after the third weigh 0, so they are cut, not rounded: ".5" adds 500, ".1239" adds 100
  // + 20 + 3 = 123. The caller must start with 0, since the digits are only added.
  for (int weight = 100; !text.empty() && YIsDigit(text[0]); weight /= 10, text.remove_prefix(1)) {
    milliseconds += (text[0] - L'0') * weight;
  }
  return true;
}

Y_LStringW Write(Y_Date value) {
  wchar_t text[16];
  const int length = std::swprintf(text, 16, L"%04d-%02d-%02d", value.GetYear(), value.GetMonth(), value.GetDay());
  return Y_LStringW(std::wstring_view(text, length));
}
bool Read(const Y_LStringW& text, Y_Date& value) {
  std::wstring_view rest = text;
  return TakeDate(rest, value) && rest.empty();
}

Y_LStringW Write(Y_DateTime value) {
  const Y_Time time = value.GetTime();
  wchar_t text[24];
  int length = std::swprintf(text, 24, L"T%02d:%02d:%02d", time.GetHour(), time.GetMinute(), time.GetSecond());
  // Padded to three places: 50 ms gives ".050", because ".50" would be read back as 500.
  if (const int ms = value.GetMillisecond()) length += std::swprintf(text + length, 24 - length, L".%03d", ms);
  Y_LStringW all = Write(value.GetDate());
  all += std::wstring_view(text, length);
  return all;
}
bool Read(const Y_LStringW& text, Y_DateTime& value) {
  std::wstring_view rest = text;
  Y_Date date;
  int hour, minute, second, ms = 0;
  if (!TakeDate(rest, date) || !TakeDigits(rest, L"T", 2, hour) || !TakeDigits(rest, L":", 2, minute) ||
      !TakeDigits(rest, L":", 2, second) || !TakeFraction(rest, ms) || !rest.empty())
    return false;
  value = Y_DateTime(date, Y_Time(hour, minute, second), ms);
  // Two digits reach up to 99, so the ranges are checked here; a second of 60 is refused. The
  // value is already set by then, but FromString drops it on false.
  return hour <= 23 && minute <= 59 && second <= 59;
}
}  // namespace

template <class T>
Y_LStringW X_DataType<T>::ToString() const {
  return IsNull() ? Y_LStringW() : Write(m_value);
}

template <class T>
bool X_DataType<T>::FromString(const Y_LStringW& text) {
  SetNull();
  // Empty text means null, except for a text value, where it is a real empty text. A null text is
  // also written as empty, so it comes back as empty and not as null.
  if (text.IsEmpty() && !std::same_as<T, Y_LStringW>) return true;
  T value{};
  if (!Read(text, value)) return false;
  *this = X_DataType(std::move(value));
  return true;
}

// The two templates are defined only here, so each type that uses them needs its line below;
// another type would fail to link.
#define X_TEXT_FORM(Type)                                                                 \
  template Y_LStringW X_DataType<Type>::ToString() const;                                 \
  template bool X_DataType<Type>::FromString(const Y_LStringW& text);
X_TEXT_FORM(Y_LStringW)
X_TEXT_FORM(Y_ID)
X_TEXT_FORM(bool)
X_TEXT_FORM(std::int32_t)
X_TEXT_FORM(double)
X_TEXT_FORM(Y_Currency)
X_TEXT_FORM(Y_Date)
X_TEXT_FORM(Y_DateTime)

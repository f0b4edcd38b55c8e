/*
 * Formats numbers as text, fills numbered placeholders in patterns, and splits and joins token
 * lists. MakeString scales a double to a whole number and leaves the digits to MakeDecimal, while
 * EvaluateString fetches its texts from a Y_StringParam_List, whose numbers start at 1.
 */
#include "platform/core/YMakeString.h"

#include <charconv>
#include <cmath>

#include "platform/core/YCharacters.h"
#include "platform/core/YCurrency.h"

Y_LStringW MakeDecimal(std::uint64_t digits, int places, bool negative, wchar_t separator) {
  wchar_t text[64], *const end = text + 64, *at = end;  // 20 digits, or up to 40 places
  places = std::clamp(places, 0, 40);
  // Digits come off lowest first, so the buffer is filled from its end. Running to written ==
  // places puts a zero before the separator: (5, 2) writes 5, 0, then the separator and 0, which
  // reads "0.05".
  for (int written = 0; written <= places || digits; ++written, digits /= 10) {
    if (written == places && places) *--at = separator;
    *--at = wchar_t(L'0' + digits % 10);
  }
  if (negative) *--at = L'-';
  return Y_LStringW(std::wstring_view(at, end - at));
}

Y_LStringW MakeString(double value, int decimals) {
  decimals = std::clamp(decimals, 0, 20);
  const double digits = RoundToWhole(std::fabs(value) * std::pow(10.0, decimals));
  // Below 2 to the 53rd a double holds every whole number exactly, so the cast loses nothing.
  // Testing digits > 0 keeps the sign off a rounded zero: -0.001 with 2 decimals is "0.00".
  if (digits < 0x1p53) return MakeDecimal(std::uint64_t(digits), decimals, value < 0 && digits > 0);
  if (!std::isfinite(value)) return value < 0 ? L"-INF" : Y_LStringW(L"INF");
  // The largest double has 309 digits before the point; with sign, point and 20 decimals that
  // makes 331 characters.
  char text[400];  // too large to have a tie
  return Y_LStringW::FromUtf8({text, std::to_chars(text, text + 400, value, std::chars_format::fixed, decimals).ptr});
}

Y_LStringW PadWithZeros(Y_LStringW text, int length) {
  while (text.Length() < length) text = L"0" + text;
  return text;
}

Y_LStringW YExcerpt(const Y_LStringW& text) {
  constexpr int most = 200;
  return text.Length() <= most ? text : Y_LStringW(std::wstring_view(text).substr(0, most)) + L"...";
}

void Y_StringParam_List::SetParam(int number, Y_LStringW text) {
  if (number < 1) return;
  // Skipped numbers become empty texts: setting only parameter 3 makes Anzahl() 3.
  if (number > Anzahl()) m_texts.resize(number);
  m_texts[number - 1] = std::move(text);
}

Y_LStringW Y_StringParam_List::GetParam(int number) const {
  return number >= 1 && number <= Anzahl() ? m_texts[number - 1] : Y_LStringW();
}

Y_LStringW EvaluateString(const Y_LStringW& pattern, const Y_StringParam_List& params) {
  std::wstring_view rest = pattern;
  if (rest.find(L"@(") == rest.npos) return pattern;
  Y_LStringW text;
  for (std::size_t found; (found = rest.find(L"@(")) != rest.npos;) {
    std::size_t end = found + 2;
    int number = 0;
    for (; end < rest.size() && YIsDigit(rest[end]); ++end) {
      // The cap after each digit keeps a long run of digits from overflowing the int.
      number = std::min(number * 10 + int(rest[end] - L'0'), 1'000'000);
    }
    // At least one digit and a closing bracket are required; anything else is copied as it stands.
    // In "a@(1)b" found is 1 and end is 4, so "a" and parameter 1 are appended and "b" remains.
    const bool isPlaceholder = end > found + 2 && end < rest.size() && rest[end] == L')';
    text += rest.substr(0, isPlaceholder ? found : end);
    if (isPlaceholder) text += params.GetParam(number);
    rest.remove_prefix(isPlaceholder ? end + 1 : end);
  }
  text += rest;
  return text;
}

Y_String_Array StringToTokenList(const Y_LStringW& text, wchar_t separator) {
  Y_String_Array tokens;
  if (text.IsEmpty()) return tokens;
  std::wstring_view rest = text;
  for (std::size_t end; (end = rest.find(separator)) != rest.npos; rest.remove_prefix(end + 1)) {
    tokens.push_back(Y_LStringW(rest.substr(0, end)));
  }
  // The part behind the last separator is a token even when empty: "a," gives "a" and "".
  tokens.push_back(Y_LStringW(rest));
  return tokens;
}

Y_LStringW TokenListToString(std::span<const Y_LStringW> tokens, std::wstring_view separator) {
  Y_LStringW text;
  for (std::size_t i = 0; i < tokens.size(); ++i) {
    if (i) text += separator;
    text += tokens[i];
  }
  return text;
}

#pragma once
#include "platform/core/YLStringW.h"

// What numbers, names and formulas are made of, whatever the language
constexpr bool YIsDigit(wchar_t c) { return c >= L'0' && c <= L'9'; }
constexpr bool YIsLetter(wchar_t c) { return (c >= L'A' && c <= L'Z') || (c >= L'a' && c <= L'z'); }
Y_LStringW YTrim(std::wstring_view text, std::wstring_view blanks = L" \t\r\n");  // without them at its ends

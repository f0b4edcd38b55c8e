/*
 * Runs number formatting, placeholder filling and token splitting through tables of input and
 * expected text. The loop of a table treats its rows alike, so a new case is a new row.
 */
#include "platform/core/YMakeString.h"

namespace {
// Rounding follows the decimal number as written: 1.005 gives 1.01 although its binary value lies
// just below. A result of zero loses its minus sign, and -1 decimals act like 0.
TEST(YMakeString, WritesExactlyTheDecimals) {
  const struct {
    double value;
    int decimals;
    const wchar_t* text;
  } cases[] = {
      {1.005, 2, L"1.01"}, {-0.001, 2, L"0.00"}, {-1.5, 0, L"-2"},
      {0.05, 1, L"0.1"},   {12.0, 3, L"12.000"}, {1e20, 2, L"100000000000000000000.00"},
      {0.0, 0, L"0"},      {1.5, -1, L"2"},
  };
  for (const auto& c : cases) EXPECT_EQ(MakeString(c.value, c.decimals), c.text);
  EXPECT_EQ(MakeString(std::numeric_limits<std::int64_t>::min()), L"-9223372036854775808");
  EXPECT_EQ(MakeString(std::numeric_limits<std::uint64_t>::max()), L"18446744073709551615");
}

TEST(YMakeString, FillsPlaceholdersOnce) {
  const struct {
    const wchar_t *pattern, *text;
  } cases[] = {
      {L"@(1) an @(2)", L"AB an @(1)"},  // a name that looks like a placeholder stays as it is
      {L"@(2)@(2)", L"@(1)@(1)"},
      {L"a@(7)b@(99999999999)c", L"abc"},
      {L"@(x) @( @() 5@(1", L"@(x) @( @() 5@(1"},
      {L"@(@(1))", L"@(AB)"},
      {L"ohne", L"ohne"},
  };
  // The second parameter looks like a placeholder itself, so a second pass over the result would
  // show as AB.
  const Y_StringParam_List params = {L"AB", L"@(1)"};
  for (const auto& c : cases) EXPECT_EQ(EvaluateString(Y_LStringW(std::wstring_view(c.pattern)), params), c.text);

  Y_StringParam_List later;
  // Setting number 3 in an empty list makes it three long, with 1 and 2 empty.
  later.SetParam(3, L"C");
  EXPECT_EQ(later.Anzahl(), 3);
  EXPECT_EQ(EvaluateString(L"@(1)-@(3)", later), L"-C");
}

TEST(YMakeString, TokensKeepEmptyOnes) {
  const Y_String_Array tokens = StringToTokenList(L";a; b;", L';');
  ASSERT_EQ(tokens.size(), 4u);
  EXPECT_EQ(tokens[0], L"");
  EXPECT_EQ(tokens[2], L" b");
  EXPECT_EQ(TokenListToString(tokens, L';'), L";a; b;");
  EXPECT_EQ(TokenListToString(tokens, L", "), L", a,  b, ");
  EXPECT_TRUE(StringToTokenList(L"", L';').empty());
}
}  // namespace

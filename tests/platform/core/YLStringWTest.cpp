/*
 * Checks a text class that owns its characters: changing a text does not reach its copies, and a
 * text does not depend on the buffer it was made from. Further tests cover the way to and from
 * UTF-8, upper and lower case, and the reading of numbers. Bad bytes become U+FFFD, and a text
 * that is not wholly a number is refused.
 */
#include "platform/core/YLStringW.h"

namespace {
Y_LStringW Made(std::wstring_view text) { return Y_LStringW(text); }
Y_LStringW Numbered(int number) {  // as a host makes the number of a document
  wchar_t buffer[20];
  std::swprintf(buffer, std::size(buffer), L"R-%d", number);
  // The buffer ends with this function, so the text made on return must have copied it.
  return buffer;
}

TEST(YLStringW, CopiesStayWhenTheOriginalChanges) {
  Y_LStringW text = Made(L"Fenster");
  const Y_LStringW copy = text;
  text += L" 2";
  text += text;  // a part of itself, while it grows
  text += std::wstring_view(text).substr(0, 7);
  EXPECT_EQ(copy, L"Fenster");
  EXPECT_EQ(text, L"Fenster 2Fenster 2Fenster");
  text.Replace(L"Fenster", L"Tür");
  EXPECT_EQ(text, L"Tür 2Tür 2Tür");
  // The replacement is a view into the very text that is being changed, its first T, and has to
  // stay readable until the last place is filled.
  text.Replace(L"Tür", std::wstring_view(text).substr(0, 1));
  EXPECT_EQ(text, L"T 2T 2T");
  text.Replace(L"", L"x");
  text.Replace(L"T", L"");
  EXPECT_EQ(text, L" 2 2");
}

TEST(YLStringW, OutlivesTheBufferThatItWasMadeFrom) {
  const Y_LStringW first = Numbered(1), second = Numbered(2);
  EXPECT_EQ(first, L"R-1");
  EXPECT_EQ(second, L"R-2");
}

TEST(YLStringW, ReadsUtf8AndMarksWhatIsNone) {
  // Some literals are split after an escape because a b behind \xFF or \x82 would count as a
  // further hex digit. A sequence of full length with a forbidden value gives one mark as a whole,
  // while C0 and AF can neither start a character nor form one together, which gives two.
  const struct {
    std::string_view utf8;
    const wchar_t* text;
  } cases[] = {
      {"Maß 3 € 𝄞", L"Maß 3 € 𝄞"},
      {"a\xFF"
       "b",
       L"a\uFFFDb"},
      {"a\xE2\x82", L"a\uFFFD"},  // ends within a character
      {"a\xE2\x82"
       "b",
       L"a\uFFFDb"},
      {"\xC0\xAF", L"\uFFFD\uFFFD"},  // a slash in disguise
      {"\xE0\x80\xAF", L"\uFFFD"},
      {"\xED\xA0\x80", L"\uFFFD"},      // half of a pair
      {"\xF4\x90\x80\x80", L"\uFFFD"},  // behind the last character
      {{"a\0b", 3}, L"a\uFFFDb"},
  };
  for (const auto& c : cases) EXPECT_EQ(Y_LStringW::FromUtf8(c.utf8), c.text);
  EXPECT_EQ(Y_LStringW(L"Maß 3 € 𝄞").ToUtf8(), "Maß 3 € 𝄞");
  EXPECT_EQ(Made({L"a\0b", 3}).ToUtf8(),
            "a\xEF\xBF\xBD"
            "b");
}

TEST(YLStringW, KnowsTheCaseOfEuropeanLetters) {
  // The sign × lies among the capitals, 32 below ÷, so a plain shift of the whole range would turn
  // one into the other.
  const struct {
    const wchar_t *upper, *lower;
  } pairs[] = {
      {L"ÄÖÜ ÀÉÎÕØÞ 12×÷", L"äöü àéîõøþ 12×÷"}, {L"ŁÓDŹ ČŠŽ ŐŰ ŸĐĦŊ", L"łódź čšž őű ÿđħŋ"},
      {L"ȘȚ ĲĿ ƏƠƯ ẠỸ", L"șț ĳŀ əơư ạỹ"},       {L"ΆΈΉΊΌΎΏ ΑΡΣΩΫ", L"άέήίόύώ αρσωϋ"},
      {L"ЀЁЏ АЯ ҐҒ ӀӁ ӐԮ", L"ѐёџ ая ґғ ӏӂ ӑԯ"},
  };
  for (const auto& pair : pairs) {
    const Y_LStringW upper = Made(pair.upper), lower = Made(pair.lower);
    EXPECT_EQ(upper.ToLower(), lower);
    EXPECT_EQ(lower.ToUpper(), upper);
    EXPECT_EQ(upper.CompareNoCase(lower), 0);
  }
  // These do not go both ways, so they are kept out of the pairs: ß stays as it is, and ς shares
  // its capital with σ.
  EXPECT_EQ(Y_LStringW(L"Straße ς").ToUpper(), L"STRAßE Σ");
  EXPECT_EQ(Y_LStringW(L"STRAẞE").CompareNoCase(L"straße"), 0);
  EXPECT_LT(Y_LStringW(L"Y_At").CompareNoCase(L"y_atz"), 0);
  EXPECT_GT(Y_LStringW(L"b").CompareNoCase(L"A"), 0);
  EXPECT_LT(Y_LStringW(L"B"), Y_LStringW(L"a"));  // the exact order heeds case
}

TEST(YLStringW, ReadsWholeNumbersOnly) {
  // 9223372036854775808 is one more than the largest 64-bit number and must be refused, not
  // wrapped round; the smallest one, further down, still has to be read.
  std::int64_t number = 7;
  for (const wchar_t* text :
       {L"", L" 1", L"1 ", L"1.0", L"1e3", L"0x1", L"+-1", L"--1", L"9223372036854775808", L"١"}) {
    EXPECT_FALSE(Made(text).ToInt64(number)) << Made(text).ToUtf8();
  }
  EXPECT_EQ(number, 7);  // untouched
  EXPECT_TRUE(Y_LStringW(L"-9223372036854775808").ToInt64(number));
  EXPECT_EQ(number, std::numeric_limits<std::int64_t>::min());

  double value = 7;
  for (const wchar_t* text : {L"", L"inf", L"nan", L"1,5", L"1.5.", L"1e999", L"12 m", L"."}) {
    EXPECT_FALSE(Made(text).ToDouble(value)) << Made(text).ToUtf8();
  }
  EXPECT_FALSE(Y_LStringW(L"1.5").ToDouble(value, L','));  // would otherwise pass for a thousand
  EXPECT_EQ(value, 7);
  EXPECT_TRUE(Y_LStringW(L"+1234,5").ToDouble(value, L','));
  EXPECT_EQ(value, 1234.5);
}
}  // namespace

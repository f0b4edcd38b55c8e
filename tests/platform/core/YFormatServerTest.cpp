/*
 * Writes numbers and dates by format, reads numbers back and looks up registered formats. The
 * German helper swaps the roles of point and comma, which makes texts such as 1.5 open to doubt.
 * The reading tests check that a doubtful text is refused, while one with unusual spaces,
 * apostrophes or minus signs is still understood.
 */
#include "platform/core/YFormatServer.h"

#include <gtest/gtest.h>

#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"

namespace {
Y_CurrencyFormat German(const Y_LStringW& symbol = {}) {
  Y_CurrencyFormat format;
  format.SetDecimalSeparator(L',');
  format.SetThousandSeparator(L'.');
  format.SetSymbol(symbol);
  return format;
}

TEST(YFormatServerTest, WritesAndReadsNumbers) {
  const Y_CurrencyFormat euro = German(L"€");
  // As a double, 1.005 is slightly less than that and still has to round up to 1.01; -0.004 rounds
  // to zero and must lose its minus sign.
  const struct {
    double value;
    Y_LStringW plain, german;
  } cases[] = {
      {0.0, L"0.00", L"0,00 €"},
      {-0.004, L"0.00", L"0,00 €"},
      {1.005, L"1.01", L"1,01 €"},
      {-999.994, L"-999.99", L"-999,99 €"},
      {999.995, L"1000.00", L"1.000,00 €"},
      {-1234567.5, L"-1234567.50", L"-1.234.567,50 €"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Y_NumberBaseFormat().ToString(c.value), c.plain);
    EXPECT_EQ(euro.ToString(c.value), c.german);
    EXPECT_EQ(euro.ToString(Y_Currency::FromDouble(c.value)), c.german);
    double read = 99.0;
    EXPECT_TRUE(euro.FromString(c.german, read));
    EXPECT_NEAR(read, c.value, 0.0051);
  }
}

TEST(YFormatServerTest, ReadsOnlyWhatCannotBeMisunderstood) {
  // With the point between thousands, 1.234,5 passes but 1.5 does not, as a group needs three
  // digits. A first group of four digits, of none or of a lone 0 is refused as well: 0.125 might
  // be meant as an eighth. A refused text leaves value at its 0.
  const struct {
    Y_LStringW text;
    bool isNumber;
    double value;
  } cases[] = {
      {L"1234,5", true, 1234.5}, {L" 1.234,5€ ", true, 1234.5},
      {L"+,5", true, 0.5},       {L"1,2345", true, 1.2345},
      {L"1.5", false, 0},        {L"1234.567", false, 0},
      {L".500", false, 0},       {L"1,234.5", false, 0},
      {L"", false, 0},           {L"-", false, 0},
      {L",", false, 0},          {L"1e5", false, 0},
      {L"1-2", false, 0},        {L"INF", false, 0},
      {L"€", false, 0},          {L"5 $", false, 0},
      {L"0.125", false, 0},      {L"-1.000", true, -1000},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.text.ToUtf8());
    double value = 0.0;
    EXPECT_EQ(German(L"€").FromString(c.text, value), c.isNumber);
    EXPECT_EQ(value, c.value);
    EXPECT_EQ(German(L"€").ToCurrency(c.text), Y_Currency::FromDouble(c.value));
  }
}

TEST(YFormatServerTest, ReadsNumbersFromWebPagesAndSpreadsheets) {
  // A separator stands for its relatives too: the apostrophe for U+2019, a space for the narrow
  // U+202F, and the no-break space for a plain one. U+2212 counts as a minus.
  const std::pair<wchar_t, Y_LStringW> cases[] = {{L'\'', L"-1'234.5"},
                                                  {L'\'', L"-1\u2019234.5"},
                                                  {L' ', L"\u22121\u202F234.5\u00A0€"},
                                                  {L'\u00A0', L"-1 234.5 €"}};
  for (const auto& [separator, text] : cases) {
    Y_NumberBaseFormat format;
    format.SetThousandSeparator(separator);
    format.SetSymbol(L"€");
    double value = 0;
    EXPECT_TRUE(format.FromString(text, value));
    EXPECT_EQ(value, -1234.5) << text.ToUtf8();
    format.SetSymbol(L"F\u202FCFA");
    EXPECT_TRUE(format.FromString(format.ToString(value), value));
  }
}

TEST(YFormatServerTest, WritesDates) {
  const Y_Date date(2024, 12, 30);  // a Monday: the first week of 2025
  // By ISO 8601 a week belongs to the year of its Thursday, here 2 January 2025; with @WW@ in the
  // pattern yyyy therefore gives 2025, and without it 2024.
  EXPECT_EQ(Y_DateFormat(L"yyyy@WW@").ToString(date), L"202501");
  EXPECT_EQ(Y_DateFormat(L"yyyyMMdd").ToString(date), L"20241230");
  EXPECT_EQ(Y_DateFormat(L"dd.MM.yyyy, HH:mm:ss Uhr").ToString(Y_DateTime(date, Y_Time(9, 5, 7))),
            L"30.12.2024, 09:05:07 Uhr");
  EXPECT_EQ(Y_TimeFormat(L"HH:mm").ToString(Y_Time(23, 4, 0)), L"23:04");
  EXPECT_TRUE(Y_DateFormat(L"dd.MM.yyyy").ToString(Y_Date()).IsEmpty());
  EXPECT_TRUE(Y_DateFormat(L"dd.MM.yyyy").ToString(Y_DateTime()).IsEmpty());
}

TEST(YFormatServerTest, FindsFormatsByNameAndKind) {
  Y_FormatServer server;
  EXPECT_EQ(server.GetFormat<Y_NumberBaseFormat>(L"STANDARD"), nullptr);
  server.RegisterFormat(L"STANDARD", Y_NumberBaseFormat());
  server.RegisterFormat(L"STANDARD", Y_DateFormat(L"dd"));
  EXPECT_NE(server.GetFormat<Y_NumberBaseFormat>(L"STANDARD"), nullptr);
  EXPECT_NE(server.GetFormat<Y_DateFormat>(L"STANDARD"), nullptr);
  EXPECT_EQ(server.GetFormat<Y_CurrencyFormat>(L"STANDARD"), nullptr);
  const auto euro = server.RegisterFormat(L"EUR", German(L"€"));
  EXPECT_EQ(server.GetFormat<Y_CurrencyFormat>(L"EUR"), euro);
  // The lookup accepts a currency format as a number format, but not the other way round, as the
  // null for STANDARD above shows.
  EXPECT_EQ(server.GetFormat<Y_NumberBaseFormat>(L"EUR"), euro);
}
}  // namespace

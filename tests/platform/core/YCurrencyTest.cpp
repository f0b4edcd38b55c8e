/*
 * Compares amounts, which count ten-thousandths in 64 bits, with results computed in whole
 * numbers. The random tests calculate in double as a caller would, let FromDouble round once at
 * the end, and expect the cent that Rounded finds. The tables and single checks then fix the
 * edges: ties go away from zero, sums stop at the largest amount, division by zero gives zero, and
 * text that is refused leaves zero. Percentages and the tolerance for comparing doubles follow at
 * the end.
 */
#include "platform/core/YCurrency.h"

#include <random>

#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"

namespace {
// __int128 is an extension of the compiler; the keyword in front keeps pedantic builds from
// complaining.
__extension__ using Wide = __int128;

// value / by in whole numbers, half away from zero.
std::int64_t Rounded(Wide value, Wide by) { return std::int64_t((value < 0 ? value - by / 2 : value + by / 2) / by); }

TEST(YCurrency, PriceTimesQuantityIsRightToTheCent) {
  // A fixed seed, so a failure comes back with the same numbers.
  std::mt19937_64 random(4711);
  for (int i = 0; i < 500'000; ++i) {  // up to 10 billion
    // The shift by up to 29 bits spreads the amounts over all magnitudes; without it nearly all
    // would be in the billions.
    const std::int64_t cents = std::int64_t(random() % 100'000'000'000) >> random() % 30;
    const std::int64_t thousandths = std::int64_t(random() % 20'000) - 10'000;
    const Y_Currency total = Y_Currency::FromDouble((cents / 100.0) * (thousandths / 1000.0), 2);
    // Cents times thousandths is divided by 1000 to get cents, then multiplied by 100 for
    // ten-thousandths: 250 * 1500 gives 375 cents, which is 37500.
    ASSERT_EQ(total.ToTenThousandths(), Rounded(Wide(cents) * thousandths, 1000) * 100)
        << cents << " * " << thousandths;
  }
}

TEST(YCurrency, DiscountsAreRightToTheCent) {
  std::mt19937_64 random(4712);
  for (int i = 0; i < 500'000; ++i) {
    const std::int64_t cents = std::int64_t(random() % 5'000'000) >> random() % 20, pieces = random() % 10 + 1;
    const int rate = int(random() % 10'000);  // hundredths of a percent
    const double price = cents / 100.0 * double(pieces);
    const Y_Currency rest = Y_Currency::FromDouble(Y_Percent::CalcPercentageRemainder(rate / 100.0, price), 2);
    const Y_Currency more = Y_Currency::FromDouble(Y_Percent::CalcPercentageNew(rate / 100.0, price), 2);
    const Y_Currency share = Y_Currency::FromDouble(Y_Percent::CalcPercentage(rate / 100.0, price), 2);
    const Wide exact = Wide(cents) * pieces;
    // For 1999 cents less 12.5 percent: 1999 * 8750 / 10000 = 1749.125, so 1749 cents and 174900
    // ten-thousandths.
    ASSERT_EQ(rest.ToTenThousandths(), Rounded(exact * (10'000 - rate), 10'000) * 100) << price << " - " << rate;
    ASSERT_EQ(more.ToTenThousandths(), Rounded(exact * (10'000 + rate), 10'000) * 100) << price << " + " << rate;
    ASSERT_EQ(share.ToTenThousandths(), Rounded(exact * rate, 10'000) * 100) << price << " * " << rate;
  }
}

// 1.005 has no exact double and lies just below, yet must become 1.01. 1.00495 must not: rounded
// to four places first it would be 1.0050, and a second rounding would lift it to 1.01. What does
// not fit into an amount, as 1e300 or NaN, gives 0.
TEST(YCurrency, RoundsADoubleOnce) {
  const struct {
    double value;
    int places;
    const wchar_t* text;
  } cases[] = {
      {1.005, 2, L"1.01"},
      {1.1 * 1.15, 2, L"1.27"},
      {1.00499, 2, L"1"},
      {1.00495, 2, L"1"},
      {-1.005, 2, L"-1.01"},
      {2.5, 0, L"3"},
      {-0.004, 2, L"0"},
      {0.00005, 4, L"0.0001"},
      {1e300, 2, L"0"},
      {std::nan(""), 2, L"0"},
      {9e14, 4, L"900000000000000"},
      {450359962737.0497, 4, L"450359962737.0497"},  // an odd number beyond 2^52 when scaled
  };
  for (const auto& c : cases) EXPECT_EQ(Y_Currency::FromDouble(c.value, c.places).ToString(), c.text) << c.value;
  // From 2^52 on, doubles have no fraction. Adding 0.5 here would fall between two neighbours and
  // come out as 2^52 + 2.
  EXPECT_EQ(RoundToWhole(0x1p52 + 1), 0x1p52 + 1);
  // A small negative number must become plain zero, without a sign that would show up as "-0".
  EXPECT_FALSE(std::signbit(RoundToWhole(-0.3)));
}

TEST(YCurrency, CountsExactlyAndNeverWraps) {
  const Y_Currency most = Y_Currency::FromTenThousandths(std::numeric_limits<std::int64_t>::max());
  EXPECT_EQ(most + Y_Currency(1, 0), most);
  EXPECT_EQ(-most - Y_Currency(1, 0), -most);
  EXPECT_EQ(most * -2, -most);
  // The smallest amount is the negative of the largest, so negation and Abs cannot overflow.
  EXPECT_EQ(Y_Currency(std::numeric_limits<std::int64_t>::min(), 0), -most);
  EXPECT_EQ((-most).Abs(), most);
  EXPECT_EQ(Y_Currency(10, 0) / 3, Y_Currency(3, 3333));
  // 5 / 2 is 2.5 ten-thousandths and becomes 3; the sign of either operand changes only the sign
  // of the result.
  EXPECT_EQ(Y_Currency(0, 5) / 2, Y_Currency(0, 3));  // half away from zero
  EXPECT_EQ(Y_Currency(0, -5) / 2, Y_Currency(0, -3));
  EXPECT_EQ(Y_Currency(0, 5) / -2, Y_Currency(0, -3));
  EXPECT_EQ(Y_Currency(0, 1) / 3, Y_Currency());
  EXPECT_EQ(Y_Currency(7, 0) / 0, Y_Currency());
  EXPECT_EQ(Y_Currency(1, 50).Round(2), Y_Currency(1, 100));
  EXPECT_EQ(Y_Currency(-1, -49).Round(2), Y_Currency(-1, 0));
  EXPECT_EQ(Y_Currency(2, 5000).Round(0), Y_Currency(3, 0));
}

// The places are a minimum: 12,5 is filled up to 12,50, but -0,005 keeps its third digit. More
// than four are never written, so 9 gives 1,0000.
TEST(YCurrency, ReadsWhatItWrites) {
  const struct {
    Y_Currency amount;
    int places;
    const wchar_t* text;
  } cases[] = {
      {{12, 5000}, 0, L"12,5"},
      {{12, 5000}, 2, L"12,50"},
      {{0, -50}, 2, L"-0,005"},
      {{0, 0}, 0, L"0"},
      {{1, 0}, 9, L"1,0000"},
      {Y_Currency::FromTenThousandths(-std::numeric_limits<std::int64_t>::max()), 0, L"-922337203685477,5807"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(c.amount.ToString(L',', c.places), c.text);
    Y_Currency read;
    EXPECT_TRUE(read.FromString(c.amount.ToString(L',', c.places), L','));
    EXPECT_EQ(read, c.amount);
  }
  Y_Currency read;
  EXPECT_TRUE(read.FromString(L"+.00005"));
  EXPECT_EQ(read, Y_Currency(0, 1));
  // More digits than a 64-bit number can hold, and still the fifth one decides: 4 rounds down.
  EXPECT_TRUE(read.FromString(L"1.00004999999999999999999999999999999999999999"));
  EXPECT_EQ(read, Y_Currency(1, 0));
  // Among them the next whole number above the largest amount, 922337203685477.5807, and a comma
  // where the point is expected. A failed read must clear what the previous one left.
  for (const wchar_t* text : {L"", L".", L"-", L"1,5", L"1.5.", L"1e3", L"1.123456x", L"--1", L"922337203685478",
                              L"99999999999999999999999999999999999999999999999999"}) {
    EXPECT_FALSE(read.FromString(Y_LStringW(std::wstring_view(text)))) << Y_LStringW(std::wstring_view(text)).ToUtf8();
    EXPECT_TRUE(read.IsZero());
  }
}

// A rate on a base of zero is infinite, but it counts as 0 wherever an amount is calculated, so no
// infinity gets into prices.
TEST(YPercent, AnInfiniteRateReachesNoAmount) {
  const Y_Percent infinite = Y_Percent::CalcPercent(5.0, 0.0);
  EXPECT_TRUE(infinite.IsInfinite());
  EXPECT_EQ(infinite.GetValue(), 0.0);
  EXPECT_EQ(Y_Percent::CalcPercentage(infinite, 100.0), 0.0);
  EXPECT_EQ(Y_Percent::CalcPercentageRemainder(infinite, 0.1), 0.1);
  EXPECT_GT(infinite, Y_Percent(1e300));
  EXPECT_TRUE(Y_Percent(std::nan("")).IsInfinite());
  EXPECT_EQ(Y_Percent::CalcPercent(Y_Currency(0, 700), Y_Currency(0, 7000)), Y_Percent(10.0));
  // The surcharge that undoes a discount: 25 off 100 leaves 75, and 75 needs 33.33 percent to be
  // 100 again. At 100 percent nothing is left to divide by, hence 0.
  EXPECT_DOUBLE_EQ(Y_Percent(25.0).GetValueInverted(), 100.0 / 3);
  EXPECT_EQ(Y_Percent(100.0).GetValueInverted(), 0.0);
}

TEST(YDouble, EqualWithinTheToleranceOfTheReference) {
  EXPECT_TRUE(AreDoublesEqual(0.1 + 0.2, 0.3));
  EXPECT_TRUE(AreDoublesEqual(1e-14, 0.0));
  EXPECT_FALSE(AreDoublesEqual(1e-12, 0.0));
  EXPECT_FALSE(AreDoublesEqual(5.0, Y_Double_Limits::GetInfinity()));

  Y_DoubleAverager averager;
  EXPECT_TRUE(averager.AllValuesAreEqual());
  EXPECT_EQ(averager.GetAverage(), 0.0);
  for (double value : {3.0, 3.0, 6.0}) averager.AddValue(value);
  EXPECT_FALSE(averager.AllValuesAreEqual());
  EXPECT_EQ(averager.GetAverage(), 4.0);
}
}  // namespace

/*
 * Checks how doubles from calculations become amounts. Random calculations are compared with
 * whole-number arithmetic, and fixed examples cover the values close to half a cent. A price
 * without a rounder keeps four decimal places, one with a rounder rounds each value newly set, and
 * an amount read from an archive stays as stored. Numbers that cannot be an amount become zero and
 * are reported.
 */
#include "platform/trade/YPreis.h"

#include <cmath>
#include <limits>
#include <random>

#include "platform/core/YArchive.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YWaehrung.h"
#include "support/RecordingErrorHandler.h"

namespace {
const Y_Waehrung& Euro() {
  static const Y_Waehrung euro({.IsoCode = L"EUR", .Symbol = L"€", .Bezeichnung = L"Euro"});
  return euro;
}
// An amount counts ten-thousandths, so a cent is 100 of them.
Y_Currency Cent(std::int64_t cent) { return Y_Currency::FromTenThousandths(cent * 100); }

// The paper calculation: a fraction of whole numbers, rounded half away from zero.
std::int64_t Bruch(__int128 zaehler, __int128 nenner) {
  // Works on the absolute value, since whole division cuts towards zero: 5/2 gives (10 + 2) / 4 =
  // 3, and -5/2 gives -3. The denominator must be positive.
  const __int128 betrag = ((zaehler < 0 ? -zaehler : zaehler) * 2 + nenner) / (nenner * 2);
  return std::int64_t(zaehler < 0 ? -betrag : betrag);
}

TEST(YPreis, NoWrongCentInMillionsOfCalculations) {
  // Pairs a formula in doubles with its exact counterpart. Both get the same cents and the same k,
  // and their results must agree to the cent.
  struct Rechnung {
    const char* name;
    int groessterFaktor;                              // of a whole number k from 1 on
    double (*wert)(double betrag, int k);             // as callers write it, betrag in units
    std::int64_t (*exakt)(std::int64_t cent, int k);  // in cents
  };
  // For 10000 cents and k = 1900 the first entry computes 100 * 19 * 0.01 = 19.00, and its exact
  // side 10000 * 1900 / 10000 = 1900 cents.
  const Rechnung rechnungen[] = {
      {"VAT of k hundredths of a percent", 3000, [](double b, int k) { return b * (k / 100.0) * 0.01; },
       [](std::int64_t c, int k) { return Bruch(__int128(c) * k, 10000); }},
      {"VAT contained in a gross amount", 3000, [](double b, int k) { return b * (k / 100.0) / (100 + k / 100.0); },
       [](std::int64_t c, int k) { return Bruch(__int128(c) * k, 10000 + k); }},
      {"times a quantity of k thousandths", 999999, [](double b, int k) { return b * (k / 1000.0); },
       [](std::int64_t c, int k) { return Bruch(__int128(c) * k, 1000); }},
      {"less a discount of k tenths of a percent", 900, [](double b, int k) { return b * (1 - k / 10.0 * 0.01); },
       [](std::int64_t c, int k) { return Bruch(__int128(c) * (1000 - k), 1000); }},
      {"over k pieces", 5000, [](double b, int k) { return b / k; }, [](std::int64_t c, int k) { return Bruch(c, k); }},
  };
  // The fixed seed gives the same numbers in every run, so a reported failure can be repeated.
  std::mt19937_64 zufall(20240305);
  for (const Rechnung& rechnung : rechnungen) {
    int falsche = 0;
    for (int i = 0; i < 400000; ++i) {
      const std::int64_t groesse = std::array{10000, 1000000, 1000000000}[i % 3];  // up to 100, 10 000, 10 million
      // Converted to a signed number before the subtraction, or negative amounts would wrap
      // around. The smallest size gives -10000 to 9999 cents.
      const std::int64_t cent = std::int64_t(zufall() % (2 * groesse)) - groesse;
      // Starts at 1, so the division by k pieces never meets a zero.
      const int k = 1 + int(zufall() % rechnung.groessterFaktor);
      const std::int64_t exakt = rechnung.exakt(cent, k);
      if (std::abs(exakt) > 100000000000) continue;  // a billion: far beyond it a double has too few digits
      const Y_Preis preis(rechnung.wert(Cent(cent).ToDouble(), k), &Euro());
      if (preis.GetValue() == Cent(exakt)) continue;
      // The first three failures of a formula are described and the others just counted, which
      // keeps the output readable.
      if (++falsche <= 3) ADD_FAILURE() << rechnung.name << ": " << cent << " cents, k = " << k;
    }
    EXPECT_EQ(falsche, 0) << rechnung.name;
  }
}

TEST(YPreis, WorkedExamples) {
  // The double for 1.005 is slightly less than it looks and still has to become 1.01, while
  // 1.00499 has to stay at 1.00. Any allowance for such errors must therefore be smaller than
  // 0.00001.
  const struct {
    double wert;
    std::int64_t cent;
  } faelle[] = {
      {109.989, 10999},
      {-42.0168, -4202},
      {100.0 / 3, 3333},
      {0.06 * 19 * 0.01, 1},
      {1.005, 101},
      {2.675, 268},
      {-1.005, -101},
      {1.00499, 100},
      {0.996, 100},
      {100 * 10 * 0.01, 1000},
      {90 * 5 * 0.01, 450},
      {85.50 / 0.95, 9000},
      {119.0 * 19 / 119, 1900},
      {200 * -5 * 0.01, -1000},
      {20.00 * 1.5, 3000},
      {-0.004, 0},
      {1.00495, 100},  // to four places first it would become 1.005 and then 1.01
  };
  for (const auto& fall : faelle) EXPECT_EQ(Y_Preis(fall.wert, &Euro()).GetValue(), Cent(fall.cent)) << fall.wert;
  const Y_Preis hundert(100.0, &Euro());
  EXPECT_EQ((hundert / 3).GetValue(), Cent(3333));
  // Each step is rounded: 100 / 3 is 33.33, and three times that is 99.99, not 100.
  EXPECT_EQ((hundert / 3 * 3).GetValue(), Cent(9999));
  // Division by zero gives a price of zero.
  EXPECT_TRUE((hundert / 0).IsZeroValue());
}

TEST(YPreis, OnlyARounderRounds) {
  Y_Preis preis;
  // Setting the currency brings no rounder with it, unlike the constructor that takes one.
  preis.SetWaehrung(&Euro());
  preis.SetValue(1.23456);
  EXPECT_EQ(preis.ToString(), L"1.2346");  // the four places of every amount
  preis.SetRunder(Euro().GetRunder());
  EXPECT_EQ(preis.GetValue(), Y_Currency(1, 2346));  // from the next value on
  // 1.2346 + 0.0004 is 1.2350, and the rounder now at work makes it 1.24.
  preis += Y_Currency(0, 4);
  EXPECT_EQ(preis.ToString(), L"1.24");  // 1.2350
  preis.SetValue(Y_Currency(-1, -2350));
  EXPECT_EQ(preis.ToString(), L"-1.24");
  EXPECT_EQ(Y_Preis(2.0, &Euro()).ToString(), L"2.00");

  Y_Archive archive;
  Y_Currency(7, 1234).StoreToArchive(archive);  // a document shows the amounts it was stored with
  archive.Reset();
  // Loading bypasses the rounder that preis still has.
  preis.LoadFromArchive(archive);
  EXPECT_EQ(preis.GetValue(), Y_Currency(7, 1234));
}

TEST(YPreis, WhatIsNoAmountBecomesZeroAndIsReported) {
  // 1e15 is finite, but it would need 1e19 ten-thousandths, more than a signed 64-bit number
  // holds.
  for (const double wert : {std::nan(""), std::numeric_limits<double>::infinity(), 1e15, -1e300}) {
    RecordingErrorHandler handler;
    Y_Preis preis(5.0, &Euro());
    preis.SetValue(wert);
    EXPECT_TRUE(preis.IsZeroValue());
    EXPECT_TRUE(handler.Has(L"YTRADE_ERR_BETRAG_UNGUELTIG")) << wert;
    // The direct conversion must report as well: the first message came from SetValue, the second
    // comes from here, so the order within the condition matters.
    EXPECT_TRUE(Y_Currency::FromDouble(wert).IsZero() && handler.messages.size() == 2) << wert;
  }
}

TEST(YPreis, OutlivesTheCurrencyItWasMadeWith) {
  auto waehrung = std::make_unique<Y_Waehrung>(Y_WaehrungsDaten{.IsoCode = L"JPY", .NkStellen = 0});
  Y_Preis preis(1234.5, waehrung.get());
  // From here on the price must manage without the currency object, both for its text and for
  // rounding the next value.
  waehrung.reset();
  EXPECT_EQ(preis.ToString(), L"1235");
  preis.SetValue(0.5);
  EXPECT_EQ(preis.ToString(), L"1");
}

TEST(IRunder, RoundsToPlacesAndSteps) {
  // The step counts in units of the last place: two places and a step of 5 mean 0.05. So 1.025 is
  // 20.5 steps and goes to 21, which is 1.05, while 1.0249 stays below the half and gives 1.00.
  const struct {
    int nkStellen, schritt;
    double wert, erwartet;
  } faelle[] = {
      {3, 1, 1.23456, 1.235}, {6, 1, 1.2345678, 1.234568}, {2, 5, 1.025, 1.05},
      {2, 5, 1.0249, 1.00},   {2, 5, -7.48, -7.50},        {1, 1, 0.25, 0.3},
      {0, 1, -0.5, -1},       {0, 1, 2.4999, 2},           {2, 1, 1e300, 1e300},
  };
  for (const auto& fall : faelle) {
    const Y_RunderAufNkStellen runder(fall.nkStellen, fall.schritt);
    double wert = fall.wert;
    EXPECT_TRUE(runder.Runde(wert));
    EXPECT_EQ(wert, fall.erwartet) << fall.wert;
    // Values too large for an amount, or rounded to more than its four places, are checked as
    // doubles alone.
    if (std::abs(fall.wert) > 1e14 || fall.nkStellen > 4) continue;
    Y_Currency betrag = Y_Currency::FromDouble(fall.wert);  // on the four places that an amount has
    runder.Runde(betrag);
    EXPECT_EQ(betrag, Y_Currency::FromDouble(fall.erwartet)) << fall.wert;
  }
  double null = -0.001;
  Y_RunderAufNkStellen::Get(2)->Runde(null);
  // A small negative value must become plain zero, because a negative zero could show up as
  // "-0.00" in a text.
  EXPECT_FALSE(std::signbit(null));
  double keineZahl = std::nan("");
  EXPECT_FALSE(Y_RunderAufNkStellen::Get(2)->Runde(keineZahl));
}
}  // namespace

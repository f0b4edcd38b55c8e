// From the costs of material and work to the sales price: every expected amount was calculated on paper.
#include <limits>
#include <random>

#include "platform/calc/YArbeitsZeit.h"
#include "platform/calc/YArtikelKalkulierer.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/trade/YKalkMaterialGemeinKosten.h"
#include "platform/trade/YWaehrung.h"

namespace {
using Betraege = std::vector<std::string>;
Y_Currency Cent(std::int64_t cent) { return Y_Currency::FromTenThousandths(cent * 100); }

Betraege Zeige(const Y_ArtikelKalkulierer& kalkulierer) {
#define ZEIGE(Betrag) kalkulierer.Get##Betrag().ToString().ToUtf8(),
  return { Y_KALK_BETRAEGE(ZEIGE) };
}

TEST(YArtikelKalkulierer, CalculatesFromMaterialToProfit) {
  struct Material {
    std::int64_t kosten, verschnitt;
    double zuschlag;
  };  // cents
  struct Artikel {
    const char* name;
    std::vector<Material> material;
    bool rohMenge;
    double verschnitt;
    std::int64_t lohn, fgk;
    double summeHK, summeSK;
    std::optional<std::int64_t> vkPreis;
    Y_Real_Array<> zuschlaege;
    double fixMGK, fixLohn, fixFGK, fixHSK, minuten;
    Betraege erwartet;
  };
  const Artikel artikel[] = {
      {"a window",
       {{10000, 0, 5}},
       false,
       10,
       4000,
       6000,
       10,
       20,
       {},
       {3, 2},
       50,
       0,
       80,
       100,
       90,
       {"10",   "5.5", "115.5", "60",    "100",  "215.5", "21.55", "237.05", "47.41", "284.46",  "14.78",   "299.24",
        "2.75", "0",   "48",    "21.55", "72.3", "64.75", "62.19", "134.49", "89.66", "-237.05", "-164.75", "-109.83"}},
      // Half a cent in FixKostenFGK: 8.335. Its times cancel out but for what adding them up leaves.
      {"a given price, overheads on the raw quantity",
       {{8000, 800, 10}},
       true,
       0,
       3333,
       1667,
       7.5,
       12,
       19900,
       {},
       25,
       10,
       50,
       100,
       0.1 + 0.2 - 0.3,
       {"0", "8",    "96",   "16.67", "50",    "146",   "10.95", "156.95", "18.83", "175.78",  "23.22",   "199",
        "2", "3.33", "8.34", "10.95", "24.62", "44.33", "42.05", "66.67",  "0",     "-156.95", "-132.33", "0"}},
      // Two kinds of material round one by one. Half a cent in VerkaufsZuschlag: 5.735.
      {"screws and glue",
       {{1001, 0, 3}, {35, 0, 10}},
       false,
       2.5,
       17,
       33,
       0,
       100,
       {},
       {20},
       0,
       0,
       0,
       0,
       30,
       {"0.26", "0.35", "10.97", "0.33", "0.5", "11.47", "0",     "11.47", "11.47", "22.94",  "5.74",   "28.68",
        "0",    "0",    "0",     "0",    "0",   "1.11",  "17.21", "17.21", "34.42", "-11.47", "-11.47", "-22.94"}},
      {"the credit for that glue",
       {{-35, 0, 10}},
       false,
       10,
       0,
       0,
       0,
       0,
       {},
       {},
       100,
       0,
       0,
       0,
       -30,
       {"-0.04", "-0.04", "-0.43", "0", "0",     "-0.43", "0", "-0.43", "0",    "-0.43", "0",    "-0.43",
        "-0.04", "0",     "0",     "0", "-0.04", "-0.04", "0", "-0.04", "0.08", "0.43",  "0.39", "-0.78"}},
      {"nothing", {}, false, 10, 0, 0, 10, 20, {}, {3}, 50, 50, 50, 50, 10, Betraege(24, "0")},
  };
  for (const Artikel& a : artikel) {
    SCOPED_TRACE(a.name);
    Y_KalkMaterialGemeinKostenListe material;
    for (const Material& m : a.material)
      material.AddTail(Y_KalkMaterialGemeinKosten(Cent(m.kosten), Cent(m.verschnitt), m.zuschlag));
    Y_ArtikelKalkulierer kalkulierer;
    const auto kalkuliere = [&](const auto& verkauf) {
      return kalkulierer.KalkuliereArtikelPreis(material, a.rohMenge, a.verschnitt, Cent(a.lohn), Cent(a.fgk),
                                                a.summeHK, a.summeSK, verkauf, a.fixMGK, a.fixLohn, a.fixFGK, a.fixHSK,
                                                Y_ArbeitsZeit(a.minuten));
    };
    EXPECT_TRUE(a.vkPreis ? kalkuliere(Cent(*a.vkPreis)) : kalkuliere(a.zuschlaege));
    EXPECT_EQ(Zeige(kalkulierer), a.erwartet);

    // What cannot be calculated leaves the amounts as they were.
    EXPECT_FALSE(kalkuliere(Y_Real_Array<>{3, 100}));
    EXPECT_FALSE(kalkuliere(Y_Real_Array<>{std::numeric_limits<double>::quiet_NaN()}));
    EXPECT_FALSE(kalkuliere(Y_Real_Array<>{-Y_Double_Limits::GetInfinity()}));
    EXPECT_FALSE(kalkulierer.KalkuliereArtikelPreis(material, false, Y_Double_Limits::GetInfinity(), {}, {}, 0, 0,
                                                    Y_Currency(1, 0), 0, 0, 0, 0, Y_ArbeitsZeit(1)));
    EXPECT_EQ(Zeige(kalkulierer), a.erwartet);
  }
}

TEST(YArtikelKalkulierer, RoundsByItsOwnCurrency) {
  const Y_Waehrung yen({.IsoCode = L"JPY", .NkStellen = 0});
  Y_KalkMaterialGemeinKostenListe material;
  material.AddTail(Y_KalkMaterialGemeinKosten(Y_Currency(105, 0), {}, 10));
  Y_ArtikelKalkulierer inYen(&yen), inEuro;
  const auto kalkuliere = [&](Y_ArtikelKalkulierer& kalkulierer) {
    EXPECT_TRUE(kalkulierer.KalkuliereArtikelPreis(material, false, 0, {}, {}, 0, 0, Y_Real_Array<>(), 0, 0, 0, 0,
                                                   Y_ArbeitsZeit()));
    return kalkulierer.GetMaterialGMKosten().ToString();
  };
  EXPECT_EQ(kalkuliere(inEuro), L"10.5");
  EXPECT_EQ(kalkuliere(inYen), L"11");
  inYen = inEuro;  // the amounts alone
  EXPECT_EQ(inYen.GetMaterialGMKosten().ToString(), L"10.5");
  EXPECT_EQ(kalkuliere(inYen), L"11");

  Y_Archive archive;
  inYen.StoreToArchive(archive);
  inEuro.LoadFromArchive(archive);
  EXPECT_EQ(Zeige(inEuro), Zeige(inYen));
  inEuro.ResetArtikelKalkulierer();
  EXPECT_EQ(Zeige(inEuro), Betraege(24, "0"));
}

TEST(YArtikelZeitBerechner, AListCostsItsExactTotalRoundedOnce) {
  Y_ArtikelZeitBerechner berechner;
  EXPECT_EQ(berechner.BerechneVGZeit(Y_ArbeitsZeit(30), 2, 1.2), Y_ArbeitsZeit(72));
  EXPECT_EQ(berechner.BerechneVGZeitKosten(Y_ArbeitsZeit(30), Y_Currency(50, 0), 2, 1.2), Y_Currency(60, 0));
  EXPECT_EQ(berechner.BerechneFertigungsGMKosten(Y_ArbeitsZeit(30), Y_Currency(50, 0), 2, 1.2, 150), Y_Currency(90, 0));

  berechner.ResetLohnBerechner();
  for (const int cent : {17, 16, 17})  // a minute costs 16 2/3 cents
    EXPECT_EQ(berechner.BerechneVGZeitKosten(Y_ArbeitsZeit(1), Y_Currency(10, 0), 1, 1), Cent(cent));

  berechner.ResetLohnBerechner();  // 10,000 times 7 minutes at 47.35 are 55,241.666…
  Y_Currency lohn, gemeinKosten;
  for (int i = 0; i < 10000; ++i) {
    lohn += berechner.BerechneVGZeitKosten(Y_ArbeitsZeit(7), Cent(4735), 1, 1);
    gemeinKosten += berechner.BerechneFertigungsGMKosten(Y_ArbeitsZeit(7), Cent(4735), 1, 1, 12.5);
  }
  EXPECT_EQ(lohn, Cent(5524167));
  EXPECT_EQ(gemeinKosten, Cent(690521));  // 6,905.208…
}

TEST(YDBPreisBerechner, KnowsCostsPricesAndProfits) {
  const Y_DBPreisBerechner berechner(nullptr);
  const Y_Currency ek(100, 0);
  EXPECT_EQ(berechner.GetSelbstKosten(ek, 10, 10), Y_Currency(120, 0));
  EXPECT_EQ(berechner.GetVKPreis(ek, 10, 10, 25), Y_Currency(150, 0));
  EXPECT_EQ(berechner.GetVKGewinn(ek, 10, 10, Y_Currency(150, 0)), Y_Currency(30, 0));
  EXPECT_EQ(berechner.GetVKGewinnSatz(ek, 10, 10, Y_Currency(150, 0)), 25);
  EXPECT_EQ(berechner.GetVKPreis(ek, 0, 0, Y_Double_Limits::GetInfinity()), ek);

  const Y_Currency zehn(10, 0);
  EXPECT_EQ(berechner.GetDB(ek, zehn, 150.006), Cent(4001));
  EXPECT_EQ(berechner.GetVKGewinn(ek, zehn, zehn, 150.006), Cent(3001));
  EXPECT_EQ(berechner.GetVKGewinnSatz(ek, zehn, zehn, 150), 25);
  EXPECT_EQ(berechner.GetVKGewinnSatz({}, {}, {}, 0), 0);
  EXPECT_EQ(berechner.GetVKGewinnSatz({}, {}, {}, 1), Y_Double_Limits::GetInfinity());
}

// The price basis stores the rate alone: it must give the price back to the last place, whatever the costs are.
TEST(YDBPreisBerechner, ASalesPriceSurvivesItsProfitRate) {
  const Y_DBPreisBerechner berechner(nullptr);
  std::mt19937_64 random(4711);
  const auto betrag = [&] {  // of every size up to 10 billion, some negative, some zero
    const std::int64_t wert = std::int64_t(random() % 100'000'000'000'000) >> random() % 48;
    return Y_Currency::FromTenThousandths(random() % 8 ? wert : -wert);
  };
  for (int i = 0; i < 100'000; ++i) {
    const Y_Currency ek = i % 16 ? betrag() : Y_Currency(), vk = betrag();
    const double var = double(random() % 400) / 10, fix = double(random() % 400) / 10;
    const double satz = berechner.GetVKGewinnSatz(ek, var, fix, vk);
    ASSERT_EQ(berechner.GetVKPreis(ek, var, fix, satz), vk) << ek.ToString().ToUtf8() << ' ' << var << ' ' << fix;
  }
}
}  // namespace

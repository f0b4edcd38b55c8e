/*
 * Checks conversion between currencies, their equality, storage and rounding. Rates refer to the
 * euro as house currency and are given as one coded number whose sign selects the direction, so an
 * amount between two foreign currencies passes through euros. Equality decides whether a
 * conversion may be skipped and thus covers what affects amounts, not how they are displayed.
 */
#include "platform/trade/YWaehrung.h"

#include <cmath>

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/IRunder.h"

namespace {
// A positive rate is the number of units per euro, a negative one the number of euros per unit:
// 1.0837 turns 100 EUR into 108.37, -1.25 turns 10 units into 12.50 EUR.
Y_Waehrung CreateWaehrung(const Y_LStringW& isoCode, double codierterKurs, int nkStellen = 2) {
  Y_Waehrung waehrung({.IsoCode = isoCode, .NkStellen = nkStellen});
  EXPECT_TRUE(waehrung.SetByCodetUmrechnungsFaktor(codierterKurs));
  return waehrung;
}

TEST(YWaehrung, ConvertsThroughTheHouseCurrency) {
  const Y_Waehrung euro = CreateWaehrung(L"EUR", 1), dollar = CreateWaehrung(L"USD", 1.0837);
  const Y_Waehrung pfund = CreateWaehrung(L"GBP", -1.25);  // the other mode: 1 GBP = 1.25 EUR
  const struct {
    double betrag;
    const Y_Waehrung &von, &nach;
    double erwartet;
  } faelle[] = {
      {100, euro, dollar, 108.37}, {108.37, dollar, euro, 100},   {10, pfund, euro, 12.5},
      {12.5, euro, pfund, 10},     {10, pfund, dollar, 13.54625},  // 12.5 EUR at 1.0837
  };
  for (const auto& fall : faelle) {
    double betrag = fall.betrag;
    EXPECT_TRUE(Y_WaehrungenUmrechner::Convert(betrag, &fall.von, &fall.nach, NoError()));
    EXPECT_DOUBLE_EQ(betrag, fall.erwartet);
  }
}

// Dividing by a rate and multiplying by it again can change the last bits, so equal currencies
// must bypass the calculation. Equal means by content: these are two objects whose codes differ in
// case.
TEST(YWaehrung, EqualCurrenciesLeaveTheNumberBitForBit) {
  const Y_Waehrung dollar = CreateWaehrung(L"USD", 1.0837), derselbe = CreateWaehrung(L"usd", 1.0837);
  for (int i = 1; i < 20000; ++i) {
    const double vorher = i * 0.0717;
    double betrag = vorher;
    ASSERT_TRUE(Y_WaehrungenUmrechner::Convert(betrag, &dollar, &derselbe, NoError()));
    ASSERT_EQ(betrag, vorher);
  }
}

TEST(YWaehrung, RefusesMissingCurrenciesAndRates) {
  const Y_Waehrung euro = CreateWaehrung(L"EUR", 1);
  Y_Waehrung ohneKurs = euro;
  ohneKurs.SetUmrechnungswert(0);
  // The last case has the same currency on both sides and is refused nonetheless, so the rate has
  // to be checked before the shortcut for equal currencies. The amount stays untouched in each
  // case.
  const struct {
    const Y_Waehrung *von, *nach;
    Y_LStringW key;
  } faelle[] = {{nullptr, &euro, L"YTRADE_ERR_KEINE_WAEHRUNG"},
                {&euro, nullptr, L"YTRADE_ERR_KEINE_WAEHRUNG"},
                {&euro, &ohneKurs, L"YTRADE_ERR_UMRECHNUNGSWERT"},
                {&ohneKurs, &ohneKurs, L"YTRADE_ERR_UMRECHNUNGSWERT"}};
  for (const auto& fall : faelle) {
    double betrag = 5;
    Y_Error error;
    EXPECT_FALSE(Y_WaehrungenUmrechner::Convert(betrag, fall.von, fall.nach, error));
    EXPECT_EQ(betrag, 5);
    ASSERT_FALSE(error.IsEmpty());
    EXPECT_EQ(error.ErrorItemListe().front().GetKey(), fall.key);
  }
  Y_Waehrung waehrung = CreateWaehrung(L"CHF", -1.04);
  // A refused rate must leave both the old rate and its direction in place.
  for (const double kurs : {0.0, std::nan(""), double(INFINITY)}) {
    EXPECT_FALSE(waehrung.SetByCodetUmrechnungsFaktor(kurs));
    EXPECT_TRUE(waehrung.IsEqualTo(CreateWaehrung(L"CHF", -1.04)));
  }
}

TEST(YWaehrung, EqualityCountsWhatChangesAmounts) {
  const Y_Waehrung euro({.IsoCode = L"EUR", .Symbol = L"€"});
  EXPECT_TRUE(euro == Y_Waehrung({.IsoCode = L"eur", .Symbol = L"Euro"}));
  EXPECT_FALSE(euro == CreateWaehrung(L"EUR", 1.1));
  // The same number in the other direction counts as different, although both mean one to one.
  EXPECT_FALSE(euro == CreateWaehrung(L"EUR", -1));
  EXPECT_FALSE(euro == CreateWaehrung(L"EUR", 1, 3));
  EXPECT_FALSE(euro == Y_Waehrung({.IsoCode = L"EUR", .Rundung = Y_AtRundung::Ganze()}));
}

TEST(YWaehrung, KeepsEverythingInBothStoredForms) {
  Y_Waehrung franken({.IsoCode = L"CHF",
                      .Symbol = L"Fr.",
                      .Bezeichnung = L"Franken",
                      .Rundung = Y_AtRundung::FuenfHundertstel(),
                      .DezimalTrenner = L',',
                      .TausenderTrenner = L'\''});
  franken.SetByCodetUmrechnungsFaktor(-1.04);
  Y_Archive archive;
  franken.StoreToArchive(archive);
  // Back to the start, so that loading reads what has just been written.
  archive.Reset();
  Y_Waehrung geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen == franken);
  // Equality ignores the symbol, so it could not reveal the loss of such a field. Sharing the same
  // data object does.
  EXPECT_EQ(&geladen.GetDaten(), &franken.GetDaten());  // stored once per distinct set
  EXPECT_EQ(archive.CurrentPos(), franken.GetArchiveSize());

  Y_ExchangeItemClass item(L"waehrung");
  EXPECT_TRUE(franken.ToExchangeItem(&item));
  Y_Waehrung gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen == franken);
  EXPECT_EQ(&gelesen.GetDaten(), &franken.GetDaten());           // else "1'500" typed in francs would be no amount
  EXPECT_FALSE(gelesen.FromExchangeItem(item.GetItemByIdx(0)));  // a value is no currency
  // A failed read leaves the currency as it was.
  EXPECT_TRUE(gelesen == franken);
}

TEST(YWaehrung, RoundsByKeyOnlyWhereAsked) {
  const Y_Waehrung franken({.IsoCode = L"CHF", .Rundung = Y_AtRundung::FuenfHundertstel()});
  // In steps of 0.05, 7.376 is 147.52 steps, so 148 and thus 7.40; in steps of 0.10 it is 73.76,
  // so 74 and 7.4.
  const struct {
    Y_LStringW key;
    double erwartet;
  } faelle[] = {{L"RUNDUNG_NKSTELLEN", 7.38}, {L"RUNDUNG_0_05", 7.40}, {L"RUNDUNG_0_10", 7.4}, {L"RUNDUNG_1", 7}};
  for (const auto& fall : faelle) {
    double wert = 7.376;
    franken.GetRunder(fall.key)->Runde(wert);
    EXPECT_EQ(wert, fall.erwartet);
  }
  double wert = 7.376;
  // Without a key the decimal places apply, although this currency is set to round to 0.05.
  franken.GetRunder()->Runde(wert);
  EXPECT_EQ(wert, 7.38);
  EXPECT_EQ(franken.GetRunder(L"RUNDUNG_2"), nullptr);
}
}  // namespace

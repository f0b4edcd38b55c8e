/*
 * Checks how an article price keeps its two chains, in euros for the company and in dollars for
 * the partner, while prices, discounts, rates, bases and displays change. Each test gets a new
 * fixture whose entry owns the price and both currencies; a test puts in a basis, perhaps an
 * evaluation, changes something and reads both chains. Three things recur: a typed price keeps
 * more digits than cents, a hidden price shows zero but remembers what was agreed, and a refused
 * change leaves the prices alone. Copies, archives and exchange items have to preserve the same.
 */
#include "lumo/prices/YArtikelPreis.h"

#include "lumo/measures/Masse.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YStammdaten.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestPreisEntry.h"
#include "support/TestStammdaten.h"

namespace {
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant(), Gp = Y_LumoAnsicht::Gp();
Y_Currency Geld(double betrag) { return Y_Currency::FromDouble(betrag); }
using Darst = Y_AtZubehoerPreisDarst;

class ArtikelPreisTest : public testing::Test {
 protected:
  ArtikelPreisTest() { LoadTexte(); }
  // A basis with purchase and sales price. It is tied to the currency of the fixture's entry, also
  // when it goes into the price of another one.
  std::unique_ptr<Y_HandeingabePreisBasis> Hand(double ek, double vk) {
    return std::make_unique<Y_HandeingabePreisBasis>(&entry.euro, Darst::EinzelPreis(), X_Currency(), Geld(ek),
                                                     Geld(vk));
  }
  std::unique_ptr<Y_VerkaufsPreisBasis> Verkauf(double vk) {
    auto basis = std::make_unique<Y_VerkaufsPreisBasis>(&entry.euro);
    basis->SetVkPreis(Geld(vk));
    return basis;
  }
  // With a list price of 0 there is just the purchase price to go by; otherwise the two also fix
  // the margin between them.
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> EinzelPreis(double liste, double ek) {
    auto auswertung = std::make_unique<Y_PreisAusEinzelPreisAuswertung>(&entry.euro);
    auswertung->SetLPreis(Geld(liste));
    auswertung->SetUrEkPreis(Geld(ek), {});
    return auswertung;
  }
  Y_Currency ArtikelPreis(Y_LumoAnsicht ansicht) const { return preis.GetArtikelPreis(ansicht); }
  // Holds to the cent and in each currency by itself. Prices that were converted and rounded one
  // by one would miss it by a cent now and then.
  void ErwarteKetten() const {  // in both currencies everything adds up
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
      EXPECT_EQ(preis.GetVkBasisPreis(ansicht) - preis.GetRabattBetragIntern(ansicht), preis.GetGrundPreis(ansicht));
      EXPECT_EQ(preis.GetGrundPreis(ansicht) - preis.GetRabattBetragExtern(ansicht), ArtikelPreis(ansicht));
    }
  }

  RecordingErrorHandler fehler;
  // At this rate euros convert to dollars without rounding; an odd number of cents in dollars does
  // not convert back evenly.
  TestPreisEntry entry{2.0};  // 1 EUR is 2 USD
  Y_ArtikelPreis& preis = entry.preis;
  Y_Error error;
  bool changed = false;
};

TEST_F(ArtikelPreisTest, AChangeInOneCurrencyMovesTheOther) {
  preis.ChangePreisBasisTo(Verkauf(100));
  preis.ChangeRabattProzentExternTo(Mandant, 5, changed);
  struct Fall {
    const char* name;
    bool (*aendere)(Y_ArtikelPreis&, bool&);
    double mandant, gp;
  };
  // The cases build on one another, so their order counts. The basic price of 90 leaves an
  // internal discount of 10 %; the sales price of 300 USD is therefore 300 * 0.9 * 0.95 = 256.50,
  // and the internal amount of 60 after it gives 240 * 0.95 = 228. In the first case 171.01 USD
  // are 85.505 EUR, rounded up to 85.51.
  const Fall faelle[] = {
      {"article price", [](auto& p, bool& c) { return p.ChangeArtikelPreisTo(Gp, 171.01, c); }, 85.51, 171.01},
      {"basic price", [](auto& p, bool& c) { return p.ChangeGrundPreisTo(Mandant, Geld(90), c); }, 85.5, 171},
      {"sales price", [](auto& p, bool& c) { return p.ChangeVerkaufsPreisTo(Gp, Geld(300), c); }, 128.25, 256.5},
      {"internal amount", [](auto& p, bool& c) { return p.ChangeRabattBetragInternTo(Gp, Geld(60), c); }, 114, 228},
      {"internal rate", [](auto& p, bool& c) { return p.ChangeRabattProzentInternTo(Mandant, 0, c); }, 142.5, 285},
      {"external amount", [](auto& p, bool& c) { return p.ChangeRabattBetragExternTo(Mandant, Geld(15), c); }, 135,
       270},
      {"external rate", [](auto& p, bool& c) { return p.ChangeRabattProzentExternTo(Gp, 20, c); }, 120, 240},
      {"no discount", [](auto& p, bool& c) { return p.ChangeRabattProzentExternTo(Gp, c); }, 150, 300},
  };
  for (const Fall& fall : faelle) {
    SCOPED_TRACE(fall.name);
    // What setting up the basis and the case before have reported must not count here.
    entry.causes.clear();
    EXPECT_TRUE(fall.aendere(preis, changed));
    EXPECT_TRUE(changed);
    EXPECT_EQ(ArtikelPreis(Mandant), Geld(fall.mandant));
    EXPECT_EQ(ArtikelPreis(Gp), Geld(fall.gp));
    ErwarteKetten();
    EXPECT_EQ(entry.causes, std::vector{IPosTabEntry::CausePreis});  // once, when both are done
    // The result says that the price is as wanted, the flag whether anything had to move for it.
    // Repeating a change thus succeeds, clears the flag and sends no second notice.
    EXPECT_TRUE(fall.aendere(preis, changed));                       // the same again is no change
    EXPECT_FALSE(changed);
    EXPECT_EQ(entry.causes.size(), 1u);
  }
  EXPECT_TRUE(fehler.IsEmpty());
}

TEST_F(ArtikelPreisTest, WithoutARateThePricesStandAndTheErrorNamesTheCurrency) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.SetAuswerteBasis(EinzelPreis(0, 60));
  TestPreisEntry anderer;
  anderer.preis.ChangePreisBasisTo(Hand(3, 5));
  // A rate of 0 stands for none. The copy cannot convert 100.00 then and gets 0 for the partner,
  // rather than keeping what the 5.00 of its former basis came to.
  anderer.dollar.SetUmrechnungswert(0);
  anderer.preis = preis;  // that of another article does not stand
  EXPECT_EQ(anderer.preis.GetArtikelPreis(Mandant).GetValue(), Geld(100));
  EXPECT_EQ(anderer.preis.GetArtikelPreis(Gp).GetValue(), Geld(0));

  entry.dollar.SetUmrechnungswert(0);
  // The change is refused as a whole: were the company's price moved alone, the two chains would
  // no longer belong together.
  EXPECT_FALSE(preis.ChangeArtikelPreisTo(Mandant, 80, changed));
  EXPECT_FALSE(changed);
  EXPECT_FALSE(preis.ChangeRabattBetragExternTo(Gp, Geld(20), changed));
  EXPECT_TRUE(preis.GetRabattBasis().IsOhneRabattierung());
  EXPECT_FALSE(preis.RecalcGpPreis());
  EXPECT_FALSE(preis.BerechneConvertiertenPreis(Gp, Geld(100), true));
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(100));
  // The exception to this: a new basis is put in even without a rate. The company's price follows
  // to 120.00, the partner's stays at the 200.00 of before, and the result of false tells the
  // caller so.
  EXPECT_FALSE(preis.ChangePreisBasisTo(Hand(60, 120)));  // taken over, but not by the partner
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(120));
  EXPECT_EQ(ArtikelPreis(Gp), Geld(200));
  ASSERT_FALSE(fehler.IsEmpty());
  for (const auto& meldung : fehler.messages) {
    const std::string text = meldung.Message.ToString().ToUtf8();
    EXPECT_NE(text.find("USD"), std::string::npos) << text;
  }

  entry.dollar.SetUmrechnungswert(1.5);  // with a rate again, all follows the company
  // 120.00 * 1.5 = 180.00, from the basis that came in while there was no rate.
  EXPECT_TRUE(preis.RecalcGpPreis());
  EXPECT_EQ(ArtikelPreis(Gp), Geld(180));
}

TEST_F(ArtikelPreisTest, ANewRateCountsFromTheCompanysPriceNotFromTheBasis) {
  preis.ChangePreisBasisTo(Verkauf(100));
  // The typed 120.00 differs from the 100.00 of the basis on purpose: 360.00 shows that the new
  // rate was applied to the price, where the basis would give 300.00.
  preis.ChangeVerkaufsPreisTo(Mandant, Geld(120), changed);
  preis.EnablePreisKonstanz();
  entry.dollar.SetUmrechnungswert(3);
  EXPECT_TRUE(preis.RecalcGpPreis());
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(120));
  EXPECT_EQ(ArtikelPreis(Gp), Geld(360));
  preis.DisablePreisKonstanz();

  preis.ChangePreisDarstTo(Darst::Verborgen());
  // The rate changes while the price is hidden. That succeeds and shows zero, and the new rate has
  // to count once the price is shown again: 120.00 * 25 = 3000.00.
  entry.dollar.SetUmrechnungswert(25);
  EXPECT_TRUE(preis.RecalcGpPreis());
  EXPECT_EQ(ArtikelPreis(Gp), Geld(0));
  preis.ChangePreisDarstTo(Darst::EinzelPreis());
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(120));
  EXPECT_EQ(ArtikelPreis(Gp), Geld(3000));

  preis.ChangeVerkaufsPreisTo(Mandant, Geld(1), changed);
  // 25.00 / 25.1 is 0.996, which rounds to 1.00. A check whether the old amount still fits the
  // company's price would let it stand; the new one has to be worked out from the rate.
  entry.dollar.SetUmrechnungswert(25.1);  // 25.00 would still be worth 1.00
  EXPECT_TRUE(preis.RecalcGpPreis());
  EXPECT_EQ(ArtikelPreis(Gp), Geld(25.1));
}

// A thousand screws of 0.10 EUR are typed as 80.00 together. At 1.2 that is 96.00 USD, whatever 0.096 rounds to.
TEST_F(ArtikelPreisTest, ATypedPriceIsWorthTheSameAtAnotherRateAndInAnotherDocument) {
  preis.ChangePreisBasisTo(Verkauf(0.10));
  preis.ChangeArtikelPreisTo(Mandant, 0.08, changed);
  entry.dollar.SetUmrechnungswert(1.2);
  ASSERT_TRUE(preis.RecalcGpPreis());
  // The unrounded value is what a quantity is multiplied with. 0.10 in its place would make 100.00
  // of the 96.00.
  EXPECT_DOUBLE_EQ(preis.GetKorrArtikelPreis(Gp), 0.096);
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(0.08));

  // A copy converts at the rate of its own entry: 0.08 * 1.5 = 0.12, not the 0.096 of its source.
  TestPreisEntry gleicherKurs(1.2), andererKurs(1.5);
  gleicherKurs.preis = preis;
  andererKurs.preis = preis;
  EXPECT_DOUBLE_EQ(gleicherKurs.preis.GetKorrArtikelPreis(Gp), 0.096);
  EXPECT_DOUBLE_EQ(andererKurs.preis.GetKorrArtikelPreis(Gp), 0.12);
  for (const double kurs : {1.2, 1.5}) {
    TestPreisEntry ausListe(kurs);
    preis.ChangePreisBasisTo(Verkauf(12.50));
    // The 0.08 was reached by an internal discount, which outlasts a new basis. It has to go
    // before 12.50 can be expected to arrive as 15.00 and 18.75.
    preis.ChangeRabattProzentInternTo(Mandant, 0, changed);
    ausListe.preis = preis;
    EXPECT_EQ(ausListe.preis.GetArtikelPreis(Gp).GetValue(), Geld(12.50 * kurs));
  }
}

// A thousand screws were agreed at 74.00 or 125.00. With 20 % these cost 100.00, with 100 % nothing, and then 125.00.
// So they do after each has gone through a file.
TEST_F(ArtikelPreisTest, ADiscountInPercentIsTakenFromTheAgreedPriceNotFromItsCents) {
  entry.dollar.SetUmrechnungswert(1.0837);
  preis.ChangePreisBasisTo(Verkauf(12.50));
  for (const double vereinbart : {0.074, 0.125}) {
    preis.ChangeArtikelPreisTo(Mandant, vereinbart, changed);
    // The rates replace one another and count from the agreed price: 20 after 10 makes 0.0592 of
    // 0.074, not 28 % off. From the rounded 0.07 it would be 0.056. Ending with 0 shows that even
    // after 100 % the agreed price is still known, and leaves the next one without a discount.
    for (const double prozent : {10, 20, 100, 0}) {
      ASSERT_TRUE(preis.ChangeRabattProzentExternTo(Mandant, prozent, changed));
      const double erwartet = vereinbart * (1 - prozent / 100);
      EXPECT_NEAR(preis.GetKorrArtikelPreis(Mandant), erwartet, 1e-9);
      EXPECT_NEAR(preis.GetKorrArtikelPreis(Gp), erwartet * 1.0837, 1e-9);
      ErwarteKetten();
      Y_ExchangeItemClass item(L"artikelpreis");
      // Read back into the same price, so that the next rate already starts from what the item has
      // kept.
      ASSERT_TRUE(preis.ToExchangeItem(&item) && preis.FromExchangeItem(&item));
    }
  }
}

// 1,999.00 crowns are 267.9625 EUR, and those rounded are 1,998.98 crowns.
TEST_F(ArtikelPreisTest, APriceTypedForThePartnerKeepsItsRoundAmount) {
  entry.dollar.SetUmrechnungswert(7.46);
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.ChangeArtikelPreisTo(Gp, 1999, changed);
  // Each discount takes the place of the one before and counts from 1,999.00: less 99.90, then 10
  // %, then 20 %. The second is entered for the company, and still the partner's amount must not
  // pass through euros.
  const std::pair<double, std::function<void()>> rabatte[] = {
      {1899.1, [&] { preis.ChangeRabattBetragExternTo(Gp, Geld(99.9), changed); }},
      {1799.1, [&] { preis.ChangeRabattProzentExternTo(Mandant, 10, changed); }},
      {1599.2, [&] { preis.ChangeRabattProzentExternTo(Gp, 20, changed); }}};
  for (const auto& [erwartet, rabattiere] : rabatte) {
    rabattiere();
    EXPECT_TRUE(preis.GetRabattBasis().IsHandEingabe());
    // Compared exactly, as the unrounded price would give away a detour over the other currency.
    EXPECT_EQ(preis.GetKorrArtikelPreis(Gp), erwartet);
    preis.ChangePreisDarstTo(Darst::Verborgen());
    Y_Archive archive;
    preis.StoreToArchive(archive);
    TestPreisEntry geladen(7.46);
    geladen.preis.LoadFromArchive(archive);
    for (Y_ArtikelPreis* p : {&preis, &geladen.preis}) {
      // Both the price that stayed open and the one from the archive come back from hiding. The
      // archive was written while the price was hidden, so it has to hold the amount behind the
      // zero.
      EXPECT_TRUE(p->ChangePreisDarstTo(Darst::EinzelPreis()));
      EXPECT_EQ(p->GetKorrArtikelPreis(Gp), erwartet);
    }
  }
}

// 0.95 EUR are 1.03 USD, which is not 95 % of the 1.08 that 1.00 EUR is.
TEST_F(ArtikelPreisTest, ANewSalesPriceForThePartnerGetsTheDiscountInPercent) {
  entry.dollar.SetUmrechnungswert(1.0837);
  preis.ChangePreisBasisTo(Hand(0, 1));
  preis.ChangeRabattProzentInternTo(Mandant, 5, changed);
  // 5000 * 0.95 = 4750. A rate taken from the rounded amounts, 1.03 / 1.08, would lead to 4768.52,
  // so the percentage itself has to be kept.
  ASSERT_TRUE(preis.ChangeVerkaufsPreisTo(Gp, Geld(5000), changed));
  EXPECT_EQ(ArtikelPreis(Gp), Geld(4750));
}

// With a surcharge of 10 % a screw of 0.35 costs 0.39, and one of 0.34 costs 0.37. A thousand were agreed at 380.00.
TEST_F(ArtikelPreisTest, APriceThatNoSurchargeReachesStaysAsItWasTyped) {
  entry.dollar.SetUmrechnungswert(1);
  preis.ChangePreisBasisTo(Verkauf(0.35));
  // A negative discount is a surcharge: 0.35 * 1.1 = 0.385 rounds to 0.39 and 0.34 * 1.1 = 0.374
  // to 0.37. No basic price in whole cents leads to 0.38.
  preis.ChangeRabattProzentExternTo(Mandant, -10, changed);
  preis.ChangeArtikelPreisTo(Mandant, 0.38, changed);
  EXPECT_EQ(ArtikelPreis(Gp), Geld(0.38));
  // What was agreed has to be kept beside the chain, since it cannot be calculated from the
  // chain's amounts again.
  EXPECT_TRUE(preis.GetVereinbarung());
  preis.ChangePreisDarstTo(Darst::Verborgen());
  Y_Archive archive;
  // Stored while hidden, so the 0.38 has to come from the agreement and not from a visible amount.
  preis.StoreToArchive(archive);
  TestPreisEntry geladen(1);
  geladen.preis.LoadFromArchive(archive);
  geladen.preis.ChangePreisDarstTo(Darst::EinzelPreis());
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    EXPECT_EQ(geladen.preis.GetArtikelPreis(ansicht).GetValue(), Geld(0.38));
}

// 1.0837: 46.15 EUR are 50.01 USD, 46.14 EUR are 50.00 USD and 46.1377 EUR would be, too.
TEST_F(ArtikelPreisTest, ATypedPriceSurvivesOtherDisplays) {
  entry.dollar.SetUmrechnungswert(1.0837);
  for (const bool hand : {true, false})
    for (const double typed : {50.0, 50.01, 50.02, 100 / 3.0, 0.01}) {  // a third: 100.00 for 3 m
      SCOPED_TRACE(typed);
      if (hand) preis.ChangePreisBasisTo(Hand(10, 20));
      else preis.ChangePreisBasisTo(Verkauf(20));
      // One discount and one surcharge, as rounding works in opposite directions for them.
      preis.ChangeRabattProzentExternTo(Gp, hand ? 7.5 : -10, changed);
      EXPECT_TRUE(preis.ChangeVerkaufsPreisTo(Gp, Geld(40), changed));
      EXPECT_TRUE(preis.ChangeArtikelPreisTo(Gp, typed, changed));
      const Y_Currency mandant = ArtikelPreis(Mandant);
      // Runs through three other displays and ends with the first, because the amounts can be
      // compared only when the price is shown again.
      for (const Darst& darst :
           {Darst::Verrechnet(), Darst::Verborgen(), Darst::Unterdrueckt(), Darst::EinzelPreis()}) {
        EXPECT_TRUE(preis.ChangePreisDarstTo(darst));
        // Setting the price's own agreement once more must change nothing, in whichever display it
        // happens.
        preis.SetVereinbarung(preis.GetVereinbarung());  // as a renewal does
      }
      // Compared exactly: 100 / 3.0 has to come back with its digits, not as 33.33.
      EXPECT_EQ(preis.GetKorrArtikelPreis(Gp), typed);
      EXPECT_EQ(ArtikelPreis(Mandant), mandant);
      ErwarteKetten();
    }
}

TEST_F(ArtikelPreisTest, ThePriceOfAnEntryWithoutOneReachesItsBases) {
  preis.ChangePreisBasisTo(Hand(0, 0));
  EXPECT_TRUE(preis.ChangeArtikelPreisTo(Gp, 100, changed));  // no evaluation to take it
  // With 0 as its sales price the basis offers nothing to give a discount on, so the typed price
  // becomes its own: 100 USD are 50.00 EUR. The bases count in the company's currency.
  EXPECT_EQ(preis.GetPreisBasis()->GetVkPreis(), Geld(50));
  preis.ChangePreisBasisTo(Verkauf(0));
  EXPECT_TRUE(preis.ChangeGrundPreisTo(Mandant, Geld(30), changed));
  EXPECT_EQ(preis.GetPreisBasis()->GetVkPreis(), Geld(30));
  preis.ChangePreisBasisTo(Verkauf(0));
  EXPECT_TRUE(preis.ChangeVerkaufsPreisTo(Gp, Geld(80), changed));
  EXPECT_EQ(preis.GetPreisBasis()->GetVkPreis(), Geld(40));

  preis.ChangePreisBasisTo(Hand(0, 0));
  auto auswertung = std::make_unique<Y_PreisAusEinzelPreisAuswertung>(&entry.euro);
  // Even an evaluation set up like this takes the price if it has none yet. CanInitBasis tells
  // beforehand that it may be filled.
  auswertung->SetUseforEkUpdate(false);
  preis.SetAuswerteBasis(std::move(auswertung));
  ASSERT_TRUE(preis.CanInitBasis());
  EXPECT_TRUE(preis.ChangeArtikelPreisTo(Gp, 100, changed));
  EXPECT_EQ(preis.GetAuswerteBasis()->GetUrEkPreis(), Geld(50));  // the company's
  EXPECT_EQ(preis.GetPreisBasis()->GetVkPreisFormelErgebnis(), Geld(50));
  EXPECT_EQ(ArtikelPreis(Gp), Geld(100));
}

TEST_F(ArtikelPreisTest, ThePriceOfWhatWasGivenAwayIsNoNewListPrice) {
  for (const bool alsRabatt : {false, true}) {  // a discount stays for the next price
    preis.ChangePreisBasisTo(Verkauf(100));
    // The basis still yields 100.00 and just the typed price is zero. This sets the case apart
    // from a basis at 0, which would take over the next price.
    ASSERT_TRUE(preis.ChangeVerkaufsPreisTo(Mandant, Geld(0), changed));
    EXPECT_TRUE(alsRabatt ? preis.ChangeArtikelPreisTo(Mandant, 70, changed)
                          : preis.ChangeVerkaufsPreisTo(Mandant, Geld(70), changed));
    EXPECT_EQ(ArtikelPreis(Gp), Geld(140));
    EXPECT_EQ(preis.GetPreisBasis()->GetVkPreis(), Geld(100));
    // An article price of 70.00 is read as 30 % off the 100.00 of the basis. A sales price of
    // 70.00 replaces the amount itself and leaves no discount.
    EXPECT_NEAR(preis.GetRabattProzentIntern(Mandant), alsRabatt ? 30 : 0, 1e-9);
  }
}

TEST_F(ArtikelPreisTest, ATypedSalesPriceStaysUnderANewArticlePrice) {
  preis.ChangePreisBasisTo(Verkauf(100));
  ASSERT_TRUE(preis.ChangeVerkaufsPreisTo(Mandant, Geld(80), changed));
  EXPECT_TRUE(preis.ChangeArtikelPreisTo(Mandant, 60, changed));
  EXPECT_EQ(preis.GetVkBasisPreis(Mandant).GetValue(), Geld(80));
  // 60.00 is 25 % below the typed 80.00. Counted from the basis of 100.00 it would be 40 %, and
  // the typed sales price would be lost.
  EXPECT_NEAR(preis.GetRabattProzentIntern(Mandant), 25, 1e-9);
  ErwarteKetten();
}

TEST_F(ArtikelPreisTest, AHiddenPriceRefusesToBeSet) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.ChangeRabattProzentInternTo(Mandant, 10, changed);
  preis.ChangePreisDarstTo(Darst::Verborgen());
  // A hidden price is zero, and another amount would contradict its display. Whoever wants to set
  // one has to change the display first.
  EXPECT_FALSE(preis.ChangeArtikelPreisTo(Mandant, 80, changed));
  EXPECT_FALSE(preis.ChangeGrundPreisTo(Mandant, Geld(80), changed));
  EXPECT_FALSE(preis.ChangeVerkaufsPreisTo(Mandant, Geld(80), changed));
  EXPECT_FALSE(preis.ChangeRabattBetragInternTo(Mandant, Geld(5), changed));
  EXPECT_FALSE(preis.ChangeRabattBetragExternTo(Mandant, Geld(5), changed));
  // Asking for the zero it already has succeeds, but is no change.
  EXPECT_TRUE(preis.ChangeArtikelPreisTo(Mandant, 0, changed));  // it is zero
  EXPECT_FALSE(changed);
  preis.ChangePreisDarstTo(Darst::EinzelPreis());
  // 100.00 less the 10 % from before it was hidden: none of the refused calls has left anything
  // behind.
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(90));

  entry.dollar.SetUmrechnungswert(400);
  // 1.00 USD at 400 is 0.0025 EUR and rounds to 0.00. The partner's price has to vanish as well
  // when hidden, though the company's amount gives no hint that there was one.
  preis.ChangeVerkaufsPreisTo(Gp, Geld(1), changed);  // worth nothing to the company, shown or hidden
  preis.ChangePreisDarstTo(Darst::Verborgen());
  EXPECT_EQ(preis.GetKorrArtikelPreis(Gp), 0);
}

// The colour of a window that is measured anew is a new entry, which takes what was agreed for the one before it.
TEST_F(ArtikelPreisTest, ADiscountThatEndsWhileThePriceIsHiddenEndsForWhatWasAgreedToo) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.ChangeRabattProzentInternTo(Mandant, 10, changed);
  preis.ChangePreisDarstTo(Darst::Verborgen());
  // The discount ends while the visible amounts are zero anyway. The agreement has to follow, or
  // the new entry would still get 90.00.
  preis.ChangeRabattProzentInternTo(Mandant, 0, changed);
  TestPreisEntry neuer;
  neuer.preis.ChangePreisBasisTo(Hand(60, 100));
  neuer.preis.SetVereinbarung(preis.GetVereinbarung());
  EXPECT_EQ(neuer.preis.GetArtikelPreis(Mandant).GetValue(), Geld(100));
}

TEST_F(ArtikelPreisTest, PricesOfTheEvaluation) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.SetAuswerteBasis(EinzelPreis(100, 60));
  // Of the two flags the first picks the list price and the second the installation part.
  EXPECT_TRUE(preis.ChangeAuswertBasisPreisTo(Geld(200), true, false, changed, error));
  EXPECT_TRUE(changed);
  EXPECT_EQ(preis.GetLPreis(Mandant), Geld(200));
  // The purchase price was 60.00 of 100.00, and this ratio is carried to the new list price:
  // 200.00 * 0.6 = 120.00.
  EXPECT_EQ(preis.GetUrEKPreis(Mandant), Geld(120));  // still 40 % below the list price
  EXPECT_EQ(preis.GetUrEKPreis(Gp), Geld(240));
  EXPECT_TRUE(preis.ChangeAuswertBasisPreisTo(Geld(110), false, true, changed, error));
  // The installation part is set by itself and does not move the list price.
  EXPECT_EQ(preis.GetMontageUrEKPreis(Mandant), Geld(110));
  EXPECT_EQ(preis.GetLPreis(Mandant), Geld(200));

  preis.SetAuswerteBasis(std::make_unique<Y_PreisAusPreisTabellenAuswertung>(&entry.euro));
  for (const bool listenPreis : {true, false}) {  // a table has its own prices
    // The refusal is shown by the result alone; the error object stays empty, as the check after
    // the loop confirms.
    EXPECT_FALSE(preis.ChangeAuswertBasisPreisTo(Geld(70), listenPreis, false, changed, error));
    EXPECT_FALSE(changed);
  }
  EXPECT_TRUE(error.IsEmpty());
}

TEST_F(ArtikelPreisTest, DiscountsOfAScheme) {
  TestStammdaten stammdaten;
  Y_Stammsatz gruppe;
  gruppe.SetKid(Y_ID(777));
  gruppe.SetKurzBez(L"GLAS");
  gruppe.SetLangBez(L"Glas und mehr");
  // Group 777 is known to the master data but has no entry in the scheme. That is what separates
  // it from group 8, which is known to neither.
  ASSERT_TRUE(YGetRabattGruppenServer().Save(gruppe, error));
  Y_Rabattschema schema;
  // Reductions are negative in a scheme and positive as a discount: -12.5 here is expected as 12.5
  // below.
  schema.AddEintrag(Y_Rabatteintrag::FuerArtikel(Y_ID(1), L"GRIFF", -12.5));
  schema.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Y_ID(2), L"BESCHLAG", -10));
  const Y_ID keine = Y_KidFactory::GetKidKeinenEintrag();

  struct Fall {
    const char* name;
    Y_ID artikel, gruppe;
    Y_LStringW basis;
    Y_ID ergebnis;
    double prozent;
    Y_LStringW druck;
  };
  // The first case matches both entries, and the one for the article wins over the 10 % of its
  // group. In the other cases article 9 has no entry, so the group decides.
  const Fall faelle[] = {
      {"of the article", Y_ID(1), Y_ID(2), L"ARTIKELRABATT", keine, 12.5, {}},
      {"of its group", Y_ID(9), Y_ID(2), L"STOCKSVC_RABATT", Y_ID(2), 10, {}},
      {"of a group that gets none", Y_ID(9), Y_ID(777), L"RABATTBASIS_GRUPPE_OHNE_PRZ", Y_ID(777), 0, L"Glas und mehr"},
      {"unknown", Y_ID(9), Y_ID(8), L"RABATTBASIS_OHNE", keine, 0, {}},
  };
  for (const Fall& fall : faelle) {
    SCOPED_TRACE(fall.name);
    preis.ChangePreisBasisTo(Verkauf(100));
    EXPECT_TRUE(preis.InitRabattierung(schema, fall.gruppe, fall.artikel));
    EXPECT_EQ(preis.GetRabattBasis().Get(), fall.basis);
    EXPECT_EQ(preis.GetRabattGruppenId(), fall.ergebnis);
    // The basis of 100.00 EUR is 200.00 USD, so a rate of 12.5 % makes 25.00 USD.
    EXPECT_EQ(preis.GetRabattBetragExtern(Gp), Geld(2 * fall.prozent));
    Y_FieldContainerItem feld(L"RABATTGRUPPETEXT");
    // The field is filled just for the group without a percentage, with its long name; elsewhere
    // the call returns false and the field stays empty.
    EXPECT_EQ(preis.FillFieldContainer(L"RabattGruppeText", feld, nullptr), !fall.druck.IsEmpty());
    EXPECT_EQ(feld.GetValue().ToString(), fall.druck);
  }
  // The group is given here once. The calls below pass the article alone, so the price has to
  // remember its group to find the 10 %.
  preis.InitRabattierung(schema, Y_ID(2), Y_ID(9));
  preis.ChangeRabattProzentExternTo(Mandant, 3, changed);
  EXPECT_TRUE(preis.ApplyRabattSchema(schema, Y_ID(9), false));  // typed discounts stay
  EXPECT_EQ(preis.GetRabattProzentExtern(Gp), 3);
  // The flag decides about a typed discount: false keeps the 3 %, true gives it up for the 10 % of
  // the scheme.
  EXPECT_TRUE(preis.ApplyRabattSchema(schema, Y_ID(9), true));
  EXPECT_EQ(preis.GetRabattProzentExtern(Gp), 10);
  EXPECT_EQ(preis.GetRabattBasis().Get(), L"STOCKSVC_RABATT");
}

TEST_F(ArtikelPreisTest, CopiesIntoAnotherDocument) {
  preis.ChangePreisBasisTo(Verkauf(100));
  preis.ChangeRabattProzentInternTo(Mandant, 10, changed);
  // At a rate of 1 the copy shows 90.00 for the partner, where the source has 180.00. The copy
  // thus converts at the rate of its own entry.
  TestPreisEntry ziel(1);  // the same amounts, but in francs
  const Y_Waehrung franken({.IsoCode = L"CHF"});
  ziel.preis.SetWaehrung(Gp, &franken);
  ziel.preis.ChangePreisBasisTo(Verkauf(100));
  ziel.preis = preis;
  EXPECT_EQ(ziel.preis.GetRabattProzentIntern(Gp), 10);
  EXPECT_EQ(ziel.preis.GetArtikelPreis(Gp).GetValue(), Geld(90));
  // The currencies belong to the document and do not come along with the copy.
  EXPECT_EQ(ziel.preis.GetWaehrung(Gp), &franken);
  // The bases are copied and not shared, so changing one price later does not reach the other.
  EXPECT_NE(ziel.preis.GetPreisBasis(), preis.GetPreisBasis());
  EXPECT_TRUE(fehler.IsEmpty());

  // Now the companies' currencies differ too. The amount is still taken over as it is, 90.00
  // unconverted, and the error says so.
  ziel.preis.SetWaehrung(Mandant, &franken);
  ziel.preis = preis;
  EXPECT_EQ(ziel.preis.GetArtikelPreis(Mandant).GetValue(), Geld(90));
  EXPECT_TRUE(fehler.Has(L"ERR_LUMO_MANDANTENWAEHRUNGEN"));
}

TEST_F(ArtikelPreisTest, IsNotReadAsZeroFromAnAmountThatIsNone) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  Y_ExchangeItemClass item(L"artikelpreis");
  ASSERT_TRUE(preis.ToExchangeItem(&item));
  // A comma is no decimal sign here. The item is refused with an error and the old 100.00 stays,
  // rather than a zero or half a number getting in.
  item.SetItem(L"artikelpreis", Y_LStringW(L"1357,95"));
  EXPECT_FALSE(preis.FromExchangeItem(&item));
  EXPECT_TRUE(fehler.Has(L"YCORE_ERR_XVALUE_FORMAT"));
  EXPECT_EQ(preis.GetArtikelPreis(Mandant), Geld(100));
  EXPECT_FALSE(preis.FromExchangeItem(nullptr));
  EXPECT_TRUE(fehler.Has(L"YCORE_ERR_XITEM_NONE"));
}

TEST_F(ArtikelPreisTest, SurvivesStorageAndExchange) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  preis.SetAuswerteBasis(EinzelPreis(90, 60));
  preis.ChangeRabattProzentInternTo(Mandant, 10, changed);
  // A fraction of a cent that goes missing if just the rounded amounts are stored.
  preis.ChangeArtikelPreisTo(Gp, 150.004, changed);
  preis.SetStocksvcRabGruppe(Y_ID(5));

  Y_Archive archive;
  preis.StoreToArchive(archive);
  // The size announced and the bytes written have to agree. A new field must be added in both
  // places.
  EXPECT_EQ(archive.Bufsize(), preis.ArchiveSize());
  Y_ExchangeItemClass item(L"artikelpreis");
  ASSERT_TRUE(preis.ToExchangeItem(&item));
  // Counts the values of the record, so a field added or left out shows here.
  EXPECT_EQ(item.GetCount(), 26);

  TestPreisEntry geladen(2), gelesen(2);
  geladen.preis.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  ASSERT_TRUE(gelesen.preis.FromExchangeItem(&item));
  for (const Y_ArtikelPreis* kopie : {&geladen.preis, &gelesen.preis}) {
    Y_Archive wieder;
    kopie->StoreToArchive(wieder);
    // Storing the copy again has to give the same bytes. This covers fields that have no check of
    // their own below.
    EXPECT_TRUE(wieder.IsEqualTo(archive));
    EXPECT_EQ(kopie->GetKorrArtikelPreis(Gp), 150.004);
    EXPECT_EQ(kopie->GetUrEKPreis(Mandant), Geld(60));
  }
  // Loading is no change of the price, so the entry hears nothing of it.
  EXPECT_TRUE(geladen.causes.empty());

  const auto liesFremden = [&] {
    // Starts from a new entry on each call, so that no value of an earlier reading can fill the
    // gap.
    TestPreisEntry fremder(2);
    EXPECT_TRUE(fremder.preis.FromExchangeItem(&item));
    return fremder.preis.GetKorrArtikelPreis(Gp);
  };
  // Without the unrounded value the amount in cents counts: 150.00 and not 0.
  item.SetItem(L"gpartikelpreiskorrigiert", X_Double());  // which other programs leave empty, or out
  EXPECT_EQ(liesFremden(), 150);
  item.ExtractItemAlive(L"gpartikelpreiskorrigiert");
  EXPECT_EQ(liesFremden(), 150);
}

// Where the basis yields 100. Other programs count the amounts of the record, but not its sales base price.
TEST_F(ArtikelPreisTest, AHiddenPriceComesBackFromStorageAndExchangeAsItWasTyped) {
  // 120 stands above the basis, 100 equals it and 0 was given away. A record that notes the price
  // merely as zero or as a difference to the basis could confuse them.
  for (const double typed : {120.0, 100.0, 0.0})
    for (const double intern : {0.0, 10.0}) {
      preis.ChangePreisBasisTo(Verkauf(100));
      preis.ChangeVerkaufsPreisTo(Mandant, Geld(typed), changed);
      preis.ChangeRabattProzentInternTo(Mandant, intern, changed);
      preis.ChangePreisDarstTo(Darst::Verborgen());
      Y_Archive archive;
      preis.StoreToArchive(archive);
      Y_ExchangeItemClass item(L"artikelpreis");
      ASSERT_TRUE(preis.ToExchangeItem(&item));

      TestPreisEntry geladen(2), gelesen(2);
      geladen.preis.LoadFromArchive(archive);
      ASSERT_TRUE(gelesen.preis.FromExchangeItem(&item));
      for (Y_ArtikelPreis* kopie : {&geladen.preis, &gelesen.preis}) {
        // It has to come back hidden and show zero at first. The typed amount appears only with
        // the display: 120 with 10 % off is 108.00 EUR, or 216.00 USD.
        EXPECT_EQ(kopie->GetVkBasisPreis(Mandant).GetValue(), Geld(0));
        EXPECT_EQ(kopie->GetKorrArtikelPreis(Gp), 0);
        EXPECT_TRUE(kopie->ChangePreisDarstTo(Darst::EinzelPreis()));
        EXPECT_EQ(kopie->GetArtikelPreis(Gp).GetValue(), Geld(2 * typed * (100 - intern) / 100));
      }
      // The next round sets a sales price, which a hidden price refuses.
      preis.ChangePreisDarstTo(Darst::EinzelPreis());
    }
}

// Its agreed 79.99 are 20.01 % below the basis, at a rate that leaves them unrounded for the partner.
TEST_F(ArtikelPreisTest, WhatChangesWhileAPriceIsHiddenCountsSavedOrNot) {
  // The purchase price doubles from 60.00 to 120.00 and the basis with it from 100.00 to 200.00.
  // The 20.01 % stay: 200.00 less 40.02 is 159.98.
  const auto teurer = [&](Y_ArtikelPreis& p) { p.ChangeEkPreisTo(Geld(120), false, false, changed, error); };
  // Half of 79.99 is 39.995. The discount is rounded up to 40.00 and leaves 39.99; rounding the
  // price instead would give 40.00.
  const auto billiger = [&](Y_ArtikelPreis& p) { p.ChangeRabattProzentExternTo(Mandant, 50, changed); };
  for (const auto& [schritt, erwartet] :
       {std::pair<std::function<void(Y_ArtikelPreis&)>, double>{teurer, 159.98}, {billiger, 39.99}}) {
    TestPreisEntry offen(1.0837), geladen(1.0837);
    offen.preis.ChangePreisBasisTo(Hand(60, 100));
    offen.preis.SetAuswerteBasis(EinzelPreis(0, 60));
    offen.preis.ChangeArtikelPreisTo(Mandant, 79.99, changed);
    offen.preis.ChangePreisDarstTo(Darst::Verborgen());
    // Happens after hiding and before storing, so the record has to tell the new state from what
    // was agreed earlier.
    schritt(offen.preis);
    Y_Archive archive;
    offen.preis.StoreToArchive(archive);
    geladen.preis.LoadFromArchive(archive);
    for (Y_ArtikelPreis* p : {&offen.preis, &geladen.preis}) {
      // Doing the step again must not count twice, neither on the open price nor on the one just
      // loaded.
      schritt(*p);  // nothing new any more
      p->ChangePreisDarstTo(Darst::EinzelPreis());
      EXPECT_EQ(p->GetArtikelPreis(Mandant).GetValue(), Geld(erwartet));
    }
  }
}

// One of a thousand screws, from whatever the basis yields for it.
TEST_F(ArtikelPreisTest, AHiddenPriceOfLessThanACentComesBackFromStorage) {
  // 0.0451 rounds to the 0.05 that the second basis yields, and 0.0035 rounds to nothing. In cents
  // alone the first could not be told from its basis nor the second from a zero.
  for (const auto& [basis, typed] : {std::pair(0.0, 0.0451), {0.05, 0.0451}, {10.0, 0.0451}, {0.0, 0.0035}})
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
      // Clears the price of the case before. Without it the agreement from there would still be in
      // force under the new basis.
      preis.SetToZeroValue();
      preis.ChangePreisBasisTo(Hand(0, basis));
      ASSERT_TRUE(preis.ChangeArtikelPreisTo(ansicht, typed, changed));
      // Read before hiding, as both values are zero afterwards. The loaded price has to return to
      // just these, whichever currency was typed.
      const double euro = preis.GetKorrArtikelPreis(Mandant), dollar = preis.GetKorrArtikelPreis(Gp);
      preis.ChangePreisDarstTo(Darst::Verborgen());
      EXPECT_EQ(preis.GetKorrArtikelPreis(Mandant), 0);  // 2,000 screws for 7.00 were still charged
      EXPECT_EQ(preis.GetKorrArtikelPreis(Gp), 0);
      Y_Archive archive;
      preis.StoreToArchive(archive);
      preis.ChangePreisDarstTo(Darst::EinzelPreis());
      TestPreisEntry geladen(2);
      geladen.preis.LoadFromArchive(archive);
      // The display comes out of the archive as well, so the price is still hidden and zero before
      // it is shown.
      EXPECT_EQ(geladen.preis.GetKorrArtikelPreis(Mandant), 0);
      EXPECT_TRUE(geladen.preis.ChangePreisDarstTo(Darst::EinzelPreis()));
      EXPECT_DOUBLE_EQ(geladen.preis.GetKorrArtikelPreis(Mandant), euro);
      EXPECT_DOUBLE_EQ(geladen.preis.GetKorrArtikelPreis(Gp), dollar);
    }
}

// What cannot be read takes nothing away.
TEST_F(ArtikelPreisTest, KeepsItsBasesWhenAnItemIsUnreadable) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  // The item is completed step by step, and each reading fails at the next gap: first the type is
  // missing, then the basis itself, and at last there is a basis of a type that nobody knows.
  Y_ExchangeItemClass item(L"artikelpreis");
  EXPECT_FALSE(preis.FromExchangeItem(&item));
  EXPECT_TRUE(fehler.Has(L"YAPPFW_ERR_MISSING_XVALUE"));
  item.AddItem(L"preisbasistyp", Y_LStringW(L"Y_Unbekannt"));
  EXPECT_FALSE(preis.FromExchangeItem(&item));
  EXPECT_TRUE(fehler.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  item.AddNew<Y_ExchangeItemClass>(L"preisbasis");
  EXPECT_FALSE(preis.FromExchangeItem(&item));
  // After three failed readings the former basis is still in place. A reading that drops it before
  // the new one is complete would fail here.
  ASSERT_TRUE(preis.GetPreisBasis());
  EXPECT_EQ(preis.GetVkPreisBasis(Mandant), Geld(100));
}

TEST_F(ArtikelPreisTest, ReadsTheRecordsOfEarlierPrograms) {
  preis.ChangePreisBasisTo(Hand(60, 100));
  for (const int version : {1, 2, 3}) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    // The leading byte tells the versions apart. The order of the calls below is the layout of the
    // record, so it must not be rearranged.
    archive.StoreUByte(std::uint8_t(version));
    Y_ID(3).StoreToArchive(archive);
    Y_LStringW(L"BESCHLAG").StoreToArchive(archive);
    Y_LStringW(L"STAFFELRABATT").StoreToArchive(archive);
    for (const double faktor : {2.0, 1.0}) {  // the partner's chain, then the company's
      Geld(100 * faktor).StoreToArchive(archive);
      // The first version also held a formula and its result in each chain. They have to be read
      // past, or the amounts after them would shift; the 200.00 does not find its way into the
      // price.
      if (version == 1) {
        Y_Formel(L"VK*2").StoreToArchive(archive);
        Geld(200).StoreToArchive(archive);
      }
      Geld(10 * faktor).StoreToArchive(archive);
      archive.StoreDouble(10);
      Geld(90 * faktor).StoreToArchive(archive);
      Geld(0).StoreToArchive(archive);
      archive.StoreDouble(0);
      Geld(90 * faktor).StoreToArchive(archive);
      archive.StoreDouble(90 * faktor);
    }
    Y_LStringW().StoreToArchive(archive);                    // no price basis
    if (version == 3) Y_LStringW().StoreToArchive(archive);  // no evaluation
    TestPreisEntry alt(2);
    // Put in before loading, to show which versions touch it: the first two know nothing of an
    // evaluation and leave it, the third says that there is none and removes it.
    alt.preis.SetAuswerteBasis(EinzelPreis(0, 60));
    alt.preis.LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    EXPECT_EQ(alt.preis.GetArtikelPreis(Mandant).GetValue(), Geld(90));
    EXPECT_EQ(alt.preis.GetArtikelPreis(Gp).GetValue(), Geld(180));
    EXPECT_EQ(alt.preis.GetRabattBasis().Get(), L"STAFFELRABATT");
    EXPECT_EQ(alt.preis.GetAuswerteBasis() != nullptr, version < 3);
  }
}

TEST_F(ArtikelPreisTest, ImportedPositions) {
  const auto importiere = [&](std::initializer_list<std::pair<Y_LStringW, Y_LStringW>> werte) {
    Y_ExchangeItemClass item(L"position");
    for (const auto& [key, wert] : werte) item.AddItem(key, wert);
    // Emptied on each call, so that a check of the errors concerns the latest import.
    error.ClearErrors();
    return preis.InitByImportedData(&item, error);
  };
  // The mode is taken in capitals or small letters: the same word comes as BESTELLUNG further
  // down.
  for (const Y_LStringW& modus : std::initializer_list<Y_LStringW>{L"LV", L"bestellung", L"WEBSHOP"}) {
    SCOPED_TRACE(modus.ToUtf8());
    EXPECT_TRUE(importiere({{L"preismodus", modus}, {L"a_preis", L"0.015"}}));
    // Kept to the tenth of a cent. Rounded to 0.02 a thousand would cost 20.00.
    EXPECT_EQ(preis.GetKorrArtikelPreis(Mandant), 0.015);  // a thousand screws cost 15.00
    EXPECT_TRUE(importiere({{L"preismodus", modus}, {L"a_preis", L"99"}}));
    EXPECT_EQ(ArtikelPreis(Gp), Geld(198));
    // The imported price becomes that of the basis too, so there is no correction or discount
    // between them.
    EXPECT_EQ(preis.GetVkPreisBasis(Mandant), Geld(99));
    preis.GetPreisBasis()->SetPreisDarstTo(Darst::Verrechnet());
    EXPECT_TRUE(preis.RecalcGpPreis() && preis.ChangePreisBasisTo(preis.GetPreisBasis()->CreateCopy(nullptr)));
    EXPECT_EQ(ArtikelPreis(Mandant), Geld(99));  // the basis yields it again
  }
  EXPECT_FALSE(importiere({{L"preismodus", L"WEBSHOP"}, {L"a_preis", L"kostenlos"}}));
  EXPECT_FALSE(importiere({{L"preismodus", L"Katalog"}}));
  EXPECT_EQ(error.ToString(), L"unknown pricemode: Katalog");
  // From here on the entry is no position, and an import has to name its display. It stays that
  // way for the rest of the test, whose imports bring one along.
  entry.istPosition = false;
  EXPECT_FALSE(importiere({{L"preismodus", L"BESTELLUNG"}, {L"a_preis", L"5"}}));  // how is it shown?
  for (const Y_LStringW& unbekannt : {Y_LStringW(L"VERBORGEN"), Y_LStringW()}) {   // it may be hidden, and cost nothing
    EXPECT_FALSE(importiere({{L"preismodus", L"BESTELLUNG"}, {L"a_preis", L"5"}, {L"preis_darst", unbekannt}}));
    EXPECT_FALSE(error.IsEmpty());
  }
  // Still the price of the last good import: none of those refused has touched it.
  EXPECT_EQ(ArtikelPreis(Mandant), Geld(99));

  for (const Y_LStringW& art : std::initializer_list<Y_LStringW>{L"Y_VerkaufsPreisBasis", L"Y_HandeingabePreisBasis"}) {
    SCOPED_TRACE(art.ToUtf8());
    EXPECT_TRUE(importiere({{L"preismodus", L"AUSTAUSCH"},
                            {L"grd_preis", L"200"},
                            {L"rab_betrag", L"20"},
                            {L"rab_int_betrag", L"15"},
                            {L"preisbasis_art", art},
                            {L"vk_formel", L"VK"},
                            {L"preis_darst", L"PREISDARST_VERBORGEN"},
                            {L"a_preis", L"180"},
                            {L"ek_preis", L"100"},
                            {L"vk_preis", L"200"},
                            {L"varkst_satz", L"0"},
                            {L"fixkst_satz", L"0"},
                            {L"gewinn_satz", L"0"}}))
        << error.ToString().ToUtf8();
    // Imported as hidden, so the price is zero at first. The 180.00, which are the 200.00 less
    // 20.00, have to be kept for when it is shown.
    EXPECT_EQ(ArtikelPreis(Mandant), Geld(0));
    EXPECT_TRUE(preis.ChangePreisDarstTo(Darst::EinzelPreis()));
    EXPECT_EQ(ArtikelPreis(Mandant), Geld(180));
    EXPECT_EQ(preis.GetVkPreisBasis(Mandant), Geld(200));
    EXPECT_TRUE(preis.GetRabattBasis().IsHandEingabe());
  }
  // 0.025 off a screw are 10 % of it, not the 12 % that 0.03 are
  EXPECT_TRUE(importiere({{L"preismodus", L"AUSTAUSCH"},
                          {L"grd_preis", L"0.25"},
                          {L"rab_betrag", L"0.025"},
                          {L"rab_int_betrag", L"0"},
                          {L"preisbasis_art", L"Y_VerkaufsPreisBasis"},
                          {L"vk_formel", L"VK"},
                          {L"preis_darst", L"PREISDARST_EINZELPREIS"},
                          {L"ek_preis", L"0"},
                          {L"vk_preis", L"0.25"},
                          {L"varkst_satz", L"0"},
                          {L"fixkst_satz", L"0"},
                          {L"gewinn_satz", L"0"}}))
      << error.ToString().ToUtf8();
  EXPECT_EQ(preis.GetRabattProzentExtern(Mandant), 10);
  EXPECT_EQ(preis.GetKorrArtikelPreis(Mandant), 0.225);
}

TEST_F(ArtikelPreisTest, AnAmountConvertsBackToItself) {
  // 333.33 * 0.3 = 99.999, which rounds back to 100.00. The way back fits and gives no message.
  entry.dollar.SetUmrechnungswert(0.3);  // 100 USD would be 333.33 EUR, and these 100.00 USD
  EXPECT_EQ(preis.BerechneConvertiertenPreis(Gp, Geld(100), true), Geld(333.33));
  entry.dollar.SetUmrechnungswert(3);  // 0.33 EUR are 0.99 USD, 0.34 EUR are 1.02 USD
  // 0.33 is the nearest amount, but comes back as 0.99. The result is still delivered, together
  // with a message; that there is exactly one shows that the first conversion gave none.
  EXPECT_EQ(preis.BerechneConvertiertenPreis(Gp, Geld(1), true), Geld(0.33));
  ASSERT_EQ(fehler.messages.size(), 1u);
  EXPECT_TRUE(fehler.Has(L"ERF_ERR_DIFF_VERRECH_KEY"));
}

TEST_F(ArtikelPreisTest, WithoutBasesItReportsWhatItCannotTell) {
  EXPECT_TRUE(preis.IsAusgewiesen());
  EXPECT_FALSE(preis.IsVerrechnet());
  EXPECT_EQ(preis.GetLohnKosten(Gp), Geld(0));
  EXPECT_EQ(preis.GetUrEKPreis(Gp), Geld(0));
  // The four questions above get a harmless answer, and four messages tell that there was no basis
  // or evaluation to ask.
  EXPECT_EQ(fehler.messages.size(), 4u);
  // Whether something is possible can be asked without a basis: the answer is no, and the count of
  // messages further down stays at four.
  EXPECT_FALSE(preis.CanInitBasis() || preis.DependsOnVermassung() || preis.HasListenPreis() || preis.HasMietPreis());
  // Reports through the error object it is given and not through the handler.
  EXPECT_FALSE(preis.ToggleMontagePart(error));
  EXPECT_EQ(error.ErrorItemListe().size(), 1u);
  EXPECT_EQ(fehler.messages.size(), 4u);
}
}  // namespace

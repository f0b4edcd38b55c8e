/*
 * Tests the price basis that holds purchase price, cost rates and sales price together, the profit
 * being what lies between cost price and sales price. Griff() builds such a basis and Auswertung()
 * the evaluation it is refreshed from. The tests type prices or rates, run an update with flags
 * and check which side gives way: a kept sales price changes the profit, a kept profit rate
 * changes the sales price. They also follow purchase prices agreed by hand and amounts that are
 * hidden.
 */
#include "lumo/pricebases/YVerkaufsPreisBasis.h"

#include "platform/trade/YProzent.h"
#include "platform/trade/YWaehrung.h"
#include "support/TestAuswertung.h"

namespace {
Y_Currency Euro(double betrag) { return Y_Currency::FromDouble(betrag); }
const Y_Waehrung s_euro;

// With 10 % variable and 5 % fixed costs a purchase price of 100 costs 115, so a sales price of
// 150 means a profit of 35, about 30.43 %.
Y_VerkaufsPreisBasis Griff(double ek, double vk, X_Currency listenPreis = {}) {
  Y_MaterialPreise material;
  material.AddTail(Y_MaterialPreisArtikel(Euro(ek)));
  return {&s_euro, Y_AtZubehoerPreisDarst::EinzelPreis(), listenPreis, material, 10.0, 5.0, Euro(vk)};
}
TestAuswertung Auswertung(double ek, X_Currency listenPreis = {}, X_Currency vk = {}) {
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(ek);
  auswertung.listenPreis = listenPreis;
  auswertung.vkPreis = vk;
  return auswertung;
}
Y_PreisDBSchema Saetze() {  // 200 cost 260, and are sold at 390
  Y_PreisDBSchema saetze;
  saetze.SetVarKostenSatz(20);
  saetze.SetFixKostenSatz(10);
  saetze.SetGewinnSatz(50);
  return saetze;
}

TEST(YVerkaufsPreisBasis, ATypedPriceSurvivesEveryChangeOfTheCosts) {
  // Two of the prices lie below the costs, and the largest would lose cents if it were rebuilt
  // from a coarsely rounded profit rate.
  for (const double preis : {16.74, 9.99, 0.01, 1234567.89}) {
    SCOPED_TRACE(preis);
    Y_VerkaufsPreisBasis griff = Griff(12.40, 1);
    TestAuswertung auswertung = Auswertung(12.40);
    griff.SetVkPreis(Euro(preis));
    EXPECT_EQ(griff.GetVkPreis(), Euro(preis));
    griff.SetFixKostenSatz(7.3, true);
    griff.SetVarKostenSatz(1.1, true);
    EXPECT_TRUE(griff.ChangeEkPreisTo(Euro(13.17), true, &auswertung, false));
    EXPECT_EQ(griff.GetEkPreis(), Euro(13.17));
    EXPECT_EQ(griff.GetVkPreis(), Euro(preis));
    // Cost price and profit have to meet the price to the cent, even at a loss: for 9.99 that is
    // 14.28 - 4.29.
    EXPECT_EQ(griff.GetSelbstKosten() + griff.GetSelbstKostenZuschlag(), Euro(preis));
    EXPECT_TRUE(griff.UpdatePreisBasisDatenFromAuswertBasis(nullptr, IPreisBasis::KeepVkPreis, &auswertung));
    EXPECT_EQ(griff.GetVkPreis(), Euro(preis));
  }
}

// 100 becomes 200, after a price of 150 over 15 % costs.
TEST(YVerkaufsPreisBasis, ARefreshTakesThePriceOfTheEvaluationOrMakesOneByTheRates) {
  using enum IPreisBasis::AT_Update;
  // The profit rate of 150 over 115 turns costs of 230 into 300. KeepVkPreis alone does not hold
  // the 150; it does so together with NeueAuswertung, as long as vermassung is false. With
  // vermassung the sales price of the evaluation counts, unless it is null or 0. In the last row
  // the rates of the evaluation take the place of the old profit rate.
  const struct {
    int update;
    bool vermassung;
    X_Currency vk;
    double erwartet;
    Y_PreisDBSchema saetze = {};
  } cases[] = {{KeepVkPreis, false, {}, 300},
               {KeepVkPreis, true, Euro(0), 300},
               {KeepVkPreis, true, Euro(280), 280},
               {DropEkAnpassung, false, {}, 300},
               {0, false, Euro(280), 300},
               {NeueAuswertung | KeepVkPreis, false, Euro(280), 150},
               {NeueAuswertung | KeepVkPreis, true, Euro(280), 280},
               {NeueAuswertung | NeuePreisTabelle, true, Euro(280), 280},  // which has no rates
               {NeueAuswertung | NeuePreisTabelle, true, {}, 390, Saetze()}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    Y_VerkaufsPreisBasis basis = Griff(100, 150);
    TestAuswertung auswertung = Auswertung(200, {}, c.vk);
    auswertung.vermassung = c.vermassung;
    auswertung.schema = c.saetze;
    EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, c.update, &auswertung));
    EXPECT_EQ(basis.GetVkPreis(), Euro(c.erwartet));
  }
}

// A web shop gives the price alone, and so does a branch.
TEST(YVerkaufsPreisBasis, APriceNeedsNoPurchasePrice) {
  Y_VerkaufsPreisBasis basis(&s_euro);
  EXPECT_TRUE(basis.IsZeroValuePrice());
  basis.SetVkPreis(Euro(50));
  EXPECT_FALSE(basis.IsZeroValuePrice());
  EXPECT_EQ(basis.CreateCopy(nullptr)->GetVkPreis(), Euro(50));
  EXPECT_EQ(basis.GetVkPreisMontageAnteil(), Euro(0));

  // A list of materials has to lead to the same figures as a bare purchase price.
  for (const bool ausMaterial : {false, true}) {
    SCOPED_TRACE(ausMaterial);
    Y_VerkaufsPreisBasis kopie = basis;
    // Both updates go to the same kopie. The first finds no earlier purchase price and keeps the
    // 50, which makes 10 on 40, or 25 %. The second applies that rate, 80 x 1.25 = 100, in spite
    // of KeepVkPreis.
    for (const auto& [ek, vk] : {std::pair(40, 50), {80, 100}}) {  // the first one makes a profit rate
      TestAuswertung auswertung = Auswertung(ek);
      auswertung.materialUndZeiten = ausMaterial;
      auswertung.material.AddTail(Y_MaterialPreisGlas(Euro(ek)));
      EXPECT_TRUE(kopie.UpdatePreisBasisDatenFromAuswertBasis(nullptr, IPreisBasis::KeepVkPreis, &auswertung));
      EXPECT_EQ(kopie.GetVkPreis(), Euro(vk));
      EXPECT_EQ(kopie.GetGewinnSatz(), 25);
    }
  }
  // Rates on a purchase price of 0 would give 0, so the 50 stays; on 200 they replace it.
  for (const auto& [ek, vk] : {std::pair(0, 50), {200, 390}}) {  // the own article has rates in place of a price
    Y_VerkaufsPreisBasis kopie = basis;
    TestAuswertung nachSaetzen = Auswertung(ek);
    nachSaetzen.schema = Saetze();
    EXPECT_TRUE(kopie.UpdatePreisBasisDatenFromAuswertBasis(nullptr, IPreisBasis::KeepVkPreis, &nachSaetzen));
    EXPECT_EQ(kopie.GetVkPreis(), Euro(vk));
  }
}

TEST(YVerkaufsPreisBasis, AgreedPurchasePricesOutliveARefresh) {
  // 80 against the 100 of the evaluation is an agreed price. With list prices it moves along, 80 /
  // 200 x 220 = 88; without them it stays, until DropEkAnpassung, NeueAuswertung or vermassung
  // brings back the 100. Typing 100 is no agreement, so the last row does not become half of 220.
  const struct {
    const char* what;
    double ek;  // typed by hand; 100: not changed
    X_Currency alteListe, neueListe;
    int update;
    bool vermassung;
    double erwartet;  // of an evaluation that says 100
  } cases[] = {{"no list price", 80, {}, {}, IPreisBasis::KeepVkPreis, false, 80},
               {"the same list price", 80, Euro(200), Euro(200), 0, false, 80},
               {"40 % of the new list price", 80, Euro(200), Euro(220), 0, false, 88},
               {"dropped on purpose", 80, Euro(200), Euro(200), IPreisBasis::DropEkAnpassung, false, 100},
               {"a new evaluation without list price", 80, {}, {}, IPreisBasis::NeueAuswertung, false, 100},
               {"other dimensions", 80, {}, {}, 0, true, 100},
               {"not agreed", 100, Euro(200), Euro(220), 0, false, 100}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Y_VerkaufsPreisBasis basis = Griff(100, 150, c.alteListe);
    TestAuswertung auswertung = Auswertung(100, c.neueListe);
    auswertung.vermassung = c.vermassung;
    basis.ChangeEkPreisTo(Euro(c.ek), false, &auswertung, false);
    EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, c.update, &auswertung));
    EXPECT_EQ(basis.GetEkPreis(), Euro(c.erwartet));
    EXPECT_EQ(basis.GetArtikelMaterialKosten(), Euro(c.erwartet));
    // With nullptr there is no evaluation to compare with, so the basis has to answer from what it
    // remembers itself.
    EXPECT_EQ(basis.ContainsEkAnpassung(nullptr), c.erwartet != 100);
  }
}

TEST(YVerkaufsPreisBasis, TypingBackTheShownPriceIsNoChangeByHand) {
  Y_VerkaufsPreisBasis basis = Griff(50, 60);
  TestAuswertung auswertung = Auswertung(10.1234);
  // 10.1234 is 10.12 in cents, so typing 10.12 must not count as an agreed price; one cent more
  // does.
  basis.ChangeEkPreisTo(Euro(10.12), false, &auswertung, false);
  EXPECT_FALSE(basis.ContainsEkAnpassung(&auswertung));
  basis.ChangeEkPreisTo(Euro(10.13), false, &auswertung, false);
  EXPECT_TRUE(basis.ContainsEkAnpassung(&auswertung));
}

TEST(YVerkaufsPreisBasis, MaterialsRenewThePurchasePriceAndTheMark) {
  Y_VerkaufsPreisBasis basis = Griff(100, 150);
  TestAuswertung auswertung = Auswertung(120);
  basis.ChangeEkPreisTo(Euro(80), false, &auswertung, false);
  auswertung.materialUndZeiten = true;
  auswertung.material.AddTail(Y_MaterialPreisGlas(Euro(50)));
  auswertung.material.AddTail(Y_MaterialPreisHolz(Euro(30)));
  auswertung.material.AddTail(Y_MaterialPreisKantel(Euro(40)));
  // The materials replace the typed 80 and clear its mark: 50 + 30 + 40 = 120, with Holz and
  // Kantel together as wood.
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, 0, &auswertung));
  EXPECT_EQ(basis.GetEkPreis(), Euro(120));
  EXPECT_EQ(basis.GetGlasMaterialKosten(), Euro(50));
  EXPECT_EQ(basis.GetHolzMaterialKosten(), Euro(70));
  EXPECT_FALSE(basis.ContainsEkAnpassung(&auswertung));

  auswertung.materialUndZeiten = false;  // then a price alone: the materials add up to it
  auswertung.ekPreis = Euro(100.01);
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, 0, &auswertung));
  // Spreading 100.01 over the former 50 and 70 must neither lose nor add a cent; how the parts are
  // rounded is left open.
  EXPECT_EQ(basis.GetGlasMaterialKosten() + basis.GetHolzMaterialKosten(), Euro(100.01));

  auswertung.materialUndZeiten = true;
  // The parts are now 50, -30 and 40, so the next price is spread over amounts of different sign.
  auswertung.material[1].SetPreis(Euro(-30));  // a credit for the wood
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, 0, &auswertung));
  auswertung.materialUndZeiten = false;
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, 0, &auswertung));
  EXPECT_EQ(basis.GetGlasMaterialKosten() + basis.GetHolzMaterialKosten(), Euro(100.01));
  EXPECT_EQ(basis.GetGlasMontageMaterialKosten(), Euro(0));
}

TEST(YVerkaufsPreisBasis, AFailedLookUpLeavesTheOldPriceAndTellsWhy) {
  Y_VerkaufsPreisBasis basis = Griff(100, 150, Euro(200));
  TestAuswertung auswertung = Auswertung(120);
  auswertung.fehler = L"ERF_ERR_PREISTAB_VALUE_INVALID";
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, IPreisBasis::NeueAuswertung, &auswertung));
  EXPECT_EQ(basis.GetEkPreis(), Euro(100));
  EXPECT_EQ(basis.GetVkPreis(), Euro(150));
  ASSERT_TRUE(basis.HasError());
  EXPECT_EQ(basis.GetError().GetItems()[0].message.GetKey(), auswertung.fehler);
}

TEST(YVerkaufsPreisBasis, DiscountsCountAgainstTheListPrice) {
  Y_VerkaufsPreisBasis basis = Griff(100, 150, Euro(200));
  TestAuswertung auswertung = Auswertung(100);
  // 12.5 % off the list price of 200, not off the former 100, make 175. The sales price is kept
  // although the costs are now 201.25, and the last argument gives the whole to the installation.
  EXPECT_TRUE(basis.ChangeEkRabattProzentTo(Y_Prozent(12.5), true, &auswertung, true));
  EXPECT_EQ(basis.GetEkPreis(), Euro(175));
  EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(175));
  EXPECT_EQ(basis.GetVkPreis(), Euro(150));
  EXPECT_EQ(basis.GetVkPreisMontageAnteil(), Euro(150));
}

TEST(YVerkaufsPreisBasis, HiddenSidesCarryNoAmounts) {
  Y_VerkaufsPreisBasis basis = Griff(100, 150);
  basis.SetPreisDarstTo(Y_AtZubehoerPreisDarst::Verborgen());
  EXPECT_EQ(basis.GetVkPreis(), Euro(0));
  EXPECT_EQ(basis.GetEkPreis(), Euro(100));
  // With nothing earned, the whole cost price of 100 + 15 is lost, which makes a profit rate of
  // -100 %.
  EXPECT_EQ(basis.GetSelbstKostenZuschlag(), Euro(-115));
  EXPECT_EQ(basis.GetGewinnSatz(), -100.0);
  // A price set while the sales side is hidden does not reach the stored one: once shown again, it
  // is still 150.
  basis.SetVkPreis(Euro(1));
  basis.SetPreisDarstTo(Y_AtZubehoerPreisDarst::Unterdrueckt());
  EXPECT_EQ(basis.GetArtikelMaterialKosten(), Euro(0));
  basis.SetPreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  EXPECT_EQ(basis.GetVkPreis(), Euro(150));
}
}  // namespace

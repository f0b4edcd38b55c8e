/*
 * Follows the prices of several kinds of price basis through typed changes, imports, refreshes
 * from an evaluation and new calculation schemes. TestAuswertung plays the evaluation: a test
 * fills in its prices, rates or an error, passes it to UpdatePreisBasisDatenFromAuswertBasis()
 * with flags, and reads back what the basis made of it. The flags help decide whether the old
 * sales price stays, moves with the costs or gives way to that of the evaluation. After a failed
 * look-up the old prices stay and the basis carries an error.
 */
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YWaehrung.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestAuswertung.h"
#include "support/TestEntry.h"

// What becomes of the prices when an evaluation has new ones, or the user changes them.
namespace {
Y_Currency Euro(double betrag) { return Y_Currency::FromDouble(betrag); }
const Y_Waehrung s_euro;
const auto s_einzelPreis = Y_AtZubehoerPreisDarst::EinzelPreis();
// Values of an unscoped enum turn into int by themselves, so the rows can join them with | in an
// int field.
enum {
  Nichts = 0,
  Keep = IPreisBasis::KeepVkPreis,
  Neu = IPreisBasis::NeueAuswertung,
  Drop = IPreisBasis::DropEkAnpassung
};

class SonderEntry : public TestEntry {  // of a building project with a special price
 public:
  X_Currency preis;  // null: the prices are missing
  // Stays true while preis is null, so a basis expects a special price and then learns that there
  // is none.
  bool HasObjektKalkulationSettings() const override { return true; }
  Y_ObjKalkKey GetObjKalkKey(int) const override { return Y_ObjKalkKey(L"GRIFF"); }
  bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const override {
    if (!preis.IsNull()) settings.SetPreis(GetObjKalkKey(0), preis.ToCurrency());
    return !preis.IsNull();
  }
};

// Surcharges of 10 % on 5 % overheads, no times: a purchase price of 100 costs 115.50.
Y_KalkSchema Schema() {
  Y_KalkSchema schema;
  schema.SetMaterialGMKGesamt(5);
  schema.GetKalkZuschlagIterator().AddTail({Y_AtKalkZuschlagArt::HerstellKosten(), {}, 10});
  return schema;
}
Y_MaterialPreisArtikel Artikel(double preis, double montage = 0) {
  return Y_MaterialPreisArtikel(Euro(preis), Euro(montage));
}

TEST(YHandeingabePreisBasis, TheSalesPriceFollowsThePurchasePriceOrStays) {
  // Without Keep the sales price moves with the purchase price: 80 to 100 turns 100 into 125. With
  // no purchase price before there is no ratio, and the sales price stays; with no sales price
  // before, it becomes the new purchase price. In the Neu rows the 150 of the table is taken only
  // together with Keep, otherwise 60 doubles to 120. A table price of 0 counts as none and leaves
  // the 60.
  const struct {
    const char* was;
    double ek, vk;  // before
    int update;     // -1, -2: typed, the second with the sales price kept
    bool vermassung;
    double neuerEk, tabellenVk, erwartet;
  } cases[] = {{"typed", 80, 100, -1, false, 100, 0, 125},
               {"typed, kept", 80, 100, -2, false, 100, 0, 100},
               {"typed over nothing", 0, 100, -1, false, 50, 0, 100},
               {"renewed", 80, 100, Nichts, false, 100, 0, 125},
               {"renewed, kept", 80, 100, Keep, false, 100, 0, 100},
               {"renewed over nothing", 0, 100, Nichts, false, 50, 0, 100},
               {"no price before", 80, 0, Nichts, false, 100, 0, 100},
               {"another price table", 50, 60, Neu, true, 100, 150, 120},
               {"another price table, its price kept", 50, 60, Neu | Keep, true, 100, 150, 150},
               {"another price table without sales prices", 50, 60, Neu | Keep, true, 100, 0, 60}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.was);
    Y_HandeingabePreisBasis basis(&s_euro, s_einzelPreis, X_Currency(), Euro(c.ek), Euro(c.vk));
    TestAuswertung auswertung;
    auswertung.ekPreis = Euro(c.neuerEk);
    auswertung.vkPreis = Euro(c.tabellenVk);
    auswertung.vermassung = c.vermassung;
    EXPECT_TRUE(c.update < 0 ? basis.ChangeEkPreisTo(Euro(c.neuerEk), c.update == -2, &auswertung, false)
                             : basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, c.update, &auswertung));
    EXPECT_EQ(basis.GetEkPreis(), Euro(c.neuerEk));
    EXPECT_EQ(basis.GetVkPreis(), Euro(c.erwartet));
  }
}

TEST(YHandeingabePreisBasis, EveryPriceIsRounded) {
  Y_HandeingabePreisBasis basis(&s_euro);
  EXPECT_TRUE(basis.SetVkPreis(Euro(33.3333)));
  EXPECT_EQ(basis.GetVkPreis(), Euro(33.33));
}

TEST(YHandeingabePreisBasis, InstallationIsAllOrNothing) {
  Y_HandeingabePreisBasis basis(&s_euro, s_einzelPreis, X_Currency(), Euro(100), Euro(150));
  EXPECT_EQ(basis.GetVkPreisMontageAnteil(), Euro(0));
  // The toggle gives the whole price to the installation, purchase price and surcharge alike, and
  // the next one takes it all back.
  EXPECT_TRUE(basis.ToggleMontagePart());
  EXPECT_EQ(basis.GetVkPreisMontageAnteil(), Euro(150));
  EXPECT_EQ(basis.GetMontageVerkaufsZuschlag(), Euro(50));
  EXPECT_TRUE(basis.ToggleMontagePart());
  EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(0));
}

TEST(YHandeingabePreisBasis, ImportedPrices) {
  Y_ExchangeItemClass item(L"preis");
  Y_HandeingabePreisBasis basis(&s_euro, s_einzelPreis, Euro(7), Euro(8));
  Y_Error error;
  item.AddItem(L"a_preis", Euro(50));
  // A purchase price alone is not enough: the import is refused, gives a reason and leaves the
  // former sales price as it was.
  EXPECT_FALSE(basis.SetPreisBasisDatenByImported(&item, error));
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_EQ(basis.GetVkPreis(), Euro(8));
  item.AddItem(L"vk_formel", Y_LStringW(L"VK * 2"));
  item.AddItem(L"vk_preis", Euro(70));
  EXPECT_TRUE(basis.SetPreisBasisDatenByImported(&item, error));
  EXPECT_EQ(basis.GetEkPreis(), Euro(50));
  EXPECT_EQ(basis.GetVkPreisFormelErgebnis(), Euro(140));
  // The import brings no list price, so the 7 from the constructor has to go.
  EXPECT_FALSE(basis.HasLPreis());
  // Decimal comma and decimal point both have to give 70 x 1.5 = 105.
  for (const Y_LStringW& formel : {Y_LStringW(L"VK * 1,5"), Y_LStringW(L"VK * 1.5")}) {  // of another country
    item.SetItem(L"vk_formel", formel);
    error.ClearErrors();
    EXPECT_TRUE(basis.SetPreisBasisDatenByImported(&item, error) && error.IsEmpty());
    EXPECT_EQ(basis.GetVkPreisFormelErgebnis(), Euro(105));
  }
  item.SetItem(L"vk_formel", Y_LStringW());
  // A basis of its own, because the other one has a formula from the earlier imports that could
  // show up in the result.
  Y_HandeingabePreisBasis ohneFormel(&s_euro);
  error.ClearErrors();
  EXPECT_TRUE(ohneFormel.SetPreisBasisDatenByImported(&item, error) && error.IsEmpty());
  EXPECT_EQ(ohneFormel.GetVkPreisFormelErgebnis(), Euro(70));
}

TEST(YEinkaufsPreisBasis, RoundsTheSumOfItsMaterialsAndNotThem) {
  Y_MaterialPreise material;
  material.AddTail(Artikel(10.1234, 0));
  material.AddTail(Artikel(5.0034, 0));
  const Y_EinkaufsPreisBasis basis(&s_euro, s_einzelPreis, X_Currency(), material);
  // 10.1234 + 5.0034 = 15.1268 gives 15.13; rounding each material first would give 15.12.
  EXPECT_EQ(basis.GetEkPreis(), Euro(15.13));
  ASSERT_TRUE(basis.GetModifiedEkPreise(material));
  EXPECT_EQ(material.front().Preis(), Y_Currency(10, 1234));
}

TEST(YEinkaufsPreisBasis, AgreedPricesKeepTheirPartOfTheListPrice) {
  // 150 is 75 % of the old list price of 200, so a new one of 220 gives 165. The ratio needs both
  // list prices: if one is missing, or with Drop, the 99 of the evaluation counts.
  const struct {
    X_Currency alteListe, neueListe;
    int update;
    double erwartet;
  } cases[] = {{Euro(200), Euro(220), Nichts, 165},
               {Euro(200), Euro(200), Nichts, 150},
               {Euro(200), Euro(220), Drop, 99},
               {Euro(200), {}, Nichts, 99},
               {{}, Euro(220), Nichts, 99}};
  for (const auto& c : cases) {
    Y_MaterialPreise material;
    material.AddTail(Artikel(150, 30));
    Y_EinkaufsPreisBasis basis(&s_euro, s_einzelPreis, c.alteListe, material);
    TestAuswertung auswertung;
    auswertung.ekPreis = Euro(99);
    auswertung.listenPreis = c.neueListe;
    EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, c.update, &auswertung));
    EXPECT_EQ(basis.GetVkPreis(), Euro(c.erwartet));
    // A fifth of the agreed price, 30 of 150, belongs to the installation and keeps that part: 33
    // of 165. The 99 comes without an installation share.
    EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(c.erwartet == 99 ? 0 : c.erwartet / 5));
    EXPECT_TRUE(basis.GetModifiedEkPreise(material));
    EXPECT_EQ(material.front().Preis(), Euro(c.erwartet));
  }
  RecordingErrorHandler errors;
  TestAuswertung auswertung;
  Y_EinkaufsPreisBasis basis(&s_euro);
  // This kind takes neither a typed purchase price nor a typed discount; both attempts return
  // false and are reported.
  EXPECT_FALSE(basis.ChangeEkPreisTo(Euro(1), false, &auswertung, false));
  EXPECT_FALSE(basis.ChangeEkRabattProzentTo(Y_Prozent(1), false, &auswertung, false));
  EXPECT_EQ(errors.Count(AT_Error), 2);
}

// A shutter of 1.1025 m² at 50.00 is ordered for 55.13, and then with 1.68 m².
TEST(YEinkaufsPreisBasis, WhatWasRoundedDoesNotGrowWithTheSize) {
  Y_MaterialPreise material;
  material.AddTail(Artikel(55.125));
  // The list price is the unrounded 55.125, while the basis shows 55.13. If that difference passed
  // for an agreed price, the refresh would give 84 x 55.13 / 55.125 = 84.01.
  Y_EinkaufsPreisBasis basis(&s_euro, s_einzelPreis, Euro(55.125), material);
  ASSERT_EQ(basis.GetEkPreis(), Euro(55.13));
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(84);
  auswertung.listenPreis = Euro(84);
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(nullptr, Nichts, &auswertung));
  EXPECT_EQ(basis.GetEkPreis(), Euro(84));
}

// ---- Calculations

TEST(YKalkPreisBasis, AnArticleWithoutInstallationGetsNoneFromItsSpecialPrice) {
  SonderEntry entry;
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(120);
  Y_ArtikelKalkPreisBasis kalk(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema());
  Y_ArtikelTeilKalkPreisBasis teilKalk(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema(), Euro(150));
  for (IPreisBasis* basis : {static_cast<IPreisBasis*>(&kalk), static_cast<IPreisBasis*>(&teilKalk)}) {
    entry.preis = Euro(80);
    EXPECT_TRUE(basis->UpdatePreisBasisDatenFromAuswertBasis(&entry, Keep, &auswertung));
    EXPECT_EQ(basis->GetEkPreis(), Euro(80));
    EXPECT_EQ(basis->GetEkPreisMontageAnteil(), Euro(0));
    // 80 + 4 overheads + 8.40 surcharge, so the special price went through the whole scheme and
    // not just into the purchase price.
    EXPECT_EQ(basis->GetSelbstKosten(), Euro(92.40));
    EXPECT_FALSE(basis->HasError());
    // The project still claims a special price but cannot supply it. The update succeeds all the
    // same, falls back to the 120 of the evaluation and leaves an error on the basis.
    entry.preis.SetNull();
    EXPECT_TRUE(basis->UpdatePreisBasisDatenFromAuswertBasis(&entry, Keep, &auswertung));
    EXPECT_EQ(basis->GetEkPreis(), Euro(120));
    EXPECT_TRUE(basis->HasError());
  }
  EXPECT_EQ(teilKalk.GetVkPreis(), Euro(150));
}

TEST(YKalkPreisBasis, AConstructionThatGrowsIsLookedUpAnewWithItsMaterial) {
  TestEntry entry;
  TestAuswertung tabelle;
  tabelle.vermassung = true;
  tabelle.ekPreis = Euro(100);
  // The price turns from 100 to 200 when this hook runs, so the 200 expected below requires the
  // basis to read the price after that.
  tabelle.beimLaden = [&] { tabelle.ekPreis = Euro(200); };
  Y_MaterialPreise material;
  material.AddTail(Y_MaterialPreisKonstruktion(Euro(100)));
  Y_KonstruktionsKalkPreisBasis basis(&s_euro, s_einzelPreis, material, Y_ArtikelZeit(), Schema());
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(&entry, Keep, &tabelle));
  // The second round checks what ApplyKalkSchema() left behind. It has to start from the renewed
  // material, 200 + 10 + 21 = 231, and not from the 100 the basis was built with.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(basis.GetEkPreis(), Euro(200));
    EXPECT_EQ(basis.GetArtikelMaterialKosten(), Euro(200));
    EXPECT_EQ(basis.GetArtikelMaterialGMKosten(), Euro(10));
    EXPECT_EQ(basis.GetVkPreis(), Euro(231));
    basis.ApplyKalkSchema(Y_ArtikelZeit(), Schema());
  }
}

TEST(YKalkPreisBasis, APriceOfAnotherSystemOutlivesEveryRecalculation) {
  Y_FremdSystemPreise preise;
  preise.SetValueAt(25, Euro(150));
  Y_ArtikelKalkPreisBasis basis(&s_euro, s_einzelPreis, Artikel(100), preise, 0);
  EXPECT_FALSE(basis.DependsOnKalkSchema());
  TestEntry entry;
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(120);
  // The installation share, the waste rate and the purchase price all enter a calculation, yet
  // none of these changes may touch the given 150. Only the explicit ApplyKalkSchema() below
  // replaces it.
  EXPECT_TRUE(basis.ToggleMontagePart());
  EXPECT_TRUE(basis.SetVerschnittSatz(3));
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(&entry, Keep, &auswertung));
  EXPECT_EQ(basis.GetEkPreis(), Euro(120));
  EXPECT_EQ(basis.GetVkPreis(), Euro(150));
  EXPECT_TRUE(basis.ApplyKalkSchema(Y_ArtikelZeit(), Schema()));
  EXPECT_EQ(basis.GetVkPreis(), Euro(142.76));  // 120 + 3.60 waste + 6.18 overheads + 12.98
}

TEST(YKalkPreisBasis, ASchemeWithoutAPriceIsNamed) {
  Y_KalkSchema schema = Schema();
  schema.SetKurzBez(L"FALSCH");
  schema.GetKalkZuschlagIterator().front().SetArt(Y_AtKalkZuschlagArt::VerkaufsPreis());
  schema.GetKalkZuschlagIterator().front().SetSatz(100);  // of the price that contains it
  Y_ArtikelKalkPreisBasis basis(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema());
  // A share of 100 % leaves no room for the costs: price = costs / (1 - 1) has no answer. The
  // scheme is refused, and the price made by the former one stays.
  EXPECT_FALSE(basis.ApplyKalkSchema(Y_ArtikelZeit(), schema));
  EXPECT_EQ(basis.GetVkPreis(), Euro(115.50));
  ASSERT_TRUE(basis.HasError());
  EXPECT_EQ(basis.GetError().GetItems()[0].message.GetKey(), L"ERF_ERR_KALKSCHEMA_OHNE_PREIS");
  TestEntry entry;
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(200);
  EXPECT_FALSE(basis.UpdatePreisBasisDatenFromAuswertBasis(&entry, Neu, &auswertung));  // 200 for 115.50 is no price
  // A valid scheme is enough to recover; it also takes the error away.
  EXPECT_TRUE(basis.ApplyKalkSchema(Y_ArtikelZeit(), Schema()) && !basis.HasError());
}

TEST(YTeilKalkPreisBasis, PricesOfTheEvaluationWhereItHasNoMaterial) {
  TestEntry entry;
  TestAuswertung auswertung;
  auswertung.ekPreis = Euro(120);
  auswertung.montageEkPreis = Euro(30);
  auswertung.schema.SetVarKostenSatz(10);
  auswertung.schema.SetGewinnSatz(50);
  Y_ArtikelTeilKalkPreisBasis basis(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema(), Euro(150));
  EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(&entry, Nichts, &auswertung));
  EXPECT_EQ(basis.GetEkPreis(), Euro(120));
  EXPECT_EQ(basis.GetEkPreisMontageAnteil(), Euro(30));
  // By the rates of the evaluation: 120 x 1.10 x 1.50 = 198.
  EXPECT_EQ(basis.GetVkPreis(), Euro(198));
  // A profit set by hand counts on the cost price of the basis's own scheme: 120 + 6 + 12.60 =
  // 138.60, and 138.60 x 1.25 = 173.25. On the 132 of the evaluation's rates it would be 165.
  basis.SetGewinnSatz(Y_Prozent(25));
  EXPECT_EQ(basis.GetVkPreis(), Euro(173.25));
  EXPECT_EQ(basis.GetGewinnSatz(), Y_Prozent(25));
}

TEST(YTeilKalkPreisBasis, WithoutRatesItKeepsItsProfitOrTakesThePriceOfTheEvaluation) {
  TestEntry entry;
  TestAuswertung auswertung;
  Y_ArtikelTeilKalkPreisBasis basis(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema(), Euro(150));
  // All rows work on the same basis, so each starts from the result of the one before and their
  // order matters. The first profit rate is 150 over costs of 115.50; on costs of 138.60 it gives
  // 180. The sales price of the evaluation is taken in the Neu row, which has vermassung, and in
  // the Drop row, where keeping the rate would have given 215.60.
  const struct {
    const char* was;
    int update;
    bool vermassung;
    double ek, tabellenVk, erwartet;
  } schritte[] = {{"dearer", Nichts, false, 120, 0, 180},
                  {"as before", Nichts, false, 100, 0, 150},
                  {"a sales price that no measure asks for", Nichts, false, 100, 280, 150},
                  {"kept", Keep, false, 120, 0, 150},
                  {"another price table", Neu, true, 100, 280, 280},
                  {"typed", Drop, false, 77, 77, 77}};
  for (const auto& s : schritte) {
    SCOPED_TRACE(s.was);
    auswertung.vermassung = s.vermassung;
    auswertung.ekPreis = Euro(s.ek);
    auswertung.vkPreis = Euro(s.tabellenVk);
    EXPECT_TRUE(basis.UpdatePreisBasisDatenFromAuswertBasis(&entry, s.update, &auswertung));
    EXPECT_EQ(basis.GetEkPreis(), Euro(s.ek));
    EXPECT_EQ(basis.GetVkPreis(), Euro(s.erwartet));
  }
  Y_ArtikelTeilKalkPreisBasis ohnePreis(&s_euro, s_einzelPreis, Artikel(0), 0, Y_ArtikelZeit(), Schema(), Euro(0));
  // The evaluation still carries the purchase price of 77 from the last row. An old price of 0
  // gives no profit rate to keep, so the sales price becomes the purchase price, not the 88.94
  // that the scheme makes of it.
  auswertung.vkPreis = Euro(0);
  EXPECT_TRUE(ohnePreis.UpdatePreisBasisDatenFromAuswertBasis(&entry, Nichts, &auswertung));
  EXPECT_EQ(ohnePreis.GetVkPreis(), Euro(77)) << "at cost, not for nothing";
}

TEST(YPreisBasisUpdate, AFailedLookUpLeavesTheOldPricesAndTellsWhy) {
  TestEntry entry;
  Y_MaterialPreise material;
  material.AddTail(Artikel(100));
  std::unique_ptr<IPreisBasis> arten[] = {
      std::make_unique<Y_EinkaufsPreisBasis>(&s_euro, s_einzelPreis, X_Currency(), material),
      std::make_unique<Y_HandeingabePreisBasis>(&s_euro, s_einzelPreis, X_Currency(), Euro(100), Euro(150)),
      std::make_unique<Y_ArtikelKalkPreisBasis>(&s_euro, s_einzelPreis, Artikel(100), 0, Y_ArtikelZeit(), Schema()),
      std::make_unique<Y_KonstruktionsTeilKalkPreisBasis>(&s_euro, s_einzelPreis, material, Y_ArtikelZeit(), Schema(),
                                                          Euro(150))};
  for (const auto& basis : arten) {
    SCOPED_TRACE(basis->ClassName().ToUtf8());
    // Read before the update because it differs by kind: 100, 150, 115.50 and 150.
    const Y_Currency vkPreis = basis->GetVkPreis();
    TestAuswertung auswertung;
    auswertung.fehler = L"ERF_ERR_PREISTAB_VALUE_INVALID";
    // Returns true although the look-up fails; the failure shows in HasError() alone. Only the
    // call without an evaluation, at the end, returns false.
    EXPECT_TRUE(basis->UpdatePreisBasisDatenFromAuswertBasis(&entry, Neu, &auswertung));
    EXPECT_EQ(basis->GetEkPreis(), Euro(100));
    EXPECT_EQ(basis->GetVkPreis(), vkPreis);
    ASSERT_TRUE(basis->HasError());
    EXPECT_EQ(basis->GetError().GetItems()[0].message.GetKey(), auswertung.fehler);
    EXPECT_FALSE(basis->UpdatePreisBasisDatenFromAuswertBasis(&entry, Neu, nullptr));
  }
}
}  // namespace

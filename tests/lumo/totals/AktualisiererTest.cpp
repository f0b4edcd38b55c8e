// Changes that reach every position of a document.
#include "lumo/checkers/YRegionSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/production/YBelegUwWertErmittler.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totals/YBelegSummenErsteller.h"
#include "lumo/totals/YZielwertRechnerSummenAktualisierer.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "support/TestSummen.h"
#include "support/TestVariante.h"

namespace {
// Positions are added to one document, a setting or a single position is changed, and the prices
// of the others are read back. The helpers check each step with Verlange, so a test does not run
// on with a half-built document unnoticed.
class Aktualisierer : public TestSummen {
 protected:
  // The table takes ownership of the entry. The reference returned is the last element, which is
  // the new subtotal only because it was appended at the tail.
  const IPositionEntry& AddZwischenSumme() {
    Verlange(Positionen().AddTail(std::make_unique<Y_ZwSumEntry>(Y_KidFactory::GetNewKid(), &Positionen())),
             "subtotal");
    return *Positionen().pLast();
  }
  // Changing the kind touches only the entry, so the table is then handed the same entry again
  // through UpdateAt. The order within the condition matters: pFindKey has to fill pos before
  // UpdateAt uses it.
  void NachBedarf(IPositionEntry& position) {
    Y_ListPos pos;
    Verlange(position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) &&
                 Positionen().pFindKey(position.GetKid(), pos) && Positionen().UpdateAt(pos, &position),
             "on demand");
  }
};

TEST_F(Aktualisierer, ASubtotalAddsThePositionsOfItsKindSinceTheLastOne) {
  Add({.Preis = 100, .Stueck = 2});
  NachBedarf(Add({.Preis = 5000}));
  Add({.Preis = 30.40});
  const IPositionEntry& erste = AddZwischenSumme();
  Add({.Preis = 7.60});
  const IPositionEntry& zweite = AddZwischenSumme();
  // 2 x 100 + 30.40 = 230.40; the 5000 on demand is left out. The second subtotal starts after the
  // first and has only the 7.60. The net sum of 238 counts neither subtotal as a position.
  EXPECT_EQ(erste.GetAuszuweisendenGesamtPreis(Mandant), Betrag(230.40));
  EXPECT_EQ(zweite.GetAuszuweisendenGesamtPreis(Mandant), Betrag(7.60));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(238));

  Y_RundungsSettings rundung;
  rundung.SetArtikelRundung(Y_AtRundung::Ganze());
  ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));
  // 30.40 becomes 30 and 7.60 becomes 8, so the subtotals have to follow the rounded prices of
  // their positions.
  EXPECT_EQ(erste.GetAuszuweisendenGesamtPreis(Mandant), Betrag(230));
  EXPECT_EQ(zweite.GetAuszuweisendenGesamtPreis(Mandant), Betrag(8));
}

// 100.00, and 80.00 more for a variant of the window
TEST_F(Aktualisierer, ASubtotalHasTheVariantOfAWindowOnlyWhereTheDocumentHasIt) {
  Add({.Preis = 100});
  IPositionEntry& fenster = AddKonstruktion(*beleg);
  ASSERT_TRUE(Positionen().AddTail(CreateVariante(fenster)));
  // The last position is the variant at this point, so the accessory belongs to it and not to the
  // window.
  AddZubehoer(*Positionen().pLast(), 12.50);
  const IPositionEntry& summe = AddZwischenSumme();
  // 100 + 300 for the window + 80 for its variant make 480; the accessory's 12.50 is not part of
  // it. Once the window is on demand its variant drops out too, though its own kind was never
  // changed, and 100 is left.
  for (const double erwartet : {480.0, 100.0}) {
    ASSERT_TRUE(beleg->AktualisiereAlles());
    EXPECT_EQ(summe.GetAuszuweisendenGesamtPreis(Mandant), Betrag(erwartet));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(erwartet));
    NachBedarf(fenster);
  }
}

TEST_F(Aktualisierer, ConstructionsAndArticlesAreRoundedEachByTheirOwnRule) {
  const IPositionEntry& artikel = Add({.Preis = 30.44});
  IPositionEntry& fenster = AddKonstruktion(*beleg, {}, 2);
  // Required as an output argument; the test goes by the resulting prices instead.
  bool changed = false;
  fenster.CreatePositionsPreisBearbeiter(Mandant, Y_PosTabEntryPreis::Default())
      ->ChangeArtikelStueckPreisTo(Betrag(290.64), changed);

  Y_RundungsSettings rundung;
  rundung.SetKonstruktionsRundung(Y_AtRundung::Ganze());
  ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));
  // Only constructions have a rule so far: 290.64 becomes 291, twice, while the article keeps its
  // 30.44, which gives 612.44.
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(30.44 + 2 * 291));
  // The same settings object is used again, so the rule for constructions stays in force and the
  // window must remain at 291.
  rundung.SetArtikelRundung(Y_AtRundung::Zehntel());
  ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));
  EXPECT_EQ(artikel.GetAuszuweisendenEinzelPreis(Mandant), Betrag(30.40));
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Mandant), Betrag(291));
}

TEST_F(Aktualisierer, AVariantThatIsRoundedToItsListPriceStaysSoWhenItsLineIsSaved) {
  IPositionEntry& fenster = AddKonstruktion(*beleg, {}, 1);
  ASSERT_TRUE(Positionen().AddTail(CreateVariante(fenster)));
  bool changed = false;
  fenster.CreatePositionsPreisBearbeiter(Mandant, Y_PosTabEntryPreis::Default())
      ->ChangeEinzelPreisTo(Betrag(299.40), changed, true);
  Y_RundungsSettings rundung;
  rundung.SetKonstruktionsRundung(Y_AtRundung::Ganze());
  ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));  // 299 is 0.33 % off, and would leave 79.73 of 80
  const IPositionEntry& variante = *Positionen().pLast();
  // Puts the unchanged entry back in its own place, as saving the line would. The 79.73 had been
  // rounded up to the list price of 80, and this must not calculate it anew to something else.
  ASSERT_TRUE(Positionen().UpdateAt(Positionen().GetLastPos(), &variante));
  EXPECT_EQ(variante.GetAuszuweisendenEinzelPreis(Mandant), Betrag(80));
}

TEST_F(Aktualisierer, AVariantIsRoundedAfterItsWindowWhichItFollowsWhereverItStands) {
  IPositionEntry& fenster = AddKonstruktion(*beleg, {}, 1);
  ASSERT_TRUE(Positionen().AddTail(CreateVariante(fenster)));
  const IPositionEntry& variante = *Positionen().pLast();
  EXPECT_EQ(variante.GetAuszuweisendenEinzelPreis(Mandant), Betrag(80));
  Y_RundungsSettings rundung;
  rundung.SetKonstruktionsRundung(Y_AtRundung::Ganze());
  // The window stands before its variant in the first pass and behind it in the second, with the
  // same results expected.
  for (int i = 0; i < 2; ++i) {
    bool changed = false;
    fenster.CreatePositionsPreisBearbeiter(Mandant, Y_PosTabEntryPreis::Default())
        ->ChangeEinzelPreisTo(Betrag(307.40), changed, true);
    ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));
    EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Mandant), Betrag(307));
    // The variant follows the window's rounded price: 80 x 307 / 300 = 81.87, rounded to 82. Had
    // it kept to the window's old price of 300, it would have stayed at 80.
    EXPECT_EQ(variante.GetAuszuweisendenEinzelPreis(Mandant), Betrag(82));
    // Turns window, variant into variant, window. A run in list order would now meet the variant
    // before the window it depends on. The references are used on, so the move has to keep the
    // entries themselves.
    ASSERT_TRUE(Positionen().MoveElementsToEnd({Y_ListPos(0)}));
  }
}

TEST_F(Aktualisierer, ARoundedVariantFollowsItsWindowThatIsPricedAnew) {
  IPositionEntry& fenster = AddKonstruktion(*beleg, {.typ = Technik::Festfeld}, 1);
  ASSERT_TRUE(Positionen().AddTail(CreateVariante(fenster, {.hoehe = 1973.0})));
  const IPositionEntry& variante = *Positionen().pLast();
  Y_RundungsSettings rundung;
  rundung.SetKonstruktionsRundung(Y_AtRundung::Ganze());
  ASSERT_TRUE(beleg->ChangeBelegRundungTo(rundung, nullptr));
  const Y_Currency gerundet = variante.GetAuszuweisendenEinzelPreis(Mandant);
  // Index 1 is the variant and index 0 its window. Saving the variant alone must not move its
  // rounded price.
  ASSERT_TRUE(Positionen().UpdateAt(Y_ListPos(1), &variante));
  EXPECT_EQ(variante.GetAuszuweisendenEinzelPreis(Mandant), gerundet);
  // Only the window is changed and updated here, yet the variant's price must change with it.
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreis().Get()) &&
              Positionen().UpdateAt(Y_ListPos(0), &fenster));
  // The tolerance of 0.2 admits both 68.11 and the 68.00 it is rounded to.
  EXPECT_NEAR(variante.GetAuszuweisendenEinzelPreis(Mandant).ToDouble(), 68.11, 0.2);  // 19.46 of frame, 48.65 of glass
}

TEST_F(Aktualisierer, NewVatSettingsBringNewRatesAndReplaceKeysThatTheyLack) {
  Add({.Preis = 1000});
  const IPositionEntry& ermaessigt = Add({.Preis = 100, .Mwst = Mwst7});
  Add<Y_LieferartEntry>(Absolut(50)).SetMwst(Mwst7);
  Y_MwstSettings settings = beleg->GetMwstSettings();
  // Takes out the key that the reduced position and the delivery line use, so both have to be
  // moved to the default key set below.
  settings.GetMwstSystem().GetIterator().pop_back();
  // Only the percentage changes; the key keeps its identity, so Mwst19 now stands for 16 %.
  settings.GetMwstSystem().GetIterator().front().SetProzent(16);
  settings.SetDefaultMWSTKey2ID(Mwst19);
  ASSERT_TRUE(beleg->ChangeMwstSettingsTo(settings, nullptr));
  // The change succeeds, but replacing a key is reported as a hint.
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD"));
  errors.Clear();
  EXPECT_EQ(ermaessigt.GetIdMwstKey(), Mwst19);
  // With a single key left there is one VAT line: 1000 + 100 + 50 = 1150, of which 16 % is 184,
  // together 1334.
  EXPECT_EQ(Zeilen(), (Texte{"PositionsSummen 1100.00", "Lieferart 1100.00 50.00", "NettoSummen 1150.00",
                             "MwstSummen 1150.00 184.00", "BruttoSummen 1334.00", "ZahlBarSummen 1334.00"}));
}

TEST_F(Aktualisierer, CostsAndProfitAreThoseOfThePiecesThatCountAndAddUpToTheirPrice) {
  // The price of one piece is read before the accessory is added, as the yardstick for the sums
  // below.
  const Y_Currency einzelPreis =
      AddKonstruktion(*beleg, {.typ = Technik::Festfeld}, 3).GetEigenAnteilEinzelPreis(Mandant);
  NachBedarf(AddKonstruktion(*beleg, {.typ = Technik::Festfeld}, 5));
  // The accessory sits on the window that counts but is itself on demand, so its 20 must stay out.
  AddZubehoer(*Positionen().pFirst(), 20).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Y_BelegSummenErsteller summen(Y_BelegSummenErsteller::MitKostenAnteilen, beleg);
  Y_ZielwertRechnerSummenAktualisierer ziel(Mandant, &Positionen());
  // The document is brought up to date first, because both calculations read its positions.
  ASSERT_TRUE(beleg->AktualisiereAlles() && summen.DoWork() && ziel.DoWork());
  EXPECT_EQ(summen.GetKalkBasis(), einzelPreis * 3);
  // 50 of glass for each of the three pieces; the five on demand add nothing.
  EXPECT_EQ(summen.GetMatGlas(), Betrag(150));
  const Y_Currency selbstKosten =
      summen.GetMat() + summen.GetMatGmk() + summen.GetFert() + summen.GetFertGmk() + summen.GetHerstellZusch();
  EXPECT_EQ(selbstKosten + summen.GetSelbstkostenZusch() + summen.GetVerkaufsZusch(), einzelPreis * 3);
  EXPECT_EQ(ziel.GetGesamtPreis(), summen.GetPos());
  // Profit is the price less the cost parts above, so the surcharges GetSelbstkostenZusch and
  // GetVerkaufsZusch count as profit here.
  EXPECT_EQ(ziel.GetGesamtGewinn(), summen.GetPos() - selbstKosten);
}

TEST_F(Aktualisierer, CostsAreThoseOfTheComparisonWhereTheCompanyWantsThem) {
  AddKonstruktion(*beleg, {});
  IMandant mandant = *YGetMandantenServer().GetMandant();
  for (const auto& [vergleich, kosten] : {std::pair(true, 371.11), std::pair(false, 300.00)}) {
    mandant.SetVergleichsKalkulation(vergleich);
    ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
    // A new object in each pass, made after the company is saved. The choice changes only the cost
    // basis; the price stays at 300.
    Y_BelegSummenErsteller summen(Y_BelegSummenErsteller::MitKostenAnteilen, beleg);
    ASSERT_TRUE(summen.DoWork());
    EXPECT_EQ(summen.GetKalkBasis(), Betrag(kosten));
    EXPECT_EQ(summen.GetPos(), Betrag(300));
  }
}

TEST_F(Aktualisierer, TheUwValueIsTheMeanOfTheConstructionsThatCount) {
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()));
  // Joins the mean by area and the mean by piece with a bar, so "|" alone says that both are
  // empty.
  const auto werte = [&] {
    Y_LStringW jeQm, jeStk;
    EXPECT_TRUE(Y_BelegUwWertErmittler().DoWorkJeQm(beleg, L"de", jeQm) &&
                Y_BelegUwWertErmittler().DoWorkJeStk(beleg, L"de", jeStk));
    return jeQm + L"|" + jeStk;
  };
  Add({.Preis = 10});
  // An article has no Uw value: the result is empty, but the calculation still reports success.
  EXPECT_EQ(werte(), L"|");
  AddKonstruktion(*beleg, {}, 2);
  EXPECT_EQ(werte(), L"0,90 W/m²K|0,90 W/m²K");
  Y_LStringW englisch;  // the unit has no text of its own there
  EXPECT_TRUE(Y_BelegUwWertErmittler().DoWorkJeQm(beleg, L"en", englisch));
  EXPECT_EQ(englisch, L"0,90 W/m²K");
  IPositionEntry& tuer = AddKonstruktion(*beleg, {.typ = Technik::Haustuer, .hoehe = 2000}, 1);
  // The door counts double by area but once by piece; 3.1 / 3 = 1.03 is shown as 1,0. Values below
  // 1 have two decimals, these have one.
  EXPECT_EQ(werte(), L"1,1 W/m²K|1,0 W/m²K");  // (2 x 0.9 + 2 x 1.3) / 4 and (2 x 0.9 + 1.3) / 3
  NachBedarf(tuer);
  EXPECT_EQ(werte(), L"0,90 W/m²K|0,90 W/m²K");
}
}  // namespace

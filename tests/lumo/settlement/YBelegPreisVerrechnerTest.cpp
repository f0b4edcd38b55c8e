/*
 * Spreads agreed sums, discounts and tax changes over the lines of a quote and checks that the
 * amount asked for is met to the cent. A test fills the current quote, refreshes a changed line
 * with Update and the totals with AktualisiereAlles, calls a change on the document and reads sums
 * and single prices back. Settled single prices are whole cents, so a line can take a remainder
 * just in steps of its number of pieces, and many of the figures are chosen for that. The last
 * tests go below the document and work on totals lines and net sums directly.
 */
#include "lumo/settlement/YBelegPreisVerrechner.h"

#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YBruttoZielwertController.h"
#include "lumo/settlement/YSumTabPreisVerrechner.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "support/Buchpruefung.h"
#include "support/TestBeleg.h"
#include "support/TestVariante.h"

namespace {
// Fixture for settling amounts. The helpers act on whatever quote beleg points to, so a test that
// starts another one in a loop has to set beleg, and posTab with it, before it uses them.
class Verrechnung : public TestBeleg {
 protected:
  // Reads through a new price object each time, so the value is the one after the last change.
  static double Einzel(IPosTabEntry& entry) {
    return entry.CreatePreisBearbeiter(Mandant, 0)->GetEinzelPreis().ToDouble();
  }
  // Adds one piece that is offered on demand and therefore has no share in the sum. The kind is
  // set after the line has been added, so the line and then the totals have to be refreshed, or
  // its price would still be counted.
  IPositionEntry& AddBedarf(double preis) {
    IPositionEntry& position = AddPosition(*beleg, 1, preis);
    position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    Update(position);
    beleg->AktualisiereAlles();
    return position;
  }
  // Takes the discount as a positive number; the totals table knows it as a negative surcharge.
  // Several calls add several lines, and each works on what the one before leaves.
  void AddKundenRabatt(double prozent) {
    auto zeile = Y_SumTabEntryFactory::CreateKundenRabattEntry(beleg->GetSummenDaten());
    zeile->SetZuschlagProzentTo(-prozent);
    Verlange(beleg->GetSummenDaten()->AppendKundenRabattEntry(std::move(zeile)) && beleg->AktualisiereAlles(),
             "discount");
  }
  // Turns the customer discount of the totals into lower prices of the positions. By amount, the
  // sum to be taken off is shared out; by percentage, each eligible price is lowered by itself.
  // With alternatives, positions outside the sum are lowered too.
  bool VerrechneRabatt(bool absolut, bool mitAlternativen = false) {
    Y_VerrechnungsSettings settings;
    settings.SetWithAlternativen(mitAlternativen);
    absolut ? settings.SetAbsolutMode() : settings.SetPercentageMode();
    return beleg->VerrechneKundenRabatt(settings, nullptr);
  }
};

// 1000.00 shall become 900.03. Seven pieces at 90.00 make 630.00, and the rest of 270.03 fits the
// single piece. The seven could change by 0.07 at the least, which is why they cannot take the
// three cents.
TEST_F(Verrechnung, ANewSumGoesToTheStandardPositionsByTheirSize) {
  IPositionEntry &sieben = AddPosition(*beleg, 7, 100), &eines = AddPosition(*beleg, 1, 300), &bedarf = AddBedarf(500);
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(900.03), Mandant, nullptr)) << GetMeldungen();
  EXPECT_EQ(Einzel(sieben), 90);
  EXPECT_EQ(Einzel(eines), 270.03) << "the fewest pieces take the rest";
  EXPECT_EQ(Einzel(bedarf), 500);
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900.03));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Options have no share in the sum, but they follow a percentage where there is one.
TEST_F(Verrechnung, ANewSumIsReachedBesideTheOptionsOfItsPositions) {
  // A template over the kind, so one helper serves options on demand and alternatives. It returns
  // the accessory, whose price is checked after later changes.
  const auto addMitOption = [&]<class Art>(int stueck, double preis, std::unique_ptr<Art> art) -> IPosTabEntry& {
    IPositionEntry& position = AddPosition(*beleg, stueck, preis);
    Y_ZubehoerEntry& griff = AddZubehoer(position);  // 12.50
    griff.SetPosArt(std::move(art));
    Update(position);
    beleg->AktualisiereAlles();
    return griff;
  };
  IPosTabEntry& griff = addMitOption(1, 0, std::make_unique<Y_PosTabEntryArtBedarf>());
  // The position has no price, so there is no ratio between old and new sum. It takes all 40.00
  // itself, and the option stays at 12.50.
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(40), Mandant, nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(40));
  EXPECT_EQ(Einzel(griff), 12.50);

  addMitOption(7, 100, std::make_unique<Y_PosTabEntryArtOptional>());
  addMitOption(1, 260, std::make_unique<Y_PosTabEntryArtBedarf>());
  // Now 40.00, 700.00 and 260.00 make 1000.00, and each price falls by about a tenth. The option
  // goes along from 12.50 to 11.25, though it is not part of the 900.03.
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(900.03), Mandant, nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900.03));
  EXPECT_EQ(Einzel(griff), 11.25);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Totals may be out of date while many lines change, and a new sum must still start from the
// present quantities.
TEST_F(Verrechnung, ANewSumIsReachedAlsoWhileManyLinesChange) {
  IPositionEntry& position = AddPosition(*beleg, 5, 100);
  auto griffe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(griffe->SetRefZubehoerTo(&AddZubehoer(position)) && posTab->AddTail(std::move(griffe)));
  {
    // Within this block the changes of the table do not reach the document. Its old total is 5 *
    // 112.50 = 562.50, while two pieces cost 225.00. Measured against the old total, 200.00 would
    // have brought the two down to 80.00.
    const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
    position.SetStueck(2);
    Update(position);
    ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(200), Mandant, nullptr));
  }
  // Comes after the block, since the document is updated again just when the scope has ended.
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(200)) << "not two of them at the discount of five";
}

// Two windows at 300.00 and one piece at 40.00 make 640.00, so 320.00 is half of each. The colour
// is on demand: it is neither in the sum nor subtracted from the price that the window shows.
TEST_F(Verrechnung, AColourOnDemandTakesNothingOffItsWindow) {
  IPositionEntry &fenster = AddFenster({.farbig = true}, 2), &eines = AddPosition(*beleg, 1, 40);
  fenster.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Update(fenster);
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(320), Mandant, nullptr));
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Mandant), Betrag(150));
  EXPECT_EQ(eines.GetAuszuweisendenEinzelPreis(Mandant), Betrag(20));
  EXPECT_EQ(GetMeldungen(), "");
}

// Both changes must work on present prices. The helper refreshes the line alone, so the totals of
// the document are still those of the earlier price when the settlement begins.
TEST_F(Verrechnung, CountsFromWhatThePositionsCostNow) {
  IPositionEntry& position = AddPosition(*beleg, 1, 100);
  AddKundenRabatt(10);
  const auto verteuere = [&](double preis) {
    bool changed = false;
    position.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(preis), changed);
    Update(position);
  };
  verteuere(200);
  // 200.00 less 10 percent is 180.00. Starting from the old 100.00, the discount would have been
  // 10.00 and not 20.00.
  ASSERT_TRUE(VerrechneRabatt(true));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(180));
  verteuere(300);
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(150), Mandant, nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(150));
}

// The same kind of quote for a customer abroad, so sums exist in two currencies: Mandant sees
// euros, Gp sees dollars.
class DollarVerrechnung : public TestBeleg {
 protected:
  DollarVerrechnung() : TestBeleg(Ausland) {}
};

// Reaches a target in either currency and takes it back again. Each round starts from what the
// last one left, so a cent that stays behind in one of the eight would show in the rounds after
// it.
TEST_F(DollarVerrechnung, NothingIsLeftOfASumThatNoLongerHolds) {
  IPositionEntry &geschenkt = AddFenster({.mitRollladen = true}), &griff = AddArtikel(Artikel::Griff, 3);
  bool changed = false;
  // All of the window's own price is given away, its shutter is not. The shutter has to bear its
  // part of a new sum while the window stays at nothing.
  ASSERT_TRUE(geschenkt.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(100, changed));
  AddZubehoer(griff, Artikel::Schlossgriff);  // with screws at 0.15 euros
  for (IPositionEntry* const position : {&geschenkt, &griff}) Update(*position);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  // Kept before the first change: these are the sums to which each round has to return exactly.
  const Y_Currency euro = beleg->GetBelegPositionsSumme(Mandant), dollar = beleg->GetBelegPositionsSumme(Gp);
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    for (const double ziel : {231.0, 237.0, 240.0, 311.0}) {
      ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(ziel), ansicht, nullptr));
      EXPECT_EQ(beleg->GetBelegPositionsSumme(ansicht), Betrag(ziel));
      EXPECT_EQ(geschenkt.GetEigenAnteilEinzelPreis(Mandant), Betrag(0)) << ziel;
      // An internal discount of nothing ends the agreed sum and leads back to the original prices,
      // in both currencies.
      ASSERT_TRUE(beleg->ChangeInternenRabattTo(0, nullptr));
      EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), euro) << ziel;
      EXPECT_EQ(beleg->GetBelegPositionsSumme(Gp), dollar) << ziel;
    }
}

// Its dearest part has eight pieces, which cannot share a cent. The shutter is one.
TEST_F(Verrechnung, BesideAFreeWindowThePartWithTheFewestPiecesTakesTheCents) {
  IPositionEntry &geschenkt = AddFenster({.mitRollladen = true}), &andere = AddPosition(*beleg, 2, 100);
  AddZubehoer(geschenkt, Artikel::Schlossgriff).SetStueck(8);
  // A second accessory of one piece, but on demand and therefore outside the sum: it would be the
  // wrong place for the cents.
  AddZubehoer(geschenkt).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  bool changed = false;
  ASSERT_TRUE(geschenkt.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(100, changed));
  for (IPositionEntry* const position : {&geschenkt, &andere}) Update(*position);
  for (const double ziel : {500.01, 600.03, 700.07}) {
    ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(ziel), Mandant, nullptr));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(ziel));
    EXPECT_EQ(geschenkt.GetEigenAnteilEinzelPreis(Mandant), Betrag(0)) << ziel;
  }
}

// The accessory is shown in a line that sums it up, but its price is held by the accessory itself.
// 4 * 112.50 = 450.00 becomes 405.00, a factor of 0.9, and 12.50 becomes 11.25.
TEST_F(Verrechnung, TheAccessoriesOfASumGetItsNewPrice) {
  Y_ZubehoerEntry& griff = AddZubehoer(AddPosition(*beleg, 4, 100));  // 12.50
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(summe->SetRefZubehoerTo(&griff) && posTab->AddTail(std::move(summe)) && beleg->AktualisiereAlles());
  ASSERT_TRUE(griff.IsSummiertesZubehoer());
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(405), Mandant, nullptr)) << GetMeldungen();
  EXPECT_EQ(Einzel(griff), 11.25);
  // The summing line and the accessory show the same goods. The audit would find an amount that
  // had been counted in both, or changed in one of them.
  Buchpruefung::Pruefe(*beleg);
}

// Without prices there is no size to go by, so the lines get 100.00 each. Five pieces take it at
// 20.00, three take 99.99 at 33.33. The last cent fits neither three nor five pieces; it is
// reported, yet the change as such succeeds.
TEST_F(Verrechnung, PositionsWithoutPriceShareEvenlyAndWhatIsLeftOverIsTold) {
  IPositionEntry &drei = AddPosition(*beleg, 3, 0), &fuenf = AddPosition(*beleg, 5, 0);
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(200), Mandant, nullptr)) << GetMeldungen();
  EXPECT_EQ(Einzel(drei), 33.33);
  EXPECT_EQ(Einzel(fuenf), 20);
  EXPECT_TRUE(errors.Has(L"ERF_ERR_DIFF_VERRECH_KEY"));
}

// Freight has to be assigned to goods even where these cost nothing. The line without pieces and
// the hidden accessory are there to be passed over when the 80.00 are shared.
TEST_F(Verrechnung, TheFreightOfFreeGoodsIsSharedByWhatCanHaveAPrice) {
  AddPosition(*beleg, 0, 0);
  AddZubehoer(AddPosition(*beleg, 2, 0)).SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(beleg->GetSummenDaten());
  ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(80)) &&
              beleg->GetSummenDaten()->AppendLieferartEntry(std::move(fracht)) && beleg->AktualisiereAlles());
  // The statistics hold the 80.
  Buchpruefung::Pruefe(*beleg);
  // A fixed amount off, larger than the freight, comes on top. The audit runs a second time
  // because the shares are worked out anew.
  auto rabatt = Y_SumTabEntryFactory::CreateKundenRabattEntry(beleg->GetSummenDaten());  // which waits for a price
  ASSERT_TRUE(rabatt->SetZuschlagBetragTo(Mandant, Betrag(-100)) &&
              beleg->GetSummenDaten()->AppendKundenRabattEntry(std::move(rabatt)) && beleg->AktualisiereAlles());
  Buchpruefung::Pruefe(*beleg);
}

// Two ways in which a sum cannot be met: nobody can take it, or somebody would have to go below
// zero. Both give the same message and leave the prices alone.
TEST_F(Verrechnung, AnAmountThatNoPositionCanTakeIsRefused) {
  AddBedarf(500);
  EXPECT_FALSE(beleg->ChangePositionsSummeTo(Betrag(100), Mandant, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_DIFF_VERRECH_KEY"));

  errors.Clear();  // The supplement keeps its 500, and the window would cost less than nothing.
  // The supplement position below refers to this text by its key 7, so the text has to be in the
  // process first.
  Y_NachtragsText nachtrag;
  nachtrag.SetKid(Y_ID(7));
  vorgang->GetNachtragsTexte().push_back(nachtrag);
  AddPosition(*beleg, 1, 200);
  ASSERT_TRUE(AddPosition(*beleg, 1, 500).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(Y_ID(7))));
  // 450.00 less the fixed 500.00 would leave -50.00 for the other line. The sum stays at 200.00 +
  // 500.00; the position on demand from the start of the test is not in it.
  EXPECT_FALSE(beleg->ChangePositionsSummeTo(Betrag(450), Mandant, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_DIFF_VERRECH_KEY"));
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(700));
}

// Runs each of its tests twice, with the parameter as the argument absolut: false settles by
// percentage, true by amount.
class RabattVerrechnung : public Verrechnung, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Absolut, RabattVerrechnung, testing::Bool());

// What the customer owes must be the same before and after, while the discount moves from the
// totals into the prices.
TEST_P(RabattVerrechnung, TheCustomerPaysWhatHeDid) {
  IPositionEntry &position = AddPosition(*beleg, 2, 100), &netto = AddPosition(*beleg, 1, 40), &bedarf = AddBedarf(500);
  Y_ZubehoerEntry& griff = AddZubehoer(position);
  IPositionEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});  // 370.00 and 100.00
  // Not open to discounts, so its 40.00 are outside the calculation both before and after.
  netto.SetKundenRabattFaehig(false);
  Update(netto);
  AddKundenRabatt(20);
  AddKundenRabatt(50);
  // One discount works on what the other leaves: 0.8 * 0.5 = 0.4. So (225.00 + 470.00) * 0.4 =
  // 278.00, and 40.00 on top make 318.00.
  ASSERT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag((225 + 470) * 0.4 + 40));

  ASSERT_TRUE(VerrechneRabatt(GetParam())) << GetMeldungen();
  // Positions and net sum now agree, which means that no discount is left in the totals to be
  // taken a second time.
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(318));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(318));
  // Accessories and attachments are lowered by the same factor: 12.50 * 0.4 = 5.00, and the
  // shutter goes from 100.00 to 40.00.
  EXPECT_EQ(Einzel(griff), 5);
  EXPECT_EQ(fenster.GetPosExtensionListe()->pLast()->GetAuszuweisendenGesamtPreis(Mandant), Betrag(40));
  EXPECT_EQ(Einzel(netto), 40);
  EXPECT_EQ(Einzel(bedarf), GetParam() ? 500 : 200) << "it has no share in the amount, but gets the percentage";
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The first line and its accessory have two pieces and change by two cents at a time. Where the
// net sum has an odd number of cents, the single piece at 9.99 must take the odd one. Several
// percentages are tried because each rounds differently.
TEST_F(Verrechnung, ALineOfOnePieceTakesTheCentThatIsLeftOverAndNotAnAccessoryOfTwoWindows) {
  for (const double prozent : {3.0, 5.0, 7.0, 11.0, 13.0}) {
    beleg = &Neu(L"Y_Angebot");
    posTab = beleg->GetPositionsDaten();
    AddZubehoer(AddPosition(*beleg, 2, 100), Artikel::Schlossgriff);
    AddPosition(*beleg, 1, 9.99).SetKundenRabattFaehig(true);
    AddKundenRabatt(prozent);
    // Kept before the settlement, as it already includes the rounding of the discount. This amount
    // is the target, not the percentage.
    const Y_Currency netto = beleg->GetBelegNettoSumme(Mandant);
    ASSERT_TRUE(VerrechneRabatt(true));
    EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), netto) << prozent;
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }
}

// 3125.00 less 325.00 is 2800.00, a factor of 0.896. The 3000 pieces go to 0.90 and make 2700.00,
// the ten handles at 11.20 make 112.00, together 12.00 too much. A cent on the large line would be
// 30.00, so the handles give way by 1.20 each.
TEST_F(Verrechnung, TheHandlesOfTenWindowsTakeMoreThanOneOfThemCosts) {
  AddPosition(*beleg, 3000, 1);
  // The windows themselves cost nothing, so the handles are all that this line can give.
  Y_ZubehoerEntry& griff = AddZubehoer(AddPosition(*beleg, 10, 0));  // 12.50
  auto rabatt = Y_SumTabEntryFactory::CreateKundenRabattEntry(beleg->GetSummenDaten());
  ASSERT_TRUE(rabatt->SetZuschlagBetragTo(Mandant, Betrag(-325)) &&
              beleg->GetSummenDaten()->AppendKundenRabattEntry(std::move(rabatt)) && beleg->AktualisiereAlles());
  ASSERT_TRUE(VerrechneRabatt(true)) << GetMeldungen();
  EXPECT_EQ(Einzel(griff), 10) << "11.20, and a tenth of the 12.00 that whole cents leave over";
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(2800));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The alternative is not in the net sum, 1000.00 * 0.8 = 800.00. It still falls from 500.00 to
// 400.00 in both modes, because the settings include alternatives.
TEST_P(RabattVerrechnung, AnAlternativeGetsItBesideWhatTheCustomerPays) {
  AddPosition(*beleg, 1, 1000);
  IPositionEntry& alternative = AddPosition(*beleg, 1, 500);
  alternative.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  Update(alternative);
  AddKundenRabatt(20);
  ASSERT_TRUE(VerrechneRabatt(GetParam(), true)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(800));
  EXPECT_EQ(Einzel(alternative), 400);
}

// Kinds of position with a price model of their own have to take part as well: a variant holds a
// difference to its window, a free position an amount that was typed.
TEST_P(RabattVerrechnung, AVariantAndAFreePositionGetItToo) {
  ASSERT_TRUE(posTab->AddTail(CreateVariante(AddFenster())));  // 300.00, and 80.00 more
  IPositionEntry& frei = AddZeile(L"Y_FreePositionEntry");
  bool changed = false;
  ASSERT_TRUE(frei.GetDaten().m_artikelPreis.ChangeArtikelPreisTo(Mandant, 20, changed));
  frei.SetMwst(Stammdaten::Mwst19);
  // Lets the discount apply to the typed 20.00: (300.00 + 80.00 + 20.00) * 0.8 = 320.00. Without
  // it the sum would be 324.00.
  frei.SetKundenRabattFaehig(true);
  Update(frei);
  AddKundenRabatt(20);
  ASSERT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(320));
  ASSERT_TRUE(VerrechneRabatt(GetParam())) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(320));
  EXPECT_EQ(Einzel(*posTab->pElement(1)), 64);
}

// The settled discount must stay with the variant as a discount and not as a fixed amount, or it
// would be lost as soon as the window changes its price basis.
TEST_P(RabattVerrechnung, AVariantKeepsItWhenItsWindowIsPricedAnew) {
  Y_KonstruktionsEntry& fenster = AddFenster({.typ = Technik::Festfeld});
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.hoehe = 2000.0})));
  IPositionEntry& variante = *posTab->pElement(1);
  variante.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  AddKundenRabatt(5);
  ASSERT_TRUE(VerrechneRabatt(GetParam(), true)) << GetMeldungen();
  const double kalkuliert = Einzel(variante);
  // Evaluating the variant again must change nothing: the 5 percent are neither dropped nor taken
  // twice.
  Update(variante);
  EXPECT_EQ(Einzel(variante), kalkuliert);
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreis().Get()));
  Update(fenster);
  // By the list the difference is 70.00 again, and the settled 5 percent apply to it: 70.00 * 0.95
  // = 66.50.
  EXPECT_EQ(Einzel(variante), 66.50);  // 2 m of frame and 1 m² of glass more cost 70.00
}

// The window costs nothing, so the discount of the variant cannot be derived from a ratio of the
// window's prices. It has to be kept for the variant itself: 80.00 * 0.8 = 64.00, also after
// another evaluation.
TEST_P(RabattVerrechnung, AVariantKeepsItBesideAWindowThatIsGivenAway) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));  // 80.00 more
  bool changed = false;
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(0), changed));
  Update(fenster);
  AddKundenRabatt(20);
  ASSERT_TRUE(VerrechneRabatt(GetParam())) << GetMeldungen();
  Update(*posTab->pElement(1));
  EXPECT_EQ(Einzel(*posTab->pElement(1)), 64);
}

// 80.00 for its height, which follow the window, and 50.00 for a colour that only the variant has
TEST_F(Verrechnung, WhatAWholeQuoteCostsLessAVariantCostsLessWithItsWindowByWhicheverWay) {
  // The lambdas hold the fixture and not a document, so each acts on the quote that is made in its
  // round. 408.50 is 430.00 * 0.95.
  const std::pair<const char*, std::function<bool()>> wege[] = {
      {"an internal discount", [this] { return beleg->ChangeInternenRabattTo(5.0, nullptr); }},
      {"a new sum", [this] { return beleg->ChangePositionsSummeTo(Betrag(408.50), Mandant, nullptr); }},
      {"a settled amount", [this] { return AddKundenRabatt(5), VerrechneRabatt(true); }},
      {"a settled percentage", [this] { return AddKundenRabatt(5), VerrechneRabatt(false); }}};
  for (const auto& [weg, gehe] : wege) {
    SCOPED_TRACE(weg);
    beleg = &Neu(L"Y_Angebot");
    posTab = beleg->GetPositionsDaten();
    Y_KonstruktionsEntry& fenster = AddFenster();  // 300.00
    ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.hoehe = 1500.0, .farbig = true})));
    IPositionEntry& variante = *posTab->pElement(1);
    ASSERT_TRUE(beleg->AktualisiereAlles() && gehe()) << GetMeldungen();
    EXPECT_EQ(Einzel(variante), 123.50);
    // A discount on the window replaces the 5 percent for the part that follows it: 80.00 * 0.85 +
    // 47.50 = 115.50. Back at nothing, that part costs the full 80.00, while the colour keeps its
    // 47.50.
    for (const auto& [rabatt, preis] : {std::pair(15, 0.85 * 80 + 47.50), {0, 80 + 47.50}}) {
      bool changed = false;
      ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(rabatt, changed));
      Update(fenster);
      EXPECT_EQ(Einzel(variante), preis);
    }
  }
}

// 80.00 more than its window for its height, whatever was typed for that
TEST_F(Verrechnung, AVariantCostsHalfWithAWindowThatIsAgreedAtHalfAlsoWhereThatHasATypedSalesPrice) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  bool changed = false;
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(210), changed));
  Update(fenster);
  // Agreed after the sales price has been typed and the line refreshed, so the agreement is
  // measured against 210.00 and not against the list price.
  ASSERT_TRUE(fenster.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(130, false));
  Update(fenster);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(fenster.GetAuszuweisendenEinzelPreis(Mandant), Betrag(130));
  EXPECT_EQ(Einzel(*posTab->pElement(1)), 40);
}

// A typed sales price gives way to the list price, and so does one that has followed a typed purchase or list price.
// But what was agreed after it stays: for the window with its colour and its shutter and for the handle, or for the
// whole quote with a handle that is given away.
TEST_F(Verrechnung, WhatWasAgreedHoldsWhenPricesAreRenewedWhateverWasTypedBefore) {
  for (const double typed : {0.0, 200.0, 400.0})
    for (const auto& [wholeQuote, bought] : {std::pair(false, false), {true, false}, {false, true}, {true, true}}) {
      SCOPED_TRACE(std::to_string(typed) + (wholeQuote ? ", whole quote" : ", window") + (bought ? ", bought" : ""));
      beleg = &Neu(L"Y_Angebot");
      posTab = beleg->GetPositionsDaten();
      IPositionEntry &fenster = AddFenster({.farbig = true, .mitRollladen = true}), &griff = AddArtikel();
      bool changed = false;
      // The colour is given away in each round. The window gets the typed price, and the handle
      // gets 20.00, or nothing for the whole quote. In the last combination a typed list price
      // takes the place of that nothing.
      for (const auto& [entry, preis] : {std::pair<IPosTabEntry*, double>(&fenster, typed),
                                         {fenster.GetPosExtensionListe()->pFirst(), 0},
                                         {&griff, wholeQuote ? 0 : 20}}) {
        const auto bearbeiter = entry->CreatePreisBearbeiter(Mandant, 0);
        Y_Error error;
        if (bought && entry == &fenster) {
          // Half of the price goes in as purchase price, and the sales price is left to follow
          // from it.
          ASSERT_TRUE(bearbeiter->ChangeEkPreisTo(Betrag(preis / 2), false, false, changed, error));
        } else if (bought && wholeQuote && entry == &griff) {
          ASSERT_TRUE(bearbeiter->ChangeAuswertBasisPreisTo(Betrag(typed), true, false, changed, error));
        } else {
          ASSERT_TRUE(bearbeiter->ChangeVerkaufsPreisTo(Betrag(preis), changed));
        }
      }
      Update(fenster);
      Update(griff);
      ASSERT_TRUE(beleg->AktualisiereAlles());
      // Both ways come to the same: the sum for the quote, or 555.00 for the window with its
      // colour and shutter and 12.50 for the handle.
      ASSERT_TRUE(wholeQuote ? beleg->ChangePositionsSummeTo(Betrag(567.50), Mandant, nullptr)
                             : fenster.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(555, false) &&
                                   griff.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(12.50, false));
      Update(fenster);
      ASSERT_TRUE(beleg->AktualisiereAlles());
      ASSERT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(567.50));
      // The renewal itself. It replaces typed prices by those of the list, so the ratio to what
      // was agreed has to be found anew without the sum moving.
      ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && beleg->AktualisiereAlles());
      EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(567.50));
    }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// A handle has no share in the variant of its window.
TEST_F(Verrechnung, WhatWasAgreedHoldsAlsoBesideATypedPriceOfAHandleWhoseWindowHasAVariant) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  IZubehoerEntry& griff = AddZubehoer(fenster);  // 12.50
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  bool changed = false;
  ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(50), changed));
  Update(fenster);
  ASSERT_TRUE(beleg->AktualisiereAlles() && beleg->ChangePositionsSummeTo(Betrag(387), Mandant, nullptr));
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(387));
}

// It stays with the first window when one is split off, and in the quote when that is ordered. Each costs 300.00 until
// 200.00 is typed, and 190.00 agreed.
TEST_F(Verrechnung, WhatWasAgreedHoldsForAWindowWhoseVariantStaysBehind) {
  ASSERT_TRUE(posTab->AddTail(CreateVariante(AddFenster({}, 2))));
  Y_Error error;
  ASSERT_TRUE(posTab->AddTail(Y_BelegManager::SplittPosition(posTab, posTab->pFirst(), 1, error)));
  // The list is built before the first round, so the order is made from the quote while neither
  // window has a typed price. Each round then works on a table of its own.
  for (IPositionEntry* fenster : {posTab->pLast(), Folge(L"Y_Auftrag", *beleg).GetPositionsDaten()->pFirst()}) {
    bool changed = false;
    ASSERT_TRUE(fenster->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(200), changed));
    ASSERT_TRUE(fenster->CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(190, false));
    ASSERT_TRUE(fenster->GetBeleg()->AktualisiereAuswertung(nullptr));
    EXPECT_EQ(fenster->GetAuszuweisendenGesamtPreis(Mandant), Betrag(190));
  }
}

// Between the sums, the customer gets a discount on the colour.
TEST_F(Verrechnung, ASecondSumIsMetBesideAVariantWhoseColourHasADiscount) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true}, 2);
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  bool changed = false;
  for (const double summe : {750.0, 690.0, 650.0}) {
    ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(summe), Mandant, nullptr)) << GetMeldungen();
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(summe));
    const auto farbe = fenster.GetPosExtensionListe()->pFirst()->CreatePreisBearbeiter(Mandant, 0);
    ASSERT_TRUE(farbe->ChangeRabattProzentExternTo(20, changed));
  }
}

// Its own shutter shifts what the discounts of the window and of its colour come to.
TEST_F(Verrechnung, AVariantKeepsItsShareOfANewSumBesideDifferentDiscounts) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true}, 2);
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.hoehe = 1400.0, .mitRollladen = true})));
  IPosTabEntry& farbe = *fenster.GetPosExtensionListe()->pFirst();
  bool changed = false;
  for (const auto& [entry, rabatt] : {std::pair<IPosTabEntry*, double>(&fenster, 7.5), {&farbe, 20}}) {
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(rabatt, changed));
    Update(fenster);
  }
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(694), Mandant, nullptr)) << GetMeldungen();
  // Evaluates the variant once more by itself. If its share had been stored in a way that gives
  // another price on the second calculation, the 694.00 would no longer hold.
  Update(*posTab->pElement(1));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(694));
}

// 2 * (50.00 + 37.60) + 380.00 = 555.20, less 20 percent 444.16, with 7 percent tax 475.25. The
// accessory and the variant are in these figures, so a level that was left out would show.
TEST_F(Verrechnung, AnInternalDiscountAndAVatKeyReachEveryLevel) {
  Y_ZubehoerEntry& griff = AddZubehoer(AddPosition(*beleg, 2, 50), Artikel::Schlossgriff);
  ASSERT_TRUE(posTab->AddTail(CreateVariante(AddFenster())));  // 300.00, and 80.00 more
  ASSERT_TRUE(beleg->ChangeInternenRabattTo(20.0, nullptr)) << GetMeldungen();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(555.20 * 0.8));
  ASSERT_TRUE(beleg->ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr)) << GetMeldungen();
  EXPECT_EQ(griff.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(475.25));
}

// Two at 12.495 make 24.99, which no price in whole cents gives. An internal discount of nothing
// still has to replace the typed price, so the sum goes back to 2 * 12.50.
TEST_F(Verrechnung, AnInternalDiscountReplacesAPriceThatWasTypedToFractionsOfACent) {
  Y_ArtikelEntry& griff = AddArtikel();  // 12.50
  griff.CreateMengenBearbeiter(true)->SetGesamtMenge(2);
  bool changed = false;
  ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(12.495), changed));
  Update(griff);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  ASSERT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(24.99));
  ASSERT_TRUE(beleg->ChangeInternenRabattTo(0.0, nullptr));
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(25));
}

// It began as a template for 50.00.
TEST_F(Verrechnung, ADiscountAfterAnAgreedSumIsOneOnThePriceThatWasTypedForAFreeArticle) {
  AddPosition(*beleg, 1, 1000);
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(900), Mandant, nullptr));
  ASSERT_TRUE(beleg->ChangeInternenRabattTo(5.0, nullptr));
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(950));
}

// The discount line is kept but does not count while the other method is chosen. Switching back
// brings its 20 percent into force again without its being typed anew.
TEST_F(Verrechnung, ACustomerDiscountRestsWhileGoodsGroupsCount) {
  AddPosition(*beleg, 1, 100);
  AddKundenRabatt(20);
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(100));
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(80));
}

// The lines stand for 20.00 each: 20 percent of 100.00, then 25 percent of the remaining 80.00.
// Sharing 0.05 gives 20.025 each, so one takes a cent more, and the tolerance allows for either.
TEST_F(Verrechnung, TotalsLinesShareAnAmountToTheCent) {
  AddPosition(*beleg, 1, 100);
  AddKundenRabatt(20);
  AddKundenRabatt(25);
  Y_SumTabEntryListe zeilen;
  ASSERT_TRUE(beleg->GetVerrechenbareKundenRabatte(zeilen));
  Y_SumTabPreisVerrechner verrechner(Mandant, beleg->GetSummenDaten());
  ASSERT_TRUE(verrechner.VerrechneBetrag(zeilen, Betrag(-0.05)));
  EXPECT_EQ(verrechner.BerechneGesamtSumme(zeilen), Betrag(-40.05));
  EXPECT_NEAR(zeilen.pFirst()->GetZuschlagBetrag(Mandant).ToDouble(), -20.025, 0.006);
}

// On returned goods of -100.00 a discount of 10 percent is an amount of +10.00. A positive sign
// must therefore not turn the line into a surcharge, also after 0.10 has been added.
TEST_F(Verrechnung, ADiscountOnGoodsTakenBackStaysADiscount) {
  AddPosition(*beleg, 1, -100).SetKundenRabattFaehig(true);
  AddKundenRabatt(10);
  Y_SumTabEntryListe zeilen;
  ASSERT_TRUE(beleg->GetVerrechenbareKundenRabatte(zeilen));
  ASSERT_TRUE(Y_SumTabPreisVerrechner(Mandant, beleg->GetSummenDaten()).VerrechneBetrag(zeilen, Betrag(0.10)));
  EXPECT_EQ(zeilen.pFirst()->GetZuschlagBetrag(Mandant), Betrag(10.10));
  EXPECT_TRUE(zeilen.pFirst()->IsAbschlag());
}

// The gross is reached by scaling all net sums by the same factor and then correcting cents.
// 1190.00 + 535.00 = 1725.00 shall become 1000.00, so 500.00 turns into 289.86.
TEST_F(Verrechnung, NetSumsAreFittedToAGrossTarget) {
  Y_NettoSummenListe summen;
  summen.AddCondensed({.NettoSumme = Betrag(1000), .IdMwst = Stammdaten::Mwst19});
  summen.AddCondensed({.NettoSumme = Betrag(500), .IdMwst = Stammdaten::Mwst7});
  Y_BruttoZielwertController controller(&beleg->GetMwstSettings(), posTab->GetMandantenWaehrung());
  ASSERT_TRUE(controller.PasseNettoSummenAn(Betrag(1000), Betrag(1725), summen));
  Y_Currency differenz;
  EXPECT_EQ(controller.PruefeBruttoSumme(summen, Betrag(1000), differenz), 0);
  EXPECT_NEAR(summen.GetMwstFaehigeNettoSumme(Stammdaten::Mwst7, false).ToDouble(), 289.86, 0.011);
  // A correction is meant for the difference that rounding leaves. An amount of 600.00 is far
  // beyond that and is refused.
  EXPECT_FALSE(controller.KorrigiereNettoSumme(summen, Betrag(600)));

  // A twentieth of 1,190.00 less 107.00: what was taken back shrinks with the rest
  summen = {{.NettoSumme = Betrag(1000), .IdMwst = Stammdaten::Mwst19},
            {.NettoSumme = Betrag(-100), .IdMwst = Stammdaten::Mwst7}};
  // A factor of 0.05 gives 50.00 and -5.00, and 59.50 - 5.35 is the 54.15 asked for. The signs
  // stay as they were.
  ASSERT_TRUE(controller.PasseNettoSummenAn(Betrag(54.15), Betrag(1083), summen));
  EXPECT_EQ(summen.front().NettoSumme, Betrag(50));
  EXPECT_EQ(summen.back().NettoSumme, Betrag(-5));

  // 0.03 typed by a slip, and then the 334.00 that they were: neither has grown by a third
  summen = {{.NettoSumme = Betrag(1000), .IdMwst = Stammdaten::Mwst19},
            {.NettoSumme = Betrag(-800), .IdMwst = Stammdaten::Mwst7}};
  ASSERT_TRUE(controller.PasseNettoSummenAn(Betrag(0.03), Betrag(334), summen));
  ASSERT_TRUE(controller.PasseNettoSummenAn(Betrag(334), Betrag(0.03), summen));
  // At 0.03 the amounts are down to cents, so the way back cannot restore them exactly. The
  // tolerance of 25 allows for that.
  EXPECT_NEAR(summen.front().NettoSumme.ToDouble(), 1000, 25);
  EXPECT_NEAR(summen.back().NettoSumme.ToDouble(), -800, 25);
}

// Scaled net sums have to be whole cents, even where the gross cannot be met exactly.
TEST_F(Verrechnung, TheNetSumsOfAGrossTargetAreWholeCents) {
  // Fits the given net amounts, all at 19 percent, from one gross to another and returns them in
  // their order. AddTail keeps amounts with the same key as separate entries, which the last case
  // with two times 50.00 needs.
  const auto passeAn = [&](double ziel, double brutto, const std::vector<double>& betraege) {
    Y_NettoSummenListe summen;
    for (const double betrag : betraege) summen.AddTail({.NettoSumme = Betrag(betrag), .IdMwst = Stammdaten::Mwst19});
    Y_BruttoZielwertController controller(&beleg->GetMwstSettings(), posTab->GetMandantenWaehrung());
    EXPECT_TRUE(controller.PasseNettoSummenAn(Betrag(ziel), Betrag(brutto), summen));
    std::vector<double> neue;
    for (const Y_NettoSummenListEntry& entry : summen) neue.push_back(entry.NettoSumme.ToDouble());
    return neue;
  };
  EXPECT_EQ(passeAn(238, 119, {100}), std::vector{200.0});
  // 100.00 / 1.19 = 84.0336 bears 15.97
  EXPECT_EQ(passeAn(100, 119, {100}), std::vector{84.03});
  // No net amount gives 99.99: 84.0252 bears 15.96, though 84.03 would bear 15.97
  EXPECT_EQ(passeAn(99.99, 119, {100}), std::vector{84.03});
  // 42.02 and 42.0136, of which the first gives 0.0036
  EXPECT_EQ(passeAn(100, 119, {50, 50}), (std::vector{42.02, 42.01}));
}
}  // namespace

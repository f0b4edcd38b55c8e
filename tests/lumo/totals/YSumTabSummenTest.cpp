/*
 * Builds small documents with known prices, has their table of sums recomputed, and compares lines
 * and totals with figures worked out by hand. Amounts are checked from two sides: as the lines and
 * totals that the document shows, and as the result of Ausgewertet, which evaluates the same table
 * per VAT key. The tests follow the table downwards, from discounts and surcharges before VAT to
 * the tax and to what comes off after it. Then come the rounding of the gross sum, which may need
 * a cent of adjusted tax, and the share of a document that is still open.
 */
#include "host/Artikel.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YAktiveSummenErsteller.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YDienstleistungsAnteilSummenErsteller.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YMwstVisitorBasis.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/core/IWorkerThread.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/TestSummen.h"

namespace {
using YSumTabSummen = TestSummen;
using MwstArt = Y_AtMWSTBerechnungsArt;

// Asks for an abort whenever it is questioned, so a long change breaks off at its first
// checkpoint. The tests that use it look at the state in which the document is left.
struct Gestoppt : IWorkerThread {
  bool HasToAbort() const override { return true; }
  void ReportProgress(const Y_LStringW&, int, int, bool) override {}
};

// ---- Before VAT

TEST_F(YSumTabSummen, EachLineStartsAtTheSumThatItRefersTo) {
  Add({.Preis = 600});
  Add({.Preis = 400, .Montage = true});
  // Montage closes the second position to customer discounts, so these start at 600 of the 1000.
  // The second discount takes 5 % of the 540 that the first has left, which is 27.
  Add<Y_KundenRabattEntry>(Prozent(-10));
  Add<Y_KundenRabattEntry>(Prozent(-5));
  // This line refers to the positions and takes 2 % of 1000, whatever the discounts have done. The
  // next one starts at the running sum: 1000 - 60 - 27 + 20 = 933, of which 1 % is 9.33.
  Add<Y_ZuAbschlagEntry>(Prozent(2)).SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
  Add<Y_ZuAbschlagEntry>(Prozent(-1));
  EXPECT_EQ(Zeilen(), (Texte{"PositionsSummen 1000.00", "KundenRabatt 600.00 -60.00", "KundenRabatt 540.00 -27.00",
                             "ZuAbschlag 1000.00 20.00", "ZuAbschlag 933.00 -9.33", "NettoSummen 923.67",
                             "MwstSummen 923.67 175.50", "BruttoSummen 1099.17", "ZahlBarSummen 1099.17"}));
}

TEST_F(YSumTabSummen, ALanguageThatIsGoneIsNotReportedByEachRenewal) {
  Add({.Preis = 1000});
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-200", Ausland), NoError()));
  ASSERT_TRUE(YGetSpracheServer().Delete(YGetSpracheServer().GetSpracheByIsoCode(L"en")->GetKid(), NoError()));
  EXPECT_TRUE(beleg->AktualisiereAlles());  // without a message
}

// A settled line stays in the table, so the second discount keeps index 2, but it no longer lowers
// the base of what follows: 5 % of the full 1000 is 50. Without the mark, and with 2000 in
// positions, the first takes 200 and the second 5 % of 1800.
TEST_F(YSumTabSummen, ASettledDiscountLowersNothingBelowIt) {
  Add({.Preis = 1000});
  Y_KundenRabattEntry& erster = Add<Y_KundenRabattEntry>(Prozent(-10));
  Add<Y_KundenRabattEntry>(Prozent(-5));
  ASSERT_TRUE(erster.SetVerrechnet(true) && beleg->AktualisiereSummenDaten());
  EXPECT_EQ(Zeilen()[2], "KundenRabatt 1000.00 -50.00");
  Add({.Preis = 1000});
  ASSERT_TRUE(erster.SetVerrechnet(false) && beleg->AktualisiereSummenDaten());
  EXPECT_EQ(Zeilen()[2], "KundenRabatt 1800.00 -90.00");
}

// Both VAT keys must shrink by a tenth, although one holds a charge and the other a credit. With
// -900 at 7 % that leaves 900 and -810 net, tax of 171 and -56.70, and 204.30 payable.
TEST_F(YSumTabSummen, APercentageLowersAChargeAndWhatIsTakenBackAlike) {
  const auto minusZehn = [] { return Prozent(-10); };
  const std::function<void()> zeilen[] = {
      [&] { Add<Y_KundenRabattEntry>(minusZehn()); }, [&] { Add<Y_ZuAbschlagEntry>(minusZehn()); },
      [&] { Add<Y_SicherheitsEinbEntry>(minusZehn()); },
      [&] { Add<Y_LieferartEntry>(minusZehn()).SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug()); },
      [&] {
        // Group discounts have no effect until the document is set to that kind, so the switch
        // belongs to this case.
        ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
        AddGruppenRabatt(-10, {Fenster});
      }};
  // With -1000 the net sum is zero, and so is the percentage of it. The keys must still end at 900
  // and -900, because their rates differ and 108 remains payable. A factor computed as amount over
  // net sum would divide by zero.
  for (const double zurueck : {-900.0, -1000.0})  // the second leaves nothing to take a percentage of
    for (const auto& addZeile : zeilen) {
      BeginneAngebot();
      Add({.Preis = 1000});
      Add({.Preis = zurueck, .Mwst = Mwst7});
      addZeile();
      ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
      const Texte alle = Zeilen();
      EXPECT_EQ(Texte(alle.end() - 4, alle.end() - 2),
                (Texte{"MwstSummen 900.00 171.00",
                       "MwstSummen " + Text(Betrag(zurueck * 0.9)) + " " + Text(Betrag(zurueck * 0.063))}))
          << alle[1];
      EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1071 + zurueck * 0.963));
    }
}

// A fixed amount is spread over amounts that it may lower. While there are none it contributes
// nothing, so a discount by itself does not turn the document negative.
TEST_F(YSumTabSummen, AFixedAmountWaitsForPositionsThatCanTakeItUp) {
  Add<Y_ZuAbschlagEntry>(Absolut(-50));
  EXPECT_EQ(Summen().FindZahlBarSummenEntry()->GetEndBetrag(Mandant), Y_Currency());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Y_Currency());
  Add<Y_KundenRabattEntry>(Absolut(-100));
  Add({.Preis = 500, .Montage = true});  // not open to the discount
  Add({.Preis = 0});                     // open to it, and free of charge
  // The one position open to the discount is free of charge, so its line shows the amount without
  // effect. What counts is 500 - 50 = 450, or 535.50 with 19 % VAT.
  EXPECT_EQ(Zeilen()[1], "KundenRabatt 0.00 -100.00") << "the user has to see it";
  EXPECT_EQ(Zeilen().back(), "ZahlBarSummen 535.50");
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(535.50));
  EXPECT_EQ(beleg->GetBelegKundenRabattSumme(Mandant), Y_Currency());
  LadeNeu();
  // Now there is something to take the discount up: 1500 - 100 - 50 = 1350, or 1606.50 gross. The
  // waiting amount has to come through the reload for this.
  Add({.Preis = 1000});
  EXPECT_EQ(Zeilen()[1], "KundenRabatt 1000.00 -100.00");
  EXPECT_EQ(Zeilen().back(), "ZahlBarSummen 1606.50");
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1606.50));

  BeginneAngebot();
  Add<Y_KundenRabattEntry>(Absolut(100));  // a surcharge has a VAT key of its own
  // The surcharge is not drawn into the 7 % of the goods: 1070 and 119 make 1189.
  AddPosition(*beleg, 1, 1000, Mwst7);
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1189));

  BeginneAngebot();
  Add<Y_ZuAbschlagEntry>(Prozent(6)).SetMwst(Mwst7);  // of nothing, as yet
  // The 6 % line above amounts to zero and offers nothing to deduct from, so this discount waits
  // as well.
  Add<Y_ZuAbschlagEntry>(Absolut(-50));
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Y_Currency());
}

// While group discounts are in force the 10 % line is kept without effect. Settling it then would
// lower the prices by a discount that the switch back grants once more, so the call has to refuse
// and leave the net sum at 1000.
TEST_F(YSumTabSummen, ADiscountThatDoesNotCountIsNotSettledIntoThePrices) {
  Add({.Preis = 1000});
  Add<Y_KundenRabattEntry>(Prozent(-10));
  Y_VerrechnungsSettings settings;
  settings.SetPercentageMode();
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  EXPECT_FALSE(beleg->VerrechneKundenRabatt(settings, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_VERRECHENBARE_KUNDENRABATTE_MISSING"));
  errors.Clear();
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1000));
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900));
}

// The call reports failure, yet the new kind is in force: 900 is the price after the group
// discount. 1000 would mean that neither discount applied, 800 that the old one still did.
TEST_F(YSumTabSummen, AStoppedChangeOfTheKindOfDiscountLosesNotBoth) {
  Add({.Preis = 1000});
  Add<Y_KundenRabattEntry>(Prozent(-20));
  AddGruppenRabatt(-10, {Fenster});
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(800));
  Gestoppt gestoppt;
  EXPECT_FALSE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), &gestoppt));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900));
}

// The mode adds lines for the discounts of goods groups and for the payable sum per VAT key. The
// second position has a new group and a new key and so brings three lines, and its removal must
// restore the exact list from before.
TEST_F(YSumTabSummen, LinesForVatKeysAndGoodsGroupsComeAndGoWithTheirPositions) {
  Summen().SetMode(Y_SumTab::MitRabattSummen | Y_SumTab::MitTeilSummenJeMwst);
  Add({.Preis = 1000, .Rabatt = 10});
  const Texte vorher = Zeilen();
  Add({.Preis = 200, .Mwst = Mwst7, .Gruppe = Tueren, .Rabatt = 5});
  EXPECT_EQ(Zeilen(),
            (Texte{"PositionsSummenUnrabattiert 1200.00", "RabattSummen 1000.00 -100.00", "RabattSummen 200.00 -10.00",
                   "PositionsSummen 1090.00", "NettoSummen 1090.00", "MwstSummen 900.00 171.00",
                   "MwstSummen 190.00 13.30", "BruttoSummen 1274.30", "ZahlBarSummen 1274.30",
                   "ZahlBarTeilSummenJeMwst 900.00 171.00", "ZahlBarTeilSummenJeMwst 190.00 13.30"}));
  EXPECT_EQ(Summen().FindFirstRabattSummenEntry()->GetZuschlagPrz().GetValue(), -10);
  ASSERT_TRUE(Positionen().RemoveAt(Positionen().GetLastPos()) && beleg->AktualisiereSummenDaten());
  EXPECT_EQ(Zeilen(), vorher);
}

// Two lines for one VAT key would show the tax of 190 twice. The renewal has to keep one of them
// and drop the one appended here by hand.
TEST_F(YSumTabSummen, ASecondLineOfAVatKeyCountsNotAndGoes) {
  Add({.Preis = 1000});
  const std::vector<std::string> vorher = Zeilen();
  auto zweite = std::make_unique<Y_MwstSummenEntry>(Y_KidFactory::GetNewKid(), &Summen());
  zweite->SetIdMwstKey(Mwst19);
  ASSERT_TRUE(zweite->SetZuschlagProzentTo(19) && Summen().AppendMwstSummenEntry(std::move(zweite)));
  ASSERT_TRUE(beleg->AktualisiereSummenDaten());
  EXPECT_EQ(Zeilen(), vorher);
}

// The sum of the whole document chooses the tier: at 1000 the 2 % tier gives -20, at 10000 the 5 %
// tier gives -500.
TEST_F(YSumTabSummen, AStaggeredValueFollowsTheWholeDocumentInEveryShareOfIt) {
  Add({.Preis = 1000, .Montage = true});
  Y_ZuAbschlagEntry& rabatt = Add<Y_ZuAbschlagEntry>(
      [](auto& zeile) { return zeile.SetStaffelRabatt(Staffel({{0, 2}, {5000, 5}})) && zeile.SetVariabel(true); });
  EXPECT_EQ(rabatt.GetZuschlagBetrag(Mandant), Betrag(-20));
  Add({.Preis = 9000});
  EXPECT_EQ(rabatt.GetZuschlagBetrag(Mandant), Betrag(-500));
  // The installation alone is worth 1000 and would fall into the 2 % tier, leaving 980. It has to
  // bear the 5 % of the document, hence 950.
  EXPECT_EQ(Ausgewertet()->GetDienstleistungsNettoBetraegeJeMwst(Mandant).GetNettoSumme(), Betrag(950));
}

TEST_F(YSumTabSummen, ServicesBearTheirShareOfEachLine) {
  Add({.Preis = 800});
  Add({.Preis = 200, .Montage = true});
  const auto dienst = [&] { return Ausgewertet()->GetDienstleistungsNettoBetraegeJeMwst(Mandant).GetNettoSumme(); };
  // Services make up 200 of the 1000, so they bear 10 of the 50. The freight below leaves their
  // sum alone, while a surcharge marked as a service counts in full.
  Add<Y_ZuAbschlagEntry>(Absolut(-50));
  EXPECT_EQ(dienst(), Betrag(190));
  Add<Y_LieferartEntry>(Absolut(80));
  EXPECT_EQ(dienst(), Betrag(190));
  Add<Y_ZuAbschlagEntry>(Absolut(30)).SetDienstleistung(true);
  EXPECT_EQ(dienst(), Betrag(220));
  // Of the 500 already billed 100 were for services, which leaves 120. The security then takes 5 %
  // of that, and of the whole: (1060 - 500) * 0.95 = 532.
  AddTeilRechnung(500, 100);
  EXPECT_EQ(dienst(), Betrag(120));
  Add<Y_SicherheitsEinbEntry>(Prozent(-5));
  EXPECT_EQ(dienst(), Betrag(114));
  EXPECT_EQ(Ausgewertet()->GetDienstleistungsBetragBrutto(Mandant), Betrag(135.66));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(532));
}

// The fixed discount refers to the 1000 of the positions, but 500 are left when it is deducted.
// The services must bear the full 100 and not a part scaled by that difference: 1000 - 500 - 100 =
// 400, or 476 gross.
TEST_F(YSumTabSummen, WhereAllIsAServiceItBearsAllOfAFixedDiscount) {
  Add({.Preis = 1000, .Montage = true}).SetKundenRabattFaehig(true);
  Add<Y_ZuAbschlagEntry>(Prozent(-50));
  Add<Y_ZuAbschlagEntry>(Absolut(-100)).SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(476));
  EXPECT_EQ(Ausgewertet()->GetDienstleistungsBetragBrutto(Mandant), Betrag(476));

  Y_ListPos rabatt, halb;  // a customer discount that the user moves behind the other lines
  const Y_ID kid = Add<Y_KundenRabattEntry>(Absolut(-100)).GetKid();
  ASSERT_TRUE(Summen().pFindKey(kid, rabatt) && Summen().pFind(&ISumTabEntry::IsZuAbschlagEntry, true, halb));
  // With the halving line first the result is 1000 - 500 - 100 - 100 = 300, or 357 gross. In the
  // former order the customer discount would be halved too, leaving 350 net.
  ASSERT_TRUE(Summen().SwapElements(rabatt, halb));
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(357));
  EXPECT_EQ(Ausgewertet()->GetDienstleistungsBetragBrutto(Mandant), Betrag(357));
}

// The halving refers to the positions and takes 500 from the 19 % key alone, so 500 stand there
// beside the 500 of the surcharge at 7 %. The last 100 is therefore split evenly. Shares from
// before the halving, 1000 to 500, would give 66.67 and 33.33.
TEST_F(YSumTabSummen, AFixedDiscountIsSpreadOverWhatADiscountOfThePositionsHasLeft) {
  Add({.Preis = 1000});
  Add<Y_ZuAbschlagEntry>(Absolut(500)).SetMwst(Mwst7);
  Add<Y_ZuAbschlagEntry>(Prozent(-50)).SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
  Add<Y_ZuAbschlagEntry>(Absolut(-100));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  const Texte alle = Zeilen();
  EXPECT_EQ(Texte(alle.end() - 4, alle.end() - 2), (Texte{"MwstSummen 450.00 85.50", "MwstSummen 450.00 31.50"}));
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(1017));
}

// The line shows the 100 that it stands for, but neither the document nor the evaluation may
// deduct it.
TEST_F(YSumTabSummen, AnImportedLineCountsNowhere) {
  Add({.Preis = 1000});
  auto zeile = std::make_unique<Y_ImportedZuAbschlagEntry>(Y_KidFactory::GetNewKid(), &Summen());
  zeile->SetZuschlagProzentTo(-10.0);
  ASSERT_TRUE(Summen().AppendZuAbschlagEntry(std::move(zeile)));
  EXPECT_EQ(Zeilen()[1], "ImportedZuAbschlag 1000.00 -100.00");
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(1190));
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(1190));
}

// ---- VAT

TEST_F(YSumTabSummen, EachWayOfComputingVat) {
  Add({.Preis = 1000});
  Add({.Preis = 100, .Mwst = Mwst7});
  // The tax on 1000 at 19 % and 100 at 7 % is 197. Under paragraph 13 it stays out of the gross
  // sum and is reported as the recipient's. The doubled case adds 7 % on the whole 1100, so 1100 +
  // 197 + 77 = 1374.
  const struct {
    MwstArt art;
    bool doppel;
    double brutto, desEmpfaengers;
  } faelle[] = {{MwstArt::OhneBerechnung(), false, 1100, 0},
                {MwstArt::NachParagraph13(), false, 1100, 197},
                {MwstArt::ViaMandant(), true, 1374, 0},  // the second key is 7 % for both
                {MwstArt::ViaMandant(), false, 1297, 0}};
  for (const auto& fall : faelle) {
    SetMwst(fall.art, fall.doppel);
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(fall.brutto));
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(fall.brutto));
    EXPECT_EQ(Ausgewertet()->GetSummeMwst$13(Mandant), Betrag(fall.desEmpfaengers));
    Y_Currency brutto;
    EXPECT_TRUE(Y_MwstBerechner().GetBruttoBetrag(Summen().GetPositionsNettoSummen(Mandant), &beleg->GetMwstSettings(),
                                                  brutto));
    EXPECT_EQ(brutto, Betrag(fall.brutto));
  }
  // Positions, net, two VAT lines, gross and payable: no line from the doubled case or paragraph
  // 13 may be left over.
  EXPECT_EQ(Zeilen().size(), 6u);
}

TEST_F(YSumTabSummen, VatIsRoundedOnceForEachKey) {
  const Y_MwstBerechner rechner;
  // The entries share a VAT key and differ in SkontoFaehig. Rounded one by one, 0.0057 each would
  // become 0.01 and the gross sum 0.08. Together 0.06 * 0.19 = 0.0114 gives 0.01 and thus 0.07.
  Y_NettoSummenListe netto{{.NettoSumme = Betrag(0.03), .IdMwst = Mwst19},
                           {.NettoSumme = Betrag(0.03), .SkontoFaehig = true, .IdMwst = Mwst19}};
  Y_Currency brutto;
  EXPECT_TRUE(rechner.GetBruttoBetrag(netto, &beleg->GetMwstSettings(), brutto));
  EXPECT_EQ(brutto, Betrag(0.07));
  // 0.475 is rounded away from zero on both sides, so a credit cancels the charge that it
  // reverses.
  EXPECT_EQ(rechner.GetMwstBetrag(Betrag(2.50), 19.0), Betrag(0.48));
  EXPECT_EQ(rechner.GetMwstBetrag(Betrag(-2.50), 19.0), Betrag(-0.48));
  EXPECT_EQ(rechner.GetNettoBetrag(Betrag(100), 19.0), Betrag(84.03));
  // Taking out a tax of -100 % would divide by zero, so the amount comes back unchanged.
  EXPECT_EQ(rechner.GetNettoBetrag(Betrag(100), -100.0), Betrag(100));
}

// ---- After VAT

TEST_F(YSumTabSummen, WhatIsPayableIsSplitAlsoByVatKeysThatNoPositionHas) {
  // The 11.90 after VAT is 10 net at 19 %, and the down payment takes 200 net, which leaves -190
  // under a key that no position has. Without its line the parts would not add up to 1070 + 11.90
  // - 238 = 843.90.
  Add({.Preis = 1000, .Mwst = Mwst7});
  Add<Y_ZuAbschlagNachMwstEntry>(Absolut(11.90));
  AddAbschlag(200);
  Summen().SetMode(Y_SumTab::MitTeilSummenJeMwst);
  const Texte zeilen = Zeilen();
  EXPECT_EQ(Texte(zeilen.end() - 3, zeilen.end()),
            (Texte{"ZahlBarSummen 843.90", "ZahlBarTeilSummenJeMwst 1000.00 70.00",
                   "ZahlBarTeilSummenJeMwst -190.00 -36.10"}));
}

TEST_F(YSumTabSummen, DownPaymentsAndTheWarrantyRetentionComeOffEachVatKey) {
  Add({.Preis = 1000});
  Add({.Preis = 500, .Mwst = Mwst7});
  Add<Y_ZuAbschlagNachMwstEntry>(Absolut(11.90));
  // The retention is 4 % of the gross sum of 1725 and ignores the lines between them. Its 69 are
  // 40 net at 19 % and 20 net at 7 %, so the keys end at 1000 + 10 - 200 - 40 = 770 and at 480.
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-4));
  Y_AbschlagZahlungsEntry& abschlag = AddAbschlag(200);
  Summen().SetMode(Y_SumTab::MitTeilSummenJeMwst);
  const Texte zeilen = Zeilen();
  EXPECT_EQ(Texte(zeilen.begin() + 4, zeilen.end()),
            (Texte{"BruttoSummen 1725.00", "ZuAbschlagNachMwst 1725.00 11.90", "AbschlagZahlungs 1736.90 -238.00",
                   "GewaehrleistungsEinb 1725.00 -69.00", "ZahlBarSummen 1429.90",
                   "ZahlBarTeilSummenJeMwst 770.00 146.30", "ZahlBarTeilSummenJeMwst 480.00 33.60"}));
  EXPECT_EQ(Summen().FindGewaehrleistungsEinbEntry()->GetZuschlagBetragNetto(Mandant), Betrag(-60));

  // In this mode the line deducts what was received, 119 gross, and no longer the computed 238, so
  // 119 more are payable. An evaluation with AbschlaegeWieBerechnet still deducts the 238.
  abschlag.SetZEMode(true);
  const auto erhalten = Y_NettoSummenListe::CreateFromBetrag(Mwst19, Betrag(100), Betrag(100));
  abschlag.SetNettoSummen(erhalten, erhalten);
  ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
  EXPECT_EQ(Summen().FindZahlBarSummenEntry()->GetEndBetrag(Mandant), Betrag(1548.90));
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1548.90));
  EXPECT_EQ(Ausgewertet(Y_SumTabSummenErsteller::AbschlaegeWieBerechnet)->GetZuZahlenderBetragBrutto(Mandant),
            Betrag(1429.90));
}

TEST_F(YSumTabSummen, ALineAfterVatCanBeSplitByTheGrossAmountsOfTheKeys) {
  // The using declaration makes the method public, so the test can run this single step of the
  // evaluation.
  struct : Y_SumTabSummenErsteller {
    using Y_SumTabSummenErsteller::VerrechneZuAbschlagInSummenListe;
  } summen;
  Add({.Preis = 1000});
  Add({.Preis = 500, .Mwst = Mwst7});
  const auto& einbehalt = Add<Y_GewaehrleistungsEinbEntry>(Prozent(-4));
  ASSERT_TRUE(summen.DoWork(beleg));
  const Y_SummenJeMwstListe& basis = summen.GetBruttoBetraegeJeMwst(Mandant);
  // The deduction goes into a copy, because the shares are measured on the full amounts in basis.
  // Lowering the list that is being measured would shift the share of the next key.
  Y_SummenJeMwstListe rest = basis;
  Y_Currency netto, brutto;
  ASSERT_TRUE(summen.VerrechneZuAbschlagInSummenListe(&einbehalt, basis, Mandant, rest, netto, brutto));
  EXPECT_EQ(Text(netto) + " " + Text(brutto), "60.00 69.00");
  EXPECT_EQ(rest.Find(Mwst7, false)->NettoSumme, Betrag(480));
  EXPECT_EQ(rest.GetSkontofaehigeBruttoSumme(), Betrag(1656));
}

// The tax owed follows what is left after the retention: 19 % of 950 is 180.50.
TEST_F(YSumTabSummen, TheWarrantyRetentionLowersTheVatThatTheRecipientOwes) {
  Add({.Preis = 1000});
  SetMwst(MwstArt::NachParagraph13());
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  EXPECT_EQ(Ausgewertet()->GetSummeMwst$13(Mandant), Betrag(180.50));
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(950));
}

// 107 at 19 % and 119 at 7 % are both 127.33 gross, so the gross sum is zero while the net sum is
// -12. The retention must neither divide by that zero nor move amounts between the keys.
TEST_F(YSumTabSummen, NothingIsHeldBackWhereGoodsTakenBackPayForTheNew) {
  Add({.Preis = 107});
  Add({.Preis = -119, .Mwst = Mwst7});
  const auto& einbehalt = Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  ASSERT_EQ(beleg->GetBelegBruttoSumme(Mandant), Y_Currency());
  EXPECT_TRUE(einbehalt.GetNettoSummen(Mandant).IsEmpty());
  const Y_SummenJeMwstListe zahlbar = Ausgewertet()->GetZuZahlendeBetraegeJeMwst(Mandant);
  EXPECT_EQ(zahlbar.Find(Mwst7, false)->BruttoSumme, Betrag(-127.33));
}

TEST_F(YSumTabSummen, WhatCannotBeDeductedFailsTheEvaluation) {
  Add({.Preis = 1000});
  Summen().SetMode(Y_SumTab::OhneSummenAktualisierung);
  const auto alt = Y_NettoSummenListe::CreateFromBetrag(Y_ID(4711), Betrag(500), {});
  AddAbschlag(500).SetNettoSummen(alt, alt);
  EXPECT_FALSE(Y_SumTabSummenErsteller().DoWork(beleg)) << "its VAT key has no rate";

  // The down payment has to go first, or the evaluation would fail for the former reason again and
  // prove nothing about the gross sum.
  Summen().RemoveAllAbschlagsZahlungsEntrys();
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  Y_ListPos pos;
  ASSERT_TRUE(Summen().FindBruttoSummenEntry(pos) && Summen().RemoveEntry(pos));
  EXPECT_FALSE(Y_SumTabSummenErsteller().DoWork(beleg)) << "there is no gross sum to take it from";
  errors.Clear();
}

// ---- Rounding the gross sum

TEST_F(YSumTabSummen, EveryGrossSumCanBeReachedWithOneLine) {
  // The tax on this is 1915.9657, rounded to 1915.97, so the gross sum starts at exactly 12000.00.
  Add({.Preis = 10084.03});
  for (const double ziel :
       {10000., 9990., 1190.01, 1190.02, 1190.03, 1190.04, 1190.05, 1190.06, 1190.07, 25000., -1190.03}) {
    SCOPED_TRACE(ziel);
    ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(ziel)));
    ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(ziel));
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(ziel));
    EXPECT_TRUE(Summen().FindBruttoSummenEntry()->IsGerundet(Mandant));
    EXPECT_EQ(Mwst19Zeile().GetZuschlagPrz().GetValue(), 19);
    // A further rounding has to change the line that the first one added. A new line for each
    // target would pile up here.
    EXPECT_EQ(Zeilen().size(), 6u);
    if (ziel < 12000) {
      EXPECT_EQ(beleg->GetZahlungsDaten()->GetSkontoFaehigeSumme(Mandant), Betrag(ziel));
    }
  }
}

// The program names the rounding line itself and can do so in the new customer's language. The
// other text was typed for the old one, so the call succeeds with an empty text instead of handing
// out the wrong language.
TEST_F(YSumTabSummen, TheLineThatRoundsIsNamedForACustomerWhoMovesAbroad) {
  Add({.Preis = 1000});
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(1100)));
  Y_ZuAbschlagEntry& rundung = *Summen().FindBruttoSummenEntry()->GetRefZuAbschlagEntry();
  Y_ZuAbschlagEntry& getippte = Add<Y_ZuAbschlagEntry>(Prozent(-1));
  IRTFStream text;
  text.SetText(L"Treue");
  ASSERT_TRUE(getippte.SetDruckTxt(Mandant, text, NoError()));
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-200", Ausland), NoError()));
  EXPECT_TRUE(rundung.GetLangText(text, Gp));
  EXPECT_EQ(text.GetText(L"|"), YGetSpracheServer().GetSpracheByIsoCode(L"en")->GetText(L"DRUCKTEXT_RUNDUNG"));
  text.Clear();
  EXPECT_TRUE(getippte.GetLangText(text, Gp) && text.IsEmpty());
}

TEST_F(YSumTabSummen, AlsoWhereTwoTaxesJumpOverItTogether) {
  Add({.Preis = 1000});
  SetMwst(MwstArt::ViaMandant(), true);
  for (int cent = -80; cent <= 80; ++cent) {
    const Y_Currency ziel = Betrag(1260) + Betrag(0.01) * cent;
    ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(ziel)) << Text(ziel);
    ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), ziel);
  }
}

TEST_F(YSumTabSummen, AlsoWhenMoreGoesBackThanIsDelivered) {
  Add({.Preis = -1000});
  for (int cent = -20; cent <= 20; ++cent) {
    const Y_Currency ziel = Betrag(-1190) + Betrag(0.01) * cent;
    EXPECT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(ziel)) << Text(ziel);
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), ziel);
  }
}

// Below a security most sums need several steps, some of which change nothing.
TEST_F(YSumTabSummen, AlsoBelowASecurityAndWithTheVatAtItsRate) {
  for (const MwstArt& art : {MwstArt::ViaMandant(), MwstArt::OhneBerechnung(), MwstArt::NachParagraph13()}) {
    BeginneAngebot();
    SetMwst(art);
    Add({.Preis = 1000});
    Add<Y_SicherheitsEinbEntry>(Prozent(-10));
    for (int hoeher = 1; hoeher <= 60; ++hoeher) {
      // The security leaves 900 of the 1000, or 1071 with VAT, and the targets rise from there.
      // Every rounding starts from the state that the previous one left.
      const Y_Currency ziel = Betrag(1071 + hoeher);
      ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(ziel)) << Text(ziel);
      EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), ziel);
      if (!beleg->GetMwstSettings().IsMwstBerechnungAktiv()) continue;
      const Y_Currency netto = Mwst19Zeile().GetAusgangsBetrag(Mandant);
      // The tax may differ from its rate by a cent at most, so the search cannot reach a target by
      // pushing a larger remainder into the VAT.
      EXPECT_LE((Mwst19Zeile().GetZuschlagBetrag(Mandant) - (netto * 19 / 100).Round(2)).Abs(), Betrag(0.01));
    }
  }
}

TEST_F(YSumTabSummen, AnAdjustedVatLastsUntilTheAmountTaxedChangesAndComesBackWithIt) {
  Add({.Preis = 1000});
  // A net sum of 1000.02 bears 190.00 and one of 1000.03 bears 190.01, so 1190.03 lies between
  // them. It is reached with 1000.02 and a tax raised by one cent.
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen())
                  .ChangeBruttoSummeTo(Betrag(1190.03)));  // 1000.02 gives .02, 1000.03 .04
  EXPECT_EQ(Zeilen()[3], "MwstSummen 1000.02 190.01");
  const MwstArt art = beleg->GetMwstSettings().GetMwstBerechnungsArt();
  for (const MwstArt& mwst : {MwstArt::OhneBerechnung(), MwstArt::NachParagraph13(), art}) {  // for a while
    ASSERT_TRUE(beleg->ChangeMwstBerechnungTo(mwst, nullptr));
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), mwst == art ? Betrag(1190.03) : Betrag(1000.02));
    EXPECT_EQ(Summen().FindBruttoSummenEntry()->IsGerundet(Mandant), mwst == art);
  }
  EXPECT_TRUE(Mwst19Zeile().IsAngepasst(Mandant));
  // The adjustment belongs to the net amount of 1000.02. At 1100.02 the tax follows its rate
  // again, 209.0038 to 209.00, and once the position has gone the 190.01 returns.
  Add({.Preis = 100});
  EXPECT_EQ(Zeilen()[3], "MwstSummen 1100.02 209.00");
  EXPECT_FALSE(Mwst19Zeile().IsAngepasst(Mandant));
  EXPECT_FALSE(Summen().FindBruttoSummenEntry()->IsGerundet(Mandant));
  ASSERT_TRUE(Positionen().RemoveAt(Positionen().GetLastPos()) && beleg->AktualisiereAlles());
  EXPECT_EQ(Zeilen()[3], "MwstSummen 1000.02 190.01");
}

TEST_F(YSumTabSummen, TheLineThatRoundsItHasANameOnPaper) {
  Add({.Preis = 1000});
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(1189)));
  IRTFStream text;
  ASSERT_TRUE(Summen().FindBruttoSummenEntry()->GetRefZuAbschlagEntry()->GetLangText(text, Gp));
  EXPECT_FALSE(text.IsEmpty());
}

// Goods and freight are 1080 net, or 1285.20 gross, and the rounding line adds the rest up to
// 1300. Without goods that addition must vanish and leave the freight, 80 plus VAT.
TEST_F(YSumTabSummen, WhatMakesGoodsRoundIsNotChargedWithoutThemButACraneInItsPlaceIs) {
  Add({.Preis = 1000});
  Add<Y_LieferartEntry>(Absolut(80));
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(1300)));
  Positionen().RemoveAll();
  LadeNeu();
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(95.20));

  Y_ZuAbschlagEntry& ausgleich = *Summen().FindBruttoSummenEntry()->GetRefZuAbschlagEntry();
  // As a percentage the line counts without goods: 80 - 8 = 72, or 85.68 gross.
  ASSERT_TRUE(ausgleich.SetZuschlagProzentTo(-10) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(85.68)) << "it is taken off the freight, too";

  Y_RabattStufe stufe;
  stufe.SetBetrag(Betrag(500));
  Y_StaffelRabatt preis;
  preis.AddStufe(stufe);
  Y_ZuAbschlag kran;
  kran.SetStaffelRab(preis);
  // Once filled from a master record with a fixed 500, the same line is an ordinary charge and no
  // longer depends on the goods.
  ASSERT_TRUE(ausgleich.CopyFrom(&kran) && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(95.20 + 595));
}

// The same fixture with a foreign customer, so the views Mandant and Gp can hold different
// amounts.
class SummenInDollar : public TestSummen {
 protected:
  SummenInDollar() : TestSummen(Ausland) {}
};

TEST_F(SummenInDollar, ARoundedGrossSumOutlivesTheRateOfExchange) {
  Add({.Preis = 1000});
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(1190.03)));
  ASSERT_TRUE(beleg->AktualisiereGpPreise(1.5, nullptr));
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(1190.03));
}

TEST_F(SummenInDollar, AStoppedChangeOfTheRateMixesNoTwo) {
  Add({.Preis = 1000});
  Gestoppt gestoppt;
  // The change reports failure, but the customer's amounts must all stand at one rate: 1000 at 2
  // is 2000.
  EXPECT_FALSE(beleg->AktualisiereGpPreise(2, &gestoppt));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Gp), Betrag(2000));
}

// 0.14 euros are 0.15 dollars, so a thousand come to 150.00, and not to 154.00. His total is not round.
TEST_F(SummenInDollar, ACentOfAdjustedVatLeavesTheCustomerHisRate) {
  Add({.Preis = 0.14, .Stueck = 1000});
  ASSERT_TRUE(beleg->AktualisiereGpPreise(1.1, nullptr));
  // The document starts at 140.00 + 26.60 = 166.60. The target takes 0.02 more net and one cent
  // more than the 26.60 of tax due on 140.02. For the customer 150.02 bears 28.50, exactly its
  // rate, so the cent is not carried over.
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, &Summen()).ChangeBruttoSummeTo(Betrag(166.63)));
  EXPECT_EQ(Zeilen(Mandant)[3], "MwstSummen 140.02 26.61");
  EXPECT_EQ(Zeilen(Gp)[3], "MwstSummen 150.02 28.50");
}

TEST_F(YSumTabSummen, WithTwoVatKeysTheGrossSumCanOnlyBeLowered) {
  Add({.Preis = 1000});
  Add({.Preis = 100, .Mwst = Mwst7});
  const Texte vorher = Zeilen();
  Y_BruttoSummenController controller(Mandant, &Summen());
  // The gross sum is 1297. More would take a surcharge, which has a single VAT key, and here there
  // are two.
  EXPECT_FALSE(controller.ChangeBruttoSummeTo(Betrag(1300)));
  EXPECT_EQ(controller.GetError().ErrorItemListe().front().GetKey(), L"ERF_ERR_RUNDE_BRUTTOSUMME_MWST_ERR");
  EXPECT_EQ(Zeilen(), vorher);
  // Going from 1250 to 1297 is a rise, but it merely takes the discount back. The limit is the sum
  // without the rounding line, so 1300 is still refused while 1260 stands.
  for (const int ziel : {1250, 1297, 1260}) {  // lower than it was before the first rounding
    EXPECT_TRUE(controller.ChangeBruttoSummeTo(Betrag(ziel)));
    EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(ziel));
  }
  EXPECT_FALSE(controller.ChangeBruttoSummeTo(Betrag(1300)));
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(1260));

  SetMwst(Y_AtMWSTBerechnungsArt::OhneBerechnung());  // a customer abroad
  EXPECT_TRUE(controller.ChangeBruttoSummeTo(Betrag(1300)));
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(1300));
}

TEST_F(YSumTabSummen, TheGrossSumIsFoundAlsoFarFromTheFirstGuess) {
  Add({.Preis = 300000});
  Add({.Preis = 100, .Mwst = Mwst7});
  // The way down from 357107 takes about 31183 net, spread over two keys with different rates.
  EXPECT_TRUE(Y_BruttoSummenController(Gp, &Summen()).ChangeBruttoSummeTo(Betrag(320000)));
  EXPECT_EQ(beleg->GetBelegBruttoSumme(Gp), Betrag(320000));
}

TEST_F(YSumTabSummen, ADownPaymentBilledWithoutVatIsDeductedWithWhatItBilled) {
  Add({.Preis = 5000});
  Add({.Preis = 5000, .Mwst = Mwst7});
  SetMwst(MwstArt::OhneBerechnung());
  const Y_ID abschlag = AddAbschlag(1000).GetBelegId();
  // This line gets the id of the first one's document, so the two stand for one bill with two VAT
  // keys.
  Y_AbschlagZahlungsEntry& ermaessigt = AddAbschlag(0);
  const auto netto = Y_NettoSummenListe::CreateFromBetrag(Mwst7, Betrag(1000), {});
  ermaessigt.SetBelegId(abschlag);
  ermaessigt.SetMwst(Mwst7);
  ermaessigt.SetNettoSummen(netto, netto);
  // Both payments were billed without tax and are deducted as 1000 each. Taken as net amounts they
  // would also remove 190 and 70 of tax that was never billed. So the tax at 7 % stays at the full
  // 350.
  SetMwst(MwstArt::ViaMandant());
  EXPECT_EQ(Zeilen().back(), "ZahlBarSummen 9300.00");  // 5950 + 5350 - 2000
  EXPECT_EQ(Ausgewertet()->GetZuZahlenderBetragBrutto(Mandant), Betrag(9300));
  EXPECT_EQ(Ausgewertet()->GetZuZahlendeBetraegeJeMwst(Mandant).Find(Mwst7, false)->GetMwstSumme(), Betrag(350));
}

// ---- What is still open

class AktiveSummen : public TestSummen {
 protected:
  std::string Aktiv() const {
    Y_AktiveSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(beleg));
    return Text(summen.GetAktiveNettoSumme()) + " " + Text(summen.GetAktiveMwstSumme()) + " " +
           Text(summen.GetAktiveBruttoSumme());
  }
  void BestelleDreiFenster() {
    IBeleg::Y_PosUebDatenListe stuecke;
    stuecke.AddTail(std::make_unique<Y_PosUebData>(fenster.GetKid(), fenster.GetUebergebbareStk().First(3)));
    Y_BelegListe geaendert;
    Verlange(Neu(L"Y_Auftrag").UebernehmePositionenAusBeleg(beleg, geaendert, stuecke), "takeover");
  }
  // Gives every test four windows at 250 to begin with. The reference belongs to this first
  // document and says nothing about one begun later with BeginneAngebot.
  IPositionEntry& fenster = Add({.Preis = 250, .Stueck = 4});
};

TEST_F(AktiveSummen, AreThoseOfThePiecesNotTakenOver) {
  for (const double rabatt : {-10, -20}) Add<Y_KundenRabattEntry>(Prozent(rabatt));
  Add<Y_LieferartEntry>(Absolut(80));
  EXPECT_EQ(Aktiv(), "800.00 152.00 952.00");
  // The discounts leave 720 and the freight makes it 800. One window of four keeps a quarter of
  // everything, the fixed freight included: 180 + 20 = 200.
  BestelleDreiFenster();
  EXPECT_EQ(Aktiv(), "200.00 38.00 238.00");
}

TEST_F(AktiveSummen, LeaveOutWhatAMainOrderHasBilledItself) {
  IBeleg& hauptAuftrag = Neu(L"Y_HauptAuftrag");
  IPositionEntry& position = AddPosition(hauptAuftrag, 4, 250);
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()));
  IBeleg::Y_PosUebDatenListe stuecke;
  stuecke.AddTail(
      std::make_unique<Y_PosUebData>(position.GetKid(), position.GetAnRechnungAusHAUebergebbareStk().First(3)));
  Y_BelegListe geaendert;
  ASSERT_TRUE(Neu(L"Y_TeilRechnung", &hauptAuftrag).UebernehmePositionenAusBeleg(&hauptAuftrag, geaendert, stuecke));
  Y_AktiveSummenErsteller summen;
  ASSERT_TRUE(summen.DoWork(&hauptAuftrag));
  EXPECT_EQ(summen.GetAktiveBruttoSumme(), Betrag(297.50));
}

TEST_F(AktiveSummen, AreAllOfADocumentToTheCentThatNobodyHasTakenOver) {
  BeginneAngebot();
  Add({.Preis = 769.57, .Stueck = 2, .Mwst = Mwst7, .Montage = true, .Rabatt = 15});
  Add({.Preis = 892.29, .Stueck = 4, .Gruppe = Tueren});
  Add({.Preis = 610.31, .Stueck = 5, .Mwst = Mwst7, .Gruppe = Tueren, .Montage = true});
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddGruppenRabatt(-17, {Fenster});
  Add<Y_ZuAbschlagEntry>(Absolut(-4.50));
  // The first position has 1308.27 left after its 15 %, and the group discount takes 222.41 of
  // that. With 3569.16, 3051.55 and the deduction of 4.50 the net sum is 7702.07, and the open
  // shares must add up to it without losing a cent.
  ASSERT_EQ(beleg->GetBelegBruttoSumme(Mandant), Betrag(8669.27));
  EXPECT_EQ(Aktiv(), "7702.07 967.20 8669.27");
}

TEST_F(AktiveSummen, SummedAccessoriesGoWithTheirWindows) {
  IPositionEntry* const positionen[] = {&fenster, &Add({.Preis = 100})};
  std::unique_ptr<Y_SumZubehoerEntry> summe;
  for (IPositionEntry* const position : positionen) {  // four windows with a handle each, and a door with two
    auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(position);
    Y_ErrorLog log;
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));
    griff->SetStueck(position == &fenster ? 1 : 2);
    if (!summe) summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), &Positionen());
    // The sum entry refers to the handle by its address, so the reference is set before the handle
    // moves into its position.
    ASSERT_TRUE(summe->SetRefZubehoerTo(griff.get()) && position->AppendZubehoer(std::move(griff)));
  }
  ASSERT_TRUE(Positionen().AddTail(std::move(summe)) && beleg->AktualisiereAlles());
  EXPECT_EQ(Aktiv(), "1175.00 223.25 1398.25");  // six handles at 12.50
  // One window and the door stay open, with three handles between them: 250 + 100 + 37.50 =
  // 387.50. The sum entry has to be split by the positions that own the handles.
  BestelleDreiFenster();
  EXPECT_EQ(Aktiv(), "387.50 73.63 461.13");  // three of them
}

TEST_F(AktiveSummen, EachLineTakesItsShareOfWhatItRefersTo) {
  Add({.Preis = 500, .Gruppe = Tueren});
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddGruppenRabatt(-10, {Fenster});
  Add<Y_ZuAbschlagEntry>([](auto& zeile) {
    return zeile.SetZuschlagProzentTo(5.0) && zeile.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
  });
  Add<Y_SicherheitsEinbEntry>(Prozent(-10));
  EXPECT_EQ(Aktiv(), "1327.50 252.23 1579.73");  // 1500 - 100 + 75 - 147.50
  // One window and the doors remain, 750 of 1500. The group discount drops to a quarter because it
  // refers to windows alone, the surcharge to half, and the security is 10 % of the 762.50 before
  // it.
  BestelleDreiFenster();
  EXPECT_EQ(Aktiv(), "686.25 130.39 816.64");  // 750 - 25 + 37.50 - 76.25

  // A retention after VAT holds back payment and does not reduce what is still open.
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));
  EXPECT_EQ(Aktiv(), "686.25 130.39 816.64");
}

TEST_F(YSumTabSummen, NobodyWhoSumsThemTakesNothingForALine) {
  Y_SumTabSummenAktualisierer aktualisierer;
  Y_SumTabSummenErsteller ersteller;
  Y_AktiveSummenErsteller aktive;
  Y_DienstleistungsAnteilSummenErsteller dienstleistungen;
  Y_MwstVisitorBasis mwst;
  for (ISumTabEntryVisitor* visitor :
       std::initializer_list<ISumTabEntryVisitor*>{&aktualisierer, &ersteller, &aktive, &dienstleistungen, &mwst}) {
    SCOPED_TRACE(visitor->ClassName().ToUtf8());
    EXPECT_FALSE(visitor->VisitKundenRabattEntry(nullptr));
    EXPECT_FALSE(visitor->VisitWarenGruppenRabattEntry(nullptr));
    EXPECT_FALSE(visitor->VisitZuAbschlagEntry(nullptr));
    EXPECT_FALSE(visitor->VisitLieferartEntry(nullptr));
  }
// The list macro applies this to each kind that it names, so a kind added there is tested here
// without further work.
#define Y_NICHTS(Kind) EXPECT_FALSE(aktualisierer.Visit##Kind(nullptr)) << #Kind;
  Y_SUMTABENTRY_ARTEN(Y_NICHTS)
#undef Y_NICHTS
}
}  // namespace

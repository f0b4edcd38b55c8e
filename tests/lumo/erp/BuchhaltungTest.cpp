/*
 * Checks what the creators for booking, accounting, turnover, commission, statistics, overview and
 * calculation make of a document. Each test builds a document from positions, charges and
 * deductions, runs a creator and compares the fields it wrote with amounts worked out by hand.
 * Many of the amounts are chosen so that rounding, discounts or deductions would show an error of
 * a single cent. The first test covers the kinds of document, the others the amounts.
 */
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YBelegUmsatzDatenErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YBuchungsErsteller.h"
#include "lumo/erp/YErpBelegUebersichtNorlatDatenErsteller.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "support/Buchpruefung.h"
#include "support/TestBuecher.h"

namespace {
class Buchhaltung : public TestBuecher {
 protected:
  // Filled by the creators and read by the checks. GoogleTest makes a new fixture for each test,
  // so nothing is carried over, but a second run within one test needs a tree of its own.
  Item daten{L"daten"};
  // With ohneAbzuege the creator is told to leave out the deductions of a final invoice. A failed
  // assertion leaves only this helper, and the test itself goes on.
  void Fibu(bool ohneAbzuege = false) {
    Y_BelegFibuDatenErsteller ersteller(&daten, nullptr);
    ASSERT_TRUE(ersteller.DoWork(beleg, false, ohneAbzuege)) << Gruende(ersteller);
  }
  // One text for each row: account, rate, net, VAT and gross, as in "8400 7 50.00 3.50 53.50".
  Texte Konten() const {
    return Werte(daten, L"teilbelegsummen",
                 {L"erloeskontoschluessel", L"mwststeuerprozent", L"summe_netto", L"summe_mwst", L"summe_brutto"});
  }
};

// Booking, accounting, turnover, commission, statistics, overview, calculation: + writes, . nothing, x refuses
TEST_F(Buchhaltung, EachCreatorServesItsKindsOfDocuments) {
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  AddPosition(auftrag, 2, 100);
  // Each character stands for one call of pruefe below, in the same order. The offer, for
  // instance, writes nothing in the first four and something in the last three.
  const std::pair<Y_LStringW, std::string> faelle[] = {{L"Y_Angebot", "....+++"},
                                                       {L"Y_Auftrag", "+..++++"},
                                                       {L"Y_BetriebsAuftrag", "....+x+"},
                                                       {L"Y_Lieferschein", "....+x+"},
                                                       {L"Y_Rechnung", "+++++x+"},
                                                       {L"Y_Gutschrift", "+++++x+"},
                                                       {L"Y_AbschlagsZahlung", "++..xx+"},
                                                       {L"Y_TeilRechnung", "++++xx+"},
                                                       {L"Y_SchlussRechnung", "+++++x+"},
                                                       {L"Y_BuergschaftsRechnung", "++...x+"},
                                                       {L"Y_Vertrag", "....+x+"},
                                                       {L"Y_AusgehendeBestellung", ".....x+"},
                                                       {L"Y_HauptAuftrag", "+..++++"},
                                                       {L"Y_LeistungsVerzeichnis", ".....x+"},
                                                       {L"Y_LvAbrechnung", ".....x+"},
                                                       {L"Y_EingehendeAnfrage", ".....x+"},
                                                       {L"Y_EingehendeBestellung", ".....x+"},
                                                       {L"Y_EingehenderAustauschBeleg", ".....x+"},
                                                       {L"Y_AusgehendeAnfrage", ".....x+"},
                                                       {L"Y_AusgehenderAustauschBeleg", ".....x+"}};
  for (const auto& [art, erwartet] : faelle) {
    const bool mitAuftrag = art == L"Y_AbschlagsZahlung" || art == L"Y_TeilRechnung" || art == L"Y_SchlussRechnung";
    // The guarantee invoice is made from the document of the row before it, the final invoice,
    // since beleg is read here before it is assigned. These two rows must therefore stay next to
    // each other.
    beleg = &Neu(art, mitAuftrag ? &auftrag : art == L"Y_BuergschaftsRechnung" ? beleg : nullptr);
    // Kinds that cannot hold a free article stay empty, and the expected results allow for that.
    if (beleg->Supports(L"Y_FreeArtikelEntry")) AddPosition(*beleg, 1, 100);
    std::string ergebnis;
    // Each run gets a fresh tree, so a key found in it was written by that run. A refusal is noted
    // first, whatever the tree may hold by then.
    const auto pruefe = [&](const Y_LStringW& key, const std::function<bool(Item&)>& lauf) {
      Item baum(L"daten");
      ergebnis += !lauf(baum) ? 'x' : baum.GetItem(key) ? '+' : '.';
    };
    pruefe(L"buchungclass",
           [&](Item& baum) { return Y_BuchungsErsteller(&baum).DoWork(vorgang, beleg->GetKid(), false); });
    pruefe(L"beleg_netto",
           [&](Item& baum) { return Y_BelegFibuDatenErsteller(&baum, nullptr).DoWork(beleg, true, false); });
    pruefe(L"teilbelegsummen", [&](Item& baum) {
      Y_BelegUmsatzDatenErsteller ersteller(Y_AtUmsatzAnalyseArt::JeWarengruppe(), baum);
      return beleg->Visit(ersteller);
    });
    pruefe(L"teilbelegsummen",
           [&](Item& baum) { return Y_BelegVertreterUmsatzDatenErsteller(&baum).DoWork(beleg, {}); });
    pruefe(L"statistik", [&](Item& baum) {
      // This creator yields an object instead of writing to a tree, so a marker is added when
      // there is one. Having none is not a refusal and gives a dot.
      Y_BelegStatistikObjectErsteller ersteller(0, Y_AtUmlageArt::UmlageWg(), nullptr);
      return ersteller.DoWork(beleg, {}) && (!ersteller.GetStatistikObject() || baum.AddItem(L"statistik", true));
    });
    pruefe(L"titel", [&](Item& baum) {
      return Y_ErpBelegUebersichtNorlatDatenErsteller(workSpace.get(), nullptr, &baum).DoWork(beleg);
    });
    pruefe(L"titel", [&](Item& baum) { return Y_ErpKalkulationsDatenErsteller(nullptr, &baum).DoWork(beleg); });
    EXPECT_EQ(ergebnis, erwartet) << art.ToUtf8();
  }
  Buchpruefung::Pruefe(*vorgang);
  errors.Clear();  // the host has not defined its free fields
}

TEST_F(Buchhaltung, AnInvoiceIsBookedWithItsTerms) {
  Buche({.Preis = 1000});
  Buche({.Preis = 200, .Montage = true}, Leistung);
  AddAbschlag(100).SetBelegId(Y_ID(77));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_BuchungsErsteller ersteller(&daten);
  ASSERT_TRUE(ersteller.DoWork(vorgang, beleg->GetKid(), false)) << Gruende(ersteller);
  EXPECT_EQ(Werte(daten, {L"vorgangnr", L"gp_identnr", L"buchungnr", L"buchungclass", L"kid_fibu_land"}),
            "V-1 K-100 B-2 rechnungsbuchung 701");
  // 1200.00 net and 228.00 VAT make 1428.00. The payment of 100.00 net takes off 119.00 gross,
  // which leaves 1309.00 to be claimed.
  EXPECT_EQ(Werte(daten, {L"beleg_netto", L"beleg_mwst", L"beleg_brutto", L"beleg_abschlag", L"umsatz", L"forderung"}),
            "1200.00 228.00 1428.00 119.00 1200.00 1309.00");
  // The installation does not qualify for the cash discount: 1309.00 less its 238.00 gross is
  // 1071.00. The 2 % of that are 21.42, and 1309.00 less 21.42 is 1287.58.
  EXPECT_EQ(Werte(daten, {L"nettofaelligkeit", L"skontofaehigesumme", L"zuzahlenderbetrag"}), "30 1071.00 1309.00");
  EXPECT_EQ(Werte(daten, L"skontoeintraege", {L"skontosatz", L"skontotage", L"skontobetrag", L"zahlbetrag"}),
            Texte{"2 14 21.42 1287.58"});

  Item fremd(L"daten");
  Y_BuchungsErsteller unbekannt(&fremd);
  // No document of this transaction has the number 77, so the run must fail and also give a
  // reason. The error is looked at only after the run, as || evaluates from left to right.
  EXPECT_FALSE(unbekannt.DoWork(vorgang, Y_ID(77), false) || unbekannt.GetError().IsEmpty());
}

TEST_F(Buchhaltung, TheCentOfVatThatRoundingLosesIsBookedUnderItsOwnRate) {
  Buche({.Preis = 10.02});            // 1.9038
  Buche({.Preis = 20.02}, Leistung);  // 3.8038; both 5.7076
  Buche({.Preis = 50, .Mwst = Mwst7});
  Fibu();
  EXPECT_EQ(Werte(daten, {L"beleg_netto", L"beleg_mwst", L"beleg_brutto"}), "80.04 9.21 89.25");
  // Rounded singly the two accounts have 1.90 and 3.80, together 5.70, but 5.7076 rounds to 5.71.
  // The missing cent goes to 8401, which is taxed at 19 %, and not to the row at 7 %.
  EXPECT_EQ(Konten(), (Texte{"8400 7 50.00 3.50 53.50", "8401 19 20.02 3.81 23.83", "8400 19 10.02 1.90 11.92"}));
  EXPECT_EQ(Werte(daten, L"belegsummen", {L"summe_netto", L"summe_brutto"}), (Texte{"30.04 35.75", "50.00 53.50"}));
  EXPECT_EQ(Werte(daten, {L"kundenregionalschemaisosprachcode", L"belegnr"}), "de B-2");
  EXPECT_TRUE(daten.GetItem(L"belegzahlung.zahlung"));
}

TEST_F(Buchhaltung, AChargeAfterVatIsBookedWithTheVatThatItContains) {
  Buche({.Preis = 10});  // 1.90
  Buche({.Preis = 100, .Mwst = Mwst7});
  Add<Y_ZuAbschlagNachMwstEntry>(Absolut(1.10));  // 0.18; both are 0.01 more than 19 % of 10.92
  Fibu();
  // The charge of 1.10 splits into 0.92 net and 0.18 VAT. Net is thus 10.92, and VAT is the sum
  // 1.90 + 0.18 and is not calculated again from the net amount, which would give 2.07. The 7 %
  // row is untouched.
  EXPECT_EQ(Werte(daten, L"belegsummen", {L"mwststeuerprozent", L"summe_netto", L"summe_mwst"}),
            (Texte{"19 10.92 2.08", "7 100.00 7.00"}));
}

TEST_F(Buchhaltung, EachVatKeyHasWhatTheInvoiceTaxesUnderIt) {
  Buche({.Preis = 1000});
  Buche({.Preis = 1000, .Mwst = Mwst7}, Leistung);
  AddZeile({.Prozent = -10});                                       // 100.00 off each
  AddZeile({.Prozent = 10, .Mwst = Mwst7, .AufPositionen = true});  // 200.00, on which there is no discount
  Fibu();
  // The charge is taken on the 2000.00 of the positions and not on the 1800.00 left after the
  // discount. Under 7 % that makes 1000.00 - 100.00 + 200.00 = 1100.00, and under 19 % 900.00
  // remain.
  EXPECT_EQ(Konten(), (Texte{"8401 7 1100.00 77.00 1177.00", "8400 19 900.00 171.00 1071.00"}));
}

TEST_F(Buchhaltung, UnderDoubleTaxationEachAccountHasBothItsTaxes) {
  SetMwst(Y_AtMWSTBerechnungsArt::ViaMandant(), true);
  Buche({.Preis = 100});
  Buche({.Preis = 100, .Mwst = Mwst7}, Leistung);
  Fibu();
  // A second tax of 7 % is added to each rate, so 7 % gives 14.00 and 19 % gives 26.00 on 100.00.
  // The row still names only the first rate.
  EXPECT_EQ(Konten(), (Texte{"8401 7 100.00 14.00 114.00", "8400 19 100.00 26.00 126.00"}));

  Y_BelegUmsatzDatenErsteller umsatz(Y_AtUmsatzAnalyseArt::JeErloesKonto());
  ASSERT_TRUE(beleg->Visit(umsatz)) << Gruende(umsatz);
  // The turnover data must arrive at the same VAT, but they list the second rate in a field of its
  // own.
  EXPECT_EQ(Werte(*umsatz.GetExchangeData(), L"teilbelegsummen",
                  {L"umsatztraegerkey", L"mwststeuerprozent", L"mwststeuerprozent2", L"summe_mwst"}),
            (Texte{"8401 7 7 14.00", "8400 19 7 26.00"}));
}

TEST_F(Buchhaltung, AKeyWithoutRateIsNotExported) {
  // There is no rate for this key. Both creators must refuse the document and name the same error,
  // as an export with a guessed rate would be wrong.
  Buche({.Preis = 100}).SetMwst(Y_ID(77));
  Y_BelegFibuDatenErsteller fibu(nullptr);
  Y_BelegUmsatzDatenErsteller umsatz(Y_AtUmsatzAnalyseArt::JeErloesKonto());
  EXPECT_FALSE(fibu.DoWork(beleg, false, false));
  EXPECT_FALSE(beleg->Visit(umsatz));
  EXPECT_TRUE(Nennt(fibu.GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ"));
  EXPECT_TRUE(Nennt(umsatz.GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ"));
  // These errors were provoked, so they are removed before the test ends.
  errors.Clear();
}

TEST_F(Buchhaltung, AFinalInvoiceWithoutItsDeductionsHasTheFullVat) {
  // The inner call runs first, so the order exists before the final invoice that is made from it.
  beleg = &Neu(L"Y_SchlussRechnung", &Neu(L"Y_Auftrag"));
  Buche({.Preis = 1000});
  AddTeilRechnung(400, 0);
  AddAbschlag(100);
  Fibu(true);
  // Neither the partial invoice of 400.00 nor the payment of 100.00 lowers the amounts: 19 % of
  // the full 1000.00 is booked.
  EXPECT_EQ(Konten(), Texte{"8400 19 1000.00 190.00 1190.00"});
  EXPECT_EQ(Werte(daten, L"tempkontosummen", {}), Texte{});
}

// Two invoices of 33.33 have 6.33 of VAT each, their order would have 12.67.
TEST_F(Buchhaltung, AFinalInvoiceWithoutItsDeductionsHasTheCentsOfAllInvoices) {
  beleg = &Neu(L"Y_SchlussRechnung", &Neu(L"Y_Auftrag"));
  Buche({.Preis = 40});
  Buche({.Preis = 26.66}, Leistung);
  AddTeilRechnung(33.33, 0);
  Fibu(true);
  // 66.66 net and twice 6.33 make 79.32, where the order as a whole would have 79.33. Both lists
  // have to add up to it, or the accounts would not match the VAT totals.
  for (const Y_LStringW& liste : Y_String_Array{L"belegsummen", L"teilbelegsummen"})
    EXPECT_EQ(Summe(daten, liste, L"summe_brutto"), Betrag(79.32)) << liste.ToUtf8();
}

TEST_F(Buchhaltung, CommissionDataHoldProfitAndMargin) {
  AddKonstruktion(*beleg, {}, 2).SetProvision(GruppeA);  // 300.00, bought at 150.00
  AddZeile({.Prozent = -10});
  Y_BelegVertreterUmsatzDatenErsteller ersteller(&daten);
  ASSERT_TRUE(ersteller.DoWork(beleg, {})) << Gruende(ersteller);
  // Two windows are 600.00, less 10 % 540.00, and less 2 % cash discount 529.20. Margin and profit
  // start from the 540.00 and take off twice 150.00, which leaves 240.00.
  EXPECT_EQ(Werte(daten, L"teilbelegsummen",
                  {L"provisionsgruppenschluessel", L"summe_umsatz_unrabattiert", L"summe_umsatz",
                   L"summe_umsatz_ohneskonto", L"summe_db", L"summe_gewinn"}),
            Texte{"A 600.00 540.00 529.20 240.00 240.00"});
}

TEST_F(Buchhaltung, AFlatChargeWithoutPositionsIsCommissionDataOfNoGroup) {
  // There is no position to take a commission group from, yet the 500.00 must not drop out of the
  // data.
  AddZeile({.Betrag = 500, .Konto = Ware});
  Y_BelegVertreterUmsatzDatenErsteller ersteller(&daten);
  ASSERT_TRUE(ersteller.DoWork(beleg, {})) << Gruende(ersteller);
  EXPECT_EQ(Summe(daten, L"teilbelegsummen", L"summe_umsatz"), Betrag(500));
}

TEST_F(Buchhaltung, EachSupplementEarnsItsOwnCommission) {
  Beginne(L"Y_Auftrag");
  AddPosition(*beleg, 2, 500).SetProvision(GruppeA);
  for (const double preis : {200, 30}) {
    Y_NachtragsText& text = vorgang->GetNachtragsTexte().emplace_back();
    // The text needs its key before the position is made a supplement, because the position kind
    // refers to the text by that key.
    text.SetKid(Y_KidFactory::GetNewKid());
    IPositionEntry& position = AddPosition(*beleg, 1, preis);
    position.SetProvision(GruppeB);
    position.SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(text.GetKid()));
  }
  AddZeile({.Prozent = -10});
  // An empty number asks for the original order, 1 and 2 for the supplements in the order they
  // were added.
  const auto umsatz = [&](const X_Int32& nachtrag) {
    Item provision(L"provision");
    EXPECT_TRUE(Y_BelegVertreterUmsatzDatenErsteller(&provision).DoWork(beleg, nachtrag));
    return Werte(provision, L"teilbelegsummen", {L"provisionsgruppenschluessel", L"summe_umsatz"});
  };
  // The discount of 10 % reaches each part: 1000.00 becomes 900.00, 200.00 becomes 180.00 and
  // 30.00 becomes 27.00. Each query returns only its own group, so no turnover earns commission
  // twice.
  EXPECT_EQ(umsatz({}), Texte{"A 900.00"});
  EXPECT_EQ(umsatz(1), Texte{"B 180.00"});
  EXPECT_EQ(umsatz(2), Texte{"B 27.00"});
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900 + 180 + 27));
  // The last argument is true here, and the booking then holds 900.00 + 180.00 and leaves out the
  // 27.00 of the latest supplement.
  ASSERT_TRUE(Y_BuchungsErsteller(&daten).DoWork(vorgang, beleg->GetKid(), true)) << GetMeldungen();
  EXPECT_EQ(Werte(daten, {L"beleg_netto"}), "1080.00") << "without the last one";
}
}  // namespace

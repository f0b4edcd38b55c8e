/*
 * Checks the price of a position together with what hangs below it: accessories, their own parts,
 * surcharges and attachments. The tests open price editors on a shared document, change a price,
 * discount, quantity or way of display, and read the result from the same editor or from a fresh
 * one. They cover which shares an amount includes, how a typed price is spread over its shares,
 * and what is refused without changing a price. The levels given when an editor is created decide
 * which shares it adds up and reports.
 */
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"

#include <regex>

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "platform/appfw/YMessage.h"
#include "platform/core/YReport.h"
#include "platform/trade/YGeldServer.h"
#include "support/TestBeleg.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;

// Three special parts at 50.00, each with a handle at 12.50 that is settled and one at 34.90 that is shown, into which
// two screws at 0.15 and a rose at 2.40 are settled.
class PositionsPreis : public TestBeleg {
 protected:
  // The body runs after the members are set up, so verrechnet already refers to its entry. It is
  // the only accessory whose display is changed here.
  PositionsPreis() { verrechnet.SetPreisDarstellung(Darst::Verrechnet().Get()); }
  std::unique_ptr<Y_PositionsPreis> Preis(int level = Y_PositionsPreis::Default()) {
    return position.CreatePositionsPreisBearbeiter(Mandant, level);
  }
  // Opens a new editor for each reading, so the tests see what the entry holds and not a value
  // kept by the editor that made the change.
  static double Einzel(IPosTabEntry& entry) {
    return entry.CreatePreisBearbeiter(Mandant, 0)->GetEinzelPreis().ToDouble();
  }
  static std::string Bericht(const Y_PosTabEntryPreis& preis) {
    Y_Report report(false, false);
    Y_LStringW html;
    preis.GetReport(report);
    Y_HTMLReportFormater().ToString(report, html, NoError());
    // Turns each run of tags, with the white space after them, into one bar. A table row then
    // reads as |label|value, and the tests can search for whole cells without knowing the markup.
    return std::regex_replace(html.ToUtf8(), std::regex("(<[^>]*>\\s*)+"), "|");
  }
  void Antworte(int antwort) {
    // Stands in for the user: it gives every question the same answer. The answer is captured by
    // value because the function is kept by posTab and called after Antworte has returned.
    posTab->SetMessageOutput([antwort](Y_Message& frage) { return frage.SetAntwort(antwort), true; });
  }

  // The references below are initialised in the order of their declaration and each builds on an
  // earlier one, so the position has to come first and the rose last.
  IPositionEntry& position = AddPosition(*beleg, 3, 50);
  Y_ZubehoerEntry& verrechnet = AddZubehoer(position, Artikel::Griff);
  Y_ZubehoerEntry& gezeigt = AddZubehoer(position, Artikel::Schlossgriff);
  IFolgeZubehoerEntry& rosette = *gezeigt.GetFolgeZubehoerListe()->pLast();
  bool changed = false;
};

TEST_F(PositionsPreis, AnAccessoryCountsAsItIsShown) {
  struct Fall {
    Darst darstellung;
    double stueckPreis, einzelPreis, einkauf;
  };
  // Settled, the 12.50 is part of the piece price: 50 + 12.50, and 37.60 for the other handle
  // makes 100.10. Shown by itself it leaves the piece price but not the total. Hidden, it leaves
  // the total, 50 + 37.60, while its purchase price of 7.00 still counts. Suppressed, that goes
  // too: 57.20 - 7.00 = 50.20.
  for (const Fall& fall : {Fall{Darst::Verrechnet(), 62.50, 100.10, 57.20},
                           {Darst::EinzelPreis(), 50, 100.10, 57.20},
                           {Darst::Verborgen(), 50, 87.60, 57.20},
                           {Darst::Unterdrueckt(), 50, 87.60, 50.20}}) {
    SCOPED_TRACE(fall.darstellung.Get().ToUtf8());
    verrechnet.SetPreisDarstellung(fall.darstellung.Get());
    const auto preis = Preis(Y_PositionsPreis::KalkLevel());
    EXPECT_EQ(preis->GetStueckPreis().GetValue(), Betrag(fall.stueckPreis));
    EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(3 * fall.einzelPreis));
    EXPECT_EQ(preis->GetEpEinkaufsPreis().GetValue(), Betrag(fall.einkauf));
  }
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PositionsPreis, FollowsChangesBelowItWhileItLives) {
  // This editor stays open through the test. The changes go through other editors or straight to
  // the entries, and it has to show each of them without being created again.
  const auto preis = Preis(Y_PositionsPreis::KalkLevel());
  EXPECT_EQ(preis->GetEpEinkaufsPreis().GetValue(), Betrag(57.20));
  Y_Error error;
  ASSERT_TRUE(verrechnet.CreatePreisBearbeiter(Mandant, 0)->ChangeEkPreisTo(Betrag(9), true, false, changed, error));
  EXPECT_EQ(preis->GetEpEinkaufsPreis().GetValue(), Betrag(57.20 - 7 + 9)) << "though the sales price stays";
  EXPECT_EQ(preis->GetAuszuweisendenZubehoerBetrag().GetValue(), Betrag(37.60));
  const auto zaehlt = Y_PositionsPreis::CreateOhneOptionen(position, Mandant, Y_PositionsPreis::Default());
  EXPECT_EQ(zaehlt->GetEinzelPreis().GetValue(), Betrag(100.10));
  gezeigt.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_EQ(zaehlt->GetEinzelPreis().GetValue(), Betrag(62.50)) << "without what is only offered";
  // Back to the normal kind, because the amounts below count this handle again: two pieces at
  // 37.60 make 75.20.
  gezeigt.ResetPosArt();
  gezeigt.SetStueck(2);
  EXPECT_EQ(preis->GetAuszuweisendenZubehoerBetrag().GetValue(), Betrag(75.20));
  gezeigt.SetPreisDarstellung(Darst::Verrechnet().Get());
  rosette.SetPreisDarstellung(Darst::EinzelPreis().Get());
  // One handle now settles 34.90 and two screws at 0.15, which is 35.20. The rose is shown
  // separately and no longer belongs to that sum.
  EXPECT_EQ(preis->GetVerrechnetenZubehoerBetrag().GetValue(), Betrag(12.50 + 2 * 35.20));
  EXPECT_EQ(preis->GetAuszuweisendenZubehoerBetrag().GetValue(), Betrag(2 * 2.40)) << "for each piece of its accessory";

  const auto gewicht = position.CreateGewichtBearbeiter();
  const double vorher = gewicht->GetEinzelGewicht().GetValue();
  const auto griff = verrechnet.CreateGewichtBearbeiter();
  ASSERT_TRUE(griff->ChangeArtikelGewichtTo(griff->GetArtikelGewicht().GetValue() + 2, changed));
  EXPECT_DOUBLE_EQ(gewicht->GetEinzelGewicht().GetValue(), vorher + 2);
}

TEST_F(PositionsPreis, AddsUpOnlyTheLevelsThatItIsAskedFor) {
  ASSERT_TRUE(verrechnet.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(20.0, changed));
  // The default level does not add up discounts, so it reports 0 although one is set. With
  // ExtLevel the handle gives 20 % of 12.50 = 2.50 a piece, or 7.50 for three.
  EXPECT_EQ(Preis()->GetEpRabatt().GetValue(), Betrag(0));
  const auto preis = Preis(Y_PositionsPreis::ExtLevel());
  EXPECT_EQ(preis->GetGpRabatt().GetValue(), Betrag(7.50));
  EXPECT_EQ(preis->GetEpGrundPreis().GetValue(), Betrag(100.10));
  // The 2.50 is measured against the base price of the whole position, 100.10, which is about 2.5
  // %. Purchase prices belong to another level and stay 0 here.
  EXPECT_NEAR(preis->GetRabattProzent(), 2.5 / 1.001, 0.01);
  EXPECT_EQ(preis->GetEpEinkaufsPreisAnteilVerrechnetesZubehoer().GetValue(), Betrag(0));
}

TEST_F(PositionsPreis, ReportsTheSharesOfItsLevel) {
  const std::string knapp = Bericht(*Preis());
  const std::string alles =
      Bericht(*Preis(Y_PositionsPreis::MontageAnteilLevel() | Y_PositionsPreis::OptionMatWerte()));
  EXPECT_NE(knapp.find("|Gesamtpreis|300,30"), std::string::npos) << knapp;
  EXPECT_EQ(knapp.find("Einkaufspreis"), std::string::npos);
  EXPECT_NE(alles.find("|Einkaufspreis verrechnetes Zubehör|21,00"), std::string::npos) << alles;
  EXPECT_NE(alles.find("|Materialwert gesamt|171,60"), std::string::npos) << alles;
}

TEST_F(PositionsPreis, WhatStandsBelowItReportsItsOwnShares) {
  gezeigt.SetStueck(2);
  const std::string griff = Bericht(*gezeigt.CreatePreisBearbeiter(Mandant, Y_PositionsPreis::KalkLevel()));
  // The price of one handle is 34.90 plus 2.70 for its settled parts, two screws and the rose. Two
  // handles at 37.60 give the total of 75.20.
  for (const char* zeile : {"|Artikelstückpreis|34,90", "|Verrechneter Folgezubehoerbetrag|2,70", "|Gesamtpreis|75,20",
                            "|Einkaufspreis verrechnetes Folgezubehör|"})
    EXPECT_NE(griff.find(zeile), std::string::npos) << zeile << " in " << griff;
  const std::string teil = Bericht(*rosette.CreatePreisBearbeiter(Mandant, Y_PositionsPreis::KalkLevel()));
  EXPECT_NE(teil.find("|Artikel Stückpreis|2,40"), std::string::npos) << teil;
  EXPECT_NE(teil.find("|Einkaufspreis gesamt|"), std::string::npos);
  EXPECT_EQ(teil.find("Listenpreis"), std::string::npos);
}

TEST_F(PositionsPreis, TheMaterialOfAWindowIsWorthWhatItsListSays) {
  const auto preis = AddFenster({.typ = Technik::Festfeld}, 2)
                         .CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::OptionMatWerte());
  // Per window four frame parts at 10 and the glass at 50, times two windows.
  EXPECT_EQ(preis->GetGp(Y_PreisKomponente::Materialwert).GetValue(), Betrag(2 * (4 * 10 + 50))) << "frame and glass";
  EXPECT_EQ(preis->GetGp(Y_PreisKomponente::MontageMaterialwert).GetValue(), Betrag(0));
}

TEST_F(PositionsPreis, ATypedPriceScalesWhatItCovers) {
  const auto preis = Preis();
  // Moves the article alone from 50 to 87.50, so the piece price with the handle becomes 100. The
  // next call doubles that to 200 and scales both: the handle goes to 25, the separately shown one
  // stays at 37.60.
  ASSERT_TRUE(preis->ChangeArtikelStueckPreisTo(Betrag(87.50), changed));
  EXPECT_EQ(Einzel(verrechnet), 12.50);
  ASSERT_TRUE(preis->ChangeStueckPreisTo(Betrag(200), changed));
  EXPECT_EQ(Einzel(verrechnet), 25);
  EXPECT_EQ(Einzel(gezeigt), 37.60);
  // The single price is now 200 + 37.60 = 237.60, and half of it is typed. With true as the last
  // argument the shown accessories are scaled as well, down to the rose, which goes from 2.40 to
  // 1.20.
  ASSERT_TRUE(preis->ChangeEinzelPreisTo(Betrag(118.80), changed, true));
  EXPECT_EQ(Einzel(verrechnet), 12.50);
  EXPECT_EQ(Einzel(rosette), 1.20);

  // The shares are rounded to whole cents, so scaling alone rarely meets the target. Tiny,
  // negative and zero targets must be met exactly too.
  for (const double ziel : {99.99, 0.07, 1234.56, -10.01, 0.0, 33.33}) {
    ASSERT_TRUE(preis->ChangeEinzelPreisTo(Betrag(ziel), changed, true)) << ziel;
    EXPECT_EQ(Einzel(position), ziel) << "the article takes what rounding leaves";
  }
  // The target is already reached: the call succeeds, but it has to set changed back to false.
  EXPECT_TRUE(preis->ChangeEinzelPreisTo(Betrag(33.33), changed, true));
  EXPECT_FALSE(changed);
}

TEST_F(PositionsPreis, TheUserDecidesWhetherShownAccessoriesFollow) {
  // With false as the last argument the user has to decide about the shown accessories. Without an
  // output for the question the change is refused and the price stays.
  EXPECT_FALSE(Preis()->ChangeEinzelPreisTo(Betrag(200.20), changed, false)) << "nobody to ask";
  EXPECT_EQ(Einzel(position), 100.10);
  Antworte(Y_Message::AntwortNein);
  ASSERT_TRUE(Preis()->ChangeEinzelPreisTo(Betrag(200.20), changed, false));
  EXPECT_EQ(Einzel(gezeigt), 37.60);
  // The answer was no, so the article and the settled handle carry the whole rise: 200.20 - 37.60
  // = 162.60 instead of 62.50.
  EXPECT_EQ(Einzel(position), 200.20);
  Antworte(Y_Message::AntwortJa);
  ASSERT_TRUE(Preis()->ChangeEinzelPreisTo(Betrag(400.40), changed, false));
  EXPECT_EQ(Einzel(gezeigt), 75.20);
}

TEST_F(PositionsPreis, ATypedPriceLeavesAloneWhatIsSoldElsewhereOrNotAtAll) {
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  // The reference is set while summe still owns the entry, since ownership passes to the table in
  // the next step. The handle is now sold in the sum entry, and the position drops to 62.50.
  ASSERT_TRUE(summe->SetRefZubehoerTo(&gezeigt) && posTab->AddTail(std::move(summe)) && beleg->AktualisiereAlles());
  const double einzelner = Einzel(gezeigt);
  const Y_Currency alle = beleg->GetBelegPositionsSumme(Mandant);
  ASSERT_TRUE(Preis()->ChangeEinzelPreisTo(Betrag(125), changed, true));  // it was 62.50
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(Einzel(verrechnet), 25);
  EXPECT_EQ(Einzel(gezeigt), einzelner);
  // Only the position may move the total of the document: it rises by 62.50 for each of three
  // pieces, and the sum entry adds nothing.
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant) - alle, Betrag(3 * 62.50));

  IPositionEntry& fenster = AddFenster({.farbig = true});
  IPosExtensionEntry& farbe = *fenster.GetPosExtensionListe()->pFirst();  // 50.00
  // A surcharge that is only offered is no part of the window price, so a typed price must leave
  // its 50.00 alone.
  farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(fenster.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(600), changed, true));
  EXPECT_EQ(Einzel(farbe), 50);
}

TEST_F(PositionsPreis, AHiddenAccessoryTakesNoPrice) {
  verrechnet.SetPreisDarstellung(Darst::Verborgen().Get());
  const auto preis = verrechnet.CreatePreisBearbeiter(Mandant, 0);
  const std::function<bool()> versuche[] = {[&] { return preis->ChangeGesamtPreisTo(5, false); },
                                            [&] { return preis->ChangeVerkaufsPreisTo(Betrag(5), changed); },
                                            [&] { return preis->ChangeRabattBetragExternTo(Betrag(5), changed); }};
  for (const auto& versuch : versuche) {
    // Cleared before every attempt, so each of them has to report the error itself.
    errors.Clear();
    EXPECT_FALSE(versuch());
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_GESAMTPREIS_AENDERN"));
  }
}

TEST_F(PositionsPreis, AfterARefusedTotalADiscountStillStartsFromTheTypedSalesPrice) {
  Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank);  // 24.00 a metre, and nobody has measured it yet
  const auto preis = bank.CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Betrag(100), changed));
  // Nothing is measured, so there is no quantity over which a total could be spread. The refusal
  // must also leave the typed 100 a metre in place: 5 % off at 1 m gives the 95 below.
  EXPECT_FALSE(preis->ChangeGesamtPreisTo(150, false));
  ASSERT_TRUE(preis->ChangeRabattProzentInternTo(5, changed) && Artikel::SetzeMasse(bank, {.breite = 1000}));
  Update(bank);
  EXPECT_EQ(Einzel(bank), 95);
}

TEST_F(PositionsPreis, TellsWhatNobodyTakesOfATypedPrice) {
  position.CreateMengenBearbeiter(true)->SetGesamtMenge(0);  // as before it is measured
  gezeigt.SetPreisDarstellung(Darst::Verborgen().Get());
  rosette.SetPreisDarstellung(Darst::EinzelPreis().Get());  // it keeps its 2.40
  // The article counts 0 and the hidden handle counts nothing, which leaves 12.50 + 2.40.
  ASSERT_EQ(Einzel(position), 14.90);
  ASSERT_TRUE(Preis()->ChangeEinzelPreisTo(Betrag(29.80), changed, true));
  // Doubling takes the settled handle to 25 while the rose keeps its 2.40. An article with
  // quantity 0 cannot take up the missing 2.40, so the call succeeds but reports the difference.
  EXPECT_EQ(Einzel(position), 27.40);
  EXPECT_TRUE(errors.Has(L"ERF_ERR_DIFF_VERRECH_KEY"));
}

TEST_F(PositionsPreis, WhatIsNoAmountChangesNoPrice) {
  for (const double wert : {std::nan(""), -HUGE_VAL, 1e300}) {
    const auto preis = position.CreatePreisBearbeiter(Mandant, 0);
    // All of these calls have to return false. The chain evaluates them one after the other and
    // would stop at the first that accepts the value.
    EXPECT_FALSE(preis->ChangeGesamtPreisTo(wert, true) || preis->ChangeGesamtPreisByFaktor(wert, true) ||
                 preis->ChangeArtikelPreisByFaktor(wert, true) || preis->ChangeGrundPreisByFaktor(wert, true) ||
                 preis->ChangeRabattProzentInternTo(wert, changed) ||
                 preis->ChangeRabattProzentExternTo(wert, changed));
    // The quantity is protected in the same way: had it taken over the value, the price read next
    // would no longer be 100.10.
    position.CreateMengenBearbeiter(true)->SetGesamtMenge(wert);
    EXPECT_EQ(Einzel(position), 100.10) << wert;
    EXPECT_TRUE(errors.Has(L"ERF_ERR_KEIN_BETRAG"));
  }
}

TEST_F(PositionsPreis, AWindowHasSurchargesAndAttachments) {
  const auto preis = AddFenster({.farbig = true, .mitRollladen = true}, 2).CreatePositionsPreisBearbeiter(Mandant, 1);
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(0.0, changed));
  EXPECT_EQ(preis->GetArtikelStueckPreis().GetValue(), Betrag(300));
  EXPECT_EQ(preis->GetVerrechnetenZuschlagBetrag().GetValue(), Betrag(50 + 20));
  EXPECT_EQ(preis->GetGpAuszuweisendenAnbauBetrag().GetValue(), Betrag(200));
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(10.0, changed));
  // The discount covers the window and its surcharges, (300 + 70) x 0.9 = 333. The roller shutter
  // is an attachment with a price of its own and stays at 100.
  EXPECT_EQ(preis->GetStueckPreis().GetValue(), Betrag(333)) << "the surcharges follow the window";
  EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(2 * (333 + 100)));
}

TEST_F(PositionsPreis, TheSurchargesOfAWindowFollowEveryKindOfDiscount) {
  const Y_Rabattschema& schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert();
  ASSERT_TRUE(beleg->ChangeRabattSchemaTo(schema, {}, nullptr));
  auto& fenster = AddFenster({.farbig = true}, 2);  // 300 and 50
  const auto preis = fenster.CreatePositionsPreisBearbeiter(Mandant, 1);
  // An amount is passed on as the same share: 60 of 300 is 20 %, so the surcharge falls from 50 to
  // 40 and a window costs 240 + 40 = 280.
  ASSERT_TRUE(preis->ChangeRabattBetragExternTo(Betrag(60), changed) && changed);
  EXPECT_EQ(preis->GetVerrechnetenZuschlagBetrag().GetValue(), Betrag(40));
  EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(2 * 280));
  const auto farbe = (*fenster.GetPosExtensionListe()->pFirst()).CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(10.0, changed));  // by hand, and as its group has it
  // This overload takes the id of a discount group instead of a percentage. The total is the same
  // 2 x 315, and the surcharge takes over the group as well.
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(Stammdaten::RabattGruppe, changed));
  EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(2 * 315));
  EXPECT_EQ(farbe->GetRabattGruppenId(), Stammdaten::RabattGruppe);
  // Called without a value it removes the discount, and both window and surcharge return to their
  // full price of 350.
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(changed));
  EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(2 * 350));
  // Setting 0 on a window that already has 0 is no change, so nothing is passed on and the
  // surcharge keeps its own 100 %.
  ASSERT_TRUE(farbe->ChangeRabattProzentExternTo(100.0, changed) && preis->ChangeRabattProzentExternTo(0.0, changed));
  EXPECT_EQ(preis->GetGesamtPreis().GetValue(), Betrag(2 * 300)) << "the window had that discount already";
}

TEST_F(PositionsPreis, AnAttachmentReportsTheBlocksOfItsLevels) {
  IPosTabEntry& rollladen = *AddKonstruktion(*beleg, {.mitRollladen = true}).GetPosExtensionListe()->pFirst();
  const std::string kurz = Bericht(*rollladen.CreatePreisBearbeiter(Mandant, 0));
  EXPECT_TRUE(std::regex_search(
      kurz,
      std::regex(R"(Artikel Stückpreis\|100,00.*Einzelpreis\|100,00.*Stückzahl\|1\|Gesamtpreis\|100,00[^|]*\|$)")))
      << kurz;
  // The levels are bits and can be combined. Each adds its own block to the report, and a block
  // that was not asked for, here the one with GrundPreis, must be absent.
  const std::string lang = Bericht(*rollladen.CreatePreisBearbeiter(Mandant, 1 | 2));
  for (const char* zeile :
       {"|MietProzent gesamt|nein|", "|Skontofähiger Anteil gesamt|100,00", "|MontageUrEinkaufspreis|"})
    EXPECT_PRED_FORMAT2(testing::IsSubstring, zeile, lang);
  EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "GrundPreis", lang);
}
}  // namespace

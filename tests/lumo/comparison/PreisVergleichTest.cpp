/*
 * Compares the calculation of a document or position with that of another one in four report
 * layouts: summed, one row for each position, grouped and detailed. The fixture builds a window
 * with accessories and a copy of its document under a simpler scheme, and a template runs a
 * reporter and returns its rows as text. The last six cells of a row are amounts: first three of
 * the other calculation, then three of the own one, each for the window, the shutter and the
 * handle. The tests check the figures, the agreement of the layouts, and what is shown when a
 * right, a partner or a scheme is missing.
 */
#include "lumo/comparison/YPosTabPreisVergleichJePosDetailliertReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichJePosGruppiertReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichJePosReporter.h"
#include "lumo/comparison/YPosTabPreisVergleichReporter.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/screen/YResource.h"
#include "support/ReportZeilen.h"
#include "support/TestBeleg.h"

namespace {
using Texte = std::vector<std::string>;
using Summiert = Y_PosTabPreisVergleichReporter;
using JeZeile = Y_PosTabPreisVergleichJePosReporter;
using Gruppiert = Y_PosTabPreisVergleichJePosGruppiertReporter;
using Detailliert = Y_PosTabPreisVergleichJePosDetailliertReporter;

// Two fixed lights of 1 m by 1 m, each with a shutter of 100.00 and a handle of 12.50: frame 40.00, glass 50.00,
// wages 48.00 and 52.00. The document has 5 % on the material and 1.5 % more on glass, 150 % on the first wage, and
// then 10 %, 20 %, and 3 % and 2 % of the result. The comparison has 20 % on all material and nothing else.
class PreisVergleich : public TestBeleg {
 protected:
  PreisVergleich() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    AddZubehoer(fenster);
    settings.Init();
    settings.SetKalkschema(Stammdaten::KalkSchema);
    Y_KalkSchema schema;
    schema.SetKurzBez(L"EINFACH");
    schema.SetMaterialGMKGesamt(20);
    // The copy is made after the accessories were added, so it has them too. What a test adds
    // later is missing in it, and some tests use this to make a comparison fail.
    kopie = Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, beleg);
    Verlange(kopie && kopie->ChangeKalkulationsSchemaTo(schema, nullptr), "calculating the copy");
  }
  // Returns the rows even if the run fails, since a failing comparison still shows what it can. No
  // row may contain a text key that was not replaced.
  template <class Reporter, class Objekt>
  ReportZeilen Vergleiche(Objekt* eigenes, Objekt* anderes, bool gelingt = true) {
    Y_Report report;
    Reporter reporter(settings);
    EXPECT_EQ(reporter.DoWork(eigenes, anderes, report), gelingt) << reporter.GetError().ToString().ToUtf8();
    const ReportZeilen zeilen(report);
    EXPECT_FALSE(zeilen.ZeigtSchluessel());
    return zeilen;
  }
  // Counts from the end, because the layouts differ in the number of cells before the amounts. A
  // row needs at least six cells.
  static Texte Betraege(const Texte& zeile) { return {zeile.end() - 6, zeile.end()}; }

  // Optional so that a test can give up the right to see purchase prices while the fixture lives.
  // Members are initialised in this order, so the right is held before the window is made.
  std::optional<MitEinkaufsPreisen> recht{std::in_place};
  IPositionEntry& fenster = AddFenster({.typ = Technik::Festfeld, .mitRollladen = true}, 2);
  std::unique_ptr<IBeleg> kopie;
  Y_PreisVergleichReportSettings settings;
};

TEST_F(PreisVergleich, ShowsBothCalculationsLineByLine) {
  const Texte zeilen = Vergleiche<Gruppiert>(beleg, kopie.get()).AlsTexte();
  ASSERT_EQ(zeilen.size(), 18u);
  // For two windows the material is 2 x (40 + 50) = 180. The copy adds 20 %, which is 36. The
  // document adds 5 % of 180 and 1.5 % of the 100 for glass, 10.50 in all, and 150 % of the 96 for
  // the first wage, 144. With wages of 200 this comes to 416 and 534.50.
  const std::pair<int, std::string> erwartet[] = {
      {0, "1|Material|180,00|100,00|14,00|180,00|100,00|14,00"},
      {1, "|Materialgemeinkosten (MGK)|36,00|20,00|2,80|10,50|0,00|0,00"},
      {4, "|Fertigungsgemeinkosten|0,00|0,00|0,00|144,00|0,00|0,00"},
      {6, "|=\u00a0Herstellkosten|416,00|120,00|16,80|534,50|100,00|14,00"},
      {7, "|+\u00a0Zuschlag auf Herstellkosten (10,00 %)|0,00|0,00|0,00|53,46|0,00|0,00"},
      {16, "|−\u00a0Rabatt|0,00|0,00|0,00|0,00|0,00|0,00"},
      {17, "|=\u00a0Artikelpreis|416,00|120,00|16,80|742,22|200,00|25,00"}};
  for (const auto& [zeile, text] : erwartet) EXPECT_EQ(zeilen[zeile], text);
}

TEST_F(PreisVergleich, AllLayoutsAgree) {
  const ReportZeilen detailliert = Vergleiche<Detailliert>(beleg, kopie.get());
  const ReportZeilen summiert = Vergleiche<Summiert>(beleg, kopie.get());
  ASSERT_EQ(detailliert.size(), 35u);
  ASSERT_EQ(summiert.size(), 35u);
  for (int zeile = 0; zeile < 35; ++zeile) {
    Texte betraege = Betraege(summiert[zeile]);
    // The summed layout leaves cells empty where the detailed one prints a zero.
    std::ranges::replace(betraege, std::string(), std::string("0,00"));
    EXPECT_EQ(betraege, Betraege(detailliert[zeile])) << summiert[zeile][0];
  }
  const ReportZeilen gruppiert = Vergleiche<Gruppiert>(beleg, kopie.get());
  // The grouped layout condenses the first 22 detailed rows into 5. The 13 rows after them are the
  // same in both.
  EXPECT_TRUE(std::equal(gruppiert.begin() + 5, gruppiert.end(), detailliert.begin() + 22, detailliert.end()));
  EXPECT_EQ(Betraege(Vergleiche<JeZeile>(beleg, kopie.get()).at(0)), Betraege(detailliert.back()));
}

TEST_F(PreisVergleich, ADocumentDoesNotDifferFromItselfAndComesToItsOwnSum) {
  AddArtikel(Artikel::Griff, 3);
  AddZeile(L"Y_TextEntry");
  AddZubehoer(fenster).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  for (const ReportZeilen& zeilen : {Vergleiche<Summiert>(beleg, beleg), Vergleiche<JeZeile>(beleg, beleg),
                                     Vergleiche<Gruppiert>(beleg, beleg), Vergleiche<Detailliert>(beleg, beleg)})
    for (const Texte& zeile : zeilen) EXPECT_TRUE(std::equal(zeile.end() - 6, zeile.end() - 3, zeile.end() - 3));
  Y_Report report;
  Summiert summen(settings);
  EXPECT_FALSE(summen.DoWork(beleg, kopie.get(), report));  // the copy lacks the article
  // The same reporter runs again after a failure, so the sum below also shows that nothing of the
  // failed run is left in it.
  ASSERT_TRUE(summen.DoWork(beleg, beleg, report));
  // The 262.50 are two shutters and two handles for 225 and three separate handles for 37.50. The
  // accessory marked as Bedarf adds nothing.
  EXPECT_EQ(summen.GetSummeArtikelPreis(), fenster.GetAuszuweisendenGesamtPreis(Mandant) + Betrag(262.5));
}

TEST_F(PreisVergleich, ATypedPriceStandsAsACorrectionOfTheCalculatedOne) {
  AddPosition(*beleg, 2, 100);  // typed over 50.00
  EXPECT_EQ(Betraege(Vergleiche<Summiert>(beleg, beleg).at(29)).front(), "100,00");
  const ReportZeilen zeilen = Vergleiche<Detailliert>(beleg, beleg);
  // The rows of the window come first, 35 of them. Two pieces calculated at 50 make 100, the
  // correction adds another 100, and the price is the typed 200.
  for (const auto& [zeile, betrag] : {std::pair{28, "100,00"}, {29, "100,00"}, {30, "200,00"}})
    EXPECT_EQ(Betraege(zeilen.at(35 + zeile)).front(), betrag) << zeilen.at(35 + zeile).at(1);
}

TEST_F(PreisVergleich, APositionIsComparedWithTheOneGiven) {
  IPositionEntry &gross = AddFenster({.breite = 1500}, 2), &klein = AddFenster();
  // Both sides are multiplied by the two pieces of the own position, although the other one has a
  // single piece. The summed layout below shows the same comparison for one piece, 300 against
  // 400.
  EXPECT_EQ(Vergleiche<JeZeile>(&gross, &klein).AlsTexte(), Texte{"2|Artikelpreis|600,00|0,00|0,00|800,00|0,00|0,00"});
  EXPECT_EQ(Betraege(Vergleiche<Summiert>(&gross, &klein).back()),
            (Texte{"300,00", "0,00", "0,00", "400,00", "0,00", "0,00"}));
}

TEST_F(PreisVergleich, WithoutTheRightNoMaterialPriceIsShown) {
  recht.reset();
  for (const ReportZeilen& zeilen : {Vergleiche<Summiert>(beleg, beleg), Vergleiche<Gruppiert>(beleg, beleg),
                                     Vergleiche<Detailliert>(beleg, beleg)}) {
    EXPECT_EQ(Betraege(zeilen.at(0)), Texte(6, "***"));
    // The material total and the frame price of 2 x 40 must not appear anywhere else in the report
    // either.
    EXPECT_EQ(zeilen.html.find(">180,00"), std::string::npos);
    EXPECT_EQ(zeilen.html.find(">80,00"), std::string::npos);
  }
}

TEST_F(PreisVergleich, APositionHasItsHeaderOnRequestAndAnEmptyDocumentOnlySums) {
  settings.SetWithPosHeader(true);
  fenster.SetArtikelNr(L"Tür & Tor");
  const Texte kopf = Vergleiche<JeZeile>(beleg, kopie.get()).at(0);
  EXPECT_EQ(kopf.at(1), "Tür &amp; Tor");
  // The header shows the whole price of the position with its accessories, 742.22 + 200 + 25.
  EXPECT_EQ(kopf.back(), "967,22");
  IBeleg* const leer = &Neu(L"Y_Angebot");
  EXPECT_TRUE(Vergleiche<Detailliert>(leer, leer).empty());
  EXPECT_EQ(Betraege(Vergleiche<Summiert>(leer, leer).at(34)), Texte(6, "0,00"));
}

TEST_F(PreisVergleich, AMissingPartnerOrSchemeFailsAfterWhatCanBeShown) {
  AddArtikel();
  // The added article has no partner in the copy, so the run fails, but the row of the window is
  // still written.
  EXPECT_EQ(Vergleiche<JeZeile>(beleg, kopie.get(), false).size(), 1u);
  settings.SetKalkschema(Y_ID(4711));
  // The scheme does not exist, yet both positions keep their full 18 rows.
  EXPECT_EQ(Vergleiche<Gruppiert>(beleg, beleg, false).size(), 36u);
}
}  // namespace

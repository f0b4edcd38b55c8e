/*
 * Runs the price reports on a small document and compares their rows, as text joined by bars, with
 * amounts that can be worked out by hand. The fixture builds a window with shutter and handles and
 * holds the settings shared by the reports. The tests change entries or settings, recalculate
 * where prices depend on it, and then report. A reporter is made anew for each report, so a new
 * choice of columns applies from the next one on.
 */
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/pricereports/YPosTabPreisJePosDetailliertReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosGruppiertReporter.h"
#include "lumo/pricereports/YPosTabPreisJePosReporter.h"
#include "lumo/pricereports/YPosTabPreisReporter.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/reports/YPosTabPreisJePosStueckBezogenReporter.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/screen/YResource.h"
#include "support/ReportZeilen.h"
#include "support/TestBeleg.h"
#include "support/TestVariante.h"

namespace {
using Texte = std::vector<std::string>;
using JeZeile = Y_PosTabPreisJePosReporter;
using Gruppiert = Y_PosTabPreisJePosGruppiertReporter;
using Detailliert = Y_PosTabPreisJePosDetailliertReporter;
using Darstellung = Y_AtZubehoerPreisDarst;

// Two windows of 300.00, each with a shutter of 100.00 and two lockable handles of 34.90 + 2 x 0.15 + 2.40
class PreisJePos : public TestBeleg {
 protected:
  PreisJePos() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    griffe.SetStueck(2);
    // The number of handles was changed after they were added, so the window is calculated again
    // before a test reads its prices.
    Update(fenster);
    settings.Init();
    Spalten({L"nummer", L"lumo_artikelpreis", L"lumo_gesamtpreis"});
  }
  void Spalten(const Y_String_Array& keys) {
    // Replaces the previous choice of columns. The first cell of a row is kept for the position
    // number, so the cells of the keys begin at index 1.
    Y_PreisJePosReportTextMarken marken;
    marken.SetUsedTM(keys);
    settings.SetUsedTM(marken);
  }
  template <class Reporter, class Objekt>
  ReportZeilen Berichte(Objekt* objekt) {
    Y_Report report;
    Reporter reporter(settings);
    // An ASSERT cannot stand in a function that returns a value, so a failed report is noted here
    // and its rows are still returned.
    EXPECT_TRUE(reporter.DoWork(objekt, report)) << reporter.GetError().ToString().ToUtf8();
    return ReportZeilen(report);
  }
  template <class Reporter>
  Texte Zeilen() {
    return Berichte<Reporter>(beleg).AlsTexte();
  }

  // Both entries are created before the constructor body runs, in the order of declaration. The
  // handles need the window, so they must stay below it.
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true}, 2);
  Y_ZubehoerEntry& griffe = AddZubehoer(fenster, Artikel::Schlossgriff);
  Y_PreisReportSettings settings;
};

// One piece comes to 300.00 + 100.00 + 2 x 37.60 = 475.20. The detailed layout adds the unit
// prices as its rows show them, with one handle instead of two, and so reaches 437.60, while the
// totals agree at 950.40. The text entry gives no row in any layout.
TEST_F(PreisJePos, EachLayoutSplitsThePositionItsOwnWay) {
  AddZeile(L"Y_TextEntry");
  EXPECT_EQ(Zeilen<JeZeile>(), (Texte{"1|DK|475,20|950,40", "|||", "Summe||475,20|950,40"}));
  EXPECT_EQ(Zeilen<Gruppiert>(), (Texte{"1|DK|300,00|600,00", "|Zuschläge||", "|Anbauten|100,00|200,00",
                                        "|Zubehör|75,20|150,40", "|||", "Summe||475,20|950,40"}));
  EXPECT_EQ(Zeilen<Detailliert>(), (Texte{"1|DK|300,00|600,00", "|ROLL|100,00|200,00", "|GRIFF-S|34,90|139,60",
                                          "|SCHRAUBE|0,30|1,20", "|ROSETTE|2,40|9,60", "|||", "Summe||437,60|950,40"}));
}

TEST_F(PreisJePos, ACalculatedPositionShowsTheListPricesOfWhatIsBelowIt) {
  // The columns of the purchase side need this object. Without it their cells read ***, as the
  // test of all columns expects.
  const MitEinkaufsPreisen recht;
  AddFenster({.typ = Technik::Festfeld, .mitRollladen = true}, 3);
  Spalten({L"nummer", L"stocksvc_listenpreis_gesamt"});
  // One window with all that belongs to it is bought at 240.40, two at 480.80. The 150.00 are
  // three shutters at 50.00, so the second window adds no list price of its own.
  EXPECT_EQ(Zeilen<JeZeile>(), (Texte{"1|DK|480,80", "2|FEST|150,00", "||", "Summe||630,80"}));
}

TEST_F(PreisJePos, AllLayoutsComeToTheSameTotalsHoweverAnAccessoryIsShown) {
  const MitEinkaufsPreisen recht;
  AddFenster({.typ = Technik::Festfeld, .farbig = true, .mitRollladen = true}, 3);
  griffe.CreateZeitenBearbeiter()->AddTail(Y_EinzelZeit({}, Y_ArbeitsZeit(30), Betrag(48)));
  ASSERT_TRUE(griffe.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()));
  // The total price goes first so that it is found at index 1 of the sum row. Columns per piece
  // are kept apart because the detailed layout adds them without the quantity per window, and only
  // the other two layouts can be compared there.
  Y_String_Array keys{L"lumo_gesamtpreis"}, jeStueck;
  for (const Y_PreisSpalte& spalte : y_preisSpalten)
    if (spalte.Art == Y_PreisSpalte::Einzeln) jeStueck.push_back(spalte.Key);
    else if (spalte.Art != Y_PreisSpalte::Angabe && spalte.Key != keys[0]) keys.push_back(spalte.Key);
  for (const Darstellung& darstellung :
       {Darstellung::EinzelPreis(), Darstellung::Verrechnet(), Darstellung::Verborgen(), Darstellung::Unterdrueckt()}) {
    SCOPED_TRACE(darstellung.Get().ToUtf8());
    griffe.SetPreisDarstellung(darstellung.Get());
    ASSERT_TRUE(beleg->AktualisiereAlles());
    Spalten(jeStueck);
    EXPECT_EQ(Berichte<Gruppiert>(beleg).back(), Berichte<JeZeile>(beleg).back());
    Spalten(keys);
    const Texte summen = Berichte<JeZeile>(beleg).back();
    EXPECT_EQ(Berichte<Gruppiert>(beleg).back(), summen);
    EXPECT_EQ(Berichte<Detailliert>(beleg).back(), summen);
    // Without dot and comma the digits are cents: 1.080,40 becomes 108040 and then 1080.40. This
    // holds only while the column shows two decimals.
    std::string betrag = summen[1];
    std::erase_if(betrag, [](char c) { return c == '.' || c == ','; });
    EXPECT_EQ(Betrag(std::stod(betrag) / 100),
              beleg->GetSummenDaten()->GetPositionsNettoSummen(Mandant).GetNettoSumme());
  }
}

// 890.40 for what is bought at 480.80 and takes four hours
TEST_F(PreisJePos, ALineHasTheRatesOfItsSum) {
  const MitEinkaufsPreisen recht;
  bool changed = false;
  fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(10, changed);
  Update(fenster);
  Spalten({L"nummer", L"rabattsatz", L"basispreisdeckungssatz", L"stocksvc_gewinnsatz", L"dbjestd"});
  // The rates come from the summed amounts and not from the rates of the rows. The discount is
  // 60.00 of 950.40, or 6.31 %. The profit of 890.40 - 480.80 = 409.60 is 85.19 % of the purchase
  // and 102.40 for each of four hours. The window alone earns 540.00 - 300.00, which gives 80 %
  // and 60.00.
  const std::string saetze = "|6,31 %|93,69 %|85,19 %|102,40";
  EXPECT_EQ(Zeilen<JeZeile>(), (Texte{"1|DK" + saetze, "|||||", "Summe|" + saetze}));
  EXPECT_EQ(Zeilen<Detailliert>().at(0), "1|DK|10,00 %|90,00 %|80,00 %|60,00");
  EXPECT_EQ(Zeilen<Detailliert>().back(), "Summe|" + saetze);
  EXPECT_EQ(Zeilen<Y_PosTabPreisJePosStueckBezogenReporter>().at(5), "Einzelpreis|" + saetze);
}

TEST_F(PreisJePos, ByThePieceAllLinesAddUpToOnePieceOfTheirPosition) {
  const MitEinkaufsPreisen recht;
  Spalten({L"nummer", L"stocksvc_ekmatpreis", L"lumo_artikelpreis", L"lumo_gesamtpreis", L"gesamtgewinn"});
  // The first two amounts of a row are for a single article, the last two for all of them in one
  // window: two handles cost 69.80 and earn 69.80 - 38.00 = 31.80. The sum row takes the
  // quantities into account in each column, hence 240.40. Only the last row multiplies by the two
  // windows.
  EXPECT_EQ(Zeilen<Y_PosTabPreisJePosStueckBezogenReporter>(),
            (Texte{"1|DK|150,00|300,00|300,00|150,00", "|ROLL|50,00|100,00|100,00|50,00",
                   "|GRIFF-S|19,00|34,90|69,80|31,80", "|SCHRAUBE|0,05|0,15|0,60|0,40", "|ROSETTE|1,10|2,40|4,80|2,60",
                   "Einzelpreis||240,40|475,20|475,20|234,80", "Gesamtpreis||||950,40|"}));

  ASSERT_TRUE(griffe.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get()));
  griffe.SetPreisDarstellung(Darstellung::Verborgen().Get());
  Spalten({L"nummer", L"stocksvc_selbstkosten", L"stocksvc_selbstzuschlag", L"stocksvc_vkzuschlag",
           L"stocksvc_verkaufspreis"});
  // A hidden handle still costs 19.00. The negative surcharge takes that back, so that the row
  // ends at a sales price of zero.
  EXPECT_EQ(Zeilen<Y_PosTabPreisJePosStueckBezogenReporter>().at(2), "|GRIFF-S|19,00|-19,00|0,00|0,00");
}

// Of the handles, 87.80 are calculated. Their screws and rosettes are not, and stand in the rest.
TEST_F(PreisJePos, TheLadderHasEachSurchargeOfTheSchemeWhereItsEntryIsPaid) {
  const MitEinkaufsPreisen recht;
  const Y_LStringW kalkulation = Y_AtArtikelPreisBasis::Kalkulation().Get();
  ASSERT_TRUE(fenster.SetPreisBasis(kalkulation) && griffe.SetPreisBasis(kalkulation) &&
              fenster.GetAnbauten().at(0)->SetPreisBasis(kalkulation));
  // The first cell is the sum of the amounts from the third on: 86.98 + 13.86 + 10.52 = 111.36.
  // The 10.52 belong to the handles: they change column when the price is included elsewhere and
  // are missing when it is hidden. The rest is then minus the whole cost, 87.80 and 4.80 for
  // screws and rosettes. Otherwise it is the 6.00 earned on these.
  const std::tuple<Darstellung, std::string, std::string, std::string> faelle[] = {
      {Darstellung::EinzelPreis(), "111,36|13,72|86,98|||13,86|10,52", "74,28|9,16|58,00|||9,24|7,04",
       "6,00||||||6,00"},
      {Darstellung::Verrechnet(), "111,36|13,72|86,98||10,52|13,86|", "74,28|9,16|58,00||7,04|9,24|", "6,00||||6,00||"},
      {Darstellung::Verborgen(), "100,84|13,72|86,98|||13,86|", "67,24|9,16|58,00|||9,24|", "-92,60||||||-92,60"}};
  for (const auto& [darstellung, verwaltung, vertrieb, rest] : faelle) {
    griffe.SetPreisDarstellung(darstellung.Get());
    ASSERT_TRUE(beleg->AktualisiereAlles());
    const Texte zeilen = Zeilen<Y_PosTabPreisReporter>();
    const auto erste = std::ranges::find(zeilen, "+\u00a0Verwaltung (12,00 %)|" + verwaltung);
    // Covers a row that was not found as well as a ladder that ends too early, since the two rows
    // after it are read through the iterator.
    ASSERT_TRUE(zeilen.end() - erste > 3) << darstellung.Get().ToUtf8();
    EXPECT_EQ(Texte(erste + 1, erste + 3), (Texte{"+\u00a0Vertrieb (8,00 %)|" + vertrieb, "+\u00a0Sonstige|" + rest}));
  }
}

TEST_F(PreisJePos, AGroupShowsWhatHiddenAccessoriesCost) {
  const MitEinkaufsPreisen recht;
  Spalten({L"nummer", L"stocksvc_ekmatpreis", L"lumo_artikelpreis"});
  const std::string einkauf = Berichte<Gruppiert>(beleg).at(3).at(2);
  griffe.SetPreisDarstellung(Darstellung::Verborgen().Get());
  EXPECT_EQ(Zeilen<Gruppiert>().at(3), "|Zubehör|" + einkauf + "|0,00");
  // Without this the test would also pass if the purchase price were lost both before and after
  // hiding.
  EXPECT_NE(einkauf, "0,00");
}

TEST_F(PreisJePos, WorkingTimesGoWhereThePriceGoes) {
  IPositionEntry& festfeld = AddFenster({.typ = Technik::Festfeld}, 3);  // an hour at the saw, one at the site
  Y_ZubehoerEntry& zubehoer = AddZubehoer(festfeld);
  const auto zeit = zubehoer.CreateZeitenBearbeiter();
  zeit->AddTail(*festfeld.CreateZeitenBearbeiter()->pElement(1));
  Spalten({L"einzelzeit", L"gesamt_fertigungsminuten"});
  // Reports the window by itself and anew at each call, so the same row can be compared before and
  // after the change. Row 0 is the window, row 3 the group of its accessories. The hour of the
  // accessory moves from one to the other: 120 + 60 = 180 minutes a piece, 540 for three.
  const auto minuten = [&](int zeile) { return Berichte<Gruppiert>(&festfeld).AlsTexte().at(zeile); };
  EXPECT_EQ(minuten(0), "2|120,00 min|360,00 min");
  EXPECT_EQ(minuten(3), "|60,00 min|180,00 min");
  zubehoer.SetPreisDarstellung(Darstellung::Verrechnet().Get());
  EXPECT_EQ(minuten(0), "2|180,00 min|540,00 min");
  EXPECT_EQ(minuten(3), "||");
}

TEST_F(PreisJePos, AnAlternativeAttachmentIsShownOnRequestAndNeverCounted) {
  fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  // The shutter has lost its row, so the handles move up to index 1. When alternatives are shown
  // it is back there, but the sums stay lower by its 100.00 and 200.00.
  EXPECT_EQ(Zeilen<Detailliert>().at(1), "|GRIFF-S|34,90|139,60");
  settings.SetWithAlt(true);
  EXPECT_EQ(Zeilen<Detailliert>().at(1), "|ROLL|100,00|200,00");
  EXPECT_EQ(Zeilen<Detailliert>().back(), "Summe||337,60|750,40");
  EXPECT_EQ(Zeilen<Gruppiert>().at(2), "|Anbauten||");
}

// The handles are offered, and a rosette that is in their price was set back to be sold.
TEST_F(PreisJePos, WhatIsInThePriceOfAnAlternativeAccessoryIsHiddenWithIt) {
  ASSERT_TRUE(griffe.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  // The second entry that follows the handles is the rosette. Its own kind would let it be
  // counted, but the kind of the handles decides.
  ASSERT_TRUE(griffe.GetFolgeZubehoerListe()->pElement(1)->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>()));
  Update(fenster);
  EXPECT_EQ(Zeilen<Detailliert>(), (Texte{"1|DK|300,00|600,00", "|ROLL|100,00|200,00", "|||", "Summe||400,00|800,00"}));
}

TEST_F(PreisJePos, APositionOnDemandIsReportedOnlyByItselfAndThenWithItsAttachment) {
  fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  // The shutter takes over the kind of its window. That is why the report of the window alone
  // counts it, unlike a shutter on demand below an alternative window.
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->IsBedarf());
  EXPECT_EQ(Zeilen<Detailliert>().back(), "Summe||0,00|0,00");
  const Texte zeilen = Berichte<Detailliert>(&fenster).AlsTexte();
  EXPECT_EQ(zeilen.at(1), "|ROLL|100,00|200,00");
  EXPECT_EQ(zeilen.back(), "Summe||437,60|950,40");
}

TEST_F(PreisJePos, WhatIsOnDemandBelowAnAlternativeIsNotInItsOwnReportEither) {
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_EQ(Berichte<JeZeile>(&fenster).AlsTexte(), (Texte{"1|DK|375,20|750,40", "|||", "Summe||375,20|750,40"}));
  EXPECT_EQ(Berichte<Detailliert>(&fenster).AlsTexte().back(), "Summe||337,60|750,40");
}

TEST_F(PreisJePos, AVariantCountsOnlyBesideAWindowThatCounts) {
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));  // 80.00 more for the height
  IPositionEntry& variante = *posTab->pElement(1);
  AddZubehoer(variante, Artikel::Schlossgriff).SetPreisDarstellung(Darstellung::Verrechnet().Get());
  const Texte allein = Berichte<JeZeile>(&variante).back();
  // Two positions, the empty row and the sum. Once the window is an alternative or is removed, the
  // variant loses its row too, though its own report stays the same.
  EXPECT_EQ(Zeilen<JeZeile>().size(), 4u);
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  EXPECT_EQ(Berichte<JeZeile>(&variante).back(), allein);
  const Texte nurSumme{"|||", "Summe||0,00|0,00"};
  EXPECT_EQ(Zeilen<JeZeile>(), nurSumme);
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(0)));
  EXPECT_EQ(Zeilen<JeZeile>(), nurSumme);
}

// Windows of 950.40, and a variant that costs 130.00 more, 50.00 of it for its shutter
TEST_F(PreisJePos, WhatStandsBelowAVariantIsInNoPriceAndNoSum) {
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  IPositionEntry& variante = *posTab->pElement(1);
  Y_ZubehoerEntry& griff = AddZubehoer(variante, Artikel::Schlossgriff);
  for (const Darstellung& darstellung : {Darstellung::EinzelPreis(), Darstellung::Verrechnet()}) {
    griff.SetPreisDarstellung(darstellung.Get());
    ASSERT_TRUE(beleg->AktualisiereAlles());
    EXPECT_EQ(variante.GetAuszuweisendenEinzelPreis(Mandant), Betrag(130));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(1080.4));
    EXPECT_EQ(Zeilen<JeZeile>().back(), "Summe||605,20|1.080,40");
    EXPECT_EQ(Zeilen<Detailliert>().back(), "Summe||567,60|1.080,40");
  }
  // The handle of the variant counts nowhere. If a share of the 80.40 to be taken off fell on it,
  // the sum would stay above 1000.00.
  ASSERT_TRUE(beleg->ChangePositionsSummeTo(Betrag(1000), Mandant, nullptr));
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(1000));
}

// It is bought for 40.00 more, with overheads of 5 %
TEST_F(PreisJePos, ThePriceLadderOfAVariantHasItsMaterialAlsoWhenItIsCalculated) {
  Y_KonstruktionsEntry& schlichtes = AddFenster();
  ASSERT_TRUE(posTab->AddTail(CreateVariante(schlichtes)));
  for (const auto& basis : {Y_AtArtikelPreisBasis::VKPreis(), Y_AtArtikelPreisBasis::Kalkulation()}) {
    // The basis is set on the plain window and the variant has to follow it. Its material is 40.00
    // either way, but the 5 % overheads, 2.00, appear only when it is calculated.
    ASSERT_TRUE(schlichtes.SetPreisBasis(basis.Get()) && beleg->AktualisiereAlles());
    Y_PreisLeiter leiter;
    leiter.AddArtikel(*posTab->pLast()->CreatePositionsPreisBearbeiter(Mandant, Y_PosTabEntryPreis::MaterialLevel()), 1,
                      Y_KostenAnteil::Artikel);
    EXPECT_EQ(leiter.GetMaterial(), Betrag(40));
    EXPECT_EQ(leiter.GetMaterialGMKosten(), Betrag(basis.IstArtikelKalkulation() ? 2 : 0));
    EXPECT_EQ(leiter.GetHandKorrektur(), Betrag(0));
  }
}

TEST_F(PreisJePos, EveryColumnHasACellAndNoneShowsAPurchasePriceWithoutTheRight) {
  settings.SetUsedTM(Y_PreisJePosReportTextMarken::GetAllTM());
  settings.SetWithPosHeader(true);
  fenster.SetArtikelNr(L"<script>");
  for (const ReportZeilen& zeilen :
       {Berichte<JeZeile>(beleg), Berichte<Gruppiert>(beleg), Berichte<Detailliert>(beleg)}) {
    EXPECT_EQ(zeilen.html.find("not found"), std::string::npos);
    EXPECT_FALSE(zeilen.ZeigtSchluessel());
    EXPECT_EQ(zeilen.at(0).at(1), "&lt;script&gt;");
    const Texte& position = zeilen.at(1);  // below its header
    // A new column changes this number and, if it stands further left, also the range of the six
    // purchase cells below. The size is asserted first because the iterators would otherwise run
    // past the end.
    ASSERT_EQ(position.size(), 48u);
    EXPECT_EQ(Texte(position.begin() + 9, position.begin() + 15), Texte(6, "***"));
  }
}

TEST_F(PreisJePos, AnEmptyDocumentHasSumsOfZero) {
  // The reports read this member, so the window of the fixture is no longer part of them.
  beleg = &Neu(L"Y_Angebot");
  for (const Texte& zeilen : {Zeilen<JeZeile>(), Zeilen<Gruppiert>(), Zeilen<Detailliert>()})
    EXPECT_EQ(zeilen, (Texte{"|||", "Summe||0,00|0,00"}));
}
}  // namespace

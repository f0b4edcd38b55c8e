/*
 * Checks how the surcharge and discount lines of a booked document are worked into its prices, and
 * what the statistics report afterwards. Each test books its lines on the fixture's one document.
 * It then runs Y_ZuAbschlagVerrechner, which fills a totals table of its own, or
 * Y_BelegStatistikObjectErsteller, whose records are reduced to strings of type, pieces and unit
 * price. The Y_AtUmlageArt passed in decides which lines go into the prices and which keep a
 * record.
 */
#include "host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YZuAbschlagVerrechner.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/core/YArchive.h"
#include "platform/trade/YAtSqlExportKomponente.h"
#include "support/TestBuecher.h"

namespace {
class Statistik : public TestBuecher {
 protected:
  // The data are set before the entry is handed over, and the reference is taken before the move,
  // because neu is empty afterwards. The document is refreshed last, so that its totals include
  // the accessory.
  Y_ZubehoerEntry& AddZubehoer(IPositionEntry& position, const Y_ID& artikel) {
    auto neu = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
    Y_ZubehoerEntry& zubehoer = *neu;
    Y_ErrorLog log;
    Verlange(neu->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log) && position.AppendZubehoer(std::move(neu)) &&
                 beleg->AktualisiereAlles(),
             "an accessory");
    return zubehoer;
  }
  X_Blob Stand() const {
    const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
    beleg->StoreToArchive(*archive);
    return archive;
  }
  // The archives from before and after must be equal: the distribution writes into its own totals
  // table and not into the document. The object is returned because the results are read from that
  // table.
  std::unique_ptr<Y_ZuAbschlagVerrechner> LegeUm() {  // as for an e-invoice
    const X_Blob vorher = Stand();
    auto umlage = std::make_unique<Y_ZuAbschlagVerrechner>(Y_ZuAbschlagVerrechner::NachMwstKey, Mandant, &Positionen(),
                                                           &Summen(), Y_AtUmlageArt::UmlageOhne(), nullptr);
    EXPECT_TRUE(umlage->DoWork()) << Gruende(*umlage);
    EXPECT_TRUE(vorher == Stand()) << "the document was changed";
    return umlage;
  }
  static std::string PositionenUndNetto(const Y_ZuAbschlagVerrechner& umlage) {
    return Text(umlage.GetSumTab()->FindPositionsSummenEntry()->GetEndBetrag(Mandant)) + " " +
           Text(umlage.GetSumTab()->FindNettoSummenEntry()->GetEndBetrag(Mandant));
  }
  std::unique_ptr<Y_BelegStatistik> Erstelle(const Y_AtUmlageArt& art, int mode = 0, const Y_String_Set& teile = {}) {
    Y_BelegStatistikObjectErsteller ersteller(mode, art, nullptr);
    Verlange(ersteller.DoWork(beleg, teile), "statistics " + Gruende(ersteller));
    return ersteller.GetStatistikObject();
  }
  static Texte Saetze(const Y_BelegStatistik& statistik) {
    Texte texte;
    for (const Y_PositionsStatistik& satz : statistik.Positionen)
      texte.push_back(satz.GetPosTyp().ToUtf8() + " " + satz.Stueck.ToString().ToUtf8() + " " +
                      Text(satz.ArtikelStueckPreis.GetValue()));
    return texte;
  }
};

TEST_F(Statistik, LinesThatStayKeepTheirAmounts) {
  Buche({.Preis = 1000});
  // The discount goes into the position, 1000 - 100 = 900. The surcharge stays a line and keeps 5
  // % of the original 1000, so the net is 950 and not 945.
  AddZeile({.Betrag = -100});
  AddZeile({.Prozent = 5, .AufPositionen = true});
  const auto umlage = LegeUm();
  EXPECT_EQ(PositionenUndNetto(*umlage), "900.00 950.00");
  EXPECT_FALSE(umlage->HasVerrechnungsEintraege());
}

TEST_F(Statistik, ADiscountAlsoLowersTheLinesAboveIt) {
  Buche({.Preis = 900});
  // 900 + 100 less 10 % is 900. The discount is dissolved in both amounts above it: the position
  // falls to 810, and the surcharge, which stays a line, to 90.
  AddZeile({.Betrag = 100});
  AddZeile({.Prozent = -10});
  EXPECT_EQ(PositionenUndNetto(*LegeUm()), "810.00 900.00");
}

TEST_F(Statistik, EveryLevelTakesItsShareOnce) {
  IPositionEntry& fenster = AddKonstruktion(*beleg, {.farbig = true, .mitRollladen = true}, 2);  // 300 + 50 + 100 + 20
  AddZubehoer(fenster, Artikel::Schlossgriff);                                                   // 34.90 + 0.30 + 2.40
  AddZeile({.Prozent = -50});
  ASSERT_EQ(Text(beleg->GetBelegNettoSumme(Mandant)), "507.60");
  const auto umlage = LegeUm();
  // Two pieces at 470 + 37.60 make 1015.20, and half of that is 507.60. What rounding the unit
  // prices leaves over has to reappear as the undistributed amount, to the cent.
  EXPECT_EQ(umlage->GetSumTab()->FindNettoSummenEntry()->GetEndBetrag(Mandant) - Betrag(507.60),
            umlage->GetNichtVerrechnetenBetrag());
  EXPECT_LE(umlage->GetNichtVerrechnetenBetrag(), Betrag(0.02));
}

TEST_F(Statistik, AnInvoiceDiscountsSummedAccessoriesThroughTheirSum) {
  const Y_ZubehoerEntry& griff = AddZubehoer(Buche({.Preis = 87.50, .Stueck = 8}), Artikel::Griff);
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), &Positionen());
  ASSERT_TRUE(summe->SetRefZubehoerTo(&griff) && Positionen().AddTail(std::move(summe)));
  ASSERT_TRUE(griff.IsSummiertesZubehoer());
  AddZeile({.Betrag = -160});
  // 8 x 87.50 = 700 and 8 handles at 12.50 = 100, so 160 is 20 % of the whole: 640 remain, with
  // unit prices of 70 and 10. The handles count through their sum alone, or their 100 would enter
  // twice.
  EXPECT_EQ(PositionenUndNetto(*LegeUm()), "640.00 640.00");
  for (const int mode : {0, int(Y_StatistikObjectErsteller::NachMwstKey)}) {
    EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlageEk(), mode)),
              (Texte{"y_freeartikelentry 8 70.00", "y_zubehoerentry 8 10.00"}));
    EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlageOhne(), mode)).back(), "Y_ZuAbschlagEntry 1 -160.00");
  }
}

TEST_F(Statistik, WhatNoPriceCanTakeIsAddedUpAndTold) {
  AddZeile({.Betrag = -50});
  AddZeile({.Betrag = 500, .Konto = Ware});
  EXPECT_EQ(Text(LegeUm()->GetNichtVerrechnetenBetrag()), "50.00");

  Beginne(L"Y_Rechnung");
  Buche({.Preis = 100, .Stueck = 10});
  // With ten pieces, a cent on the unit price moves 0.10. So 1.03 leaves 0.03 and 1.02 leaves
  // 0.02, together 0.05. The statistics still succeed and report the rest as a hint.
  AddZeile({.Betrag = -1.03});
  AddZeile({.Betrag = -1.02});
  EXPECT_EQ(Text(LegeUm()->GetNichtVerrechnetenBetrag()), "0.05");
  Y_BelegStatistikObjectErsteller ersteller(0, Y_AtUmlageArt::UmlageEk(), nullptr);
  EXPECT_TRUE(ersteller.DoWork(beleg, {}));
  EXPECT_TRUE(Nennt(ersteller.GetHint(), L"ERF_HINT_VERRECHNUNG_ZUABSCHLAEGE_NVBETRAG"));

  Beginne(L"Y_Rechnung");  // whose pieces have all been handed back
  Buche({.Preis = 100, .Stueck = 0});
  AddZeile({.Betrag = 20});
  // With zero pieces no unit price can carry the 20. That too must end in the hint and not in a
  // failure.
  Y_BelegStatistikObjectErsteller ohneStueck(0, Y_AtUmlageArt::UmlageEk(), nullptr);
  EXPECT_TRUE(ohneStueck.DoWork(beleg, {})) << Gruende(ohneStueck);
  EXPECT_TRUE(Nennt(ohneStueck.GetHint(), L"ERF_HINT_VERRECHNUNG_ZUABSCHLAEGE_NVBETRAG"));
}

TEST_F(Statistik, ADiscountOnNothingTakesNothingIn) {
  AddZeile<Y_KundenRabattEntry>({.Prozent = -10});
  AddZeile<Y_LieferartEntry>({.Betrag = 100});
  // Ten percent of no goods is nothing, so the discount has no amount that could take a share of
  // the freight. All 100 are left over.
  Y_ZuAbschlagVerrechner umlage(0, Mandant, &Positionen(), &Summen(), Y_AtUmlageArt::UmlagePg(), nullptr);
  EXPECT_TRUE(umlage.DoWork());
  EXPECT_EQ(Text(umlage.GetNichtVerrechnetenBetrag()), "100.00");
}

TEST_F(Statistik, ADiscountOnFreeGoodsTakesNothingOffTheFreightInTheirPrice) {
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  Buche({.Preis = 0, .Gruppe = Stammdaten::Fenster});
  Add<Y_WarenGruppenRabattEntry>([](auto& rabatt) {
    rabatt.SetBezWarenGruppen(Y_Kid_Set(std::vector{Stammdaten::Fenster}));
    return rabatt.SetZuschlagProzentTo(-6);
  });
  AddZeile<Y_LieferartEntry>({.Betrag = 80});
  // The freight is the whole price here. If the 6 % were taken off it as well, 75.20 would come
  // out.
  EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlagePg())), Texte{"y_freeartikelentry 1 80.00"});
  Y_ZuAbschlagVerrechner umlage(0, Mandant, &Positionen(), &Summen(), Y_AtUmlageArt::UmlagePg(), nullptr);
  EXPECT_TRUE(umlage.DoWork());
  EXPECT_EQ(PositionenUndNetto(umlage), "80.00 80.00");
}

// Freight has no commission group, and nothing here can take it in.
TEST_F(Statistik, AFixedDiscountOnFreightAloneKeepsItsRecord) {
  AddZeile<Y_LieferartEntry>({.Betrag = 100});
  AddZeile({.Betrag = -30});
  EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlagePg())), (Texte{"Y_ZuAbschlagEntry 1 -30.00"}));
}

TEST_F(Statistik, ALineWithTheAssignmentGetsARecordAndTheOthersGoIntoThePrices) {
  Buche({.Preis = 100, .Stueck = 4});
  AddZeile({.Betrag = -40});
  AddZeile({.Betrag = 50, .Konto = Leistung});
  const auto ohne = Erstelle(Y_AtUmlageArt::UmlageOhne());
  EXPECT_EQ(Saetze(*ohne),
            (Texte{"y_freeartikelentry 4 100.00", "Y_ZuAbschlagEntry 1 -40.00", "Y_ZuAbschlagEntry 1 50.00"}));
  EXPECT_EQ(ohne->Positionen[1].Mwst.ToKid(), Y_KidFactory::GetKidAlleEintraege());
  EXPECT_EQ(ohne->Positionen[2].Mwst.ToKid(), Mwst19);
  EXPECT_EQ(ohne->BelegNummer + ohne->VorgangsNummer + ohne->GpNummer + ohne->Waehrung, L"B-2V-1K-100EUR");
  // Only the line without an account is spread: 40 over 4 pieces lowers the price by 10, while the
  // 50 keep their record.
  EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlageEk())),
            (Texte{"y_freeartikelentry 4 90.00", "Y_ZuAbschlagEntry 1 50.00"}));
}

TEST_F(Statistik, ARetentionThatStaysTakesNothingIn) {
  Buche({.Preis = 1000});
  Add<Y_SicherheitsEinbEntry>(Prozent(-10)).SetErloesKontoID(Leistung);
  AddZeile<Y_ZuAbschlagNachMwstEntry>({.Betrag = 119});
  // 119 with 19 % VAT are 100 net, and the position takes them all: 1000 + 100. The retention
  // stays at 10 % of the original 1000.
  EXPECT_EQ(Saetze(*Erstelle(Y_AtUmlageArt::UmlageEk())),
            (Texte{"y_freeartikelentry 1 1100.00", "Y_SicherheitsEinbEntry 1 -100.00"}));
}

TEST_F(Statistik, ALineAfterVatTakesItsShareWithVat) {
  Buche({.Preis = 1000});
  // The key is kept and not the entry, because the reduced line has to be looked up in the totals
  // table of the distribution.
  const Y_ID bleibt = AddZeile<Y_ZuAbschlagNachMwstEntry>({.Betrag = 119, .Konto = Leistung}).GetKid();
  AddZeile<Y_ZuAbschlagNachMwstEntry>({.Betrag = -130.90});  // 110 net: 100 of the position, 10 of the line
  Y_ZuAbschlagVerrechner umlage(0, Mandant, &Positionen(), &Summen(), Y_AtUmlageArt::UmlageEk(), nullptr);
  ASSERT_TRUE(umlage.DoWork()) << Gruende(umlage);
  const ISumTabEntry& zeile = *umlage.GetSumTab()->pFindKey(bleibt);
  EXPECT_EQ(PositionenUndNetto(umlage), "900.00 900.00");
  // With VAT, 1190 + 119 = 1309, and 130.90 is a tenth of it. So the line falls from 119 to 107.10
  // and ends at 1071 + 107.10 = 1178.10.
  EXPECT_EQ(Text(zeile.GetZuschlagBetrag(Mandant)) + " " + Text(zeile.GetEndBetrag(Mandant)), "107.10 1178.10");
}

TEST_F(Statistik, ComponentsBringMaterialsTimesAndDiscountedPrices) {
  AddKonstruktion(*beleg, {}, 2);
  AddZeile<Y_KundenRabattEntry>({.Prozent = -10});
  constexpr int mode = Y_StatistikObjectErsteller::MitKomponenten;
  // Components are wanted here, but the set of parts is empty, and then not even the window gets a
  // record.
  EXPECT_TRUE(Erstelle(Y_AtUmlageArt::UmlageEk(), mode)->Positionen.IsEmpty());

  Y_String_Set teile;
  teile.Add(Y_AtSqlExportKomponente::Zeit().Get());
  const auto statistik = Erstelle(Y_AtUmlageArt::UmlageEk(), mode, teile);
  // The customer discount keeps a record of its own, 10 % of 2 x 300, and is shown once more in
  // the window's price after discount, 300 - 30 = 270.
  ASSERT_EQ(Saetze(*statistik), (Texte{"y_konstruktionsentry 2 300.00", "Y_KundenRabattEntry 1 -60.00"}));
  const Y_PositionsStatistik& fenster = statistik->Positionen.front();
  EXPECT_EQ(Text(fenster.ArtikelStueckPreisNachRabatt.GetValue()) + " " + Text(fenster.EkPreis.GetValue()),
            "270.00 150.00");
  EXPECT_EQ(fenster.MaterialListe.Anzahl(), 2);
  EXPECT_EQ(fenster.GetZeitenListe().Anzahl(), 2);
  EXPECT_TRUE(fenster.TechnikInfos.ContainsTechnikUwWertInfo());
  EXPECT_FALSE(fenster.LangText.IsEmpty());
}
}  // namespace

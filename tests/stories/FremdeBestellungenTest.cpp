// Orders from other programs and from the web shop become ordinary positions; what cannot be matched stays, imported.
#include "../../examples/host/Artikel.h"
#include "../../examples/host/ERechnung.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YPosTabOrgadataDatenPruefer.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/printdata/YBelegBestellDruckDatenErsteller.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/reports/YBelegMaterialReporter.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YFormatServer.h"
#include "platform/trade/YPreisDBSchema.h"
#include "support/AndereFirma.h"
#include "support/FremdeDateien.h"
#include "support/Print.h"

namespace {
// The tests receive a foreign document with Empfange or EmpfangeVomShop, insert it into vorgang
// and let Folge make the own document from it. The sums of the received one show what was sent,
// those of the next one what is charged here. GetMeldungen shows the messages collected in errors,
// GetGruende why a document was refused.
class FremdeBestellungen : public testing::Test, public AndereFirma {
 protected:
  // Gives number and class of the positions in their order, such as "1:Y_KonstruktionsEntry
  // 2:Y_ImportedPositionEntry ". The blank after the last one belongs to the result, so the
  // expected texts end with it too.
  static Y_LStringW Klassen(const IBeleg& beleg) {
    Y_LStringW klassen;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      klassen = klassen + position->GetPosNbr().ToString() + L":" + position->ClassName() + L" ";
    return klassen;
  }
  static Y_LStringW Fehler(const IPositionEntry* position) {
    Y_Error error;
    // The cast to a reference throws std::bad_cast for a position that was matched, so this may be
    // asked only of imported ones.
    dynamic_cast<const Y_ImportedPositionEntry&>(*position).GetImportFehler().ToError(error);
    return error.ToString();
  }

  // Both sources must lead to the same document and differ only in the assembleMode with which the
  // window is built. A failed ASSERT leaves only this method, not the test that calls it.
  void PruefeBestellung(const Y_InTransferBeleg* beleg, int assembleMode) {
    ASSERT_TRUE(beleg) << GetGruende();
    const Y_PosTab& posTab = *beleg->GetPositionsDaten();
    ASSERT_EQ(Klassen(*beleg), L"1:Y_KonstruktionsEntry 2:Y_ImportedPositionEntry 3:Y_ArtikelEntry ") << GetMeldungen();
    EXPECT_EQ(posTab.pFirst()->GetVermassungsDescription(), L"Breite/Höhe: 1200/1400");
    EXPECT_EQ(posTab.pFirst()->GetEigenAnteilEinzelPreis(Mandant), Betrag(480));
    EXPECT_EQ(posTab.pFirst()->GetZubehoerListe()->pFirst()->ClassName(), L"Y_ZubehoerEntry");
    EXPECT_EQ(posTab.pLast()->GetAuszuweisendenGesamtPreis(Mandant), Betrag(48));
    // pElement counts from 0, so this is position 2, the one that was not matched.
    EXPECT_NE(Fehler(posTab.pElement(1)).ToUtf8().find("UNBEKANNT"), std::string::npos);
    EXPECT_TRUE(beleg->HasError());  // the list of documents says so before anybody has opened it
    // The unknown article is reported once and as a hint, since it does not keep the order out.
    EXPECT_EQ(errors.Count(AT_Hint), 1) << GetMeldungen();
    EXPECT_EQ(errors.Count(AT_Error), 0) << GetMeldungen();

    EXPECT_EQ(beleg->GetLieferAnschrift().GetOrt(), L"Lindau");
    EXPECT_EQ(beleg->GetLieferItKontakte().at(0).GetWert(), L"0711 1234");
    EXPECT_EQ(beleg->GetLieferTermin().GetStart(), Y_Date(2027, 3, 15));
    // Searches the recorded calls for the first one to this service, comparing only their service
    // names. Without the check below, a missing call would be read past the end.
    const auto aufbau = std::ranges::find(services.calls, L"$assemble_technik_pos", &TestServices::Call::service);
    ASSERT_NE(aufbau, services.calls.end());
    EXPECT_EQ(YItemClass(aufbau->request.get())->GetItemValue(L"assemblemode")->GetInt32Value(), assembleMode);
  }
};

// The temporary document lives until the whole statement has ended, so the pointer from get()
// stays valid during the check.
TEST_F(FremdeBestellungen, Gutmann) { PruefeBestellung(Empfange(FremdeDateien::Bestellung("GUTMANN")).get(), 3); }

TEST_F(FremdeBestellungen, WebShop) {
  const auto beleg = EmpfangeVomShop(FremdeDateien::Bestellung("WEBSHOP"));
  // The line below uses beleg, which may be null if the check has failed, so the test must stop
  // here in that case.
  ASSERT_NO_FATAL_FAILURE(PruefeBestellung(beleg.get(), 2));
  EXPECT_EQ(beleg->GetExterneBelegNr(), L"F-77");
}

TEST_F(FremdeBestellungen, WhatIsConfirmedForAnotherDayIsMadeForThatOne) {
  auto neu = EmpfangeVomShop(FremdeDateien::Bestellung("WEBSHOP"));
  ASSERT_TRUE(neu) << GetGruende();
  // The reference is taken before the move, because neu is empty afterwards. The document itself
  // lives on in vorgang, and the test goes on working with it there. The other tests do the same.
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
  ASSERT_TRUE(auftrag.AddTransferBelegNote(&eingang));
  // Asks the position anew at each call, so that the second answer shows whether the new date of
  // the document has reached it.
  const auto getTag = [&] { return auftrag.GetPositionsDaten()->pFirst()->GetLieferTermin().GetStart(); };
  EXPECT_EQ(getTag(), Y_Date(2027, 3, 15));  // as he wishes
  // The planning data are changed in a variable of their own. The order learns of the new day only
  // through SetPlanungsDaten.
  Y_BelegPlanung planung = std::as_const(auftrag).GetPlanungsDaten(false);
  Y_Termin zugesagt;
  zugesagt.MoveStartTo(Y_Date(2027, 4, 5));
  planung.GetTermine().SetLieferTermin(zugesagt);
  ASSERT_TRUE(auftrag.SetPlanungsDaten(planung));
  EXPECT_EQ(getTag(), Y_Date(2027, 4, 5));
}

// Neither format can say which design of a price table a window has. Its height and that of its shutter come in metres,
// and both are priced by the square metre there, as the insect screen is.
TEST_F(FremdeBestellungen, WhatIsPricedByATableHereIsBuiltAndBecomesAnOrder) {
  using namespace FremdeDateien;
  // Writes a measure with its value and unit only, without the mass_formel that Mass adds. Both
  // forms must be understood.
  const auto zahl = [](const std::string& name, const std::string& wert, const std::string& einheit) {
    return Wert(name, Wert("mass", wert) + Wert("einheit", einheit));
  };
  // The formula of the height has line breaks and blanks around 900.0 and must still count as 900.
  const std::string amFenster =
      Ersetzt(Zubehoer("1", "GITTER", "99"), "<masse/>",
              Wert("masse", zahl("anzahl", "1", "Stck") + zahl("breite", "1200", "mm") +
                                Ersetzt(Mass("hoehe", "900"), "<mass_formel>900", "<mass_formel>\n  900.0\n")));
  // Turns a row by the piece into one by the area: the height becomes 1.4 m and the quantity 1.6
  // m². The search text includes the closing "<", so that only a quantity of exactly 1 matches.
  const auto nachFlaeche = [](const std::string& zeile) {
    const std::string inMetern = Ersetzt(zeile, Mass("hoehe", "1400"), Mass("hoehe", "1.4", "m"));
    return Ersetzt(Ersetzt(inMetern, "<menge>1<", "<menge>1.6<"), "Stck", "m²");
  };
  const std::string fenster =
      Ersetzt(Ersetzt(nachFlaeche(Fenster("1", "1200", "1400", 2, "300", amFenster)), "FEST", "DK"), "<posextliste/>",
              Wert("posextliste", nachFlaeche(Rollladen("1200", "1400", "93.75"))));
  const std::string gitter = Ersetzt(
      Ersetzt(Ersetzt(FremdeDateien::Artikel("2", "GITTER", 1, "62.5"), "<menge>1<", "<menge>1.6<"), "Stck", "m²"),
      "<masse/>", Wert("masse", Mass("breite", "1200") + Mass("hoehe", "900.0")));
  // Both sources must give the same sums, although they are received in different ways.
  for (const std::string quelle : {"GUTMANN", "WEBSHOP"}) {
    const std::string datei = Bestellung(quelle, fenster + gitter);
    auto neu = quelle == "GUTMANN" ? Empfange(datei) : EmpfangeVomShop(datei);
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& empfangen = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    // The received document is stored and loaded before the order is made from it, so what the
    // order needs must survive that too.
    IBeleg& eingang = SpeichereUndLade(empfangen);
    // As sent, 1.6 m² at 300 are 480 for the window, at 93.75 they are 150 for the shutter and at
    // 62.5 they are 100 for the separate screen. With the screen of 99 at each of two windows that
    // makes 1558.
    EXPECT_EQ(eingang.GetBelegNettoSumme(Mandant), Betrag(2 * (480 + 150 + 99) + 100)) << quelle;
    // The order takes the own prices of 500, 168 and 110 instead of those sent, which makes 1666.
    EXPECT_EQ(Folge(L"Y_Auftrag", eingang).GetBelegNettoSumme(Mandant), Betrag(2 * (500 + 168 + 110) + 110)) << quelle;
    EXPECT_EQ(GetMeldungen(), "") << quelle;
  }
}

TEST_F(FremdeBestellungen, SoDoesAShutterWithoutAWindow) {
  using namespace FremdeDateien;
  // The technical data travel as text inside the row, so the blob is first turned into the string
  // form of an exchange value.
  const Y_ExchangeValue technik(L"tecdaten", X_Blob(Technik::CreateArtikelTechnik(1200, 1400)));
  std::string laden = Zeile("y_technikartikelentry", "ROLLO", 2, "100",
                            Wert("pos", "1") + Bauplan("ROLL", "1200", "1400") + "<posextliste/><zubliste/>" +
                                Wert("tecdaten", technik.GetStringValue().ToUtf8()) + Wert("servicebased", "false") +
                                Wert("technikauswertart", Wert("version_y_technikauswertart", "1")));
  laden = Ersetzt(Ersetzt(laden, "<menge>1<", "<menge>1.68<"), "Stck", "m²");
  // The width comes in metres here, yet the order must describe the shutter as 1200/1400 like one
  // that came in millimetres.
  auto neu = Empfange(Bestellung("GUTMANN", Ersetzt(laden, Mass("breite", "1200"), Mass("breite", "1.2", "m"))));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  const IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(2 * 168));
  EXPECT_EQ(auftrag.GetPositionsDaten()->pFirst()->GetVermassungsDescription(), L"Breite/Höhe: 1200/1400");
}

// It counts in the total, but no line of the invoice could name it.
TEST_F(FremdeBestellungen, AnAccessoryThatNobodyHasMatchedKeepsTheEInvoiceBackAndIsMissedOnPaper) {
  using namespace FremdeDateien;
  // The known article is the counter-check: what is refused or reported for UNBEKANNT must go
  // through without a word for GRIFF. The expectations therefore compare with nr instead of
  // standing there twice.
  for (const std::string nr : {"GRIFF", "UNBEKANNT"}) {
    auto neu = Empfange(Bestellung("GUTMANN", Fenster("1", "1200", "1400", 2, "480", Zubehoer("1", nr, "99"))));
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& eingang = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
    IBeleg& rechnung = Folge(L"Y_Rechnung", auftrag);
    Y_Error error;
    EXPECT_EQ(ERechnung::Erstelle(rechnung, *workSpace, {L"DEU"}, error) != nullptr, nr == "GRIFF");
    EXPECT_EQ(HatKey(error, L"ERF_ERR_ERECHNUNG_ZEILENSUMME"), nr != "GRIFF") << error.ToString().ToUtf8();
    Y_BelegFibuDatenErsteller fibu(nullptr);
    // The bookkeeping refuses the invoice as a whole, while the papers further down are made and
    // only carry a hint.
    EXPECT_EQ(fibu.DoWork(&rechnung, false, false), nr == "GRIFF");
    EXPECT_EQ(HatKey(fibu.GetError(), L"ERF_HINT_DRUCK_OHNE_ENTRY"), nr != "GRIFF");

    Y_BelegDruckDatenErsteller druck(workSpace.get(), nullptr);
    Y_BelegBestellDruckDatenErsteller bestellung(workSpace.get(), auftrag.GetPosTextSchema(), nullptr);
    Y_ExchangeItemClass provision(L"provision");
    Y_Report material;
    IBeleg& los = Folge(L"Y_BetriebsAuftrag", auftrag, &auftrag);
    using Fertigung = Y_BelegBereitstellungsDatenErsteller;
    // The lambdas use the printers and documents of this round by reference, so they must run
    // before the round ends.
    const std::function<bool()> papiere[] = {
        [&] { return druck.DoWork(&rechnung, Gp, {}, Y_AtLangtextExportFormat::String(), {}); },
        [&] { return auftrag.Visit(bestellung); },
        [&] { return Y_BelegVertreterUmsatzDatenErsteller(&provision).DoWork(&rechnung, {}); },
        [&] { return Y_BelegMaterialReporter(nullptr).DoWork(&auftrag, material); },
        [&] { return Fertigung(workSpace.get(), Fertigung::Mode_Standard, nullptr).DoWork(&los, Mandant, true); },
        [&] { return Y_BelegVekaIpsDatenErsteller(workSpace.get(), nullptr).DoWork(&los, {}); }};
    for (const auto& papier : papiere) {
      // Without this, the hint of one paper would also count for the next. Each must report the
      // missing accessory by itself.
      errors.Clear();
      EXPECT_TRUE(papier());
      EXPECT_EQ(errors.Has(L"ERF_HINT_DRUCK_OHNE_ENTRY"), nr != "GRIFF") << GetMeldungen();
    }
  }
}

TEST_F(FremdeBestellungen, ProductionLacksNoHandleWithoutAWordAlsoWhenItCostsNothing) {
  using namespace FremdeDateien;
  // At a price of 0 no sum would reveal that the handle is missing; only the hint can.
  auto neu = Empfange(Bestellung("GUTMANN", Fenster("1", "1200", "1400", 2, "480", Zubehoer("1", "UNBEKANNT", "0"))));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
  // Making the order may already have left messages. Only those of the production data are to
  // count below.
  errors.Clear();
  using Fertigung = Y_BelegBereitstellungsDatenErsteller;
  EXPECT_TRUE(Fertigung(workSpace.get(), Fertigung::Mode_Standard, nullptr).DoWork(&auftrag, Mandant, true));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_DRUCK_OHNE_ENTRY")) << GetMeldungen();
}

TEST_F(FremdeBestellungen, NorlatIsADialectOfOrgadata) {
  const auto beleg = Empfange(FremdeDateien::Orgadata("NORLAT"));
  ASSERT_TRUE(beleg) << GetGruende();
  EXPECT_EQ(Klassen(*beleg), L"T1:Y_TextEntry 1:Y_FreeArtikelEntry 2:Y_ImportedPositionEntry ");
  // Index 1 is the free article, as the text comes first.
  EXPECT_EQ(beleg->GetPositionsDaten()->pElement(1)->GetWarenGruppe(), Hier(Stammdaten::Zubehoer));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(9000));
}

TEST_F(FremdeBestellungen, OrgadataAndTheUserMatchesWhatIsLeft) {
  const auto beleg = Empfange(FremdeDateien::Orgadata());
  ASSERT_TRUE(beleg) << GetGruende();
  ASSERT_EQ(Klassen(*beleg), L"T1:Y_TextEntry 1:Y_FreeArtikelEntry 2:Y_ImportedPositionEntry ") << GetMeldungen();
  EXPECT_TRUE(beleg->GetNachfolgerBelegArt().IstAngebot());
  Y_PosTab& posTab = *beleg->GetPositionsDaten();
  EXPECT_EQ(posTab.pElement(1)->GetEigenAnteilEinzelPreisEk(Mandant), Betrag(900));

  Y_PosTabOrgadataDatenPruefer pruefer(Y_PosTabOrgadataDatenPruefer::ModeOrgadata, nullptr);
  Y_ErrorLog log;
  // A number that is unknown here as well gives no entry, so the imported position would stay as
  // it is.
  EXPECT_FALSE(pruefer.CreatePositionEntry(L"AUCH-NICHT", posTab.pLast(), log));
  // The new entry is built from the imported one before ExchangeAt puts it in that one's place, so
  // the source still exists while it is read.
  ASSERT_TRUE(posTab.ExchangeAt(posTab.GetLastPos(), pruefer.CreatePositionEntry(L"SONDER", posTab.pLast(), log)));
  // The exchange changes only the list of positions. The document is brought up to date before its
  // sum is asked for.
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(9000));
}

TEST_F(FremdeBestellungen, WhatTheOtherProgramHasTakenOffStaysOff) {
  using namespace FremdeDateien;
  for (const std::string absender : {"logikal", "NORLAT"}) {
    const auto beleg = Empfange(Ersetzt(Orgadata(absender, Tuer("1", "SONDER")), "<rab_betrag>0", "<rab_betrag>100"));
    ASSERT_TRUE(beleg) << GetGruende();
    EXPECT_EQ(Klassen(*beleg), L"1:Y_FreeArtikelEntry ");
    // Three doors at 1500 less 100 each make 4200.
    EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(4200)) << absender;

    // Also what it has taken off or added before that, of an article that exists here
    for (const auto& [grundPreis, summe] : {std::pair("<grd_preis>1400", 3900), {"<grd_preis>1600", 4500}}) {
      // Without "free" in its tags the row claims to be an article that is known here, and with
      // GRIFF it is one. It thus becomes a Y_ArtikelEntry, not a Y_FreeArtikelEntry.
      std::string tuer = Ersetzt(Ersetzt(Tuer("1", "GRIFF"), "<y_free", "<y_"), "</y_free", "</y_");
      // The base price is now 100 below or above the 1500, and the discount comes on top: three at
      // 1400 less 100 make 3900, three at 1600 less 100 make 4500.
      tuer = Ersetzt(Ersetzt(tuer, "<grd_preis>1500", grundPreis), "<rab_betrag>0", "<rab_betrag>100");
      const auto bekannte = Empfange(Orgadata(absender, tuer));
      ASSERT_TRUE(bekannte) << GetGruende();
      EXPECT_EQ(Klassen(*bekannte), L"1:Y_ArtikelEntry ");
      EXPECT_EQ(bekannte->GetBelegNettoSumme(Mandant), Betrag(summe)) << absender;
    }
  }
}

// Three sills of 2.5 m, and 300 screws at 0.225
TEST_F(FremdeBestellungen, WhatTheOtherProgramCountsInAnotherUnitCostsTheSameAndIsBoughtByTheOwnOne) {
  using namespace FremdeDateien;
  struct Fall {
    std::string absender, nr, menge, einheit, preis;
    double summe, einkauf;
  };
  // A sill of 2500 mm at 0.02 costs 50, so three cost 150; 3 times 100 screws at 0.225 cost 67.50.
  // The purchase price is that of one: for NORLAT 2500 times the 0.01 sent is 25 and 100 times
  // 0.01 is 1, while for logikal the 35 do not follow from the costs sent.
  const Fall faelle[] = {{"logikal", "BANK", "2500", "mm", "0.02", 150, 35},
                         {"NORLAT", "BANK", "2500", "mm", "0.02", 150, 25},  // which has told its own costs
                         {"NORLAT", "SCHRAUBE", "100", "Stck", "0.225", 67.5, 1}};
  for (const Fall& fall : faelle) {
    SCOPED_TRACE(fall.absender + " " + fall.nr);
    std::string zeile = Ersetzt(Ersetzt(Tuer("1", fall.nr), "<y_free", "<y_"), "</y_free", "</y_");
    zeile = Ersetzt(Ersetzt(zeile, "<menge>1", "<menge>" + fall.menge), "Stck", fall.einheit);
    // The price stands in the row several times, and each round replaces one more of them. The
    // same goes for the costs below.
    for (int i = 0; i < 4; ++i) zeile = Ersetzt(zeile, ">1500<", ">" + fall.preis + "<");
    for (int i = 0; i < 2; ++i) zeile = Ersetzt(zeile, ">900<", ">0.01<");
    auto neu = Empfange(Orgadata(fall.absender, zeile));
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& eingang = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    IBeleg& angebot = Folge(L"Y_Angebot", eingang);
    // The received document and the quote must agree, so neither the change of unit nor the own
    // sales price may alter the sum.
    for (const IBeleg* beleg : {&eingang, &angebot}) EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(fall.summe));
    EXPECT_EQ(angebot.GetPositionsDaten()->pFirst()->GetEigenAnteilEinzelPreisEk(Mandant), Betrag(fall.einkauf));
    EXPECT_EQ(GetMeldungen(), "");
  }
}

TEST_F(FremdeBestellungen, WhatTheSenderHasNotedStaysBeforeTheNoteOfTheArticle) {
  using namespace FremdeDateien;
  SetAntwort(L"stocksvc", L"$Y_ArtikelEntry", [](const Y_ExchangeItemClass&, Y_ExchangeItemClass& antwort) {
    // The leading :: is needed, because FremdeDateien has an Artikel of its own and both would be
    // found here. The data are created anew for each answer, since AdoptChildsFrom takes them
    // over.
    antwort.AdoptChildsFrom(*::Artikel::CreateDaten(::Artikel::Griff));
    antwort.SetItem(L"notiz", L"Im Lager");
  });
  // Adds the sender's note behind the empty measures, which the rows of both kinds contain.
  const auto mitNotiz = [](const std::string& zeile) {
    return Ersetzt(zeile, "<masse/>", "<masse/>" + Wert("posnotiz", "Links"));
  };
  const std::string griff = mitNotiz(FremdeDateien::Artikel("1", "GRIFF", 4, "12"));
  const std::string tuer = Ersetzt(Ersetzt(mitNotiz(Tuer("1", "GRIFF")), "<y_free", "<y_"), "</y_free", "</y_");
  // All four ways in are tried with the same note, as each reads its own format.
  const std::unique_ptr<Y_InTransferBeleg> belege[] = {
      Empfange(Bestellung("GUTMANN", griff)), EmpfangeVomShop(Bestellung("WEBSHOP", griff)),
      Empfange(Orgadata("logikal", tuer)), Empfange(Orgadata("NORLAT", tuer))};
  for (const auto& beleg : belege) {
    ASSERT_TRUE(beleg) << GetGruende();
    EXPECT_EQ(beleg->GetPositionsDaten()->pFirst()->GetNotiz(L"/"), L"Links/Im Lager");
  }
}

TEST_F(FremdeBestellungen, ANoteOrADeliveryTimeThatCannotBeReadKeepsNoOrderOut) {
  // The note is bare text, and "bald" is no number of days. Both stand in a position that is
  // otherwise in order.
  const std::string griffe = Ersetzt(FremdeDateien::Artikel("1", "GRIFF", 4, "12"), "<masse/>",
                                     "<masse/><hinweis>Links</hinweis><lieferinfo><tage>bald</tage></lieferinfo>");
  const auto eingang = Empfange(FremdeDateien::Bestellung("GUTMANN", griffe));
  ASSERT_TRUE(eingang) << GetGruende();
  // Four at 12 are still 48, so the unreadable parts have not damaged the rest of the position.
  EXPECT_EQ(eingang->GetBelegNettoSumme(Mandant), Betrag(48));
  EXPECT_EQ(errors.Count(AT_Error), 0) << GetMeldungen();
  // Both values must appear in the messages, so that the user can find out what was left out.
  for (const char* wert : {"Links", "bald"}) EXPECT_NE(GetMeldungen().find(wert), std::string::npos) << GetMeldungen();
}

// The windows of this company take one.
TEST_F(FremdeBestellungen, WhoOrdersASecondShutterDoesNotLoseItWithoutAWord) {
  using namespace FremdeDateien;
  const std::string laeden = Rollladen("1200", "1400", "150") + Rollladen("1000", "500", "70");
  auto neu = Empfange(Bestellung(
      "GUTMANN", Ersetzt(Fenster("1", "1200", "1400", 1, "480"), "<posextliste/>", Wert("posextliste", laeden))));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  // The received document still has both shutters and their prices; only the order made from it
  // cannot hold the second.
  EXPECT_EQ(eingang.GetBelegNettoSumme(Mandant), Betrag(480 + 150 + 70));
  // Clears what receiving has reported, so that the hint below must come from making the order.
  errors.Clear();
  Folge(L"Y_Auftrag", eingang);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_TECHNIK_OHNE_ANBAU")) << GetMeldungen();
}

TEST_F(FremdeBestellungen, FormulasAreUnderstoodWhateverTheSendersDecimalSeparator) {
  using namespace FremdeDateien;
  Y_NumberBaseFormat zahlen;
  zahlen.SetDecimalSeparator(L',');
  // Registered under the name of the standard format, the comma applies to whatever reads numbers
  // by it, not only to this test's own conversions.
  YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(), zahlen);
  // The formula counts, not the 900 beside it: the window's 1200 mm less 0.1 m are 1100. With a
  // point or a comma it must come out the same.
  for (const std::string formel : {"A1-0.1", "A1-0,1"}) {
    const std::string breite = Ersetzt(Mass("breite", "900"), "<mass_formel>900", "<mass_formel>" + formel);
    const std::string bank = Ersetzt(Zubehoer("1", "BANK", "11"), "<masse/>", Wert("masse", breite));
    const auto beleg = Empfange(Bestellung("GUTMANN", Fenster("1", "1200", "1400", 1, "480", bank)));
    ASSERT_TRUE(beleg) << GetGruende();
    const IPositionEntry& fenster = *beleg->GetPositionsDaten()->pFirst();
    EXPECT_EQ(fenster.GetZubehoerListe()->pFirst()->GetVermassungsDescription(), L"Breite: 1100") << formel;
    EXPECT_EQ(GetMeldungen(), "") << formel;
  }
  YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(), Y_NumberBaseFormat());
}

TEST_F(FremdeBestellungen, AWindowThatCannotBeBuiltKeepsItsAccessoriesAndOnlyItsOwnErrors) {
  using namespace FremdeDateien;
  // Windows of 100 by 100 and 200 by 100 cannot be built here, the one of 900 by 900 between them
  // can. It must not suffer from its neighbours.
  const auto beleg =
      Empfange(Bestellung("GUTMANN", Fenster("1", "100", "100", 1, "90", Zubehoer("1", "GRIFF", "11")) +
                                         Fenster("2", "900", "900", 1, "300") + Fenster("3", "200", "100", 1, "90")));
  ASSERT_TRUE(beleg) << GetGruende();
  ASSERT_EQ(Klassen(*beleg), L"1:Y_ImportedPositionEntry 2:Y_KonstruktionsEntry 3:Y_ImportedPositionEntry ");
  const Y_PosTab& posTab = *beleg->GetPositionsDaten();
  EXPECT_EQ(posTab.pFirst()->GetZubehoerListe()->Anzahl(), 1);
  EXPECT_NE(Fehler(posTab.pFirst()), L"");
  // Both fail for the same reason, so equal texts show that the last one has not collected the
  // errors of the first as well.
  EXPECT_EQ(Fehler(posTab.pLast()), Fehler(posTab.pFirst()));
  EXPECT_EQ(errors.Count(AT_Hint), 2) << "each is named once: " << GetMeldungen();
}

TEST_F(FremdeBestellungen, AMeasureThatIsABareNumberIsRefusedAndNotLost) {
  using namespace FremdeDateien;
  // The number stands directly in "breite", without the parts for value and unit that Mass writes.
  const std::string nackt = Wert("breite", "1200");
  const std::string bank = Ersetzt(Zubehoer("1", "GRIFF", "11"), "<masse/>", Wert("masse", nackt));
  // The bare number is tried in the window itself and in the accessory below it, since either one
  // must lead to the refusal of the whole document.
  for (const std::string& position : {Ersetzt(Fenster("1", "1200", "1400", 1, "480"), Mass("breite", "1200"), nackt),
                                      Fenster("1", "1200", "1400", 1, "480", bank)}) {
    EXPECT_FALSE(Empfange(Bestellung("GUTMANN", position)));
    EXPECT_TRUE(HatKey(gruende, L"YCORE_ERR_XITEM_INCOMPLETE")) << GetGruende();
    EXPECT_FALSE(EmpfangeVomShop(Bestellung("WEBSHOP", position)));
    EXPECT_TRUE(HatKey(gruende, L"YCORE_ERR_XITEM_INCOMPLETE")) << GetGruende();
  }
}

TEST_F(FremdeBestellungen, AValueThatCannotBeReadIsNamedOnceAndNotCalledMissing) {
  using namespace FremdeDateien;
  for (const std::string wert : {"<menge>", "<grd_preis>", "<rab_betrag>"}) {
    // The x goes in directly after the opening tag, so the value is there but is not a number.
    EXPECT_FALSE(Empfange(Ersetzt(Orgadata("logikal", Tuer("1", "SONDER")), wert, wert + "x")));
    const std::vector<Y_ErrorItem>& alle = gruende.ErrorItemListe();
    // The reasons are counted by their key. A second entry for the same value would only confuse
    // the reader, just as the claim below that it is missing would.
    EXPECT_EQ(std::ranges::count(alle, L"YCORE_ERR_XVALUE_FORMAT", &Y_ErrorItem::GetKey), 1) << GetGruende();
    EXPECT_FALSE(HatKey(gruende, L"YAPPFW_ERR_MISSING_XVALUE")) << GetGruende();
  }
}

TEST_F(FremdeBestellungen, WhatNobodyHasMatchedIsMissedInTheOrderAndWhatIsBelowAWindowIsTaxed) {
  using namespace FremdeDateien;
  // Neither the shutter nor the accessory below the window is known here, nor is the article in
  // position 2. Only the window itself can be built.
  const std::string laden = Ersetzt(Rollladen("1200", "1400", "150"), "<nr>ROLL", "<nr>KEINER");
  const std::string fenster = Ersetzt(Fenster("1", "1200", "1400", 2, "480", Zubehoer("1", "UNBEKANNT", "11")),
                                      "<posextliste/>", Wert("posextliste", laden));
  auto neu = Empfange(Bestellung("GUTMANN", fenster + FremdeDateien::Artikel("2", "AUCH-NICHT", 1, "99")));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& empfangen = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  empfangen.GetPositionsDaten()->pFirst()->GetZubehoerListe()->pFirst()->SetMwst(Y_ID(5));  // a key of the sender
  errors.Clear();
  const IBeleg& auftrag = Folge(L"Y_Auftrag", empfangen);
  // Position 2 is left out of the order, while the unknown parts below the window come along with
  // it.
  EXPECT_EQ(Klassen(auftrag), L"1:Y_KonstruktionsEntry ");
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ENTRY_NOT_SUPPORTED_BY_BELEG")) << GetMeldungen();
  EXPECT_TRUE(errors.Has(L"Position 2 (AUCH-NICHT)")) << GetMeldungen();
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VALIDATE_IMPORTED_POSTABENTRY")) << "the window: " << GetMeldungen();
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1299.74));
  // 1299.74 with 19 % on top is 1546.69. If the accessory with the foreign key or the unknown
  // shutter went untaxed, it would be less.
  EXPECT_EQ(auftrag.GetBelegBruttoSumme(Mandant), Betrag(1546.69));
  errors.Clear();
  // The window has already gone into the first order, so the second is empty. Its unknown parts
  // must not be reported again.
  EXPECT_EQ(Klassen(Folge(L"Y_Auftrag", empfangen)), L"");
  EXPECT_FALSE(errors.Has(L"ERF_HINT_VALIDATE_IMPORTED_POSTABENTRY")) << "the window is in the first order";
}

TEST_F(FremdeBestellungen, GoodsByTheMetreThatComeWithoutMeasuresAreSoldInTheQuantityOrdered) {
  const std::string bank =
      Ersetzt(Ersetzt(FremdeDateien::Artikel("1", "BANK", 2, "24"), "<menge>1", "<menge>2.5"), "Stck", "m");
  // Once there are no measures at all, and once only a number of pieces without a width. In both
  // cases no length can be worked out, and the 2.5 m ordered must stand.
  for (const std::string breite : {"", "<masse><anzahl><mass>1</mass><einheit>Stck</einheit></anzahl></masse>"}) {
    const auto eingang =
        Empfange(FremdeDateien::Bestellung("GUTMANN", breite.empty() ? bank : Ersetzt(bank, "<masse/>", breite)));
    ASSERT_TRUE(eingang) << GetGruende();
    // Two pieces of 2.5 m at 24 a metre are 120.
    EXPECT_EQ(eingang->GetBelegNettoSumme(Mandant), Betrag(120)) << breite;
  }
}

// A sill of 1,200 mm that a partner reckons at 12.00 costs 28.80 here, at 24.00 a metre, and weighs 1.32 kg.
TEST_F(FremdeBestellungen, GoodsOrderedInMillimetresOrCutToMeasureAreCountedByTheMetre) {
  using namespace FremdeDateien;
  // The value is in millimetres and the formula beside it in metres. Both mean the same width.
  const std::string breite = Ersetzt(Mass("breite", "1200"), "<mass_formel>1200", "<mass_formel>1.2");
  struct Fall {
    std::string quelle, menge, einheit, preis;
  };
  // 1200 mm at 0.01 and one piece at 12 are the same 12.00 in different units, so all four cases
  // share the expectations below.
  const Fall faelle[] = {{"GUTMANN", "1200", "mm", "0.01"},
                         {"WEBSHOP", "1200", "mm", "0.01"},
                         {"GUTMANN", "1", "Stck", "12"},
                         {"WEBSHOP", "1", "Stck", "12"}};
  for (const Fall& fall : faelle) {
    const auto bestellt = [&](const std::string& bank) {
      return Ersetzt(Ersetzt(Ersetzt(bank, "<menge>1", "<menge>" + fall.menge), "Stck", fall.einheit), "<masse/>",
                     Wert("masse", breite));
    };
    // The same sill also lies below a window as an accessory, to be counted just like the one in a
    // position of its own.
    const std::string fenster = Fenster("2", "1200", "1400", 1, "480", bestellt(Zubehoer("1", "BANK", fall.preis)));
    const std::string datei =
        Bestellung(fall.quelle, bestellt(FremdeDateien::Artikel("1", "BANK", 1, fall.preis)) + fenster);
    auto neu = fall.quelle == "GUTMANN" ? Empfange(datei) : EmpfangeVomShop(datei);
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& eingang = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
    // The received document keeps the partner's 12.00. The order reckons 1.2 m at the own 24.00,
    // which is 28.80.
    for (const auto& [beleg, preis] : {std::pair(&eingang, 12.00), std::pair(&auftrag, 28.80)}) {
      const IPositionEntry& position = *beleg->GetPositionsDaten()->pFirst();
      const IZubehoerEntry& zubehoer = *beleg->GetPositionsDaten()->pLast()->GetZubehoerListe()->pFirst();
      // Position and accessory have different types. The casts give the list one common type, so
      // that both go through the same checks.
      for (const IPosTabEntry* bank :
           {static_cast<const IPosTabEntry*>(&position), static_cast<const IPosTabEntry*>(&zubehoer)}) {
        EXPECT_EQ(bank->GetAuszuweisendenGesamtPreis(Mandant), Betrag(preis)) << fall.quelle << fall.einheit;
        // The weight is kept per metre, so it gives the 1.1 kg times 1.2 m only if the quantity is
        // also in metres and not in pieces or millimetres.
        EXPECT_EQ(bank->GetGewicht().GetValue() * bank->GetMenge().GetValue(), 1.1 * 1.2) << "kg";
        EXPECT_EQ(bank->GetArtikelMenge().GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit).ToString(), L"1.200");
      }
    }
    EXPECT_EQ(GetMeldungen(), "") << fall.quelle << fall.einheit;
  }
}

TEST_F(FremdeBestellungen, WhoMeasuresASillAnewThatCameInMetresDoesSoInTheOwnUnit) {
  using namespace FremdeDateien;
  // What converts into no pieces stays: a count in minutes, say
  const std::string masse = Wert("masse", Mass("anzahl", "1", "min") + Mass("breite", "1.2", "m"));
  auto neu = Empfange(Bestellung("GUTMANN", Ersetzt(FremdeDateien::Artikel("1", "BANK", 1, "12"), "<masse/>", masse)));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  IBeleg& auftrag = Folge(L"Y_Auftrag", eingang);
  // The width came as 1.2 m, so 1.2 times 24 is charged; the count in minutes has no influence.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(28.80)) << GetMeldungen();
  // The new 900 is meant in millimetres. If the unit of the sender were kept, it would be taken
  // for 900 metres.
  ASSERT_TRUE(::Artikel::SetzeMasse(*auftrag.GetPositionsDaten()->pFirst(), {.breite = 900}));
  // The positions are renewed before the document, so that its sum is formed from their new
  // prices.
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
  // 0.9 m at 24 a metre.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(21.60));
}

// Their measures say how many pieces an area is, and nothing of three sets or three metres of them.
TEST_F(FremdeBestellungen, InsectScreensThatComeNeitherByThePieceNorByTheAreaKeepTheirNumber) {
  using namespace FremdeDateien;
  const std::string masse = Wert("masse", Mass("breite", "1200") + Mass("hoehe", "900"));
  // Three metres of an article that is priced by the piece or the area here; both the quantity and
  // its unit are replaced.
  const std::string drei = Ersetzt(Ersetzt(FremdeDateien::Artikel("1", "GITTER", 1, "100"), "<menge>1<", "<menge>3<"),
                                   "<einheit>Stck", "<einheit>m");
  auto neu = Empfange(Bestellung("GUTMANN", Ersetzt(drei, "<masse/>", masse)));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  // Three at the own 110. The 1.2 by 0.9 m of the measures must not turn the three into another
  // number.
  EXPECT_EQ(Folge(L"Y_Auftrag", eingang).GetBelegNettoSumme(Mandant), Betrag(330));
  // The unit does not fit the price, so the user is told even though the order has a sum.
  EXPECT_TRUE(errors.Has(L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT")) << GetMeldungen();
}

// Rounded, 0.014 would be 0.01: taken for an agreement on four tenths more, it would make the own 0.15 an 0.21.
TEST_F(FremdeBestellungen, AUnitPriceInFractionsOfACentIsNoAgreementOnTheOwnPrices) {
  bool changed = false;
  // Receives, inserts and answers a document. It uses Verlange because the ASSERT macros cannot
  // leave a function that returns a value. The reference stays valid after the return, since the
  // document made by Folge is not held here.
  const auto beantworte = [&](std::unique_ptr<Y_InTransferBeleg> neu, const Y_LStringW& klasse,
                              double rabatt = 0) -> IBeleg& {
    Verlange(neu != nullptr, "receiving " + GetGruende());
    IBeleg& eingang = *neu;
    Verlange(vorgang->InsertBeleg(std::move(neu), true), "inserting");
    Y_ArtikelPreis& preis = eingang.GetPositionsDaten()->pFirst()->GetDaten().m_artikelPreis;
    // The discount is entered in the received document, before the order is made from it.
    Verlange(preis.ChangeRabattProzentExternTo(Mandant, rabatt, changed), "a discount there");
    return Folge(klasse, eingang);
  };
  const std::string schrauben = FremdeDateien::Artikel("1", "SCHRAUBE", 3000, "0.014");
  IBeleg& gelesene = Neu(L"Y_Auftrag");
  ASSERT_TRUE(EmpfangePositionen(gelesene, FremdeDateien::Bestellung("GUTMANN", schrauben))) << GetGruende();
  // 3000 screws at the own 0.15, where the sender's 0.014 would give only 42.
  EXPECT_EQ(gelesene.GetBelegNettoSumme(Mandant), Betrag(450));
  // A discount of 10 % that was carried over would make 405 of the 450.
  for (const double rabatt : {0, 10})  // the order has its own
    EXPECT_EQ(beantworte(EmpfangeVomShop(FremdeDateien::Bestellung("WEBSHOP", schrauben)), L"Y_Auftrag", rabatt)
                  .GetBelegNettoSumme(Mandant),
              Betrag(450));

  // Nor is one that a branch has agreed with its own customer
  IPositionEntry& position = *gelesene.GetPositionsDaten()->pFirst();
  // Now the own order is given the low price. It is then sent out and received again, so it is a
  // document of this program that carries the fraction of a cent.
  ASSERT_TRUE(position.GetDaten().m_artikelPreis.ChangeArtikelPreisTo(Mandant, 0.014, changed));
  Y_OutTransferBeleg& ausgang = *Folge(L"Y_AusgehenderAustauschBeleg", gelesene, &gelesene).GetOutTransferBeleg();
  ausgang.SetTransferNummer(Y_LStringW(L"K-100"));
  EXPECT_EQ(beantworte(Empfange(Sende(ausgang)), L"Y_Angebot").GetBelegNettoSumme(Mandant), Betrag(450));
}

TEST_F(FremdeBestellungen, WhatHasNoPriceHereCostsWhatWasSentToItsLastPlace) {
  // The module answers for the stock as a whole. The answer set after it replaces only the renewal
  // of an article.
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  SetAntwort(L"stocksvc", L"$renew_artikelentry", [](const auto&, Y_ExchangeItemClass& antwort) {
    auto daten = Artikel::CreateDaten(Artikel::Schraube);
    // All three prices are emptied, so that nothing is left here from which a price of its own
    // could be formed.
    for (const Y_LStringW& key : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
      daten->GetItemClass(L"artikeleinzelpreis")->SetItem(key, Y_Currency());
    antwort.AdoptChildsFrom(*daten);
  });
  const std::string schrauben = Ersetzt(FremdeDateien::Artikel("1", "SCHRAUBE", 1, "0.014"), "<menge>1", "<menge>3000");
  auto neu = Empfange(FremdeDateien::Bestellung("GUTMANN", schrauben));
  ASSERT_TRUE(neu) << GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  // 3000 at 0.014 are 42. Rounded to 0.01 before multiplying, it would be 30.
  EXPECT_EQ(Folge(L"Y_Auftrag", eingang).GetBelegNettoSumme(Mandant), Betrag(42));
}

// Bought at 7.00, with a profit of 50 % on top, and no sales price of its own
TEST_F(FremdeBestellungen, WhatIsSoldByItsCostsIsNotSoldAtCostBelowAWindowOfTheShop) {
  using namespace FremdeDateien;
  // Reading the accessory and renewing it must give the same data. If only one were changed, the
  // usual sales price could come back with the other.
  for (const Y_LStringW& service : Y_String_Array{L"$Y_ZubehoerEntry", L"$renew_zubehoerentry"})
    SetAntwort(L"stocksvc", service, [](const auto&, Y_ExchangeItemClass& antwort) {
      auto daten = ::Artikel::CreateDaten(::Artikel::Griff);
      Y_ExchangeItemClass& preis = *daten->GetItemClass(L"artikeleinzelpreis");
      Y_PreisDBSchema saetze;
      saetze.SetGewinnSatz(50);
      // The old rates are taken out first, so that the new ones do not stand beside them under the
      // same name.
      preis.ExtractItemAlive(L"saveddeckungsbeitragsschema");
      saetze.ToExchangeItem(&preis.AddNew<Y_ExchangeItemClass>(L"saveddeckungsbeitragsschema"));
      preis.SetItem(L"vkpreis", Y_Currency());
      antwort.AdoptChildsFrom(*daten);
    });
  const std::string fenster = Fenster("1", "1200", "1400", 1, "480", Zubehoer("1", "GRIFF", "11"));
  for (const std::string quelle : {"GUTMANN", "WEBSHOP"}) {
    auto neu =
        quelle == "GUTMANN" ? Empfange(Bestellung(quelle, fenster)) : EmpfangeVomShop(Bestellung(quelle, fenster));
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& eingang = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    // The received document counts what was sent, 480 for the window and 11 for the handle.
    EXPECT_EQ(eingang.GetBelegNettoSumme(Mandant), Betrag(480 + 11)) << quelle;
    const IZubehoerEntry& griff =
        *Folge(L"Y_Auftrag", eingang).GetPositionsDaten()->pFirst()->GetZubehoerListe()->pFirst();
    // 7.00 with 50 % on top is 10.50, neither the 7.00 of the costs nor the 11 that were sent.
    EXPECT_EQ(griff.GetAuszuweisendenGesamtPreis(Mandant), Betrag(10.50)) << quelle;
  }
}

// The user is told when the table has no price for it.
TEST_F(FremdeBestellungen, AnAccessoryOfADesignThatOnlyTheShopKnowsIsSoldAtThePriceSent) {
  using namespace FremdeDateien;
  const struct {
    std::string klasse, ausfuehrung;
    // The price expected in the order. In the first case it is the 99 that were sent; in the
    // second it differs from them, so the own table has given it.
    double preis;
  } cases[] = {{"y_zubehoerentry", "EDELSTAHL", 99}, {"y_freezubehoerentry", "GEWEBE", 80}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.klasse);
    const std::string gitter =
        Zeile(c.klasse, "GITTER", 1, "99",
              Wert("zub", "1") + Wert("preistab_nr", "GITTER") + Wert("preistab_formel", c.ausfuehrung) +
                  Wert("masse", Mass("anzahl", "1", "Stck") + Mass("breite", "900") + Mass("hoehe", "800")));
    auto neu = EmpfangeVomShop(Bestellung("WEBSHOP", Fenster("1", "1200", "1400", 1, "480", gitter)));
    ASSERT_TRUE(neu) << GetGruende();
    IBeleg& eingang = *neu;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
    errors.Clear();
    const IPositionEntry& fenster = *Folge(L"Y_Auftrag", eingang).GetPositionsDaten()->pFirst();
    const IZubehoerEntry& verkauft = *fenster.GetZubehoerListe()->pFirst();
    // Even without a price in the table the accessory counts as matched and does not stay an
    // imported one.
    EXPECT_FALSE(verkauft.IsImported());
    EXPECT_EQ(verkauft.GetAuszuweisendenGesamtPreis(Mandant), Betrag(c.preis));
    // Only the case that falls back on the price sent is reported, and its 99 serves to tell the
    // two apart.
    EXPECT_EQ(errors.Has(L"ERF_ERR_PREISTAB_VALUE_INVALID"), c.preis == 99) << GetMeldungen();
  }
}

TEST_F(FremdeBestellungen, NobodyDeliversForNothingWithoutAWordWhatTheShopSendsWithoutAQuantity) {
  using namespace FremdeDateien;
  // The quantity of 1 is the counter-check, which must bring no hint.
  for (const std::string menge : {"0", "1"}) {
    const auto mal = [&](const std::string& zeile) { return Ersetzt(zeile, "<menge>1", "<menge>" + menge); };
    const std::string laden = Wert("posextliste", mal(Rollladen("1200", "1400", "150")));
    // The missing quantity is tried in a position, in an accessory and in a shutter below a
    // window.
    for (const std::string& position : {mal(FremdeDateien::Artikel("1", "GRIFF", 2, "12")),
                                        Fenster("1", "1200", "1400", 1, "480", mal(Zubehoer("1", "GRIFF", "11"))),
                                        Ersetzt(Fenster("1", "1200", "1400", 1, "480"), "<posextliste/>", laden)}) {
      // The document is accepted even with a quantity of 0; the user only gets a hint.
      EXPECT_TRUE(EmpfangeVomShop(Bestellung("WEBSHOP", position))) << GetGruende();
      EXPECT_EQ(errors.Has(L"ERF_HINT_IMPORT_OHNE_MENGE"), menge == "0") << GetMeldungen();
      errors.Clear();
    }
  }
}

TEST_F(FremdeBestellungen, PositionsJoinAQuoteAndAreEvaluatedHere) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  // The quote already has a position with a number of its own. It must stay in front unchanged,
  // and the received ones follow with the numbers they came with.
  AddPosition(angebot, 1, 100).SetPosNbr(Y_LStringW(L"9"));
  ASSERT_TRUE(EmpfangePositionen(angebot, FremdeDateien::Bestellung("GUTMANN"))) << GetGruende();
  EXPECT_EQ(Klassen(angebot),
            L"9:Y_FreeArtikelEntry 1:Y_KonstruktionsEntry 2:Y_ImportedPositionEntry 3:Y_ArtikelEntry ");
  EXPECT_EQ(angebot.GetPositionsDaten()->pFirst()->GetAuszuweisendenGesamtPreis(Mandant), Betrag(100));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(1251.74));
  EXPECT_EQ(angebot.GetBelegBruttoSumme(Mandant), Betrag(1489.57)) << "also what nobody knows is taxed";
  ASSERT_TRUE(angebot.ChangeMwstKeyTo(Hier(Stammdaten::Mwst7), nullptr) && angebot.AktualisiereGpPreise(1.5, nullptr));
  // 1251.74 with 7 % instead of 19 % on top. The position that was not matched follows the change
  // as well, or the sum would be higher.
  EXPECT_EQ(angebot.GetBelegBruttoSumme(Mandant), Betrag(1339.36));
  // 1251.74 times 1.5 would be 1877.61. The expected cent more shows that the rate is applied to
  // the parts and rounded before they are added.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Gp), Betrag(1877.62)) << "and follows the rate";
}

TEST_F(FremdeBestellungen, APositionThatCannotBeBuiltJoinsAQuoteWithItsVatAndWhyOneIsNotPricedIsSaid) {
  // Lets one service fail and then tries to add the same positions to a quote, so that the two
  // failures can be compared.
  const auto versuche = [&](IBeleg& angebot, const Y_LStringW& ausfall) {
    services.fails = [&](const TestServices::Call& call) { return call.service == ausfall; };
    return EmpfangePositionen(angebot, FremdeDateien::Bestellung("GUTMANN"));
  };
  IBeleg &ungebaut = Neu(L"Y_Angebot"), &ohnePreis = Neu(L"Y_Angebot");
  EXPECT_TRUE(versuche(ungebaut, L"$assemble_technik_pos")) << GetGruende();
  // Without the building of the window the positions still come in, and the sum is formed without
  // the own price for it. The line below has 19 % of VAT on all of it.
  EXPECT_EQ(ungebaut.GetBelegNettoSumme(Mandant), Betrag(1131));
  EXPECT_EQ(ungebaut.GetBelegBruttoSumme(Mandant), Betrag(1345.89));
  // If the window can be built but not priced, nothing is accepted, and the reason given by the
  // failed call must reach the user.
  EXPECT_FALSE(versuche(ohnePreis, L"$renew_technik_pos"));
  EXPECT_NE(gruende.ToString().ToUtf8().find("Keine Verbindung."), std::string::npos) << GetGruende();
}
}  // namespace

/*
 * Checks what becomes of the positions in received orders whose article numbers, parts or pictures
 * the own master data may not know. A test puts together the text of an order, lets Lies receive
 * it, and then looks at the position table or at the requests that the service doubles have
 * recorded. A position that was not matched stays an imported entry until
 * Y_PosTabTransferDatenPruefer builds an own entry from it and a chosen number. The received
 * document stays in the member beleg, on which the tables and entries in use depend.
 */
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YHostCall.h"
#include "platform/screen/YPictureSourceRegistry.h"
#include "support/FremdeDateien.h"
#include "support/Print.h"
#include "support/TestBild.h"
#include "support/TestTransfer.h"

namespace {
using namespace FremdeDateien;
using Item = Y_ExchangeItemClass;

class FremdeZeilen : public testing::Test, public TestTransfer {
 protected:
  // The result refers into beleg, so a second call replaces the document and ends the life of the
  // first table. Take what you need from one order before you read the next.
  Y_PosTab& Lies(const std::string& quelle, const std::string& positionen) {
    const std::string datei = Bestellung(quelle, positionen);
    // The sender decides which way the file takes: WEBSHOP has an entrance of its own, and the
    // other names share the general one.
    beleg = quelle == "WEBSHOP" ? EmpfangeVomShop(datei) : Empfange(datei);
    Verlange(beleg != nullptr, "reading " + GetGruende());
    return *beleg->GetPositionsDaten();
  }
  static std::string Nummern(Y_PosTab& posTab) {  // of all levels; one that stayed imported has a question mark
    std::string nummern;
    Y_LumoVisitorHelper::ForEachEntry(posTab, [&](IPosTabEntry& entry) {
      nummern += entry.GetArtikelNr().ToUtf8() + (entry.IsImported() ? "? " : " ");
      return true;
    });
    return nummern;
  }
  // Searches from the back, so the latest request to a service is found even if other services
  // were called after it. A service that was not called fails here with its name, before the end
  // iterator could be dereferenced.
  const Item& LetzteAnfrage(const Y_LStringW& service) const {
    const auto call =
        std::ranges::find(services.calls.rbegin(), services.calls.rend(), service, &TestServices::Call::service);
    Verlange(call != services.calls.rend(), "finding a call of " + service.ToUtf8());
    return *YItemClass(call->request.get());
  }
  // Gives the names in their stored order with a blank after each. A comparison therefore checks
  // the order too, and an expected text has to end in a blank.
  static std::string Keys(const Y_ExchangeNode& item) {
    std::string keys;
    for (const auto& kind : item) keys += kind->GetName().ToUtf8() + " ";
    return keys;
  }
  // Works on a row that holds the list as an empty element, such as <posextliste/>, and puts the
  // filled element in its place.
  static std::string Mit(const std::string& zeile, const std::string& liste, const std::string& inhalt) {
    return Ersetzt(zeile, "<" + liste + "/>", Wert(liste, inhalt));
  }

  std::unique_ptr<Y_InTransferBeleg> beleg;
};

TEST_F(FremdeZeilen, OnlyGutmannSendsPartsListsAndWhatIsUnknownBelowAPositionStaysThere) {
  const std::string schraube = Zeile("y_stuecklistentry", "SCHRAUBE", 2, "0.1", "<masse/>");
  // The screw becomes a part of the grip, one level below the accessory, while NEU is added to the
  // window itself.
  const std::string griff =
      Ersetzt(Zubehoer("1", "GRIFF", "11"), "<masse/>", "<masse/>" + Wert("folgezubliste", schraube));
  const std::string fenster = Fenster("1", "900", "900", 1, "300", griff + Zubehoer("2", "NEU", "5"));
  // The same text is read twice. The first sender gets four entries; for the shop SCHRAUBE is
  // dropped, and NEU remains as an imported entry in both.
  EXPECT_EQ(Nummern(Lies("GUTMANN", fenster)), "FEST GRIFF SCHRAUBE NEU? ");
  EXPECT_EQ(Nummern(Lies("WEBSHOP", fenster)), "FEST GRIFF NEU? ");
  EXPECT_EQ(beleg->GetPositionsDaten()->pFirst()->GetZubehoerListe()->pLast()->GetPosNbr().ToString(), L"2");
}

TEST_F(FremdeZeilen, TheModuleBuildsFromTheSendersStepsAndTheOwnMasterData) {
  const std::string fenster = Mit(Fenster("1", "900", "800", 1, "300"), "posextliste", Rollladen("900", "800", "70"));
  for (const std::string quelle : {"GUTMANN", "WEBSHOP"}) {
    EXPECT_EQ(Nummern(Lies(quelle, fenster)), "FEST ROLL ");
    // The shop's positions carry one more key, in the request for the window and in that for its
    // add-on alike. The blank at its end lets it fit into the expected lists.
    const std::string kennung = quelle == "WEBSHOP" ? "ekennung " : "";
    const Item& anfrage = LetzteAnfrage(L"$assemble_technik_pos");
    EXPECT_EQ(Keys(anfrage),
              "assemblemode id nr modulname modulsektion modulclass preistabelle preistabellenformel gp_sprachcode "
              "sprachcode technikauswertart technik_update grunddaten grunddaten_kurzbez technikdaten " +
                  kennung + "anbauten ");
    EXPECT_EQ(Keys(*anfrage.GetItemSequence(L"anbauten")->GetItemClassByIdx(0)),
              "id nr preistabelle preistabellenformel modulname modulsektion modulclass technikauswertart "
              "technik_update grunddaten grunddaten_kurzbez " +
                  kennung);
  }
}

TEST_F(FremdeZeilen, AWindowWithoutStepsIsNotBuilt) {
  const std::string fenster = Fenster("1", "900", "800", 1, "300");
  // Start and end tag are renamed separately, because the search for "<technik_update" does not
  // find "</technik_update". With only one of them changed the text would no longer be
  // well-formed.
  const std::string ohne = Ersetzt(Ersetzt(fenster, "<technik_update", "<anderes"), "</technik_update", "</anderes");
  // The window without steps comes first, so the result also shows that it does not keep the next
  // one from being built.
  EXPECT_EQ(Nummern(Lies("GUTMANN", ohne + fenster)), "FEST? FEST ");
  EXPECT_NE(GetMeldungen().find("technik_update"), std::string::npos);
}

TEST_F(FremdeZeilen, TheStepsOutliveAWrongChoiceOfTheUserAndTheWindowCanBeOrdered) {
  // F1 takes the place of a known number, so the position stays imported and can be matched by
  // hand.
  Y_PosTab& posTab = Lies("GUTMANN", Ersetzt(Fenster("1", "1200", "1400", 2, "480"), "FEST", "F1"));
  IPositionEntry* const fremd = posTab.pFirst();
  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
  Y_ErrorLog log;
  // The refused choice must leave the imported entry as it was, for the next call builds from the
  // same entry.
  EXPECT_FALSE(pruefer.CreatePositionEntry(L"F2", fremd, log));
  auto fenster = pruefer.CreatePositionEntry(L"DK", fremd, log);
  ASSERT_TRUE(fenster) << pruefer.GetError().ToString().ToUtf8();
  EXPECT_EQ(fenster->GetArtikelNr(), L"DK");
  EXPECT_EQ(Keys(LetzteAnfrage(L"y_inputsvcentry_for_transfer")), "key ");
  // Compared with the request to assemble a window, this one has neither assemblemode nor nr; the
  // steps in technik_update are sent along in both.
  EXPECT_EQ(Keys(LetzteAnfrage(L"$check_technik_pos")),
            "id modulname modulsektion modulclass preistabelle preistabellenformel gp_sprachcode sprachcode "
            "technikauswertart technik_update grunddaten grunddaten_kurzbez technikdaten anbauten ");

  // The table takes the new entry over in place of the imported one, so fremd is not used from
  // here on.
  ASSERT_TRUE(posTab.ExchangeAt(Y_ListPos(0), std::move(fenster)));
  // The reference is taken before the move, since beleg is null afterwards while the document
  // lives on in the process.
  IBeleg& eingang = *beleg;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(beleg), true));
  // Two windows at 500 each make 1000: the order does not go by the 480 that the file gives as
  // price.
  EXPECT_EQ(Folge(L"Y_Auftrag", eingang).GetBelegNettoSumme(Mandant), Betrag(2 * 500)) << GetMeldungen();
}

TEST_F(FremdeZeilen, OfAnImportedPositionTheGridChangesOnlyNumberAndText) {
  IPositionEntry& fremd = *Lies("GUTMANN", Artikel("1", "NEU", 2, "40")).pFirst();
  Y_ViewContainer eingabe({}, VcDataMandant);
  const std::map<int, Y_ViewValue> werte{{4, Y_LStringW(L"7")}, {10, 5}, {16, 3.0}, {18, Betrag(1)}};
  // Fills 23 cells. A cell that has no value of its own says whether the next one has: cell 3 is
  // true because werte has a 4, and cell 5 is false because it has no 6.
  for (int zelle = 0; zelle < 23; ++zelle)
    eingabe.Add(werte.contains(zelle) ? werte.at(zelle) : Y_ViewValue(werte.contains(zelle + 1)));
  ASSERT_TRUE(fremd.FromViewContainer(eingabe));

  // The row that is read back is laid out differently from the one typed in: the number went in at
  // cell 4 and comes out at cell 6. The 5 pieces and the amount of 1 are ignored, so there are
  // still 2 pieces at 40, which is 80.
  Y_ViewContainerSequenz zeilen;
  ASSERT_TRUE(fremd.ToViewContainer(zeilen));
  const Y_ViewContainer& zeile = *zeilen.pFirst();
  EXPECT_EQ(zeile.ValueAt<Y_LStringW>(2), L"Y_ImportedPositionEntry");
  EXPECT_NE(zeile.ValueAt<int>(4), 0);  // it shows that it has errors
  EXPECT_EQ(zeile.ValueAt<Y_LStringW>(6), L"7");
  EXPECT_EQ(zeile.ValueAt<int>(12), 2);
  EXPECT_EQ(zeile.ValueAt<Y_LStringW>(16), L"NEU");
  EXPECT_EQ(zeile.ValueAt<Y_Currency>(31), Betrag(80));
}

TEST_F(FremdeZeilen, WhatNobodyMatchedCountsInNoOffer) {
  const std::string fenster = Fenster("1", "900", "900", 2, "300", Zubehoer("1", "NEU", "11"));
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(EmpfangePositionen(angebot, Bestellung("GUTMANN", fenster + Artikel("2", "NEU", 1, "99"))));
  // Shows that the positions count at first. Without this check, the 0 at the end would also come
  // from a document that had never counted them.
  ASSERT_GT(angebot.GetBelegNettoSumme(Mandant), Betrag(99));
  // Only the positions are made optional. The unmatched accessory below the window has to follow
  // its position out of the sum.
  for (IPositionEntry* position : *angebot.GetPositionsDaten())
    position->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  angebot.AktualisiereAlles();
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(0));
}

TEST_F(FremdeZeilen, AnInvoiceThatAsksForWhatNobodyMatchedDoesNotBillIt) {
  IBeleg &auftrag = Neu(L"Y_Auftrag"), &rechnung = Neu(L"Y_Rechnung");
  ASSERT_TRUE(EmpfangePositionen(auftrag, Bestellung("GUTMANN", Artikel("1", "NEU", 2, "99"))));
  Y_PosUebDataListe auswahl;
  // The selection names the line by its Kid, so the invoice is asked for exactly this one. Had it
  // been taken over, the sum would be 2 x 99 = 198.
  auswahl.AddTail(Y_PosUebData(auftrag.GetPositionsDaten()->pFirst()->GetKid(), {}));
  Y_BelegListe geaendert;
  rechnung.UebernehmePositionenAusBeleg(&auftrag, geaendert, auswahl);
  rechnung.AktualisiereAlles();
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(0));  // the next one would bill it too
}

// The library opens no file by such a name: it asks the sources that the host has registered.
TEST_F(FremdeZeilen, APictureThatNoSourceKnowsRefusesTheOrder) {
  // The picture file does exist, so the refusal comes from the missing source and not from a
  // missing file.
  const std::string geheim = ordner.Write("geheim.gif", "GIF89a").GetFileName().ToUtf8();
  const std::string bild = Wert("add_pic_universalname", "file:" + geheim);
  EXPECT_FALSE(Empfange(Ersetzt(Orgadata(), "<kurzbez>", bild + "<kurzbez>")));
  EXPECT_TRUE(HatKey(gruende, L"YSCREEN_ERR_PICTURE_SOURCE")) << GetGruende();
}

TEST_F(FremdeZeilen, APictureOfTheHostIsEmbeddedAndANameThatIsNoneIsIgnored) {
  // The part before the colon chooses the source and the rest is handed to it:
  // "zeichnungen:tuer.png" arrives here as "tuer.png".
  Y_PictureSourceRegistry::GetInstance().RegisterSource(L"zeichnungen", [](const Y_LStringW& name, Y_Error& error) {
    EXPECT_TRUE(Y_HostCall::IsRunning());
    return name == L"tuer.png" ? TestBild().GetPicture(error) : nullptr;
  });
  // The two names without a source do not refuse the order; the door is built and merely has no
  // picture.
  for (const std::string name : {"zeichnungen:tuer.png", "tuer.png", ""}) {
    beleg = Empfange(Ersetzt(Orgadata(), "<kurzbez>", Wert("add_pic_universalname", name) + "<kurzbez>"));
    ASSERT_TRUE(beleg) << name << GetGruende();
    const IPositionEntry& tuer = *beleg->GetPositionsDaten()->pElement(1);
    EXPECT_FALSE(tuer.IsImported());
    EXPECT_EQ(tuer.GetPicture().IsEmbeddedPictureActive(), name.starts_with("zeichnungen")) << name;
    // A picture is either absent or can be loaded, so no name may leave one that is only half set.
    EXPECT_TRUE(tuer.GetPicture().IsEmpty() || tuer.GetPicture().LoadEmbeddedPicture(NoError())) << name;
    EXPECT_TRUE(beleg->GetPositionsDaten()->pLast()->GetPicture().IsEmpty());
  }
}

TEST_F(FremdeZeilen, TheUserMatchesWhatIsUnknownBelowAPositionAndItsPriceStays) {
  const std::string teil = Zeile("y_stuecklistentry", "NAGEL", 2, "0.5", "<masse/>");
  const std::string griff = Ersetzt(Zubehoer("1", "OLIVE", "11"), "<masse/>", "<masse/>" + Wert("folgezubliste", teil));
  // The search text includes the end of the nr element, so other places that contain ROLL stay as
  // they are.
  const std::string rollladen = Ersetzt(Rollladen("900", "900", "70"), ">ROLL</nr", ">RAFF</nr");
  Y_PosTab& posTab = Lies("GUTMANN", Mit(Fenster("1", "900", "900", 2, "300", griff), "posextliste", rollladen));
  // The add-on comes before the accessories, and the part of an accessory directly after it.
  ASSERT_EQ(Nummern(posTab), "FEST RAFF? OLIVE? NAGEL? ");
  IPositionEntry& fenster = *posTab.pFirst();

  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
  Y_ErrorLog log;
  // Each level has its own method to build from. The imported entries stay in the lists of the
  // window, and the results belong to the test.
  const auto anbau = pruefer.CreatePosExtensionEntry(L"ROLL", fenster.GetPosExtensionListe()->pFirst(), log);
  const auto zubehoer = pruefer.CreateSubPositionEntry(L"GRIFF", fenster.GetZubehoerListe()->pFirst(), log);
  ASSERT_TRUE(anbau && zubehoer) << GetMeldungen();
  ASSERT_EQ(zubehoer->GetFolgeZubehoerListe()->Anzahl(), 1);
  // The part is taken from the new grip and no longer from the imported one: matching GRIFF has
  // carried the unmatched NAGEL along, so the accessory has to be matched before its parts.
  const auto schraube = pruefer.CreateFolgeZubehoerEntry(L"SCHRAUBE", zubehoer->GetFolgeZubehoerListe()->pFirst(), log);
  ASSERT_TRUE(schraube) << GetMeldungen();
  std::string zeilen;
  // The three pointers have different types, and the list brings them to their common base. The
  // prices 70, 11 and 0.5 are those of the file, although all three numbers have changed.
  for (const IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{anbau.get(), zubehoer.get(), schraube.get()})
    zeilen += (entry->ClassName() + L" " + entry->GetArtikelNr() + L" " + MakeString(entry->GetStueck()) + L" x " +
               entry->GetEigenAnteilEinzelPreis(Mandant).ToString() + L"; ")
                  .ToUtf8();
  EXPECT_EQ(dynamic_cast<Y_AnbauEntry&>(*anbau).GetInputsvcEntryId(), Technik::Rollladen);
  EXPECT_EQ(zeilen, "Y_AnbauEntry ROLL 1 x 70; Y_ZubehoerEntry GRIFF 1 x 11; Y_StueckListEntry SCHRAUBE 2 x 0.5; ");
}
}  // namespace

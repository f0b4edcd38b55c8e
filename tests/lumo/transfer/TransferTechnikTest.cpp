/*
 * Sends documents with windows, shutters, handles and technical articles and checks how the
 * receiver matches them with his own technique module and stock. A test usually writes a file with
 * Sende, reads it with Empfange and inserts the result into vorgang, where a follow-up document
 * shows the price it is sold at. In between, the services are told to fail or to answer
 * differently. What cannot be matched stays imported with its reason and can be exchanged by hand
 * later. The recurring sum of 1,588.70 is the receiver's own price for the usual document.
 */
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/takeover/YPositionsAktualisierer.h"
#include "lumo/totals/YBelegAuswertungsAktualisierer.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "support/FremdeDateien.h"
#include "support/Print.h"
#include "support/TechnikSaetze.h"
#include "support/TestTechnik.h"
#include "support/TestTransfer.h"

namespace {
using Item = Y_ExchangeItemClass;

class TransferTechnik : public testing::Test, public TestTransfer {
 protected:
  // Takes the last of the settings, so the document must have at least one.
  static Y_BelegEinstellung& Fensterbau(const IBeleg& beleg) {
    return *beleg.GetEinstellungsDaten()->GetIterator().pLast();
  }
};

// The same file is read twice with different answers from the module. What decides is whether the
// module has made a statement, not whether the service could be called.
TEST_F(TransferTechnik, TechnicalArticlesAreCheckedByTheOwnModule) {
  Y_OutTransferBeleg& bestellung = *Neu(L"Y_AusgehendeBestellung").GetOutTransferBeleg();
  bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
  Y_PosTab& posTab = *bestellung.GetPositionsDaten();
  Y_ErrorLog log;
  auto artikel = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(&posTab);
  auto zubehoer = Y_PosTabEntryFactory::CreateTechnikZubehoerEntry(artikel.get());
  ASSERT_TRUE(artikel->SetPosTabEntryData(*TechnikArtikel(), log) && posTab.AddTail(std::move(artikel)));
  ASSERT_TRUE(zubehoer->SetPosTabEntryData(*TechnikArtikel(), log) &&
              posTab.pLast()->AppendZubehoer(std::move(zubehoer)));
  const std::string datei = Sende(bestellung);

  // Article and accessory get the same data as on the sender's side, so stock gives no reason for
  // a refusal and the module's check alone decides.
  for (const Y_LStringW& service : Y_String_Array{L"$Y_ArtikelEntry", L"$Y_ZubehoerEntry"})
    SetAntwort(L"stocksvc", service, [](const Item&, Item& antwort) { antwort.AdoptChildsFrom(*TechnikArtikel()); });
  // An answer that does not say whether there is a construction fault is not taken as approval,
  // and the position stays imported.
  SetAntwort(L"inputsvc", L"$check_technik_art");  // without a finding
  auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_TRUE(eingang->GetPositionsDaten()->pFirst()->IsImported());

  // Otherwise the messages of the first attempt would be printed with a failure of the second.
  errors.Clear();
  // Now the module says plainly that there is no fault, and both entries become technical ones.
  SetAntwort(L"inputsvc", L"$check_technik_art",
             [](const Item&, Item& antwort) { antwort.AddItem(L"with_konstruktionsfehler", false); });
  eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  IPositionEntry& position = *eingang->GetPositionsDaten()->pFirst();
  EXPECT_EQ(position.ClassName(), L"Y_TechnikArtikelEntry") << GetMeldungen();
  EXPECT_EQ(position.GetZubehoerListe()->pFirst()->ClassName(), L"Y_TechnikZubehoerEntry") << GetMeldungen();
  EXPECT_EQ(position.GetAuszuweisendenGesamtPreis(Mandant), posTab.pFirst()->GetAuszuweisendenGesamtPreis(Mandant));
}

TEST_F(TransferTechnik, AShutterWhoseRecordCannotBeFetchedKeepsItsWindowImported) {
  const std::string datei = Sende(NeuerAusgang());
  // The service for the shutter's record fails, not that for the window. The window must stay
  // imported all the same, but with its three extensions.
  services.Set(L"inputsvc", L"copy_technik_pos", [](const Item&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  IPositionEntry& fenster = *eingang->GetPositionsDaten()->pFirst();
  EXPECT_TRUE(fenster.IsImported());
  const Y_PosExtensionListe& teile = *fenster.GetPosExtensionListe();
  EXPECT_EQ(teile.Anzahl(), 3);

  // The user matches the shutter alone. Its colour stays with it, foreign as it is.
  services.Set(L"inputsvc", L"copy_technik_pos", nullptr);
  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
  Y_ErrorLog log;
  // The exchange puts the receiver's own shutter in the place of the imported one, which is named
  // by its id.
  ASSERT_TRUE(fenster.ExchangePosExtension(teile.pLast()->GetKid(),
                                           pruefer.CreatePosExtensionEntry(L"ROLL", teile.pLast(), log)));
  EXPECT_TRUE(teile.pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_TRUE(teile.pElement(1)->IsImported());
  EXPECT_TRUE(teile.pElement(1)->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>()));
  // The shutter was made optional and its colour was then set back to standard. Two are optional
  // nevertheless, because the colour follows the shutter it belongs to.
  EXPECT_EQ(std::ranges::count_if(teile, &IPosTabEntry::IsBedarf), 2);
  EXPECT_TRUE(fenster.DeletePosExtension(teile.pLast()->GetKid()));
  // Of three extensions one is left: the colour goes with its shutter, and the colour of the
  // window stays.
  EXPECT_EQ(teile.Anzahl(), 1);
  // The failure is the window's alone; the last position is matched as usual.
  EXPECT_FALSE(eingang->GetPositionsDaten()->pLast()->IsImported());
}

// The list of documents says so, too.
TEST_F(TransferTechnik, AWindowThatCannotBeMatchedIsMarkedWhateverTheReason) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());  // which knows the window's price table
  const std::string datei = Sende(NeuerAusgang());
  // Three steps of the matching fail in turn: finding the record, reading the price table and the
  // check by the module. None may leave the window without a reason.
  for (const Y_LStringW& service :
       Y_String_Array{L"y_inputsvcentry_for_transfer", L"$preistab_text", L"$check_technik_pos"}) {
    services.fails = [&](const TestServices::Call& call) { return call.service == service; };
    const auto eingang = Empfange(datei);
    ASSERT_TRUE(eingang) << GetGruende();
    const IPositionEntry& fenster = *eingang->GetPositionsDaten()->pFirst();
    EXPECT_TRUE(fenster.IsImported() && !fenster.GetCauseInValid().HasNoError()) << service.ToUtf8();
  }
}

TEST_F(TransferTechnik, TheColourOfAShutterBelongsToTheShutterHereToo) {
  const std::string datei = Sende(NeuerAusgang());
  for (const bool vonHand : {false, true}) {
    // For the second case the shutter gets a number the receiver does not know. The reference of
    // the colour is changed with it, or the colour would point to a shutter that is not in the
    // file.
    const auto eingang = Empfange(
        vonHand ? Ersetzt(Ersetzt(datei, ">ROLL</nr>", ">RAFF</nr>"), ">ROLL</anbauref>", ">RAFF</anbauref>") : datei);
    ASSERT_TRUE(eingang) << GetGruende();
    IPositionEntry& fenster = *eingang->GetPositionsDaten()->pFirst();
    const Y_PosExtensionListe& teile = *fenster.GetPosExtensionListe();
    // With nullptr the surcharges of the window itself are asked for. The colour of the shutter
    // must not be among them.
    EXPECT_EQ(teile.GetZuschlaege(nullptr).size(), 1u);
    if (vonHand) {
      ASSERT_TRUE(teile.pLast()->IsImported());
      Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
      Y_ErrorLog log;
      ASSERT_TRUE(pruefer.CreatePosExtensionEntry(L"ROLL", teile.pLast(), log));  // and thinks better of it
      // The copy has to be complete in itself. Its colour must follow the copied shutter and not
      // the one in the original, which is still needed below.
      const auto kopie = fenster.CreateCopy(nullptr);
      const Y_PosExtensionListe& kopierte = *kopie->GetPosExtensionListe();
      EXPECT_TRUE(kopierte.pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
      EXPECT_EQ(std::ranges::count_if(kopierte, &IPosTabEntry::IsBedarf), 2);
      EXPECT_TRUE(kopie->DeletePosExtension(teile.pLast()->GetKid()));
      // The id from the original also finds the shutter in the copy. Shutter and colour are gone
      // there, while the original can still be exchanged.
      EXPECT_EQ(kopierte.Anzahl(), 1);
      ASSERT_TRUE(fenster.ExchangePosExtension(teile.pLast()->GetKid(),
                                               pruefer.CreatePosExtensionEntry(L"ROLL", teile.pLast(), log)));
    }
    // The surcharge hangs on the shutter that is in the list now, which after a match by hand is
    // the exchanged one.
    EXPECT_EQ(teile.GetZuschlaege(teile.pLast()->GetAnbauEntry()).size(), 1u);
  }
}

// Also where the user matches them here by hand
TEST_F(TransferTechnik, OfTwoEqualShuttersTheColouredOneIsTheColouredOneHereToo) {
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  auto& gesendetes = dynamic_cast<Y_KonstruktionsEntry&>(*bestellung.GetPositionsDaten()->pFirst());
  const auto daten = Technik::CreateDaten({.mitRollladen = true});
  const auto farbiger = Technik::CreateDaten({.farbig = true, .mitRollladen = true});
  // Both shutters have the same number and differ in their colour alone, so the number is not
  // enough to find the right one. The coloured one comes second.
  daten->GetItemSequence(L"anbauten")->AddItem(farbiger->GetItemSequence(L"anbauten")->GetItemByIdx(0)->CreateCopy());
  Y_ErrorLog log;
  ASSERT_TRUE(gesendetes.UpdateAuswertungsDaten(daten.get(), log));
  std::string datei = Sende(bestellung);
  for (const bool vonHand : {false, true}) {
    if (vonHand)
      for (int i = 0; i < 2; ++i) datei = Ersetzt(datei, ">ROLL</nr>", ">RAFF</nr>");
    if (vonHand) datei = Ersetzt(datei, ">ROLL</anbauref>", ">RAFF</anbauref>");
    const auto eingang = Empfange(datei);
    ASSERT_TRUE(eingang) << GetGruende();
    IPositionEntry& fenster = *eingang->GetPositionsDaten()->pFirst();
    std::vector<std::size_t> farben;
    // Lists the number of surcharges for each shutter in the order of the window. {0, 1} means the
    // first is plain and the second coloured.
    const auto zaehle = [&] {
      farben.clear();
      for (const IPosExtensionEntry* const teil : *fenster.GetPosExtensionListe())
        if (teil->IsAnbauEntry()) farben.push_back(YGetZuschlaege(*teil).size());
      return farben;
    };
    EXPECT_EQ(zaehle(), (std::vector<std::size_t>{0, 1})) << vonHand;
    if (!vonHand) continue;
    Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
    // Goes by index and asks for the list anew, because the exchange replaces entries while the
    // loop is running.
    for (int i = 0; i < fenster.GetPosExtensionListe()->Anzahl(); ++i) {
      IPosExtensionEntry* const teil = fenster.GetPosExtensionListe()->pElement(i);
      if (!teil->IsAnbauEntry()) continue;
      ASSERT_TRUE(teil->IsImported());
      ASSERT_TRUE(fenster.ExchangePosExtension(teil->GetKid(), pruefer.CreatePosExtensionEntry(L"ROLL", teil, log)));
      // Must hold after each exchange, so also when one shutter is already the receiver's own and
      // the other still imported.
      EXPECT_EQ(zaehle(), (std::vector<std::size_t>{0, 1}));
    }
  }
}

// The number is given to the second piece and the first has none. A transfer that merely counted
// through the numbers would move it to the first.
TEST_F(TransferTechnik, AConstructionNumberStaysWithItsPiece) {
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  // The return type auto& keeps the reference; plain auto would try to copy the window. The same
  // lambda serves the sender's and the receiver's document.
  const auto fenster = [](IBeleg& beleg) -> auto& {
    return dynamic_cast<Y_KonstruktionsEntry&>(*beleg.GetPositionsDaten()->pFirst());
  };
  Y_PositionsBauNummer nummern, gelesen;
  nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(L"OG-2", 2));
  ASSERT_TRUE(fenster(bestellung).SetPosBauNummer(nummern));
  const auto eingang = Empfange(Sende(bestellung));
  ASSERT_TRUE(eingang && fenster(*eingang).GetPosBauNummer(gelesen)) << GetGruende();
  ASSERT_TRUE(gelesen.GetPosBauNummerEntry(Y_LStringW(L"OG-2")));
  EXPECT_EQ(gelesen.GetPosBauNummerEntry(Y_LStringW(L"OG-2"))->GetStkNr(), 2);
}

TEST_F(TransferTechnik, AShutterThatCannotBeMatchedIsSoldOnce) {
  const std::string datei = Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg"));
  // Fails just for the shutter's record, so the window itself is matched. The key is tested before
  // it is read, since a request may come without one.
  services.fails = [](const TestServices::Call& call) {
    const Y_ExchangeValue* const key = YItemClass(call.request.get())->GetItemValue(L"key");
    return call.service == L"y_inputsvcentry_for_transfer" && key && key->GetStringValue() == L"ROLL";
  };
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(EmpfangePositionen(angebot, datei)) << GetGruende();
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VALIDATE_IMPORTED_POSTABENTRY"));
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*angebot.GetPositionsDaten()->pFirst());
  EXPECT_EQ(fenster.GetPosExtensionListe()->GetCountAnbauten(), 1);
  // The imported shutter is counted once, and the sum is the same as if it had been matched.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(1588.7));

  // The quantity is changed while the shutter is still imported, to see that it outlasts the
  // change to the module's own.
  fenster.GetPosExtensionListe()->pLast()->SetStueck(2);
  Y_ErrorLog log;  // the module's own takes its place when the window is drawn anew
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.mitRollladen = true}).get(), log));
  // The new shutter takes the place of the imported one. Were it added beside it, there would be
  // two here.
  EXPECT_EQ(fenster.GetPosExtensionListe()->GetCountAnbauten(), 1);
  EXPECT_EQ(fenster.GetAnbauten().at(0)->GetStueck(), 2);
}

// The technique module cannot write its text just then. Else it would go on at what the sender reckons to pay.
TEST_F(TransferTechnik, AShutterHasItsPriceHereBeforeItsText) {
  const std::string datei = Sende(NeuerAusgang());
  auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg& empfangen = *eingang;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
  // One way makes an order from the received document, the other reads the positions straight into
  // a quote. The return type is written out so that the lambda for the quote hands on a reference.
  const std::function<IBeleg&()> wege[] = {[&]() -> IBeleg& { return Folge(L"Y_Auftrag", empfangen); },
                                           [&]() -> IBeleg& {
                                             IBeleg& angebot = Neu(L"Y_Angebot");
                                             Verlange(EmpfangePositionen(angebot, datei), GetGruende());
                                             return angebot;
                                           }};
  for (const auto& weg : wege) {
    int texte = 0;  // the first is that of the window
    // The counter runs for text requests alone, as the name of the service is compared first. The
    // window's text succeeds, the shutter's fails, and later ones succeed again.
    services.fails = [&](const auto& call) { return call.service == L"$fill_textmarken_baum" && ++texte == 2; };
    errors.Clear();
    IBeleg& beleg = weg();
    // The handler refers to texte, which ends with this round, so it must be taken out before
    // that.
    services.fails = nullptr;
    // The missing text changes nothing about the price. The message below still has to name the
    // shutter.
    EXPECT_EQ(beleg.GetBelegNettoSumme(Mandant), Betrag(1588.7));
    EXPECT_NE(GetMeldungen().find("Ergänzung ROLL"), std::string::npos) << GetMeldungen();
  }
}

TEST_F(TransferTechnik, AShutterThatThePartnerHasNotOrderedIsNotSoldToHim) {
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  IPositionEntry& bestellt = *bestellung.GetPositionsDaten()->pFirst();
  // The id is copied, because the shutter it is read from is gone after the deletion.
  const Y_ID rollladen = dynamic_cast<Y_KonstruktionsEntry&>(bestellt).GetAnbauten().at(0)->GetKid();
  ASSERT_TRUE(bestellt.DeletePosExtension(rollladen) && bestellung.AktualisiereAlles());
  // The receiver's module could build a shutter for this window, but he may sell no more than was
  // ordered.
  auto eingang = Empfange(Sende(bestellung));
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg& empfangen = *eingang;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
  const IPositionEntry& fenster = *Folge(L"Y_Auftrag", empfangen).GetPositionsDaten()->pFirst();
  EXPECT_EQ(fenster.GetPosExtensionListe()->GetCountAnbauten(), 0);
}

// An order is answered with an order and an inquiry with a quote; both ways must arrive at the
// receiver's own price.
TEST_F(TransferTechnik, AColourThatThePartnerReckonsToGetForNothingIsSoldAtTheOwnPrice) {
  for (const auto& [art, folge] :
       {std::pair(L"Y_AusgehendeBestellung", L"Y_Auftrag"), {L"Y_AusgehendeAnfrage", L"Y_Angebot"}}) {
    Y_OutTransferBeleg& ausgang = NeuerAusgang(Y_LStringW(art));
    // Suppresses the price of every extension of the window, those of the shutter included. What
    // the sender sees in his document does not bind the receiver.
    for (IPosExtensionEntry* const teil : *ausgang.GetPositionsDaten()->pFirst()->GetPosExtensionListe())
      teil->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Unterdrueckt().Get());
    ASSERT_TRUE(ausgang.AktualisiereAlles());
    auto eingang = Empfange(Sende(ausgang));
    ASSERT_TRUE(eingang) << GetGruende();
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    EXPECT_EQ(Folge(Y_LStringW(folge), empfangen).GetBelegNettoSumme(Mandant), Betrag(1588.7));
  }
}

// Two windows without 50.00 for the colour, 168.00 for the shutter and 20.00 for its colour.
TEST_F(TransferTechnik, AColourOrShutterThatIsFreeHereIsFreeForThePartner) {
  const Y_LStringW satz = L"y_inputsvcentry_for_transfer";
  const std::shared_ptr<IForeignServiceProvider> modul = Technik::CreateModul();
  // The handler holds this variable by reference, so setting it anew further down changes the
  // later answers without another handler.
  Y_AtZubehoerPreisDarst darstellung = Y_AtZubehoerPreisDarst::Unterdrueckt();
  services.Set(L"inputsvc", satz, [&, modul](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
    // The module gives its usual answer first and the price display is added to it. If the module
    // fails, its failure is passed on.
    return modul->ProcessService(satz, anfrage, nullptr, nullptr, result, error) &&
           result.answer->SetItem(L"preisdarstellung", darstellung.Get());
  });
  for (const auto& [art, folge] :
       {std::pair(L"Y_AusgehendeBestellung", L"Y_Auftrag"), {L"Y_AusgehendeAnfrage", L"Y_Angebot"}}) {
    auto eingang = Empfange(Sende(NeuerAusgang(Y_LStringW(art))));
    ASSERT_TRUE(eingang) << GetGruende();
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    // 50.00 + 168.00 + 20.00 are 238.00 for one window. For two of them 476.00 go off, and
    // 1,112.70 are left.
    EXPECT_EQ(Folge(Y_LStringW(folge), empfangen).GetBelegNettoSumme(Mandant), Betrag(1588.7 - 2 * 238));
  }

  using namespace FremdeDateien;
  // The file names 480 for the window and 150 for the shutter, yet neither may turn up in the sum
  // below. It is twice the receiver's own 500.00, with the shutter free.
  const std::string fenster = Ersetzt(Ersetzt(Fenster("1", "1200", "1400", 2, "480"), "FEST", "DK"), "<posextliste/>",
                                      Wert("posextliste", Rollladen("1200", "1400", "150")));
  // The same order once from the shop and once on the usual way; the price may not depend on that.
  for (const bool shop : {false, true}) {
    auto eingang = shop ? EmpfangeVomShop(Bestellung("WEBSHOP", fenster)) : Empfange(Bestellung("GUTMANN", fenster));
    ASSERT_TRUE(eingang) << GetGruende();
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    EXPECT_EQ(Folge(L"Y_Auftrag", empfangen).GetBelegNettoSumme(Mandant), Betrag(2 * 500)) << shop;
  }

  darstellung = Y_AtZubehoerPreisDarst::Verrechnet();  // taxed like its window, also in the quote for an inquiry
  const auto anfrage = Empfange(Sende(NeuerAusgang(L"Y_AusgehendeAnfrage")));
  ASSERT_TRUE(anfrage) << GetGruende();
  EXPECT_TRUE(anfrage->GetPositionsDaten()->pFirst()->GetPosExtensionListe()->pLast()->IsVerrechnet());
}

// The partner has the handle of his window, and the screws of that, in its price. Here each is shown, and the handles
// are taxed at 7 %: 69.80 of 1,588.70.
TEST_F(TransferTechnik, AnInquiryIsAnsweredWithTheVatOfTheOrder) {
  // The handlers ask this instance for the usual answer and then change it. A second instance
  // serves the rest of the stock requests.
  const std::shared_ptr<IForeignServiceProvider> modul = Artikel::CreateModul();
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  for (const Y_LStringW& service : Y_String_Array{L"$Y_ZubehoerEntry", L"$Y_StueckListEntry", L"$renew_zubehoerentry"})
    services.Set(L"stocksvc", service, [=](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
      if (!modul->ProcessService(service, anfrage, nullptr, nullptr, result, error)) return false;
      Y_ID artikel;
      // The tax is changed for this one article. An answer without an article id keeps the tax it
      // has.
      if (YReadValue(*result.answer, L"kid_vkartikel", artikel) && artikel == Artikel::Schlossgriff)
        result.answer->SetItem(L"kid_mwst", Stammdaten::Mwst7);
      return result.answer->SetItem(L"zubpreisdarst", Y_AtZubehoerPreisDarst::EinzelPreis().Get());
    });
  for (const auto& [art, folge] :
       {std::pair(L"Y_AusgehendeBestellung", L"Y_Auftrag"), {L"Y_AusgehendeAnfrage", L"Y_Angebot"}}) {
    Y_OutTransferBeleg& ausgang = NeuerAusgang(Y_LStringW(art));
    IZubehoerEntry& griff = *ausgang.GetPositionsDaten()->pFirst()->GetZubehoerListe()->pFirst();
    // On the sender's side handle and screws are hidden in the price of the window, the opposite
    // of what the receiver's stock says above.
    griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
    for (IFolgeZubehoerEntry* const teil : *griff.GetFolgeZubehoerListe())
      teil->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
    auto eingang = Empfange(Sende(ausgang));
    ASSERT_TRUE(eingang) << GetGruende();
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    // 1,518.90 at 19 % are 1,807.49 and 69.80 at 7 % are 74.69, which makes 1,882.18. If the
    // handles were taxed like their window, it would be more.
    EXPECT_EQ(Folge(Y_LStringW(folge), empfangen).GetBelegSumme(Mandant), Betrag(1882.18));
  }
}

// He orders the same window again, first with a shutter, then with two. The first one has been sold for 150.00 by then.
TEST_F(TransferTechnik, AShutterThatThePartnerAddsIsSoldAtTheOwnPriceAndTheOthersKeepTheirs) {
  // The document goes into vorgang before its position is returned, so the reference does not hang
  // on the local pointer.
  const auto empfange = [&](const std::string& datei) -> IPositionEntry& {
    auto eingang = Empfange(datei);
    Verlange(eingang != nullptr, GetGruende());
    IBeleg& empfangen = *eingang;
    Verlange(vorgang->InsertBeleg(std::move(eingang), true), "an order");
    return *empfangen.GetPositionsDaten()->pFirst();
  };
  const std::shared_ptr<IForeignServiceProvider> modul = Technik::CreateModul();
  // The usual answer holds one shutter. When the request has two, a copy is added, so that the
  // renewed window keeps as many as were asked for.
  services.Set(L"inputsvc", L"$renew_technik_pos", [=](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
    if (!modul->ProcessService(L"$renew_technik_pos", anfrage, nullptr, nullptr, result, error)) return false;
    Y_ExchangeItemSequence* const gebaut = result.answer->GetItemSequence(L"anbauten");
    if (gebaut && anfrage.GetItemSequence(L"anbauten")->GetCount() == 2)
      gebaut->AddItem(gebaut->GetItemByIdx(0)->CreateCopy());
    return true;
  });
  const auto daten = Technik::CreateDaten({.breite = 1200, .hoehe = 1400, .mitRollladen = true});
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  auto& bestellt = dynamic_cast<Y_KonstruktionsEntry&>(*bestellung.GetPositionsDaten()->pFirst());
  // One order yields three files: this one with a shutter, then one with two, and last one
  // without. The order of the steps matters, because each changes the same window.
  const std::string mitEinem = Sende(bestellung);
  Y_ErrorLog log;
  Y_ExchangeItemSequence& anbauten = *daten->GetItemSequence(L"anbauten");
  anbauten.AddItem(anbauten.GetItemByIdx(0)->CreateCopy());
  ASSERT_TRUE(bestellt.UpdateAuswertungsDaten(daten.get(), log) && bestellung.AktualisiereAlles());
  const std::string mitZweien = Sende(bestellung);
  // The list is fetched anew in each round and the id copied, since the deletion removes the entry
  // both come from.
  while (!bestellt.GetAnbauten().empty())
    ASSERT_TRUE(bestellt.DeletePosExtension(Y_ID(bestellt.GetAnbauten()[0]->GetKid())));
  ASSERT_TRUE(bestellung.AktualisiereAlles());

  // The sale starts from the file without a shutter, so both shutters are additions to an order
  // that exists already.
  IBeleg& auftrag = Folge(L"Y_Auftrag", *empfange(Sende(bestellung)).GetBeleg());
  auto& verkauft = dynamic_cast<Y_KonstruktionsEntry&>(*auftrag.GetPositionsDaten()->pFirst());
  // Limits the update to the technical data. The changed price of the first shutter must therefore
  // survive it.
  const Y_PosUpdateSettings technik(Y_String_Set(std::array{Y_AtPositionsKomponente::TechnikDaten().Get()}));
  const auto preise = [&](const std::string& datei) {
    Y_PositionsAktualisierer aktualisierer;
    Verlange(aktualisierer.DoWork(&empfange(datei), &verkauft, technik) && auftrag.AktualisiereAlles(), "an update");
    std::vector<Y_Currency> alle;
    for (const Y_AnbauEntry* anbau : verkauft.GetAnbauten()) alle.push_back(anbau->GetEigenAnteilEinzelPreis(Mandant));
    return alle;
  };
  EXPECT_EQ(preise(mitEinem), std::vector{Betrag(168)});
  bool changed = false;
  ASSERT_TRUE(verkauft.GetAnbauten()[0]->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(150), changed));
  // The first shutter keeps the 150.00 it was sold for. The second is new to this order and comes
  // at the receiver's 168.00.
  EXPECT_EQ(preise(mitZweien), (std::vector{Betrag(150), Betrag(168)}));
}

TEST_F(TransferTechnik, AWindowThatFollowsANewerFileIsDescribedAtItsNewSize) {
  const Y_PosUpdateSettings technik(Y_String_Set(std::array{Y_AtPositionsKomponente::TechnikDaten().Get()}));
  IBeleg& angebot = Neu(L"Y_Angebot");
  // The first round fills the quote at 1200, the second brings the same goods at 1500 and must
  // change what is there.
  for (const double breite : {1200.0, 1500.0}) {
    IBeleg& quelle = Neu(L"Y_Auftrag");
    AddKonstruktion(quelle, {.breite = breite, .hoehe = 1400, .mitRollladen = true});
    auto rollladen = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(quelle.GetPositionsDaten());
    Y_ErrorLog log;
    ASSERT_TRUE(rollladen->SetPosTabEntryData(*Technik::CreateArtikelDaten(breite, 1400), log) &&
                quelle.GetPositionsDaten()->AddTail(std::move(rollladen)));
    Y_OutTransferBeleg& ausgang = *Folge(L"Y_AusgehenderAustauschBeleg", quelle, &quelle).GetOutTransferBeleg();
    ausgang.SetTransferNummer(Y_LStringW(L"K-100"));
    const auto eingang = Empfange(Sende(ausgang));
    ASSERT_TRUE(eingang) << GetGruende();
    // Copies in the first round alone. Once the quote has positions, the right side is skipped and
    // the update below has to do the work.
    ASSERT_TRUE(angebot.ContainsPositionen() || angebot.KopiereAllePositionenAusVorgBeleg(eingang.get(), {}));
    // The positions are paired by their place: the window is first and the article sold by itself
    // second, in both documents.
    for (int i = 0; i < 2; ++i)
      ASSERT_TRUE(Y_PositionsAktualisierer().DoWork(eingang->GetPositionsDaten()->pElement(i),
                                                    angebot.GetPositionsDaten()->pElement(i), technik));
  }
  int beschriebene = 0;
  Y_LumoVisitorHelper::ForEachEntry(*angebot.GetPositionsDaten(), [&](const IPosTabEntry& teil) {
    IRTFStream text;
    EXPECT_TRUE(teil.GetLangText(text, Mandant));
    // Adds 1 for a text with the new size and 0 for one without it. Entries that never name a
    // size, such as colours, do not disturb the count.
    beschriebene += text.GetText(L", ").ToUtf8().find("1500 x 1400") != std::string::npos;
    return true;
  });
  EXPECT_EQ(beschriebene, 3) << "the window, its shutter, and one that is sold by itself";
}

TEST_F(TransferTechnik, TheColoursOfAWindowThatIsMatchedLaterAreSoldOnce) {
  const std::string datei = Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg"));
  IBeleg& angebot = Neu(L"Y_Angebot");
  // The module's check fails while the positions are read, so the window comes in as an imported
  // one.
  services.fails = [](const TestServices::Call& call) { return call.service == L"$check_technik_pos"; };
  ASSERT_TRUE(EmpfangePositionen(angebot, datei)) << GetGruende();
  services.fails = nullptr;
  Y_PosTab& posTab = *angebot.GetPositionsDaten();
  ASSERT_TRUE(posTab.pFirst()->IsImported());
  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeAustauschBeleg, nullptr);
  Y_ErrorLog log;
  // By now the services work again and the window is matched under its number, in the mode for
  // exchange documents that fits the file.
  auto fenster = pruefer.CreatePositionEntry(L"DK", posTab.pFirst(), log);
  ASSERT_TRUE(fenster && posTab.ExchangeAt(Y_ListPos(0), std::move(fenster))) << GetMeldungen();
  // The renewal runs twice, because colours that were added again each time would show in the
  // second sum at the latest.
  for (int i = 0; i < 2; ++i) {
    Y_BelegAuswertungsAktualisierer aktualisierer(Y_BelegAuswertungsAktualisierer::RenewAllMode(), nullptr);
    EXPECT_TRUE(aktualisierer.Aktualisiere(&posTab) && angebot.AktualisiereAlles()) << GetMeldungen();
    EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(1588.7));
  }
}

TEST_F(TransferTechnik, TheModuleKeepsNoRecordOfAShutterThatWasThrownAway) {
  const std::string datei = Sende(NeuerAusgang());
  services.calls.clear();
  // The comma sets the limit of steps before each attempt. It grows by one until the reception
  // succeeds, so the run is broken off at one point after another. After each failure no new
  // record may be left in the module.
  for (int schritte = 0; schritteBisZumAbbruch = schritte, !Empfange(datei); ++schritte) {
    // Ends the loop if the reception does not succeed at all.
    ASSERT_LT(schritte, 50) << GetGruende();
    ASSERT_EQ(NeueTechnikSaetze(services), 0) << schritte;
  }
  // Some attempt got far enough to create a record and had to delete it. Without this the zeros
  // above could mean that none was ever made.
  EXPECT_GT(std::ranges::count(services.calls, L"del_technik_pos", &TestServices::Call::service), 0);
  // The reception that succeeded keeps the one record its shutter needs.
  EXPECT_EQ(NeueTechnikSaetze(services), 1);

  // Lifts the limit, so that what fails from here on is the check alone.
  schritteBisZumAbbruch = INT64_MAX;
  services.Set(L"inputsvc", L"$check_technik_pos", [](const Item&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_TRUE(eingang->GetPositionsDaten()->pFirst()->IsImported());
  // The count still includes the record from the loop. It would be 2 if the refused window had
  // left its own behind.
  EXPECT_EQ(NeueTechnikSaetze(services), 1);
}

TEST_F(TransferTechnik, SettingsTravelAndAnUnknownAddOnKeepsItsReason) {
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetKurzBez(L"Eiche 92");
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  Fensterbau(bestellung).SetGrunddaten(grunddaten);
  auto anbau = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  // A number the receiver has no record for, in contrast to the base data above, which he can take
  // as they are.
  anbau->SetInputsvcEntryNr(L"MARKISE");
  anbau->SetTechnikKey(Fensterbau(bestellung).GetTecKey());
  Fensterbau(bestellung).InsertAnbaute(std::move(anbau));
  // The module says it supports the kind of technique. That the add-on stays imported is therefore
  // due to the add-on itself.
  SetAntwort(L"inputsvc", L"supportsmodul",
             [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });

  const auto eingang = Empfange(Sende(bestellung));
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_EQ(Fensterbau(*eingang).GetGrunddatenKurzBez(), L"Eiche 92");
  const Y_BelegEinstellungAnbautenEntry* markise = Fensterbau(*eingang).GetAnbautenListe().pFirst();
  ASSERT_TRUE(markise);
  // The add-on is kept and not dropped, together with the error that explains it, and the user is
  // told to look at the settings.
  EXPECT_TRUE(markise->IsImported() && markise->HasError());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VALIDATE_IMPORTED_EINSTELLUNGEN"));
}
}  // namespace

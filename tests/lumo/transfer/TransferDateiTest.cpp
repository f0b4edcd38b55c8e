/*
 * Sends documents as transfer files and reads them back, checking which lines and prices arrive
 * and what either side is told when something is lost. Most tests follow one path: a document is
 * built, Sende turns it into the text of a file, Empfange or EmpfangePositionen reads that text,
 * and the totals are compared. In between a test may edit the XML tree, change the partner's data
 * or make a service fail, so the place of such a step decides which side it affects. Received
 * lines are often taken over in two ways, by copying the document and by reading the data again,
 * and both must agree.
 */
#include <regex>

#include "../../../examples/host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YArtikelZeit.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/transfer/YBelegTransferDatenEinleser.h"
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"
#include "lumo/transfer/YTransferBelegCreationData.h"
#include "lumo/transfer/YTransferBelegExportManager.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/screen/IRTFStream.h"
#include "support/FremdeDateien.h"
#include "support/Mutations.h"
#include "support/Print.h"
#include "support/RecordingScreenHost.h"
#include "support/TestTransfer.h"
#include "support/TestVariante.h"

namespace {
using Item = Y_ExchangeItemClass;

class TransferDatei : public testing::Test, public TestTransfer {
 protected:
  // Writes the text under one fixed name and parses that file, so each call replaces the file of
  // the one before. The caller owns the tree, and items taken from it by reference live only as
  // long as it does.
  std::unique_ptr<Y_ExchangeItem> Baum(const std::string& datei) {
    return Y_YappfwModulHelper::ReadXMLFile(ordner.Write("baum.xml", datei), NoError());
  }
  // Parses a file, lets the caller change its tree and returns the new text. In this way files of
  // older versions, or with broken values, are made from one that has just been sent.
  std::string Geaendert(const std::string& datei, const std::function<void(Item& root)>& aendere) {
    const auto baum = Baum(datei);
    aendere(*YItemClass(baum.get()));
    std::string bytes;
    baum->SaveXMLBytes(bytes, NoError());
    return bytes;
  }
  static Item& Position(Item& root, int index = 0) {
    return *root.GetItemSequence(L"posliste")->GetItemClassByIdx(index);
  }
  RecordingScreenHost benutzer;
};

TEST_F(TransferDatei, NumbersFillTheirGapsInEachDirection) {
  vorgang->SetVorgangsNummer(L"7");
  // The numbers 1, 2, 7 and 17 are taken for this process, so 3 is the lowest gap; V-1/A3 has
  // another prefix and does not block it. For incoming documents 1 and 3 are taken, which gives 2,
  // and the number written by hand is passed over.
  for (const Y_LStringW& nummer : Y_String_Array{L"7/A1", L"7/A17", L"7/A7", L"7/A2", L"V-1/A3"})
    Neu(L"Y_AusgehendeAnfrage").SetBelegNummer(nummer);
  for (const Y_LStringW& nummer : Y_String_Array{L"7/E_1", L"7/E_3", L"von Hand"})
    Neu(L"Y_EingehendeBestellung").SetBelegNummer(nummer);
  Y_LStringW nummer;
  Y_Error error;
  EXPECT_TRUE(Y_VorgangManager::CreateOutTransferBelegNr(vorgang, nummer, error));
  EXPECT_EQ(nummer, L"7/A3");
  EXPECT_TRUE(Y_VorgangManager::CreateInTransferBelegNr(vorgang, nummer, error));
  EXPECT_EQ(nummer, L"7/E_2");

  // This one has the prefix but no number behind it. Unlike the one written by hand it is not
  // skipped: no new number is given, and the error says why.
  Neu(L"Y_EingehendeAnfrage").SetBelegNummer(Y_LStringW(L"7/E_x"));
  EXPECT_FALSE(Y_VorgangManager::CreateInTransferBelegNr(vorgang, nummer, error));
  EXPECT_TRUE(HatKey(error, L"ERF_ERR_TRANSFERBELEGNUMMER_VALID_KEY"));
}

TEST_F(TransferDatei, ItsNameStaysInTheFolderAndKeepsItsPoints) {
  auto& bestellung = Neu<Y_AusgehendeBestellung>();
  bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
  // The number holds path parts and a point. The parts must not lead out of the destination
  // folder, and what follows the point must not be cut off like an extension: 2024.17 becomes
  // 2024.17.xml.gz.
  bestellung.SetBelegNummer(Y_LStringW(L"/../../2024.17"));
  Y_TransferBelegExportSettings settings;
  settings.SetDestDirectory(ordner.Directory());
  settings.SetKomprimieren(true);
  Y_TransferBelegExportManager manager(workSpace.get(), nullptr);
  ASSERT_TRUE(manager.DoWork(&bestellung, settings)) << manager.GetError().ToString().ToUtf8();
  EXPECT_EQ(settings.GetDestFileName().GetDir(), ordner.Directory().GetDir());
  const std::string name = settings.GetDestFileName().GetFileName().ToUtf8();
  EXPECT_TRUE(name.ends_with("2024.17.xml.gz")) << name;
  EXPECT_TRUE(Empfange(ordner.Read(name))) << GetGruende();  // although it has no predecessor

  // A folder under the name of the packed file makes the packing fail. The plain .xml file, whose
  // name results from dropping the three characters of .gz, must then not be left behind.
  std::filesystem::remove(ordner.Path() / name);
  std::filesystem::create_directory(ordner.Path() / name);  // where nothing can be packed
  EXPECT_FALSE(manager.DoWork(&bestellung, settings));
  EXPECT_FALSE(std::filesystem::exists(ordner.Path() / name.substr(0, name.size() - 3)));

  settings.SetDestDirectory(Y_FileName(ordner.Directory().GetDir() + L"fehlt", true));
  EXPECT_FALSE(manager.DoWork(&bestellung, settings));
  EXPECT_TRUE(HatKey(manager.GetError(), L"STD_FILEERROR_10"));
}

TEST_F(TransferDatei, OfTwoDraftsWithoutANumberEachHasAFile) {
  std::set<std::string> dateien;
  for (int i = 0; i < 2; ++i) {
    auto& entwurf = Neu<Y_AusgehendeBestellung>();
    // With an empty number the file name needs something else to tell the drafts apart. Were both
    // names equal, the second export would replace the first file, and the set would hold one name
    // instead of two.
    entwurf.SetBelegNummer(Y_LStringW());
    Y_TransferBelegExportSettings settings;
    settings.SetDestDirectory(ordner.Directory());
    ASSERT_TRUE(Y_TransferBelegExportManager(workSpace.get(), nullptr).DoWork(&entwurf, settings));
    dateien.insert(settings.GetDestFileName().GetFileName().ToUtf8());
  }
  EXPECT_EQ(dateien.size(), 2u) << *dateien.begin();
}

TEST_F(TransferDatei, ConvertedEverythingIsAnArticleWithTheReceiversNumber) {
  // The maps lead from the sender's keys to the receiver's article numbers: the window DK is
  // ordered as GITTER and the attached ROLL as BANK.
  Y_StringKeyValueMap typen, anbauten;
  typen[L"DK"] = L"GITTER";
  anbauten[L"ROLL"] = L"BANK";
  Y_TransferBelegExportSettings settings;
  settings.SetKonvertiert(true);
  settings.SetKonstruktionsNummern(typen);
  settings.SetAnbautenNummern(anbauten);
  settings.SetExportBelegnummer(true);
  settings.SetExportKundendaten(true);
  Y_OutTransferBeleg& ausgang = NeuerAusgang();
  const std::string datei = Sende(ausgang, settings);
  const auto baum = Baum(datei);
  Item& fenster = Position(*YItemClass(baum.get()));
  EXPECT_EQ(fenster.GetName(), L"y_artikelentry");
  EXPECT_FALSE(fenster.GetItem(L"tecdaten"));
  Y_LStringW zubehoer;
  // Strings the accessories together as number and element name, so that order, count and kind are
  // checked in one comparison.
  for (const auto& zeile : *fenster.GetItemSequence(L"zubliste"))
    zubehoer =
        zubehoer + YItemClass(zeile.get())->GetItemValue(L"zub")->GetStringValue() + L":" + zeile->GetName() + L" ";
  EXPECT_EQ(zubehoer, L"1:y_freezubehoerentry 2:y_freezubehoerentry 3:y_zubehoerentry 4:y_zubehoerentry ");

  const auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_TRUE(eingang->ContainsConvertedPositionen());
  EXPECT_EQ(eingang->GetPositionsDaten()->pFirst()->GetArtikelNr(), L"GITTER");
  EXPECT_EQ(eingang->GetPositionsDaten()->pFirst()->GetEigenAnteilEinzelPreis(Mandant), Betrag(250));  // as ordered
  const IZubehoerEntry& farbe = *eingang->GetPositionsDaten()->pFirst()->GetZubehoerListe()->pFirst();
  EXPECT_EQ(farbe.ClassName() + L" " + farbe.GetKurzBez(), L"Y_FreeZubehoerEntry Außen anthrazit") << GetGruende();
  // The two export settings above bring the sender's order number and customer data into the note
  // of the received document, where they are looked for as plain text.
  Y_LStringW notiz;
  eingang->GetNotiz().GetText(notiz, NoError());
  for (const char* teil : {"Auftrag B-1", "Kundennummer: K-100", "Anna Berger"})
    EXPECT_NE(notiz.ToUtf8().find(teil), std::string::npos) << notiz.ToUtf8();

  typen[L"DK"] = L"ROLLO";  // which the receiver builds to measure: its price for one square metre is none for this
  settings.SetKonstruktionsNummern(typen);
  const auto anderer = Empfange(Sende(ausgang, settings));
  ASSERT_TRUE(anderer) << GetGruende();
  // The line is kept as an imported one and the reason is told, instead of the whole file being
  // refused.
  EXPECT_TRUE(anderer->GetPositionsDaten()->pFirst()->IsImported());
  EXPECT_NE(GetMeldungen().find("ist hier ein technischer Artikel"), std::string::npos) << GetMeldungen();
}

TEST_F(TransferDatei, WhatTheUserWritesForACustomerAbroadStaysWhenHeMatchesTheLine) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  Y_OutTransferBeleg& ausgang = NeuerAusgang();
  AddPosition(ausgang, 2, 80);  // in no master data
  const std::string datei = Sende(ausgang);
  // Changed after sending and before receiving, so that the file is written for the partner as he
  // was and read for one abroad.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), gruende));
  // While the stock service fails, the articles of the file find no match and stay imported lines.
  // It has to answer again before the checker below tries to match them.
  services.fails = [](const auto& call) { return call.modul == L"stocksvc"; };
  const auto beleg = Empfange(datei);
  services.fails = nullptr;
  ASSERT_TRUE(beleg) << GetGruende();
  Y_PosTabTransferDatenPruefer pruefer(Y_PosTabTransferDatenPruefer::ModeBestellung, nullptr);
  Y_ErrorLog log;
  std::string gelesen;
  for (IPositionEntry* const zeile : *beleg->GetPositionsDaten()) {
    if (!zeile->IsImported()) continue;
    IRTFStream text, seiner;
    text.SetText(L"As agreed");
    ASSERT_TRUE(zeile->SetLangText(text, Gp));
    // The user's text was set on the imported line. The line created from it must still have that
    // text after AktualisiereLangText, which could otherwise put the article's own in its place.
    const auto neu = pruefer.CreatePositionEntry(zeile->GetArtikelNr(), zeile, log);
    ASSERT_TRUE(neu && neu->AktualisiereLangText() && neu->GetLangText(seiner, Gp)) << GetMeldungen();
    gelesen += neu->GetArtikelNr().ToUtf8() + ": " + seiner.GetText(L"|").ToUtf8() + "; ";
  }
  EXPECT_EQ(gelesen, "DK: As agreed; GRIFF: As agreed; SONDER: As agreed; ");
}

TEST_F(TransferDatei, AnAgreedTotalArrivesAsItWasSent) {
  for (const Y_LStringW& art : Y_String_Array{L"Y_AusgehendeBestellung", L"Y_AusgehenderAustauschBeleg"}) {
    Y_OutTransferBeleg& ausgang = NeuerAusgang(art);
    IPositionEntry& griffe = *ausgang.GetPositionsDaten()->pLast();
    griffe.CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
    // 75.00 for a thousand is 0.075 a piece, finer than a cent. Rounded to 0.08 on the way, a
    // thousand would come to 80.00, so the total that arrives may not be worked out anew from a
    // rounded price.
    ASSERT_TRUE(griffe.CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(3 * 75, false));  // 0.075 each
    const auto eingang = Empfange(Sende(ausgang));
    ASSERT_TRUE(eingang) << GetGruende();
    EXPECT_EQ(eingang->GetPositionsDaten()->pLast()->GetAuszuweisendenGesamtPreis(Mandant), Betrag(225));
  }
}

// It is in no master data: nobody else could tell.
TEST_F(TransferDatei, AFreeArticleOfAnExchangeIsBoughtAtTheCostsInItsFileAndSoldAtThePriceAgreed) {
  using Basis = Y_AtArtikelPreisBasis;
  // Cost and price must arrive whatever basis the sender used: two pieces at 30.00 are bought for
  // 60.00, and at 69.00 they are sold for 138.00. The 50.00 the article started with must appear
  // in neither sum.
  for (const Basis& basis : {Basis::VKPreis(), Basis::EKPreis(), Basis::Kalkulation()}) {
    IBeleg& quelle = Neu(L"Y_Auftrag");
    IPositionEntry& artikel = AddPosition(quelle, 2, 50);  // which cost 30.00 each
    bool changed = false;
    ASSERT_TRUE(artikel.SetPreisBasis(basis.Get()) &&
                artikel.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(69), changed) &&
                quelle.AktualisiereAlles());
    Y_OutTransferBeleg& ausgang = *Folge(L"Y_AusgehenderAustauschBeleg", quelle, &quelle).GetOutTransferBeleg();
    ausgang.SetTransferNummer(Y_LStringW(L"K-100"));
    const std::string datei = Sende(ausgang);
    auto eingang = Empfange(datei);
    ASSERT_TRUE(eingang) << GetGruende();
    // Taken before the move: InsertBeleg gets the ownership and eingang must not be used after it,
    // while the document can still be reached by this reference.
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    IBeleg &auftrag = Folge(L"Y_Auftrag", empfangen), &gelesener = Neu(L"Y_Auftrag");
    IBeleg& einkauf = Neu(L"Y_AusgehendeBestellung");
    ASSERT_TRUE(EmpfangePositionen(gelesener, datei) && EmpfangePositionen(einkauf, datei)) << GetGruende();
    EXPECT_EQ(einkauf.GetBelegPositionsSumme(Mandant), Betrag(60)) << basis.Get().ToUtf8();
    // One order follows from the received document, the other was read from the file directly.
    // Both must keep the cost of 30.00, because the purchase derived from each of them has to come
    // to 60.00 again.
    for (IBeleg* verkauft : {&auftrag, &gelesener}) {
      EXPECT_EQ(verkauft->GetBelegPositionsSumme(Mandant), Betrag(138)) << basis.Get().ToUtf8();
      EXPECT_EQ(verkauft->GetPositionsDaten()->pFirst()->GetEigenAnteilEinzelPreisEk(Mandant), Betrag(30));
      EXPECT_EQ(Folge(L"Y_AusgehendeBestellung", *verkauft, verkauft).GetBelegPositionsSumme(Mandant), Betrag(60));
    }
  }
}

TEST_F(TransferDatei, WhatIsCalculatedHereHasTheOwnRateOfWasteAlsoWhenItsFileIsReadIntoAnOrder) {
  Y_OutTransferBeleg& ausgang = NeuerAusgang(L"Y_AusgehenderAustauschBeleg");
  ASSERT_TRUE(ausgang.GetPositionsDaten()->pLast()->SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()));
  // Keeps the opening tag as group 1 and replaces the content behind it. The group is written with
  // two digits because digits follow: $110 would be read as group 11 and a 0.
  const std::string datei = std::regex_replace(Sende(ausgang), std::regex("(<verschnittsatz[^>]*>)[^<]*"),
                                               "$01"
                                               "10");  // per cent, there
  auto eingang = Empfange(datei);
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg &empfangen = *eingang, &gelesener = Neu(L"Y_Auftrag");
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true) && EmpfangePositionen(gelesener, datei)) << GetGruende();
  // Both ways must give 10.21, the price at the receiver's own rate; the rate written into the
  // file belongs to the sender's calculation.
  for (const IBeleg* const auftrag : {&gelesener, &Folge(L"Y_Auftrag", empfangen)})
    EXPECT_EQ(auftrag->GetPositionsDaten()->pLast()->GetAuszuweisendenEinzelPreis(Mandant), Betrag(10.21));
}

TEST_F(TransferDatei, WhatAPartnerHasOrderedIsBoughtAtTheOwnCosts) {
  Y_OutTransferBeleg& seine = NeuerAusgang();
  bool changed = false;
  const auto griffe = seine.GetPositionsDaten()->pLast()->CreatePreisBearbeiter(Mandant, 0);
  // The partner reckons with 11.00 a handle, the receiver with 7.00. The purchase is read from an
  // exchange item made of the received document, so the foreign price could be picked up by
  // mistake, and the total would then be higher than 799.40.
  ASSERT_TRUE(griffe->ChangeArtikelPreisTo(Betrag(11), changed) && seine.AktualisiereAlles());
  const auto eingang = Empfange(Sende(seine));
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg& einkauf = Neu(L"Y_AusgehendeBestellung");
  Item alsItem(L"beleg");
  ASSERT_TRUE(eingang->ToExchangeItem(&alsItem) && einkauf.ImportierePositionenAusXML(&alsItem, nullptr));
  EXPECT_EQ(einkauf.GetBelegPositionsSumme(Mandant), Betrag(799.40)) << "7.00 a handle, not what he reckons to pay";
}

TEST_F(TransferDatei, SummedHandlesFromAnExchangeAndTheirScrewsAreBoughtAtTheOwnCosts) {
  const auto eingang = Empfange(Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  ASSERT_TRUE(auftrag.KopiereAllePositionenAusVorgBeleg(eingang.get(), {}));
  Y_PosTab& posTab = *auftrag.GetPositionsDaten();
  auto summe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&posTab);
  // The sum line is tied to the first accessory of the first position. AddTail takes it over, so
  // from here on it is reached as posTab.pLast(), and summe must not be used any more.
  ASSERT_TRUE(summe->SetRefZubehoerTo(posTab.pFirst()->GetZubehoerListe()->pFirst()) &&
              posTab.AddTail(std::move(summe)));

  // Gives the copies below a purchasing document to belong to, which is why they are expected at
  // costs and not at selling prices.
  IPositionEntry& gekaufte = AddPosition(Neu(L"Y_AusgehendeBestellung"), 1, 10);
  const auto schrauben = Y_BelegManager::CreateZubehoerKopie(&gekaufte, posTab.pLast()->GetZubehoerListe()->pFirst());
  const auto griffe = Y_BelegManager::CreatePositionsKopieFromSumZubehoerEntry(gekaufte.GetPosTab(), posTab.pLast(),
                                                                               Y_LumoCopySettings());
  ASSERT_TRUE(schrauben && griffe);
  EXPECT_EQ(schrauben->GetEigenAnteilEinzelPreis(Mandant), Betrag(0.20)) << "four at 0.05";
  EXPECT_EQ(griffe->GetAuszuweisendenEinzelPreis(Mandant), Betrag(40.40)) << "two at 19.00, with screws and roses";

  auftrag.AktualisiereAlles();
  // Remembered before the purchase is made and compared after another update: deriving an order
  // must not change what the sale comes to. The purchase has the same total as in the test above,
  // so the summed line neither adds to the costs nor hides any.
  const Y_Currency verkauft = auftrag.GetBelegPositionsSumme(Mandant);
  const IBeleg& bestellung = Folge(L"Y_AusgehendeBestellung", auftrag, &auftrag);
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(799.40)) << "as without the sum";
  auftrag.AktualisiereAlles();
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), verkauft);
}

TEST_F(TransferDatei, AWindowFromAnExchangeIsMadeHereAndSoldAtThePriceThatWasSent) {
  Y_OutTransferBeleg& ausgang = NeuerAusgang(L"Y_AusgehenderAustauschBeleg");
  bool changed = false;
  // Lowers the colour from 50.00 to 45.00. For two windows that is 10.00 less than the usual
  // 1588.70, hence the 1578.70 below, although times and the cost of 250.00 are the receiver's
  // own.
  ASSERT_TRUE(ausgang.GetPositionsDaten()
                  ->pFirst()
                  ->GetPosExtensionListe()
                  ->pFirst()
                  ->CreatePreisBearbeiter(Mandant, 0)
                  ->ChangeArtikelPreisTo(Betrag(45), changed) &&
              ausgang.AktualisiereAlles());
  const auto eingang = Empfange(Sende(ausgang));
  ASSERT_TRUE(eingang) << GetGruende();
  IBeleg &kopiertes = Neu(L"Y_Angebot"), &gelesenes = Neu(L"Y_Angebot");
  Item alsItem(L"beleg");
  ASSERT_TRUE(kopiertes.KopiereAllePositionenAusVorgBeleg(eingang.get(), {}) && eingang->ToExchangeItem(&alsItem) &&
              gelesenes.ImportierePositionenAusXML(&alsItem, nullptr));
  for (const IBeleg* beleg : {&kopiertes, &gelesenes}) {
    const IPositionEntry& fenster = *beleg->GetPositionsDaten()->pFirst();
    EXPECT_EQ(fenster.GetArtikelZeit().Anzahl(), 2);
    EXPECT_EQ(fenster.GetEigenAnteilEinzelPreisEk(Mandant), Betrag(250));
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(1578.70)) << "its colour at 45.00 for 50.00";
  }
}

// Whatever they cost there, and whatever discount the customer had
TEST_F(TransferDatei, HandlesFromAnExchangeAreBoughtAtTheOwnCosts) {
  using Basis = Y_AtArtikelPreisBasis;
  for (const Basis& basis : {Basis::VKPreis(), Basis::Handeingabe(), Basis::EKPreis()}) {
    Y_OutTransferBeleg& ausgang = NeuerAusgang(L"Y_AusgehenderAustauschBeleg");
    IPositionEntry& griffe = *ausgang.GetPositionsDaten()->pLast();
    bool changed = false;
    Y_Error error;
    ASSERT_TRUE(griffe.SetPreisBasis(basis.Get()));
    const auto preis = griffe.CreatePreisBearbeiter(Mandant, 0);
    // Where the basis is the purchase price, the || skips setting the cost of 11.00; in the other
    // rounds it has to succeed. The discount of 10 per cent is given in every round.
    ASSERT_TRUE((basis.IstArtikelEKPreis() || preis->ChangeEkPreisTo(Betrag(11), true, false, changed, error)) &&
                preis->ChangeRabattProzentExternTo(10, changed) && ausgang.AktualisiereAlles());
    const std::string datei = Sende(ausgang);
    const auto eingang = Empfange(datei);
    IBeleg& einkauf = Neu(L"Y_AusgehendeBestellung");
    ASSERT_TRUE(eingang && EmpfangePositionen(einkauf, datei)) << GetGruende();
    Y_PosTab& posTab = *einkauf.GetPositionsDaten();
    const auto kopierte = Y_BelegManager::CreatePositionsKopie(&posTab, eingang->GetPositionsDaten()->pLast());
    // One handle was read from the file, the other copied from the received document. Neither may
    // bring along the 11.00 or the discount, as 7.00 is the receiver's own cost.
    for (const IPositionEntry* gekaufte : std::initializer_list<IPositionEntry*>{posTab.pLast(), kopierte.get()})
      EXPECT_EQ(gekaufte->GetAuszuweisendenEinzelPreis(Mandant), Betrag(7)) << basis.Get().ToUtf8();
  }
}

TEST_F(TransferDatei, AnArticleWithATextByHandHasOneForACustomerAbroadToo) {
  const std::shared_ptr<IForeignServiceProvider> modul = Artikel::CreateModul();
  const Y_LStringW erneuere = L"$renew_artikelentry";
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  // Wraps the module's own service: it does its work first, and then only textbasis in the answer
  // is overwritten. The lambda captures modul by value, so the shared pointer keeps the module
  // alive as long as the service can be called.
  services.Set(L"stocksvc", erneuere, [=](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
    if (!modul->ProcessService(erneuere, anfrage, nullptr, nullptr, result, error)) return false;
    result.answer->SetItem(L"textbasis", Y_AtTextBasis::Handeingabe().Get());
    return true;
  });
  const std::string datei = Sende(NeuerAusgang());
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), gruende));
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  ASSERT_TRUE(EmpfangePositionen(auftrag, datei)) << GetGruende();
  IRTFStream text;
  // The partner has moved abroad since the file was sent. A text basis of Handeingabe must not
  // leave him without a text, so the wording is compared as well as the return value.
  EXPECT_TRUE(auftrag.GetPositionsDaten()->pLast()->GetLangText(text, Gp));
  EXPECT_EQ(text.GetText(L", "), L"Window handle, white");
}

TEST_F(TransferDatei, AShutterThatNobodyHereCanMakeGoesWithItsColour) {
  const auto eingang = Empfange(Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  ASSERT_TRUE(eingang) << GetGruende();
  const std::shared_ptr<IForeignServiceProvider> modul = Technik::CreateModul();
  const Y_LStringW erneuere = L"$renew_technik_pos";
  // Set only after the file was received, so that it affects the copying alone. The module still
  // renews the window, but its answer now says false for with_anbautenliste.
  services.Set(L"inputsvc", erneuere, [=](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
    if (!modul->ProcessService(erneuere, anfrage, nullptr, nullptr, result, error)) return false;
    result.answer->SetItem(L"with_anbautenliste", false);
    return true;
  });
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(eingang.get(), {}));
  EXPECT_EQ(errors.Count(AT_Hint), 1) << GetMeldungen();
  // Each of the two windows loses the shutter at 168.00 and its colour at 20.00: 1588.70 - 376.00
  // = 1212.70. If only the shutter went, 40.00 too much would remain.
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(1588.70 - 2 * (168 + 20)));
}

TEST_F(TransferDatei, AWindowFromAnExchangeHasOwnCostsForItsVariantAndItsPriceBasis) {
  const auto eingang = Empfange(Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  ASSERT_TRUE(eingang) << GetGruende();
  for (const bool warStumm : {false, true}) {  // the technique module, when the window was copied
    IBeleg& angebot = Neu(L"Y_Angebot");
    // Only the copying meets the silent module; it answers again before the variant is made, so
    // the own costs must still be found then. The hints are not cleared between the rounds: their
    // count is 0 after the first and 1 after the second.
    services.fails = [=](const auto& frage) { return warStumm && frage.service == L"$renew_technik_pos"; };
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(eingang.get(), {}));
    services.fails = nullptr;
    EXPECT_EQ(errors.Count(AT_Hint), int(warStumm)) << GetMeldungen();
    IPositionEntry& fenster = *angebot.GetPositionsDaten()->pFirst();
    // The variant is priced as the difference to the window it widens: 210.00 - 168.00 = 42.00 for
    // the shutter. Its times, too, count only as far as they exceed those of the window.
    const auto breiter = CreateVariante(fenster, {.breite = 1500.0});
    EXPECT_EQ(breiter->GetAuszuweisendenEinzelPreis(Mandant), Betrag(42)) << "its shutter at 210.00 for 168.00";
    EXPECT_EQ(breiter->GetArtikelZeit().Anzahl(), 4) << "less those of the window";

    EXPECT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::EKPreis().Get()));
    EXPECT_EQ(fenster.GetArtikelPreis().GetSichtbarenVkPreis(), Betrag(250)) << "sold at its costs";
  }
}

TEST_F(TransferDatei, ASingleWindowTakesTheTimeToSetUpForItAlsoWhenAPartnerHasOrderedIt) {
  SetzeSaegeInSerie();
  IBeleg& eigener = Neu(L"Y_Auftrag");
  AddKonstruktion(eigener, {.typ = Technik::Festfeld, .breite = 803, .hoehe = 1207, .mitRollladen = true});
  ASSERT_TRUE(eigener.AktualisiereAlles());
  // Made singly, the window costs 537.41 instead of 369.95, which is 167.46 more for setting up.
  // With the 96.92 the sum is 634.33, and it must come out the same when the partner's order is
  // read into a sale or into an exchange.
  EXPECT_EQ(eigener.GetBelegPositionsSumme(Mandant), Betrag(537.41 + 96.92)) << "369.95 in a series";

  Y_OutTransferBeleg& bestellung = *Folge(L"Y_AusgehendeBestellung", eigener, &eigener).GetOutTransferBeleg();
  bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
  IBeleg& gelesener = Neu(L"Y_Auftrag");
  ASSERT_TRUE(EmpfangePositionen(gelesener, Sende(bestellung))) << GetGruende();
  EXPECT_EQ(gelesener.GetBelegPositionsSumme(Mandant), Betrag(537.41 + 96.92));
  IBeleg& weiter = Neu(L"Y_AusgehenderAustauschBeleg");  // for another branch, with the surcharges of its own scheme
  ASSERT_TRUE(EmpfangePositionen(weiter, Sende(bestellung))) << GetGruende();
  EXPECT_EQ(weiter.GetBelegPositionsSumme(Mandant), Betrag(537.41 + 96.92));
  const IPosExtensionEntry& rollladen = *gelesener.GetPositionsDaten()->pFirst()->GetPosExtensionListe()->pFirst();
  EXPECT_EQ(rollladen.GetArtikelZeit().GetRuestZeitMenge(), 1) << "which may be calculated, too";
}

TEST_F(TransferDatei, TheSenderLearnsWhatTheFileCannotHold) {
  Y_OutTransferBeleg& anfrage = NeuerAusgang(L"Y_AusgehendeAnfrage");
  // A line of this kind is not written to the file. The window is left out, two other lines
  // arrive, and the sender gets a single hint that names the position.
  anfrage.GetPositionsDaten()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  const auto eingang = Empfange(Sende(anfrage));
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_EQ(eingang->GetPositionsDaten()->Anzahl(), 2);
  EXPECT_EQ(errors.Count(AT_Hint), 1) << GetMeldungen();
  EXPECT_NE(GetMeldungen().find("Position 1 (DK) steht nicht in der Datei"), std::string::npos) << GetMeldungen();
}

TEST_F(TransferDatei, TheSenderLearnsThatAnAccessoryWithoutOwnMatchGoesNoFurther) {
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  // A foreign order brings a window with an accessory that has no counterpart here. It is lost
  // only when the order is sent on, and errors is cleared before that, so the message found must
  // come from sending.
  const std::string olive = FremdeDateien::Zubehoer("1", "OLIVE", "20");
  const std::string fenster = FremdeDateien::Fenster("1", "900", "800", 1, "300", olive);
  ASSERT_TRUE(EmpfangePositionen(auftrag, FremdeDateien::Bestellung("GUTMANN", fenster))) << GetGruende();
  auto& bestellung = Folge<Y_AusgehendeBestellung>(auftrag, &auftrag);
  bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
  errors.Clear();
  Sende(bestellung);
  EXPECT_NE(GetMeldungen().find("Zubehör OLIVE zu Position 1 (FEST) steht nicht in der Datei"), std::string::npos)
      << GetMeldungen();
}

TEST_F(TransferDatei, TheSenderLearnsThatNobodyCanReadAFileThatDoesNotSayWhoseItIs) {
  Y_OutTransferBeleg& bestellung = NeuerAusgang(L"Y_AusgehendeBestellung");
  const std::string datei = Sende(bestellung);
  EXPECT_FALSE(errors.Has(L"ERF_HINT_TRANSFERNUMMER_FEHLT"));
  EXPECT_TRUE(Empfange(datei)) << GetGruende();
  // The first half is the counter-check: with a transfer number there is no hint and the file is
  // accepted. Without one a file is still produced, but the receiver cannot tell the sender and
  // refuses it.
  bestellung.SetTransferNummer({});
  EXPECT_FALSE(Empfange(Sende(bestellung)));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_TRANSFERNUMMER_FEHLT"));
}

TEST_F(TransferDatei, OldVersionsAreBroughtUpToDate) {
  const auto eingang = Empfange(Geaendert(Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")), [](Item& root) {
    root.SetItem(L"version_y_belegtransferdatenersteller", 3);
    root.SetItem(L"version_y_postabtransferdatenersteller", 1);
    root.ExtractItemAlive(L"empfehlungen");
    // The other lines have to go first, because Position then finds the article as the first line.
    // The keys below are taken out of that line, so the reader must do without them and still
    // arrive at 37.50.
    root.GetItemSequence(L"posliste")->RemoveItemsIf([](const auto& zeile) {
      return !zeile.Equals(L"y_artikelentry");
    });
    for (const Y_LStringW& key : Y_String_Array{L"montageart", L"mengenbasis", L"preisbasis_art", L"vk_formel",
                                                L"verschnittsatz", L"gewinn_satz", L"rab_int_betrag"})
      Position(root).ExtractItemAlive(key);
  }));
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_EQ(eingang->GetExterneBelegNr(), L"");
  EXPECT_EQ(eingang->GetBelegPositionsSumme(Mandant), Betrag(37.5));
}

TEST_F(TransferDatei, TheReceiverLearnsWhatALineWentOnWithout) {
  const std::string datei = Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg"));
  // The formula breaks off after its operator and cannot be evaluated. The document is received
  // all the same, with one hint that names the syntax error.
  const auto eingang = Empfange(Geaendert(datei, [](Item& root) { Position(root, 2).SetItem(L"vk_formel", L"VK *"); }));
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_EQ(errors.Count(AT_Hint), 1) << GetMeldungen();
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_FORMEL_SYNTAX")) << GetMeldungen();
}

TEST_F(TransferDatei, AWindowOfAnOldVersionNamesItsEvaluationByAKey) {
  const auto eingang = Empfange(Geaendert(Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")), [](Item& root) {
    root.SetItem(L"version_y_postabtransferdatenersteller", 3);
    // Expecting the extraction to succeed makes sure that the file just sent has this key;
    // otherwise the test would prove little. The older key takes its place, and the line must
    // still become a Y_KonstruktionsEntry.
    EXPECT_TRUE(Position(root).ExtractItemAlive(L"technikauswertart"));
    Position(root).SetItem(L"auswertbasis", L"preis_aus_preistabelle");
  }));
  ASSERT_TRUE(eingang) << GetGruende();
  EXPECT_EQ(eingang->GetPositionsDaten()->pFirst()->ClassName(), L"Y_KonstruktionsEntry") << GetGruende();
}

TEST_F(TransferDatei, TheSettingsOfOldVersionsAreBroughtUpToDate) {
  const auto fensterbau = [](const IBeleg& beleg) { return beleg.GetEinstellungsDaten()->GetIterator().pLast(); };
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  grunddaten.SetBemerkungen(L"Eiche", L"|");
  fensterbau(bestellung)->SetGrunddaten(grunddaten);
  // The attachment carries the technique key of the setting it belongs to. InsertAnbaute takes it
  // over, so rollladen must not be used afterwards.
  auto rollladen = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  rollladen->SetInputsvcEntryNr(L"ROLL");
  rollladen->SetTechnikKey(fensterbau(bestellung)->GetTecKey());
  rollladen->SetAuswertBasis(Y_TechnikAuswertArt::MatUndZeitenAuswertung());
  fensterbau(bestellung)->InsertAnbaute(std::move(rollladen));
  SetAntwort(L"inputsvc", L"supportsmodul",
             [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });
  const std::string datei = Sende(bestellung);

  const Y_LStringW kalkuliert = Y_TechnikAuswertArt::MatUndZeitenAuswertung().GetTyp(),
                   ausTabelle = Y_TechnikAuswertArt::PreisAusPreistabellenAuswertung().GetTyp();
  // Each case gives a version, the remark and the evaluation expected. For 10 and 6 the remark
  // stays in the file; for 5 and 4 it is taken out and the reader puts a marker in its place. For
  // 4 the evaluation is also named by the older key, which has to turn into ausTabelle.
  const std::tuple<int, Y_LStringW, Y_LStringW> faelle[] = {{10, L"Eiche", kalkuliert},
                                                            {6, L"Eiche", kalkuliert},
                                                            {5, L"NICHT_GD_BEM_KONVERTIERT", kalkuliert},
                                                            {4, L"NICHT_GD_BEM_KONVERTIERT", ausTabelle}};
  for (const auto& [version, bemerkung, auswertung] : faelle) {
    SCOPED_TRACE(version);
    // Parsed anew for each case, since the tree is changed below; a shared one would carry the
    // removals of one version into the next.
    const auto baum = Baum(datei);
    Item& root = *YItemClass(baum.get());
    root.SetItem(L"version_y_belegtransferdatenersteller", version);
    Item& einstellung = *root.GetItemSequence(L"einstellungen")->GetItemClassByIdx(0);
    Item& anbau = *einstellung.GetItemSequence(L"gddaten_anbauten")->GetItemClassByIdx(0);
    // Missing in every case, so the reader has to settle the flag by itself, and it must come out
    // as false.
    anbau.ExtractItemAlive(L"servicebased");
    if (version < 6) einstellung.ExtractItemAlive(L"gddaten_bemerkung");
    if (version < 5) {
      anbau.ExtractItemAlive(L"technikauswertart");
      anbau.AddItem(L"auswertbasis", L"preis_aus_preistabelle");
    }

    auto& eingang = dynamic_cast<Y_InTransferBeleg&>(Neu(L"Y_EingehendeBestellung"));
    Y_BelegTransferDatenEinleser einleser(nullptr);
    ASSERT_TRUE(einleser.DoWork(&eingang, &root, empfang, {})) << einleser.GetError().ToString().ToUtf8();
    EXPECT_EQ(fensterbau(eingang)->GetGrunddaten().GetBemerkungen(L"|"), bemerkung);
    const Y_BelegEinstellungAnbautenEntry* const gelesen = fensterbau(eingang)->GetAnbautenListe().pFirst();
    ASSERT_TRUE(gelesen);
    EXPECT_TRUE(gelesen->IsImported() && !gelesen->IsServiceBased());
    EXPECT_EQ(gelesen->GetInputsvcEntryNr(), L"ROLL");
    EXPECT_EQ(gelesen->GetAuswertBasis().GetTyp(), auswertung);
  }
}

TEST_F(TransferDatei, AnAbortAtAnyStepLeavesTheDocumentAsItWas) {
  const std::string datei = Sende(NeuerAusgang());
  IBeleg& angebot = Neu(L"Y_Angebot");
  AddPosition(angebot, 1, 100);
  int schritte = 0;
  // The comma sets the step of the abort before each attempt, and the loop goes on while reading
  // fails. Every failed attempt must leave the one line at 100.00. Once the abort lies behind the
  // last step, reading succeeds and the loop ends; the limit of 50 stops it if that does not
  // happen.
  for (; schritteBisZumAbbruch = schritte, !EmpfangePositionen(angebot, datei); ++schritte) {
    ASSERT_LT(schritte, 50) << GetGruende();
    EXPECT_EQ(angebot.GetPositionsDaten()->Anzahl(), 1);
    EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(100));
  }
  // Without this, an import that never looks for an abort would pass at once with schritte at 0.
  // The four lines below are the one from before and three from the file.
  EXPECT_GT(schritte, 6);
  EXPECT_EQ(angebot.GetPositionsDaten()->Anzahl(), 4);
}

TEST_F(TransferDatei, AFilePricesNothingAnewThatWasThereBefore) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  AddKonstruktion(angebot);
  // Adding the window may itself call the service, so the record starts anew here. It is not
  // cleared between the two files, so the count after the second covers both.
  services.calls.clear();
  for (const std::string& zeilen : {std::string(), FremdeDateien::Artikel("1", "OLIVE", 1, "20")}) {
    EXPECT_TRUE(EmpfangePositionen(angebot, FremdeDateien::Bestellung("GUTMANN", zeilen))) << GetGruende();
    EXPECT_EQ(std::ranges::count(services.calls, L"inputsvc", &TestServices::Call::modul), 0);
  }
}

TEST_F(TransferDatei, DamagedFilesAreReadOrRefusedWithAReason) {
  benutzer.answer = 3;
  // Whatever is broken, a file must either be received or leave a reason in gruende; a refusal
  // without a word is the failure looked for. The starting points are a file sent from here and
  // two of foreign make.
  ForEachMutation({Sende(NeuerAusgang(L"Y_AusgehenderAustauschBeleg")), FremdeDateien::Bestellung("GUTMANN"),
                   FremdeDateien::Orgadata()},
                  300, [&](const std::string& datei) { ASSERT_TRUE(Empfange(datei) || !gruende.IsEmpty()) << datei; });
}

TEST_F(TransferDatei, ANewReceiverReplacesAllOfTheOldOneOrNothing) {
  SetAntwort(L"partysvc", L"$GpForLumo", [](const Item& request, Item& answer) {
    const Y_ID kid = request.GetItemValue(L"id")->GetKidValue();
    // The answers differ by id: partner 1 has an address and a transfer number, 2 has neither, and
    // 3 has the number but no address.
    Item partner = CreatePartnerDaten(kid, L"L-" + kid.ToString(), Stammdaten::Inland);
    if (kid != Y_ID(1)) partner.ExtractItemAlive(L"anschrift");
    if (kid != Y_ID(2)) partner.AddItem(L"kdnr_transfer", L"K-" + kid.ToString());
    answer.AdoptChildsFrom(partner);
  });
  Y_TransferBelegCreationData daten;
  Y_Error error;
  EXPECT_TRUE(daten.AssignEmpfaenger(workSpace.get(), Y_ID(1), error));
  // Partner 2 lacks the transfer number and is refused, so the number and address of partner 1
  // must still be there. Partner 3 is accepted, and his missing address must empty the field
  // instead of leaving Ulm behind.
  EXPECT_FALSE(daten.AssignEmpfaenger(workSpace.get(), Y_ID(2), error));
  EXPECT_EQ(daten.GetEmpfaengerNummer().GetValue(), L"L-1");
  EXPECT_EQ(daten.GetEmpfaengerAnschrift().GetOrt(), L"Ulm");
  EXPECT_TRUE(daten.AssignEmpfaenger(workSpace.get(), Y_ID(3), error));
  EXPECT_EQ(daten.GetTransferNummer().GetValue(), L"K-3");
  EXPECT_TRUE(daten.GetEmpfaengerAnschrift().IsEmpty());
}
}  // namespace

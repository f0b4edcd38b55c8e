/*
 * Sends a document to a simulated measuring tool and reads its file back. Constructing a
 * Messgeraet exports the document, its Miss, Markiere and Neu calls change the pieces as a fitter
 * would, and the import then works on the whole document or on its position table alone. Whatever
 * the tool is to know must be in the document before it is constructed; later changes play the
 * office that works on meanwhile. As the price depends on the size, the short form "number: pieces
 * x price" shows which size a window has ended up with, and the collected messages show what the
 * user is told.
 */
#include "host/Artikel.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/measurement/YAufmassPositionsImportManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YGuid.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPresence.h"
#include "support/Messgeraet.h"
#include "support/TechnikSaetze.h"
#include "support/TestBild.h"
#include "support/TestUebernahme.h"

namespace {
using Texte = std::vector<std::string>;

// A window of 1 m by 1 m costs 300.00, a wider one 400.00; below 300 mm there is none.
class Aufmass : public TestUebernahme {
 protected:
  // The German texts are loaded because several tests compare how a message ends. New positions
  // count on in the first level: after 1.1 comes 2.1, and after 10 comes 11, whereas pieces split
  // off from position 1 become 1.1 and 1.2.
  Aufmass() {
    YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
    auftrag.GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
    AddKonstruktion(auftrag, {}, 3);
  }

  Texte Positionen() const {  // "1: 3 x 300"
    Texte texte;
    for (const IPositionEntry* position : *auftrag.GetPositionsDaten()) {
      // Runs for each position whenever a test asks for the texts, so that the number of pieces
      // and the status list behind it cannot drift apart unnoticed.
      EXPECT_EQ(position->GetStueck(), position->GetPosState()->GetStueckZahl());
      texte.push_back((position->GetPosNbr().ToString() + L": " + MakeString(position->GetStueck()) + L" x " +
                       position->GetAuszuweisendenEinzelPreis(Mandant).ToString())
                          .ToUtf8());
    }
    return texte;
  }

  // The keys of the reasons; empty after success
  template <class Manager, class Ziel>
  std::string Importiere(Ziel* ziel, const Y_AufmassImportSettings& settings) {
    Manager manager(workSpace.get(), thread);
    // An empty result means more than success: an error left behind by a successful run comes back
    // as text and fails the comparison. A failure begins with "failed" and appends the keys, so an
    // abort without a keyed reason gives exactly "failed".
    if (manager.DoWork(ziel, settings)) return manager.GetError().ToString().ToUtf8();
    std::string keys = "failed";
    for (const Y_ErrorItem& grund : manager.GetError().ErrorItemListe())
      if (!grund.GetKey().IsEmpty()) keys += " " + grund.GetKey().ToUtf8();
    return keys;
  }
  std::string InBeleg(const Messgeraet& geraet) {
    return Importiere<Y_AufmassImportManager>(&auftrag, geraet.Abgabe());
  }
  // The table keeps what could be done when a piece fails, while the document import takes all or
  // nothing. Tests of partial results therefore use this one.
  std::string InTabelle(const Messgeraet& geraet) {
    return Importiere<Y_AufmassPositionsImportManager>(auftrag.GetPositionsDaten(), geraet.Abgabe());
  }

  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
  // Stays null except in the test of the abort, which lets it point to a local object.
  IWorkerThread* thread = nullptr;
};

// Evaluates text only once. This matters because an import is often passed in directly, and a
// second evaluation would run it again on the changed document.
#define EXPECT_HAS(text, teil) EXPECT_NE((text).find(teil), std::string::npos) << teil

TEST_F(Aufmass, TheFileSpeaksEnglishAndHoldsOnlyConstructions) {
  // An article beside the windows. It must not appear in the file, hence the check further down
  // that the first <exp_item> is also the last.
  AddPosition(auftrag, 1, 50);
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Fax_Liefer(), L"0731 5"));
  auftrag.SetItKontakte(kontakte);
  const Messgeraet geraet(*this, auftrag);
  const std::string xml = geraet.ordner.Read(geraet.name);

  EXPECT_EQ(geraet.name, "Aufmass Auftrag B-1.xml");
  // The parts end with the "<" of the closing tag, which pins the whole value: "<item_piece>3<"
  // does not match 30 pieces.
  for (const char* teil :
       {"<document_type>order<", "<text_type>text<", "<item_piece>3<", "<item_key>DK<", "<item_construction>",
        "<width>1000<", "<operation_direction>left<", "<processed>false<", "<first_name>Anna<"})
    EXPECT_HAS(xml, teil);
  EXPECT_EQ(xml.find("<exp_item>"), xml.rfind("<exp_item>"));
  EXPECT_EQ(xml.find("griffdarstellen"), std::string::npos);
  // The fax number has to stand between the opening and the closing tag of the delivery address,
  // and not just anywhere in the file.
  EXPECT_GT(xml.find("<connection_type>fax<"), xml.find("<document_delivery_address>"));
  EXPECT_LT(xml.find("<connection_type>fax<"), xml.find("</document_delivery_address>"));
}

TEST_F(Aufmass, AWindowWithoutTextCanBeMeasuredToo) {
  ASSERT_TRUE(Pos(auftrag).SetTextBasis(Y_AtTextBasis::Handeingabe().Get()));
  // With a text typed by hand, an empty one is a valid state, and the import may not stumble over
  // it.
  Pos(auftrag).GetMultiLanguageLangTextForChange().SetEmpty();
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 0, 1010, 1000);
  EXPECT_EQ(InBeleg(geraet), "");
}

TEST_F(Aufmass, AToolMayNoteOnlyWhichPiecesItHasMeasured) {
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 0, 1010, 1000);
  geraet.Neu(L"FEST", {{900, 900}});
  // Takes the action off the old item and off the new one. What is left are the entries at the
  // pieces, and from these alone the import has to see that something was measured.
  for (const int posten : {0, 1}) geraet.Posten(posten).ExtractItemAlive(L"action");
  EXPECT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(auftrag.GetCountPositionen(), 3) << "that piece, the others in their old size, and a new window";
}

// The text still says "1000 x 1000 mm", and the sill is too short by now.
TEST_F(Aufmass, WhoHasTypedTextsOrLengthsHearsOfTheNewMeasures) {
  ASSERT_TRUE(Pos(auftrag).SetTextBasis(Y_AtTextBasis::Handeingabe().Get()));
  // Adds a window with one accessory whose quantity is typed in. Three calls give positions 2, 3
  // and 4, behind position 1 with its typed text. The creator is a parameter because the two
  // factory methods return different types.
  const auto fenster = [&](auto erstelle, const std::unique_ptr<Y_ExchangeItemClass>& daten) {
    AddKonstruktion(auftrag);
    IPositionEntry& position = *auftrag.GetPositionsDaten()->pLast();
    auto zubehoer = erstelle(&position);
    Y_ErrorLog log;
    ASSERT_TRUE(zubehoer->SetPosTabEntryData(*daten, log));
    zubehoer->CreateMengenBearbeiter(true)->SetMengenBasis(Y_AtMengenBasis::Handeingabe());
    ASSERT_TRUE(position.AppendZubehoer(std::move(zubehoer)));
  };
  using Factory = Y_PosTabEntryFactory;
  fenster([](auto* von) { return Factory::CreateZubehoerEntry(von); }, Artikel::CreateDaten(Artikel::Fensterbank));
  fenster([](auto* von) { return Factory::CreateZubehoerEntry(von); }, Artikel::CreateDaten(Artikel::Griff));
  fenster([](auto* von) { return Factory::CreateTechnikZubehoerEntry(von); }, Technik::CreateArtikelDaten(1000, 1000));
  // The messages are not cleared between the rounds, so the size as ordered has to come first:
  // after the round with 1010 the hint would be there in any case.
  for (const double breite : {1000, 1010}) {
    Messgeraet geraet(*this, auftrag);
    for (int i = 0; i < auftrag.GetPositionsDaten()->Anzahl(); ++i) geraet.Miss(i, 0, breite, 1000);
    ASSERT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_TEXT"), breite == 1010) << GetMeldungen();
  }
  EXPECT_TRUE(GetMeldungen().ends_with("so geblieben sind: 2 4")) << "not the handle of 3: " << GetMeldungen();
}

TEST_F(Aufmass, AnExportThatFailsSaysWhereAndLeavesNoFile) {
  const TempFolder ordner;
  // Lets the service refuse in the middle of the export. The folder has to be empty afterwards, so
  // not even a file that was begun may remain.
  SetAntwort(L"inputsvc", L"$get_typaufbaudata",
             [](const auto&, auto& answer) { answer.AddItem(L"service_result", false); });
  Y_AufmassExportSettings settings;
  settings.SetVerzeichnis(ordner.Directory());
  Y_AufmassExportManager manager(workSpace.get(), nullptr);
  ASSERT_FALSE(manager.DoWork(&auftrag, settings));
  EXPECT_EQ(manager.GetError().ErrorItemListe().front().GetKey(), L"ERF_ERR_BELEG_CREATE_AUFMASSDATEN_KEY");
  EXPECT_TRUE(std::filesystem::is_empty(ordner.Path()));
}

// A letter for each piece: - unchanged, w wider, h higher (380.00), = as the one before, d deleted, x unbuildable
struct Fall {
  // One letter for each of the three windows of position 1, in the order of the pieces.
  std::string stuecke;
  Texte positionen;
};
class AufmassStuecke : public Aufmass, public testing::WithParamInterface<Fall> {};
// "=" takes the size of the piece before it: in "-w=" pieces 1 and 2 share 1.1 at 400. As the
// first letter it has nothing before it and keeps the ordered size, as "=w-" shows. An unbuildable
// piece keeps its old size, so "x=w" leaves two at 300. Pieces that were each measured stay apart
// even when equal: "wwh" gives two positions of 400, while "w==" gives one of three pieces.
INSTANTIATE_TEST_SUITE_P(, AufmassStuecke,
                         testing::Values(Fall{"---", {"1: 3 x 300"}}, Fall{"-w-", {"1: 2 x 300", "1.1: 1 x 400"}},
                                         Fall{"wwh", {"1: 1 x 400", "1.1: 1 x 380", "1.2: 1 x 400"}},
                                         Fall{"-w=", {"1: 1 x 300", "1.1: 2 x 400"}}, Fall{"w==", {"1: 3 x 400"}},
                                         Fall{"=w-", {"1: 2 x 300", "1.1: 1 x 400"}}, Fall{"-d-", {"1: 2 x 300"}},
                                         Fall{"ddw", {"1: 1 x 400"}}, Fall{"ddd", {}}, Fall{"--x", {"1: 3 x 300"}},
                                         Fall{"x=w", {"1: 2 x 300", "1.1: 1 x 400"}}));

TEST_P(AufmassStuecke, EachPieceEndsInAPositionOfItsSize) {
  Messgeraet geraet(*this, auftrag);
  for (int i = 0; const char art : GetParam().stuecke) {
    // w becomes 1010 x 1000 and costs 400, h becomes 1000 x 1010 and costs 380. x is 10 wide,
    // below the 300 from which there is a window at all.
    if (art == 'w' || art == 'h' || art == 'x')
      geraet.Miss(0, i, art == 'w' ? 1010 : art == 'x' ? 10 : 1000, art == 'h' ? 1010 : 1000);
    else
      geraet.Markiere(0, i, art == '=' ? Y_LStringW(L"replaced") : art == 'd' ? Y_LStringW(L"deleted") : L"unchanged");
    ++i;
  }
  for (const int mal : {1, 2}) {  // whoever corrects a measure hands in the same pieces again
    const std::string fehler = InTabelle(geraet);
    // An x makes both passes fail, yet the positions must match in either case, because the table
    // keeps the pieces that worked.
    EXPECT_EQ(fehler.empty(), GetParam().stuecke.find('x') == std::string::npos) << fehler << mal;
    EXPECT_EQ(Positionen(), GetParam().positionen) << GetParam().stuecke << mal;
  }
  // The import has to leave the numbering mode as the fixture has set it, or later positions of
  // the user would be numbered differently.
  EXPECT_EQ(auftrag.GetPositionsDaten()->GetPosNbrManager()->GetInkrMode(), InkrErsteEbene);

  geraet.Posten(0).SetItem(L"action", L"deleted");
  // Only "ddd" leaves no position behind. Striking out the item once more then finds nothing and
  // has to fail; in the other cases it has to succeed.
  EXPECT_EQ(InTabelle(geraet).empty(), !GetParam().positionen.empty()) << "struck out before";
  EXPECT_EQ(Positionen(), Texte{}) << "all of its windows go, wherever they stand by now";
}

TEST_F(Aufmass, WindowsOfOneNewPositionWaitInProcurementTogetherOrNotAtAll) {
  // All three windows wait before the tool gets the order. Piece 1 is then measured wider and
  // piece 2 is declared to be like it, so both move into 1.1.
  ASSERT_TRUE(
      Pos(auftrag).SetState(Y_PositionsStatusManager::CreateStateAfterSetWartendInBeschaffung(&Status(auftrag))));
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 1, 1010, 1000);
  geraet.Markiere(0, 2, L"replaced");
  ASSERT_EQ(InTabelle(geraet), "");
  ASSERT_EQ(Positionen(), (Texte{"1: 1 x 300", "1.1: 2 x 400"}));
  // Piece 0 keeps its old size and goes on waiting.
  EXPECT_EQ(Status(auftrag).GetInBeschaffungWartendeStkZahl(), 1);
  EXPECT_EQ(Status(auftrag, 1).GetInBeschaffungWartendeStkZahl(), 0) << "one could be produced, the other not";
}

TEST_F(Aufmass, NotesAndNumbersOfThePiecesAreKept) {
  Pos(auftrag).SetNotiz(L"Kran bestellt", L"/");
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 1, 1010, 1000).SetItem(L"piece_note", L"Sturz prüfen");
  // The reference points into the data of the tool, so more items can be put on the piece after it
  // has been marked.
  auto& gleiches = geraet.Markiere(0, 2, L"replaced");
  gleiches.SetItem(L"piece_note", L"Bank weiß");
  gleiches.SetItem(L"piece_number", L"EG-3");
  ASSERT_EQ(InBeleg(geraet), "");
  // The note of the order comes first, then those of the pieces in their order, joined by the
  // separator. The split-off position takes the old note along.
  EXPECT_EQ(Pos(auftrag, 1).GetNotiz(L"/"), L"Kran bestellt/Sturz prüfen/Bank weiß");
  EXPECT_EQ(Status(auftrag, 1).GetConstIterator().back().GetBaunummerAsString(), L"EG-3");
}

TEST_F(Aufmass, OfTwoEqualSurchargesEachKeepsWhatWasAgreed) {
  // Doubles the only surcharge, so that the two cannot be told apart by their content and the
  // import has to keep them apart in some other way.
  const auto zweifarbig = [] {
    auto daten = Technik::CreateDaten({.farbig = true});
    Y_ExchangeItemSequence& zuschlaege = *daten->GetItemSequence(L"zuschlaege");
    zuschlaege.AddItem(zuschlaege.GetItemByIdx(0)->CreateCopy());
    return daten;
  };
  // Evaluating the window anew has to return both surcharges as well, or the import would have
  // only one to carry a price over to.
  SetAntwort(L"inputsvc", L"$renew_technik_pos",
             [&](const auto&, auto& antwort) { antwort.AdoptChildsFrom(*zweifarbig()); });
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*auftrag.GetPositionsDaten()->pFirst());
  Y_ErrorLog log;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(zweifarbig().get(), log));
  bool changed = false;
  // The amount doubles before it is used, so the two surcharges cost 20 and 40. One window then
  // costs 360 and three cost 1080. If both got the price of the first, the sum would be 3 x 340 =
  // 1020.
  for (double preis = 10; IPosExtensionEntry * farbe : *fenster.GetPosExtensionListe())
    ASSERT_TRUE(farbe->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(preis *= 2), changed));
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  ASSERT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(3 * (300 + 20 + 40)));

  Messgeraet geraet(*this, auftrag);
  for (const int stueck : {0, 1, 2}) geraet.Miss(0, stueck, 1000, 1000);
  EXPECT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(3 * (300 + 20 + 40)));
}

TEST_F(Aufmass, WhatIsMeasuredAsOrderedCostsWhatItDid) {
  Y_Error error;
  // Brings 300 down to 270. A window measured at its old size keeps this, while the wider one
  // costs its full 400.
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeEkRabattProzentTo(10.0, false, false, error));
  Messgeraet geraet(*this, auftrag);
  for (const int stueck : {0, 1}) geraet.Miss(0, stueck, 1000, 1000);
  geraet.Miss(0, 2, 1010, 1000);
  ASSERT_EQ(InBeleg(geraet), "");
  // Pieces are split off beginning with the last: piece 2, the wide one, becomes 1.1 and piece 1
  // becomes 1.2. Piece 0 stays in position 1.
  EXPECT_EQ(Positionen(), (Texte{"1: 1 x 270", "1.1: 1 x 400", "1.2: 1 x 270"}));
}

TEST_F(Aufmass, WhoseAgreedPriceEndsWithItsMeasuresIsToldOnce) {
  bool changed = false;
  // The price of 250 belongs to the ordered size. Piece 2 is not measured and keeps it; the two
  // wider ones go back to 400, and one message names both positions.
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(250), changed));
  Messgeraet geraet(*this, auftrag);
  for (const int stueck : {0, 1}) geraet.Miss(0, stueck, 1010, 1000);
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 1 x 250", "1.1: 1 x 400", "1.2: 1 x 400"}));
  EXPECT_TRUE(GetMeldungen().ends_with("nicht mehr: 1.1 1.2")) << GetMeldungen();

  errors.Clear();  // the discount on such a price stays
  // The discount has to be there before the price is agreed. Once the price has lapsed, the wider
  // window costs 400 less 10 %, which is 360.
  ASSERT_TRUE(auftrag.ChangeInternenRabattTo(10, nullptr));
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(250), changed));
  Messgeraet nochmals(*this, auftrag);
  nochmals.Miss(0, 0, 1010, 1000);
  ASSERT_EQ(InBeleg(nochmals), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 1 x 360", "1.1: 1 x 360", "1.2: 1 x 360"}));
  EXPECT_TRUE(GetMeldungen().ends_with("nicht mehr: 1")) << GetMeldungen();

  errors.Clear();  // typed for a piece, it is kept as a discount of 36.1 %
  // 255.55 of 400 leaves 63.9 %, hence the 36.1 % discount. Both positions now go back to 1000 x
  // 1000, which is 300 less 10 % = 270, and only position 1 may be named, as 1.1 had nothing
  // agreed.
  ASSERT_TRUE(
      Pos(auftrag).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(255.55), changed, true));
  Messgeraet wieder(*this, auftrag);
  for (const int position : {0, 1}) wieder.Miss(position, 0, 1000, 1000);
  ASSERT_EQ(InBeleg(wieder), "");
  EXPECT_EQ(Positionen()[1], "1.1: 1 x 270");
  EXPECT_TRUE(GetMeldungen().ends_with("nicht mehr: 1")) << GetMeldungen();
}

TEST_F(Aufmass, AWindowThatTakesThePlaceOfTheOnlyOneIsMissing) {
  AddKonstruktion(auftrag);
  Messgeraet geraet(*this, auftrag);
  geraet.Markiere(1, 0, L"deleted");
  auto& stuecke = *geraet.Posten(1).GetItemSequence(L"item_pieces");
  // The inserted piece has neither id nor size, and its only predecessor is deleted. Nothing can
  // be built from it, so position 2 disappears and the message has to name it.
  stuecke.AddNew<Y_ExchangeItemClass>(L"exp_piece").AddItem(L"action", Y_LStringW(L"inserted"));
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), Texte{"1: 3 x 300"});
  EXPECT_TRUE(GetMeldungen().ends_with("noch fehlen: 2")) << GetMeldungen();
}

TEST_F(Aufmass, WhatTheFileAddsAndTheOrderLacksIsTold) {
  // Ten percent off, spread over the positions as a share: 300 turns into 270. The new window
  // comes later and costs its full 300, and the user has to hear of this difference.
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  Y_VerrechnungsSettings anteilig;
  anteilig.SetPercentageMode();
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(anteilig, nullptr));
  Messgeraet geraet(*this, auftrag);
  // A piece added to an existing position does not raise its number of pieces, which stays at 3.
  // It only leads to the hint about pieces.
  geraet.Markiere(0, 1, L"inserted");
  geraet.Neu(L"DK", {{900, 1000}});
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 3 x 270", "2: 1 x 300"}));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_AUFMASS_STUECK") && errors.Has(L"ERF_HINT_AUFMASS_RABATT")) << GetMeldungen();
  EXPECT_FALSE(errors.Has(L"YAPPFW_ERR_FORBIDDEN_CALL") || errors.Has(L"ERF_HINT_AUFMASS_SUMMEN"));

  // A sum position that refers to the windows joins only now, so the hint about sums must be
  // absent after the first import and present after the second.
  auto fuge = Y_PosTabEntryFactory::CreateSumPosTabEntry(auftrag.GetPositionsDaten());
  ASSERT_TRUE(fuge->SetPosBezugsListe({Pos(auftrag).GetKid()}));
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AddTail(std::move(fuge)));
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_TRUE(errors.Has(L"ERF_HINT_AUFMASS_SUMMEN")) << GetMeldungen();
}

TEST_F(Aufmass, WhatANewWindowSaysOfItsMasterDataIsTold) {
  const std::shared_ptr<IForeignServiceProvider> technik = Technik::CreateModul();
  // Asks the ordinary module first and adds the mark to its answer, so the window itself can still
  // be built. The handler holds the module by a shared pointer of its own, as it may live longer
  // than the local variable.
  services.Set(L"inputsvc", L"Y_KonstruktionsEntry", [=](const auto& anfrage, Y_ServiceResult& result, Y_Error& error) {
    if (!technik->ProcessService(L"Y_KonstruktionsEntry", anfrage, nullptr, nullptr, result, error)) return false;
    return result.answer->SetItem(L"inputsvc_presence", Y_AtPresence::InTrashCan().Get());
  });
  Messgeraet geraet(*this, auftrag);
  geraet.Neu(L"DK", {{900, 1000}});
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_TRUE(errors.Has(L"ERF_ERR_INPUTSVCENTRY_INTRASHCAN")) << GetMeldungen();
}

TEST_F(Aufmass, NewWindowsOfDifferentSizesBecomePositionsOfTheirOwn) {
  Messgeraet geraet(*this, auftrag);
  // Pieces 0 and 2 are equal and share position 10; the wider piece 1 gets the next number, 11.
  // Piece 3 is deleted before it was ever in the order and leaves no trace. Together that is 2 x
  // 300 + 400 = 1000.
  auto& neu = geraet.Neu(L"DK", {{900, 1000}, {1200, 1000}, {900, 1000}, {900, 1000}});
  neu.AddItem(L"item_number", L"10");
  neu.GetItemSequence(L"item_pieces")->GetItemClassByIdx(3)->AddItem(L"action", L"deleted");  // measured by mistake
  for (int i = 0; const Y_LStringW& nummer : Y_String_Array{L"EG-1", L"EG-2", L"OG-1"})
    neu.GetItemSequence(L"item_pieces")->GetItemClassByIdx(i++)->AddItem(L"piece_number", nummer);
  // A new item without any pieces adds no position and is no error.
  geraet.Neu(L"DK", {});
  geraet.Posten(0).SetItem(L"action", L"deleted");
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), (Texte{"10: 2 x 300", "11: 1 x 400"}));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1000));
  const auto nummern = [&](int position) {
    std::string nummern;
    for (const Y_StueckStatus& stueck : Status(auftrag, position).GetConstIterator())
      nummern += stueck.GetBaunummerAsString().ToUtf8() + " ";
    return nummern;
  };
  // The numbers follow their pieces into the new positions: EG-1 and OG-1 belong to the equal
  // ones, EG-2 to the wide one.
  EXPECT_EQ(nummern(0), "EG-1 OG-1 ");
  EXPECT_EQ(nummern(1), "EG-2 ");
}

TEST_F(Aufmass, AWindowThatHadNoPiecesBeforeStaysInTheOrder) {
  // Without pieces there is also nothing that was struck out. The import must not take the empty
  // position for one whose windows have all been deleted.
  Pos(auftrag).SetStueck(0);
  Messgeraet geraet(*this, auftrag);
  geraet.Posten(0).SetItem(L"action", L"changed");
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), Texte{"1: 0 x 300"});
}

TEST_F(Aufmass, ANewPieceWithoutMeasuresIsLikeTheOneBeforeIt) {
  Messgeraet geraet(*this, auftrag);
  auto& stuecke = *geraet.Neu(L"DK", {{900, 1000}, {1200, 1000}}).GetItemSequence(L"item_pieces");
  // The piece before it is 1200 wide, so position 3 holds two windows at 400. The piece that is
  // 900 wide remains alone.
  stuecke.AddNew<Y_ExchangeItemClass>(L"exp_piece").AddItem(L"action", L"replaced");
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 3 x 300", "2: 1 x 300", "3: 2 x 400"}));
}

// Each window has a handle at 12.50, and the handles are billed in a position of their own.
TEST_F(Aufmass, SummedAccessoriesFollowTheirWindows) {
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&Pos(auftrag));
  // Taken before the handle is moved into the window. The move passes on only the ownership, so
  // the pointer stays valid for the sum position to refer to.
  const Y_ZubehoerEntry* const vorbild = griff.get();
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              Pos(auftrag).AppendZubehoer(std::move(griff)));
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), auftrag.GetPositionsDaten());
  ASSERT_TRUE(summe->SetRefZubehoerTo(vorbild) && auftrag.GetPositionsDaten()->AddTail(std::move(summe)));

  Messgeraet geraet(*this, auftrag);
  geraet.Markiere(0, 1, L"deleted");
  geraet.Miss(0, 2, 1010, 1000);
  ASSERT_EQ(InBeleg(geraet), "");
  // Two of three windows are left, each with its handle: 2 x 12.50 makes 25 in the sum position.
  // With 300 and 400 the order comes to 725.
  EXPECT_EQ(Positionen(), (Texte{"1: 1 x 300", "1.1: 1 x 400", "2: 1 x 25"}));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(725));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Aufmass, PicturesAsFilesGoIntoAFolderBesideTheFile) {
  Pos(auftrag).SetPicture(TestBild());
  const TempFolder ordner;
  Y_PictureSettings bilder;
  bilder.SetExportFormat(Y_AtPictureExportFormat::Datei());
  Y_AufmassExportSettings settings;
  settings.SetVerzeichnis(ordner.Directory());
  settings.SetPictureSettings(bilder);
  Y_AufmassExportManager manager(workSpace.get(), nullptr);
  ASSERT_TRUE(manager.DoWork(&auftrag, settings)) << manager.GetError().ToString().ToUtf8();
  ASSERT_FALSE(std::filesystem::is_empty(ordner.Path() / "Images"));
  const std::string name = std::filesystem::directory_iterator(ordner.Path() / "Images")->path().filename().string();
  EXPECT_TRUE(ordner.Read("Images/" + name).starts_with("\x89PNG"));
  // The file names the picture without its folder, and the closing "<" makes sure that nothing
  // follows the name.
  EXPECT_HAS(ordner.Read("Aufmass Auftrag B-1.xml"), "<imagefile>" + name + "<");
}

TEST_F(Aufmass, ADocumentTakesAllOrNothing) {
  // Each case spoils one thing and names the reason expected for it. A width of "90,5" is no
  // number; for this one "failed " with its trailing space asks only that some key follows.
  const std::pair<std::function<void(Messgeraet&)>, std::string> faelle[] = {
      {[](auto& g) { g.Kopf().SetItem(L"processed", false); }, "ERF_ERR_AUFMASS_NOT_PROCESSED"},
      {[](auto& g) { g.Kopf().SetItem(L"iso_currency", L"CHF"); }, "ERF_ERR_WAEHRUNG_MISMATCH"},
      {[](auto& g) { g.Kopf().SetItem(L"iso_language", L"fr"); }, "ERF_ERR_SPRACHCODE_MISMATCH"},
      {[](auto& g) { g.Neu(L"DK", {}).SetItem(L"action", L"deleted"); }, "ERF_ERR_POSTABENTRY_NOT_FOUND"},
      {[](auto& g) { g.Miss(0, 1, 900, 900).SetItem(L"piece_id", Y_ID(7)); }, "ERF_ERR_POS_STK_NOT_FOUND_KEY"},
      {[](auto& g) { g.Miss(0, 1, 900, 900).SetItem(L"width", L"90,5"); }, "failed "},
      {[](auto& g) { g.Miss(0, 1, 10, 900); }, "ERR_KANN_NICHT_AUSGEWERTET_WERDEN ERF_HINT_POS_SPLITT_INCOMPLETE"},
      {[](auto& g) { g.Neu(L"LUKE", {{900, 900}}); }, "ERF_ERR_AUFMASS_POS_UPDATE"}};
  for (const auto& [verdirb, grund] : faelle) {
    Messgeraet geraet(*this, auftrag);
    // A good measure goes into each spoiled file. Had the import taken over only this part, there
    // would be a 1.1 at 400, and the comparison below would show it.
    geraet.Miss(0, 2, 1010, 1000);
    verdirb(geraet);
    EXPECT_HAS(InBeleg(geraet), grund);
    EXPECT_EQ(Positionen(), Texte{"1: 3 x 300"}) << grund;
  }
  const Messgeraet geraet(*this, auftrag);
  const Y_AufmassImportSettings settings = geraet.Abgabe();
  // Cuts the file after the settings for the import were made. The first 900 bytes are no complete
  // XML, so reading itself has to fail.
  geraet.ordner.Write(geraet.name, geraet.ordner.Read(geraet.name).substr(0, 900));
  EXPECT_HAS(Importiere<Y_AufmassImportManager>(&auftrag, settings), "failed ERF_ERR_BELEG_IMPORT_AUFMASS_DATEN_KEY ");
}

TEST_F(Aufmass, OnlyAShutterThatStaysSplitOffKeepsARecordOfItsOwn) {
  AddKonstruktion(auftrag, {.mitRollladen = true}, 3);
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(1, 1, 10, 1000);
  geraet.Miss(1, 2, 1010, 1000);
  // Forgets the calls made while the order was set up and exported, so that only those of the
  // imports count.
  services.calls.clear();
  EXPECT_NE(InBeleg(geraet), "");
  // The document import fails over the piece of 10 mm and may leave no record for the good one
  // either. The table import fails too but keeps the good one. As the calls are not cleared in
  // between, the 1 is the sum of both runs.
  EXPECT_EQ(NeueTechnikSaetze(services), 0);
  EXPECT_NE(InTabelle(geraet), "");
  EXPECT_EQ(NeueTechnikSaetze(services), 1);
}

TEST_F(Aufmass, ATableTakesOnlyTheFileOfItsDocumentAndADocumentAnyButSaysSo) {
  // The id of the project has to come second: the messages are not cleared, so its hint would
  // still be there in the round that expects none.
  for (const auto& [key, grund] : {std::pair<Y_LStringW, std::string>{L"document_id", "BELEGNR_MISMATCH"},
                                   {L"project_id", "VORGANGNR_MISMATCH"}}) {
    Messgeraet geraet(*this, auftrag);
    geraet.Kopf().SetItem(key, Y_ID(7));
    EXPECT_HAS(InTabelle(geraet), grund);
    EXPECT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_VORGANG"), key == L"project_id") << GetMeldungen();
  }
}

TEST_F(Aufmass, WhatWasDeliveredStaysInItsPosition) {
  // One of the three windows is handed over to a delivery note. Afterwards neither a new size for
  // it nor striking out the whole position may go through.
  Nimm(Neu<Y_Lieferschein>(&auftrag), Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 0, 1010, 1000);
  EXPECT_HAS(InBeleg(geraet), "ERF_ERR_AUFMASS_STK_UEBERGEBEN");
  geraet.Posten(0).SetItem(L"action", L"deleted");
  EXPECT_HAS(InBeleg(geraet), "ERF_ERR_AUFMASS_POS_UEBERGEBEN");
}

TEST_F(Aufmass, WhatWasDeliveredAndMeasuredAsOrderedStopsNoOther) {
  Nimm(Neu<Y_Lieferschein>(&auftrag), Pos(auftrag), 1, &IPositionEntry::GetLieferbareStk);
  for (const bool zusammengefasst : {false, true}) {
    Messgeraet geraet(*this, auftrag);
    geraet.Miss(0, 0, 1000, 1000).SetItem(L"piece_number", L"EG-1");
    // The first round splits off piece 2, so position 1 has two windows in the second. There piece
    // 1 is declared like piece 0, which was measured as ordered, so nothing may move.
    if (zusammengefasst) geraet.Markiere(0, 1, L"replaced");
    else geraet.Miss(0, 2, 1010, 1000);
    ASSERT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(Positionen(), (Texte{"1: 2 x 300", "1.1: 1 x 400"}));
    EXPECT_EQ(Status(auftrag).GetBaunummernAsString(L", "), L"EG-1");
    EXPECT_EQ(GetMeldungen(), "");
  }
}

TEST_F(Aufmass, WhoMeasuresABilledWindowLearnsThatItsInvoiceStays) {
  Pos(auftrag).SetStueck(1);
  Folge<Y_Rechnung>(auftrag);
  // The size as ordered comes first and must stay silent, since the messages are kept from one
  // round to the next.
  for (const int breite : {1000, 1010}) {  // as ordered, then wider
    Messgeraet geraet(*this, auftrag);
    geraet.Miss(0, 0, breite, 1000);
    ASSERT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_FOLGEBELEGE"), breite != 1000) << GetMeldungen();
    // The general message about billed positions would tell the user the same thing a second time.
    EXPECT_FALSE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << "twice";
  }
}

TEST_F(Aufmass, WhoMeasuresAPurchasedWindowLearnsThatItsSupplierBuildsTheOldSize) {
  Folge<Y_AusgehendeBestellung>(auftrag);
  for (const int breite : {1000, 1010, 1020}) {  // as ordered, then wider in a position of its own, then corrected
    Messgeraet geraet(*this, auftrag);
    geraet.Miss(0, 0, breite, 1000);
    ASSERT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_FOLGEBELEGE"), breite != 1000) << GetMeldungen();
    // Cleared in each round, so that the third size has to bring a hint of its own.
    errors.Clear();
  }
}

TEST_F(Aufmass, WhoMeasuresACallOffLearnsThatItsMainOrderIsBilled) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddKonstruktion(hauptAuftrag, {}, 1);
  // The call-off is made from the main order, and it is the call-off that goes to the tool. The
  // main order keeps its window of 1000 x 1000.
  auto& abruf = Folge<Y_Auftrag>(hauptAuftrag);
  for (const int breite : {1000, 1010}) {  // as ordered, then wider
    Messgeraet geraet(*this, abruf);
    geraet.Miss(0, 0, breite, 1000);
    ASSERT_EQ(Importiere<Y_AufmassImportManager>(&abruf, geraet.Abgabe()), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_HAUPTAUFTRAG"), breite != 1000) << GetMeldungen();
  }
  errors.Clear();
  // The final invoice still comes to the 300 of the main order and not to the 400 of the wider
  // window.
  EXPECT_EQ(Folge<Y_SchlussRechnung>(abruf, &hauptAuftrag).GetBelegPositionsSumme(Mandant), Betrag(300));
}

TEST_F(Aufmass, AnAbortIsAFailureAndChangesNoDocument) {
  // Asks for the abort from the fourth progress report on, when the import is already under way.
  // The positions then have to be as if it had never begun.
  struct Ungeduldig : IWorkerThread {
    bool HasToAbort() const override { return meldungen > 3; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { ++meldungen; }
    int meldungen = 0;
  } ungeduldig;
  thread = &ungeduldig;
  Messgeraet geraet(*this, auftrag);
  for (int i = 0; i < 3; ++i) geraet.Miss(0, i, 1010, 1000);
  EXPECT_EQ(InBeleg(geraet), "failed");
  EXPECT_EQ(Positionen(), Texte{"1: 3 x 300"});
}

TEST_F(Aufmass, PhotosGoIntoTheProjectFolderAndComeOnlyFromBesideTheFile) {
  const TempFolder projekte;
  Y_ProjektVerzeichnis verzeichnis;
  verzeichnis.SetRootFolder(projekte.Directory());
  verzeichnis.SetFolderVorgPart(L"V-1");
  vorgang->SetProjektVerzeichnis(verzeichnis);
  // 251 characters and ".jpg" make 255, the usual limit for a file name. A counter such as " (2)"
  // cannot simply be added to it: the name has to be shortened as well.
  const std::string lang = std::string(251, 'x') + ".jpg";  // as long as a name can be
  // Files of the same names are already in the project folder, so the photos may neither overwrite
  // them nor be taken for them.
  for (const std::string& datei : {std::string("sturz.jpg"), lang}) projekte.Write("V-1/" + datei, "of another order");
  const Y_FileName geheim = projekte.Write("geheim.txt", "geheim");

  Messgeraet geraet(*this, auftrag);
  for (const std::string& datei : {std::string("sturz.jpg"), lang}) geraet.ordner.Write(datei, "new");
  auto& refs = geraet.Miss(0, 0, 1010, 1000).AddNew<Y_ExchangeItemSequence>(L"reflist");
  // The first reference has a path from the device of the fitter, of which only the last part can
  // be found here. The second names a file that is not beside the measurements and must not be
  // fetched.
  for (const Y_LStringW& datei :
       {Y_LStringW(L"C:\\Fotos\\sturz.jpg"), geheim.GetFileName(), Y_LStringW::FromUtf8(lang)})
    refs.AddNew<Y_ExchangeItemClass>(L"ref").AddItem(L"file", datei);
  ASSERT_EQ(InBeleg(geraet), "");  // the measures are in the order, whatever becomes of the photos
  EXPECT_TRUE(errors.Has(L"ERF_ERR_COPY_AUFMASS_FILES_TO_PRJDIR")) << GetMeldungen();
  EXPECT_FALSE(projekte.File("V-1/geheim.txt").Exists());

  Y_FileNameList dateien;
  // Piece 0 was measured wider and therefore stands in the split-off position. Its list has a name
  // for each of the three references, although geheim.txt was not copied.
  Status(auftrag, 1).GetConstIterator().front().GetAddDataFileNames(projekte.File("V-1"), dateien);
  ASSERT_EQ(dateien.Anzahl(), 3);
  EXPECT_EQ(dateien.front(), projekte.File("V-1/sturz (2).jpg"));
  EXPECT_TRUE(dateien.back().Exists());
  EXPECT_EQ(projekte.Read("V-1/sturz (2).jpg"), "new");
  EXPECT_EQ(projekte.Read("V-1/sturz.jpg"), "of another order");
}

TEST_F(Aufmass, NewMeasuresAreNotWrittenOverBeforeTheirImport) {
  Messgeraet geraet(*this, auftrag);
  Y_AufmassExportSettings ziel;
  ziel.SetVerzeichnis(geraet.ordner.Directory());
  // Writes into the folder and under the name that the tool uses, so each call has to decide what
  // becomes of the file lying there.
  const auto exportiere = [&] { return Y_AufmassExportManager(workSpace.get(), nullptr).DoWork(&auftrag, ziel); };
  EXPECT_TRUE(exportiere());  // the tool has not touched it yet
  geraet.Miss(0, 0, 1010, 1000);
  const Y_AufmassImportSettings abgabe = geraet.Abgabe();
  const std::string gemessen = geraet.ordner.Read(geraet.name);
  EXPECT_FALSE(exportiere());
  EXPECT_EQ(geraet.ordner.Read(geraet.name), gemessen);
  // An invoice takes no measures. The import succeeds with a hint, but the file may not count as
  // read because of it, so the next export is refused as before.
  ASSERT_EQ(Importiere<Y_AufmassImportManager>(&Neu<Y_Rechnung>(), abgabe), "");  // which takes none
  EXPECT_TRUE(errors.Has(L"ERF_HINT_AUFMASS_BELEGART"));
  EXPECT_FALSE(exportiere());
  ASSERT_EQ(Importiere<Y_AufmassImportManager>(&auftrag, abgabe), "");
  const std::string eingelesen = geraet.ordner.Read(geraet.name);
  // The first export puts the imported file aside as "(2)". The second finds only an export that
  // nobody has touched and replaces it, so the folder holds two files and not three.
  for (int mal = 0; mal < 2; ++mal) EXPECT_TRUE(exportiere());
  EXPECT_EQ(geraet.ordner.Read("Aufmass Auftrag B-1 (2).xml"), eingelesen);  // nobody has saved the order yet
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(geraet.ordner.Path()), {}), 2);

  // A file that cannot be read holds no measures that could still be imported. It does not block
  // the export, but it is put aside with its 900 bytes instead of being overwritten.
  geraet.ordner.Write(geraet.name, gemessen.substr(0, 900));
  EXPECT_TRUE(exportiere());
  EXPECT_EQ(geraet.ordner.Read("Aufmass Auftrag B-1 (3).xml").size(), 900u);

  // This export has not been measured, yet it belongs to another order with the same number.
  // Replacing it would take the file away from that order, so it is kept as "(4)".
  const std::string unterwegs = geraet.ordner.Read(geraet.name);
  auto& namensvetter = Neu<Y_Auftrag>();  // of another process, and nobody has measured the first yet
  namensvetter.SetBelegNummer(auftrag.GetBelegNummer());
  EXPECT_TRUE(Y_AufmassExportManager(workSpace.get(), nullptr).DoWork(&namensvetter, ziel));
  EXPECT_EQ(geraet.ordner.Read("Aufmass Auftrag B-1 (4).xml"), unterwegs);
}

// The tool says that all three are alike; the office has given one of them a position of its own since.
TEST_F(Aufmass, APieceIsMeasuredInThePositionWhereItStandsNow) {
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 0, 1010, 1600);
  for (const int stueck : {1, 2}) geraet.Markiere(0, stueck, L"replaced");
  // Split after the export, so the file still shows three pieces in one position. They have to be
  // found by themselves and not by their place, and "replaced" has to reach across the two
  // positions.
  ASSERT_TRUE(Teile(Pos(auftrag), 1));
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 2 x 600", "2: 1 x 600"}));
}

TEST_F(Aufmass, AWindowStruckOutOnSiteGoesWithItsSplitOffPiecesUnlessOneWasDelivered) {
  Messgeraet geraet(*this, auftrag);
  geraet.Posten(0).SetItem(L"action", L"deleted");
  // Divides the order after the export: the file knows one position, the order has three with one
  // window each. Striking out the item applies to all of them.
  for (const int mal : {1, 2}) ASSERT_TRUE(Teile(Pos(auftrag), 1)) << mal;
  IPositionEntry &verworfen = Pos(auftrag, 1), &geliefert = Pos(auftrag, 2);
  verworfen.SetState(
      Y_PositionsStatusManager::CreateStateAfterVerwerfen(auftrag.GetBelegArt(), verworfen.GetPosState()));
  ASSERT_EQ(verworfen.GetVerworfeneStueckZahl(), 1);
  Nimm(Neu<Y_Lieferschein>(&auftrag), geliefert, 1, &IPositionEntry::GetLieferbareStk);
  // Kept as text before the imports, since the table import removes the other positions; the
  // reference to the discarded one must not be used after it.
  const Texte geliefertes{Positionen().back()};

  EXPECT_HAS(InBeleg(geraet), "ERF_ERR_AUFMASS_STK_UEBERGEBEN");
  EXPECT_EQ(Positionen().size(), 3u);
  // The delivered window is refused here as well, but the table lets the two others go, so only
  // the delivered one is left.
  EXPECT_HAS(InTabelle(geraet), "ERF_ERR_AUFMASS_STK_UEBERGEBEN");
  EXPECT_EQ(Positionen(), geliefertes);
}

TEST_F(Aufmass, ANoteIsThereOnceHoweverOftenItsFileIsRead) {
  Pos(auftrag).SetStueck(1);
  Pos(auftrag).SetNotiz(L"Sturz", L"/");
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 0, 1010, 1000).SetItem(L"piece_note", L"Sturz prüfen");
  // Made once, so that both rounds read the very same file.
  const Y_AufmassImportSettings abgabe = geraet.Abgabe();
  for (const int mal : {1, 2}) ASSERT_EQ(Importiere<Y_AufmassImportManager>(&auftrag, abgabe), "") << mal;
  // The note of the order is the beginning of the one in the file. Both have to stay, so whole
  // notes are compared and the shorter one does not count as already contained.
  EXPECT_EQ(Pos(auftrag).GetNotiz(L"/"), L"Sturz/Sturz prüfen");
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Aufmass, WhoReadsAFileAgainIsToldThatItsNewWindowsMayBeThereTwice) {
  Messgeraet geraet(*this, auftrag);
  geraet.Neu(L"DK", {{900, 1000}});
  const Y_AufmassImportSettings abgabe = geraet.Abgabe();
  // These new windows carry no id from the tool and cannot be recognised. The second import adds
  // them again and has to say so, but only with one of the two possible hints.
  for (const bool nochmals : {false, true}) {
    ASSERT_EQ(Importiere<Y_AufmassImportManager>(&auftrag, abgabe), "");
    EXPECT_EQ(errors.Has(L"ERF_HINT_AUFMASS_NOCHMALS"), nochmals) << GetMeldungen();
    EXPECT_FALSE(errors.Has(L"ERF_HINT_AUFMASS_GLEICHE")) << "once is enough";
  }
}

// The tool hands in all of its new windows each day, in a file that it has written anew.
TEST_F(Aufmass, ANewWindowThatAnEarlierFileHasAddedIsNamed) {
  Messgeraet geraet(*this, auftrag);
  geraet.Miss(0, 1, 1010, 1000);  // the order's own windows are no earlier ones, split off or not
  geraet.Neu(L"DK", {{1000, 1000}, {900, 1000}});
  ASSERT_EQ(InBeleg(geraet), "");
  // The two new windows cost the same but differ in size, so each gets a position. One of them is
  // as large as the windows of the order itself, which is no reason for a warning.
  ASSERT_EQ(Positionen(), (Texte{"1: 2 x 300", "1.1: 1 x 400", "2.1: 1 x 300", "3.1: 1 x 300"}));
  EXPECT_EQ(GetMeldungen(), "");

  // The next file holds the two old windows and these two. Named are 4.1 and 5.1, the repeated
  // ones. The second window of 900 x 1000 is not, since the only earlier one of this size is
  // already matched, and 1010 x 1000 equals only a window of the order itself.
  geraet.Neu(L"DK", {{900, 1000}, {1010, 1000}});  // found on the second day
  ASSERT_EQ(InBeleg(geraet), "");
  EXPECT_TRUE(GetMeldungen().ends_with("doppelt im Beleg: 4.1 5.1")) << GetMeldungen();

  errors.Clear();
  // Exported after the windows were added, so they are in this file as positions of the order. An
  // equal new one can only be a further window.
  Messgeraet neuerExport(*this, auftrag);
  neuerExport.Neu(L"DK", {{900, 1000}});
  ASSERT_EQ(InBeleg(neuerExport), "");
  EXPECT_EQ(GetMeldungen(), "") << "the tool knows the others";
}

TEST_F(Aufmass, ANewWindowIsKnownAgainByTheGuidThatTheToolHasGivenIt) {
  Messgeraet geraet(*this, auftrag);
  auto& stuecke = *geraet.Neu(L"DK", {{800, 600}, {800, 600}}).GetItemSequence(L"item_pieces");
  // With a guid at each piece the second import finds both windows again and adds nothing. Without
  // it there would be four.
  for (int i : {0, 1}) stuecke.GetItemClassByIdx(i)->AddItem(L"piece_id_extsys", Y_Guid().ToKString());
  for (int mal : {1, 2}) {
    EXPECT_EQ(InBeleg(geraet), "");
    EXPECT_EQ(Positionen(), (Texte{"1: 3 x 300", "2: 2 x 300"})) << mal;
  }
  // A known window is changed where it stands: position 2 splits into one at 300 and one at 400,
  // instead of a further window being added.
  stuecke.GetItemClassByIdx(1)->SetItem(L"width", 1010.0);
  Messgeraet zweites(*this, auftrag);
  // Both tools call their piece "1". Such a counter is not unique across files, so the same id may
  // not be taken for the same window; 3.1 and 4.1 are two.
  for (Messgeraet* jedes : {&geraet, &zweites})  // each counts its own, which are two windows
    jedes->Neu(L"DK", {{900, jedes == &geraet ? 600 : 700}})
        .GetItemSequence(L"item_pieces")
        ->GetItemClassByIdx(0)
        ->AddItem(L"piece_id_extsys", L"1");
  EXPECT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(InBeleg(zweites), "");
  EXPECT_EQ(Positionen(), (Texte{"1: 3 x 300", "2: 1 x 300", "2.1: 1 x 400", "3.1: 1 x 300", "4.1: 1 x 300"}));

  // Strikes out the two windows with guids, positions 2 and 2.1. The same file still holds the
  // window called "1", which is not recognised and is added again, so five positions become four.
  geraet.Posten(1).SetItem(L"action", L"deleted");  // and the fitter's own are struck out again
  EXPECT_EQ(InBeleg(geraet), "");
  EXPECT_EQ(Positionen().size(), 5 - 2 + 1) << "the one that was only counted is added once more";

  const Y_LStringW guid = Y_Guid().ToKString();  // a window of the order was copied on site, with its keys
  // Two pieces of one file now carry the same guid. Neither import may fail because of this, and
  // the sum has to grow by exactly 300 each time.
  zweites.Miss(0, 0, 1000, 1000).SetItem(L"piece_id_extsys", guid);
  auto& kopie = *zweites.Posten(1).GetItemSequence(L"item_pieces")->GetItemClassByIdx(0);
  kopie.SetItem(L"piece_id_extsys", guid);
  kopie.SetItem(L"piece_id", Pos(auftrag).GetPosState()->GetConstIterator()[0].GetKid());
  const Y_Currency vorher = auftrag.GetBelegNettoSumme(Mandant);
  for (const int mal : {1, 2}) {
    EXPECT_EQ(InBeleg(zweites), "");
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), vorher + Betrag(mal * 300));
  }
}

// The fitter was at the site for the whole quote, and the customer has ordered in two parts.
TEST_F(Aufmass, OfTheFileOfAQuoteAnOrderTakesWhatIsItsOwn) {
  auto& angebot = Neu<Y_Angebot>();
  for (const int stueck : {4, 2, 1}) AddKonstruktion(angebot, {}, stueck);
  Messgeraet geraet(*this, angebot);
  geraet.Miss(0, 0, 1010, 1000);
  // Pieces 1 to 3 have no measures of their own and refer to piece 0. This has to work even in an
  // order that does not contain piece 0.
  for (const int wieDas : {1, 2, 3}) geraet.Markiere(0, wieDas, L"replaced");
  geraet.Miss(1, 0, 1000, 1010);
  geraet.Posten(2).SetItem(L"action", L"deleted");
  geraet.Neu(L"DK", {{1200, 1200}});
  const Y_AufmassImportSettings abgabe = geraet.Abgabe();
  // Makes an order from the chosen pieces of the quote and reads the whole file into it. What the
  // file says of pieces that are not in this order must be passed over without an error.
  const auto bestelle = [&](Y_PosUebDataListe auswahl) {
    auto& teil = Neu<Y_Auftrag>();
    Y_BelegListe geaendert;
    EXPECT_TRUE(teil.UebernehmePositionenAusBeleg(&angebot, geaendert, auswahl));
    EXPECT_EQ(Importiere<Y_AufmassImportManager>(&teil, abgabe), "");
    return teil.GetBelegNettoSumme(Mandant);
  };
  EXPECT_EQ(bestelle(Nur(Pos(angebot).GetKid(), Pos(angebot).GetUebergebbareStk().First(1))), Betrag(400 + 500));
  // Asked for only after the first order was made, so the pieces that went into it are no longer
  // offered. These two are others, and both still get the width of piece 0.
  Y_PosUebDataListe rest = Nur(Pos(angebot).GetKid(), Pos(angebot).GetUebergebbareStk().First(2));
  rest.AddTail(Y_PosUebData(Pos(angebot, 1).GetKid(), Pos(angebot, 1).GetUebergebbareStk()));
  // Two windows at 400, one higher at 380, one unmeasured at 300, and the new one of 1200 x 1200
  // at 500. The third position of the quote was not ordered, so striking it out changes nothing
  // here.
  EXPECT_EQ(bestelle(rest), Betrag(2 * 400 + 380 + 300 + 500));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_AUFMASS_NOCHMALS")) << "the new window is in both";
}

// The customer has ordered while the fitter was at his site.
TEST_F(Aufmass, TheFileOfAQuoteGoesIntoTheOrderMadeOfIt) {
  auto& angebot = Neu<Y_Angebot>();
  AddKonstruktion(angebot, {}, 3);
  Messgeraet geraet(*this, angebot);
  geraet.Miss(0, 0, 1010, 1000);
  auto& neu = geraet.Neu(L"DK", {{800, 600}});  // in the quote already
  neu.GetItemSequence(L"item_pieces")->GetItemClassByIdx(0)->AddItem(L"piece_id_extsys", Y_Guid().ToKString());
  // The quote takes the measures first, so the order made from it already has the wide window and
  // the new one. The import into the order has to recognise both, the new one by its guid.
  ASSERT_EQ(Importiere<Y_AufmassImportManager>(&angebot, geraet.Abgabe()), "");
  auto& bestellt = Folge<Y_Auftrag>(angebot);
  geraet.Markiere(0, 2, L"deleted");
  for (const int mal : {1, 2}) {
    EXPECT_EQ(Importiere<Y_AufmassImportManager>(&bestellt, geraet.Abgabe()), "") << mal;
    // One window unmeasured, one at 400, the third deleted, and the window of the quote once: 1000
    // in both rounds.
    EXPECT_EQ(bestellt.GetBelegNettoSumme(Mandant), Betrag(300 + 400 + 300)) << mal;
  }
  EXPECT_EQ(GetMeldungen(), "");

  // This one has no guid, so each import adds it again, for 1300 and then 1600. The message has to
  // name it by its key instead.
  geraet.Neu(L"DK", {{800, 600}});  // another one; the lines of this order have no numbers
  for (const int mal : {1, 2}) {
    EXPECT_EQ(Importiere<Y_AufmassImportManager>(&bestellt, geraet.Abgabe()), "");
    EXPECT_EQ(bestellt.GetBelegNettoSumme(Mandant), Betrag(300 + 400 + 300 + mal * 300));
  }
  EXPECT_TRUE(GetMeldungen().ends_with(" DK")) << GetMeldungen();
}

TEST_F(Aufmass, TheFileNamesTheArchitectAndTheDatesThatAreSet) {
  Y_GpToGpRelationList relationen;
  // The building owner comes first and becomes P-1, the architect P-2. Only the architect may be
  // in the file, which the count of <project_partner> at the end confirms.
  for (const auto& rolle : {Y_AtGpToGpRelationType::Bauherr(), Y_AtGpToGpRelationType::Architekt()}) {
    Y_GpToGpRelation& relation = relationen.emplace_back();
    relation.SetGp(Y_KidFactory::GetNewKid());
    relation.SetRelationType(rolle);
    relation.SetGpIdentnummer(L"P-" + MakeString(relationen.Anzahl()));
  }
  vorgang->SetGpRelationen(relationen);
  Y_BelegPlanung planung;
  // A date without a value, which must not lead to a <duedate> element of its own.
  planung.GetTermine().emplace_back(AT_BelegTermin::LieferTermin);
  planung.GetTermine()
      .emplace_back(AT_BelegTermin::AufmassTermin)
      .SetTermin(Y_AtTerminArt::Datum(), Y_Date(2026, 3, 6), Y_Date(2026, 3, 9));
  auftrag.SetPlanungsDaten(planung);
  Speichere();

  const Messgeraet geraet(*this, auftrag);
  const std::string xml = geraet.ordner.Read(geraet.name);
  // 6 March 2026 is in week 10 and the end, 9 March, already in week 11, so the week is that of
  // the start.
  for (const char* teil : {"<partner_relationship>architect<", "<partner_number>P-2<", "<date_type>measurement_date<",
                           "<date_start>2026-03-06<", "<date_week_of_year>10<"})
    EXPECT_HAS(xml, teil);
  for (const char* einmal : {"<project_partner>", "<duedate>"}) EXPECT_EQ(xml.find(einmal), xml.rfind(einmal));
}

TEST_F(Aufmass, NewPiecesGetIdsOfTheirOwnWhateverTheFileCallsThem) {
  Messgeraet geraet(*this, auftrag);
  // Gives both new pieces the id of a window that is already in the order, as happens when one is
  // copied on site.
  for (const auto& stueck : *geraet.Neu(L"DK", {{900, 900}, {900, 900}}).GetItemSequence(L"item_pieces"))
    YItemClass(stueck.get())->AddItem(L"piece_id", Status(auftrag).GetConstIterator().front().GetKid());
  ASSERT_EQ(InTabelle(geraet), "");
  std::set<Y_ID> kids;
  for (const int position : {0, 1})
    for (const Y_StueckStatus& stueck : Status(auftrag, position).GetConstIterator()) kids.insert(stueck.GetKid());
  // Three old windows and two new ones. A set drops duplicates, so an id taken over from the file
  // would leave fewer than five.
  EXPECT_EQ(kids.size(), 5u);
}
}  // namespace

// A tender is priced outside, offered, ordered and billed. Between two steps the process is saved and read again.
#include "../../examples/host/Artikel.h"
#include "../../examples/host/Gebot.h"
#include "../../examples/host/Technik.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPreisCsvDatenEinleser.h"
#include "lumo/boq/YLvPreisCsvDatenErsteller.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdatenServer.h"
#include "support/Buchpruefung.h"
#include "support/Print.h"
#include "support/TempFolder.h"
#include "support/TestLv.h"

namespace {
using Status = Y_AtBelegUebernahmeStatus;

// Takes one tender through pricing, quotes, orders and an invoice, and checks along the way which
// quantities are still open and what each document costs. A test puts in its entries with
// Position, Titel and Zuschlag, has them read with Lies, prices them and then hands them to a
// document through Uebergib or UebergibRest, which both end in Gebot::Uebergib. They share lv,
// whose entries are reached through Tabelle and Entry, and vorgang, in which the documents are
// made and deleted. Hints and refusals gather in errors, so a test that expects a hint clears it
// before it checks for the next one.
class Ausschreibung : public TestLv {
 protected:
  // The process goes through Buchpruefung::Pruefe after each test, so a test has to leave its
  // documents in a state that passes there, also when it has deleted some of them.
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  // One set of settings serves both directions: PreisListe writes with it, and the reader in the
  // last test reads with it. The line to skip is the heading, which both files have.
  Ausschreibung() {
    csv.SetFile(folder.File("preise.csv"));
    csv.SetSeparator(Y_AtCsvSeparator::Semikolon());
    csv.SetSkipLines(1);
  }

  // From here on lv is the tender that was read again. Whoever calls this keeps a Y_ID of a
  // document and looks it up with GetBeleg afterwards, because a reference taken before would
  // belong to the state before saving.
  void Weiter() { lv = &SpeichereUndLade(*lv); }
  // Refills the member list with the entries as they are now, in the order of the table. The
  // result points to that member, so the next call changes what an earlier caller still holds.
  Y_LvTabEntryListe* Alle() {
    m_alle.RemoveAll();
    for (ILvTabEntry* const entry : Tabelle()) m_alle.AddTail(entry);
    return &m_alle;
  }
  // Writes the price list to the file of csv and returns it line by line. Index 0 is the heading,
  // so the entry at place n of the table stands at index n + 1.
  Y_String_Array PreisListe() {
    Verlange(Y_LvPreisCsvDatenErsteller(Mandant).DoWork(Alle(), csv), "writing the price list");
    Y_UnicodeTextFile datei;
    datei.Open(csv.GetFile(), Y_UnicodeTextFile::Read, NoError());
    Y_String_Array inhalt;
    for (Y_LStringW zeile; datei.ReadLine(zeile);) inhalt.AddTail(zeile);
    return inhalt;
  }

  // The entry is answered by a free article at the price of the bid, for its whole quantity.
  bool Uebergib(const Y_LStringW& nummer, const Y_ID& ziel, bool alsFenster = false, int stueck = 0) {
    // The answer is made for the table of the document that shall receive it, so the target is
    // looked up before the manager is asked.
    Y_PosTab* const table = GetBeleg(ziel).GetPositionsDaten();
    Y_ErrorLog log;
    bool abbruch = false;
    Y_LvFolgePosAnlageManager anlage(&Entry(nummer), workSpace.get());
    auto antwort = alsFenster ? anlage.CreateKonstruktion(table, Technik::Fenster, log, abbruch)
                              : anlage.CreateArtikel(table, Artikel::Sonderteil, log, abbruch);
    // A count of 0 keeps the number the manager has chosen. A missing answer is passed on as it
    // is, because the overload below demands one through Verlange.
    if (antwort && stueck) antwort->SetStueck(stueck);
    return Uebergib(nummer, std::move(antwort));
  }
  // Pairs the finished answer with its entry and gives up ownership of it. False means that the
  // bid has refused the handover, which many tests expect, while a missing answer is an error of
  // the test itself.
  bool Uebergib(const Y_LStringW& nummer, std::unique_ptr<IPositionEntry> position) {
    Verlange(position != nullptr, "an answer");
    std::vector<Gebot::Antwort> antworten;
    antworten.push_back({&Entry(nummer), std::move(position)});
    Y_BelegListe geaendert;
    return Gebot::Uebergib(antworten, geaendert);
  }
  // Answers only a part of the entry: of 14 m with 12 m offered elsewhere, a menge of 2 covers the
  // remainder. Uebergib would leave the quantity to the manager.
  bool UebergibRest(const Y_LStringW& nummer, IBeleg& ziel, double menge) {  // the others are offered already
    Y_ErrorLog log;
    bool abbruch = false;
    auto rest = Y_LvFolgePosAnlageManager(&Entry(nummer), workSpace.get())
                    .CreateArtikel(ziel.GetPositionsDaten(), Artikel::Sonderteil, log, abbruch);
    // The quantity has to be in the answer before it is handed over, since the bid decides by it
    // whether the answer asks for metres that are taken already.
    rest->CreateMengenBearbeiter(true)->SetGesamtMenge(menge);
    return Uebergib(nummer, std::move(rest));
  }
  // At 10.00 each, by way of the first quote. The second one is empty.
  std::pair<IBeleg&, IBeleg&> BestelleZwoelfMeter() {
    // Both quotes are made here, but only the first gets the 12 m, and the order follows from it.
    // So 12 m stay sold whatever happens to the first quote later.
    Position(L"1", 12, L"m");
    Lies();
    SetPreis(L"1", 10);
    IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
    Verlange(Uebergib(L"1", erstes.GetKid()), "the first quote");
    Folge(L"Y_Auftrag", erstes);
    return {erstes, zweites};
  }
  const IPositionEntry& FensterMitGriff() {  // 300.00 and 12.50, as a template
    // The template stands in a quote of its own, so it adds nothing to the sums of the quote under
    // test. The returned reference lives in the table of that quote.
    IBeleg& vorlage = Neu(L"Y_Angebot");
    IPositionEntry& fenster = AddKonstruktion(vorlage);
    auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
    Y_ErrorLog log;
    // The operands run from left to right, and that order is needed: the handle gets its data
    // while griff still owns it, then it moves into the window, and the update comes last so that
    // 12.50 is in the sums.
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 fenster.AppendZubehoer(std::move(griff)) && vorlage.AktualisiereAlles(),
             "a window with a handle");
    return fenster;
  }
  // Looks the document up by its id at each call, so it also works after Weiter. The sum is the
  // one for Mandant; tests in dollars ask for Gp instead.
  Y_Currency Netto(const Y_ID& beleg) { return GetBeleg(beleg).GetBelegNettoSumme(Mandant); }

  TempFolder folder;
  Y_CsvImportSettings csv;

 private:
  // Alle hands out the address of this list, so it has to outlive the call.
  Y_LvTabEntryListe m_alle;
};

// Copies of the table and of two entries are taken before anything is offered and put back
// afterwards. None of them may make an entry free again, so the quote stays at three entries of 4
// pieces at 100.00, which is 1200.00.
TEST_F(Ausschreibung, AnEntryIsOfferedOnceAlsoWhileAnEditorHoldsACopyOfIt) {
  const Y_String_Array nummern{L"1", L"2", L"3"};
  for (const Y_LStringW& nummer : nummern) Position(nummer, 4);
  Lies();
  for (const Y_LStringW& nummer : nummern) SetPreis(nummer, 100);
  auto alle = Tabelle().CreateCopy(nullptr);
  auto erste = Entry(L"1").CreateCopy(&Tabelle());
  const auto zweite = Entry(L"2").CreateCopy(&Tabelle());
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& nummer : nummern) ASSERT_TRUE(Uebergib(nummer, angebot)) << GetMeldungen();
  // Two ways back for an old entry: one replaces the object in the table, the other copies the old
  // content into the present object.
  ASSERT_TRUE(Tabelle().UpdateAt(Y_ListPos(0), std::move(erste)) && Entry(L"2").CopyFrom(zweite.get()));
  // The first round meets the two old entries beside an untouched third one. At its end the whole
  // old table is put in, and the second round tries the same on that. A copy of alle is used
  // because alle itself is needed again below.
  for (int mal = 0; mal < 2; ++mal) {
    for (const Y_LStringW& nummer : nummern) EXPECT_FALSE(Uebergib(nummer, angebot));
    ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(alle->CreateCopy(nullptr)));
  }
  EXPECT_EQ(Netto(angebot), Betrag(1200));

  // This copy has the present table as its parent, and that table is replaced before the copy is
  // put in.
  auto editor = Entry(L"1").CreateCopy(&Tabelle());
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(std::move(alle)));
  editor->SetKurzBez(L"Haustür");
  ASSERT_TRUE(Tabelle().UpdateAt(Y_ListPos(0), std::move(editor)));
  // The entry has to belong to the table it is in now, not to the one it was copied from.
  EXPECT_EQ(Entry(L"1").GetLvTab(), &Tabelle());
  EXPECT_FALSE(Uebergib(L"1", angebot));
}

TEST_F(Ausschreibung, AnOfferedPartBringsBackOnlyWhatAnEditorHasRemoved) {
  Position(L"1", 4);
  Lies();
  SetPreis(L"1", 100);
  Zerlege(L"1", 3);
  auto ohneKopf = Tabelle().CreateCopy(nullptr);
  // The higher place goes first; the other way round, removing place 0 would move 1.b from place 2
  // to place 1.
  ASSERT_TRUE(ohneKopf->RemoveAt(Y_ListPos(2)) && ohneKopf->RemoveAt(Y_ListPos(0)));  // and without 1.b
  ASSERT_TRUE(Uebergib(L"1.b", Neu(L"Y_Angebot").GetKid())) << GetMeldungen();
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(std::move(ohneKopf)));
  // Two entries that the copy has, and the two that came back. A head that was added twice would
  // show here.
  EXPECT_EQ(Tabelle().Anzahl(), 4);
  EXPECT_TRUE(Entry(L"1.a").IsUebergebbar() && Entry(L"1.c").IsUebergebbar());
  EXPECT_FALSE(Entry(L"1.b").IsUebergebbar());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(400));
}

// Three entries change between the copy and its return: 1 is split, 2 is joined and 3 is new.
// Something of each is offered, so the offered shape has to win over the one in the copy.
TEST_F(Ausschreibung, WhatIsOfferedInPartsOrWholeStaysSoWhenACopyFromBeforeComesBack) {
  Position(L"1", 4);
  Position(L"2", 4);
  Lies();
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) SetPreis(nummer, 100);
  Zerlege(L"2", 2);
  auto alle = Tabelle().CreateCopy(nullptr);
  // In the copy the table is 1, 2, 2.a, 2.b, and 2.a moves from place 2 to place 1. The return
  // must not rely on an item standing above its parts.
  ASSERT_TRUE(alle->MoveElementsTo({Y_ListPos(2)}, Y_ListPos(1)));  // a part above its item
  auto eines = Entry(L"1").CreateCopy(&Tabelle());
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();

  Zerlege(L"1", 2);
  Y_LvTabEntryListe vereint;
  // The joined entry comes back in a list of its own and the table is changed by hand: its copy is
  // taken, the split entries go out and the copy goes in.
  ASSERT_TRUE(Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(L"2"), vereint));
  auto ganzes = vereint.pFirst()->CreateCopy(nullptr);
  // The table is 1, 1.a, 1.b, 2, 2.a, 2.b at this point. Each removal moves the next entry up, so
  // place 3 is hit three times and 2 with both parts is gone.
  for (int i = 0; i < 3; ++i) ASSERT_TRUE(Tabelle().RemoveAt(Y_ListPos(3)));
  ASSERT_TRUE(Tabelle().AddTail(std::move(ganzes)));
  // Entry 3 has an id of its own, and its number is set after CopyFrom so that the number of entry
  // 2 does not remain in it.
  auto neue = std::make_unique<Y_ItemEntry>(Y_KidFactory::GetNewKid(), &Tabelle());
  ASSERT_TRUE(neue->CopyFrom(&Entry(L"2")));
  neue->SetLvNbr(Y_LStringW(L"3"));
  ASSERT_TRUE(Tabelle().AddTail(std::move(neue)));
  Zerlege(L"3", 2);
  for (const Y_LStringW& nummer : Y_String_Array{L"1.a", L"2", L"3.b"})
    ASSERT_TRUE(Uebergib(nummer, angebot)) << GetMeldungen();

  // A single whole entry 1 is refused because its part 1.a is offered. The whole table below is
  // taken, but then the offered shapes are kept.
  EXPECT_FALSE(Tabelle().UpdateAt(Y_ListPos(0), std::move(eines)));
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(std::move(alle)));
  EXPECT_EQ(PreisListe().Anzahl(), 1 + 7) << "a heading, 1 and 3 with their parts, and 2";
  // An item counts as taken as soon as one of its parts is, so 1 and 3 are in this list although
  // 1.b and 3.a are free.
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"1.a", L"2", L"3", L"3.b"})
    EXPECT_FALSE(Entry(nummer).IsUebergebbar());
  for (const Y_LStringW& nummer : Y_String_Array{L"1.b", L"3.a"}) EXPECT_TRUE(Entry(nummer).IsUebergebbar());
  // Three entries of 4 pieces at 100.00, split or not.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(1200));
  // Splitting leaves the price with the first part. So 1.a brings 400.00, the whole entry 2 brings
  // 400.00, and 3.b has no price of its own.
  EXPECT_EQ(Netto(angebot), Betrag(800));
}

// The opposite of the test before: the copy still shows 1.a as offered, but that part has come
// back and was joined since. No quote has it any more, so the copy must not bring the old mark
// back.
TEST_F(Ausschreibung, APartThatCameBackAndWasJoinedIsFreeInAnOlderCopy) {
  Position(L"1", 4);
  Lies();
  SetPreis(L"1", 100);
  Zerlege(L"1", 2);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1.a", angebot.GetKid())) << GetMeldungen();
  auto alle = Tabelle().CreateCopy(nullptr);
  Y_BelegListe geaendert;
  ASSERT_TRUE(angebot.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
  Y_LvTabEntryListe vereint;
  ASSERT_TRUE(Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(L"1"), vereint));
  // The joined entry is copied before the table is emptied, and then is all that is in it.
  auto ganzes = vereint.pFirst()->CreateCopy(nullptr);
  Tabelle().RemoveAll();
  Tabelle().AddTail(std::move(ganzes));

  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(std::move(alle)));
  // The older copy is split again, and its parts can be joined, which an offered part would
  // prevent.
  EXPECT_TRUE(Entry(L"1").IsVereinbar());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(400));
}

// The same steps run with windows and with an article, each on its own entry. After 12 and then 14
// pieces the same quote has 14 in both cases, not 12 + 14.
TEST_F(Ausschreibung, WhoAsksForTwoMoreIsOfferedTwoMore) {
  for (const bool alsFenster : {false, true}) {
    const Y_LStringW nummer = alsFenster ? L"1" : L"2";
    Position(nummer, 12);
    Lies();
    SetPreis(nummer, 480);
    const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
    ASSERT_TRUE(Uebergib(nummer, angebot, alsFenster)) << GetMeldungen();
    Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
    ASSERT_TRUE(Uebergib(nummer, angebot, alsFenster)) << GetMeldungen();
    EXPECT_EQ(Netto(angebot), Betrag(14 * 480));

    // Another quote has only the new windows, but the whole quantity of an article.
    const Y_ID weiteres = Neu(L"Y_Angebot").GetKid();
    Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(16.0, changed);
    ASSERT_TRUE(Uebergib(nummer, weiteres, alsFenster)) << GetMeldungen();
    // At 16 pieces, 14 windows are in the first quote, so another one gets 2. An article stands
    // for the entry as a whole and gets all 16, which is why only then the hint about the quantity
    // elsewhere appears.
    EXPECT_EQ(Netto(weiteres), Betrag((alsFenster ? 2 : 16) * 480));
    EXPECT_EQ(errors.Has(L"ERF_HINT_GANZE_MENGE_AUCH_ANDERSWO"), !alsFenster) << GetMeldungen();
    errors.Clear();
  }
}

// Four windows are offered and three come back, so one remains. Progress counts pieces and not
// entries: 1 of 4 + 1.
TEST_F(Ausschreibung, ItsStatusCountsWindowsAndAnArticleAnswersTheirRest) {
  Position(L"1", 4);
  Position(L"2", 1);
  Lies();
  SetPreis(L"1", 480);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid(), true)) << GetMeldungen();
  const IPositionEntry& fenster = *angebot.GetPositionsDaten()->pFirst();
  Y_PosUebDataListe drei;
  // First(3) picks three of the pieces that may still go back, and the id says from which position
  // they come.
  drei.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetReUebergebbareStk().First(3)));
  Y_BelegListe geaendert;
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&angebot, geaendert, drei));
  Y_PositionsAuftragsUebergabeStatusInfo status;
  ASSERT_TRUE(Y_BelegAuftragsUebergabeStatusInfoErmittler().DoWork(lv, status));
  EXPECT_EQ(status.GetProgress().GetIst(), 1);
  EXPECT_EQ(status.GetProgress().GetSoll(), 5);

  const Y_ID zweites = Neu(L"Y_Angebot").GetKid();
  // An article is used now, and it covers just the three open pieces beside the window, without a
  // hint.
  ASSERT_TRUE(Uebergib(L"1", zweites)) << GetMeldungen();
  EXPECT_EQ(Netto(zweites), Betrag(3 * 480));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// One window is there, then three pieces are wanted. The article takes the other two, so the quote
// has 480.00 + 960.00.
TEST_F(Ausschreibung, AnArticleBesideTheFirstWindowIsForTheOthers) {
  Position(L"1", 1);
  Lies();
  SetPreis(L"1", 480);
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  ASSERT_TRUE(Uebergib(L"1", angebot, true)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(3.0, changed);
  ASSERT_TRUE(Uebergib(L"1", angebot)) << GetMeldungen();
  EXPECT_EQ(Netto(angebot), Betrag(3 * 480));
}

// The article stands for 4 pieces and two windows follow when 6 are wanted. Withdrawing the
// article must open all its 4 pieces, so the next handover adds four windows to the two.
TEST_F(Ausschreibung, AnArticleGivesBackAllThatItStandsForWhenWindowsHaveFollowedIt) {
  Position(L"1", 4);
  Lies();
  SetPreis(L"1", 480);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(6.0, changed);
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid(), true)) << GetMeldungen();
  Y_BelegListe geaendert;
  // The article is the first position because it was handed over before the windows.
  ASSERT_TRUE(
      angebot.ReUebergebeEinzelPositionAnVorgBeleg(lv, angebot.GetPositionsDaten()->pFirst()->GetKid(), geaendert));
  EXPECT_EQ(Netto(angebot.GetKid()), Betrag(2 * 480));
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid(), true)) << GetMeldungen();
  EXPECT_EQ(Netto(angebot.GetKid()), Betrag(6 * 480));
}

TEST_F(Ausschreibung, WhatFewerWindowsHaveAnsweredIsOpenAgainWithTheLastOfThem) {
  Position(L"1", 5);
  Lies();
  SetPreis(L"1", 480);
  IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
  // Four windows answer an entry of five pieces, and with that all five count as answered.
  ASSERT_TRUE(Uebergib(L"1", erstes.GetKid(), true, 4)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(7.0, changed);
  ASSERT_TRUE(Uebergib(L"1", zweites.GetKid(), true)) << GetMeldungen();
  // At 7 pieces the second quote gets 7 - 5 = 2 windows. Counting the four real windows would give
  // 3.
  EXPECT_EQ(Netto(zweites.GetKid()), Betrag(2 * 480));
  // The lambda asks anew each time how much of 7 pieces is open, looking the entry up again.
  const auto offene = [&] { return Entry(L"1").GetPosState()->GetUebergebbareMenge(7); };
  Y_BelegListe geaendert;
  ASSERT_TRUE(erstes.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
  // With the first quote emptied, all five pieces it had answered are open again, not just four.
  EXPECT_EQ(offene(), 5) << "the second quote has two";
  // Y_ID(...) makes a copy of the id, which does not depend on the document that is being deleted.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(zweites.GetKid())));
  EXPECT_EQ(offene(), 7);
}

// The copied tender has an entry with the same number and sells 8 pieces of it. That must not
// count for the original, where 5 pieces are ordered and 2 more are only offered.
TEST_F(Ausschreibung, OrderedWindowsAreNotOfferedAgainWhenTheirQuoteAndAllOthersAreDeleted) {
  Position(L"1", 5);
  Lies();
  SetPreis(L"1", 480);
  auto neue = Y_VorgangManager::CreateBelegKopie(vorgang, lv);
  // The pointer is fetched before neue is moved into the process, because neue is empty
  // afterwards. From here until lv is set back, Entry and Uebergib work on the copy.
  Y_LeistungsVerzeichnis* const original = std::exchange(lv, neue->GetLeistungsVerzeichnis());
  vorgang->InsertBeleg(std::move(neue), true);
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(8.0, changed);
  IBeleg& anderes = Neu(L"Y_Angebot");  // for another tender, with the same number
  ASSERT_TRUE(Uebergib(L"1", anderes.GetKid(), true)) << GetMeldungen();
  Folge(L"Y_Auftrag", anderes);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(anderes.GetKid())));
  lv = original;
  IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", erstes.GetKid(), true)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(7.0, changed);
  ASSERT_TRUE(Uebergib(L"1", zweites.GetKid(), true)) << GetMeldungen();
  Folge(L"Y_Auftrag", erstes);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erstes.GetKid())) && vorgang->DeleteBeleg(Y_ID(zweites.GetKid())));
  // The 5 ordered pieces stay taken though their quote is gone; the 2 of the second quote were
  // never ordered and are free again.
  EXPECT_EQ(Entry(L"1").GetPosState()->GetUebergebbareMenge(7), 2);
}

TEST_F(Ausschreibung, OrderedMetresAreNotOfferedAgainWhenTheirQuoteIsDeleted) {
  const auto [erstes, zweites] = BestelleZwoelfMeter();
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erstes.GetKid())));
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  // An answer for all 14 m would sell the 12 ordered ones again, so it is refused although the
  // quote they came from no longer exists.
  EXPECT_FALSE(Uebergib(L"1", zweites.GetKid()));
  ASSERT_TRUE(UebergibRest(L"1", zweites, 2)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(17.0, changed);
  ASSERT_TRUE(Uebergib(L"1", zweites.GetKid())) << GetMeldungen();
  // Growing from 14 m to 17 m, the second quote goes from 2 m to 17 - 12 = 5 m.
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(50));
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(zweites.GetKid())));
  // The deleted quote releases its 5 m and the order keeps 12 m of the 17 m.
  EXPECT_EQ(Entry(L"1").GetPosState()->GetUebergebbareMenge(17), 5);
}

// Here the first quote stays, and its quantity changes at the site. What the second quote may have
// is always the wanted quantity less what the first one has now.
TEST_F(Ausschreibung, TheLastMetresOfAnEntryCanBeOfferedByThemselves) {  // the first ones are ordered
  const auto [erstes, zweites] = BestelleZwoelfMeter();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  ASSERT_TRUE(UebergibRest(L"1", zweites, 2)) << GetMeldungen();
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(20));
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(17.0, changed);
  EXPECT_FALSE(Uebergib(L"1", Neu(L"Y_Angebot").GetKid())) << "a third one for all of them";
  ASSERT_TRUE(Uebergib(L"1", zweites.GetKid())) << GetMeldungen();
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(50)) << "the first quote has 12 m";
  // Measuring leaves 10 m in the first quote instead of 12 m. At 19 m the second quote therefore
  // has 19 - 10 = 9 m, which is 90.00.
  erstes.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(10);
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(19.0, changed);
  // The update stands on the left of &&, so the measured metres are in the quote before the
  // handover looks at them.
  ASSERT_TRUE(erstes.AktualisiereAlles() && Uebergib(L"1", zweites.GetKid())) << GetMeldungen();
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(90)) << "10 m are measured there";
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(21.0, changed);
  // Of 21 m, 10 m and 9 m are in the two quotes. The last 2 m go into the first one as a line of
  // their own, which gives 100.00 + 20.00.
  ASSERT_TRUE(UebergibRest(L"1", erstes, 2)) << GetMeldungen();
  EXPECT_EQ(erstes.GetBelegNettoSumme(Mandant), Betrag(120)) << "beside those that are ordered";
}

// Both articles answer the same entry in the same quote. The 2 m of the second must stay a
// separate position and not enlarge the 12 m of the first.
TEST_F(Ausschreibung, TheLastMetresOfAnEntryCanBeAnotherArticle) {
  Position(L"1", 12, L"m");
  Lies();
  SetPreis(L"1", 10);
  IBeleg& angebot = Neu(L"Y_Angebot");
  Y_PosTab& posTab = *angebot.GetPositionsDaten();
  Y_ErrorLog log;
  bool abbruch = false;
  Y_LvFolgePosAnlageManager anlage(&Entry(L"1"), workSpace.get());
  ASSERT_TRUE(Uebergib(L"1", anlage.CreateArtikel(&posTab, Artikel::Abdichtung, log, abbruch))) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  ASSERT_TRUE(UebergibRest(L"1", angebot, 2)) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(140));
  EXPECT_EQ(posTab.Anzahl(), 2);
  EXPECT_EQ(posTab.pLast()->GetMenge().GetValue(), 2);
}

// Runs through six cases, each with its own entry: three measured quantities, and for each either
// quote is deleted.
TEST_F(Ausschreibung, OfMetresInTwoQuotesOnlyThoseOfTheDeletedOneAreOpenAgain) {
  int nummer = 0;
  for (const double gemessen : {12.0, 10.0, 13.0})
    for (const bool erstes : {false, true}) {
      // The counter gives every case a new number, so nothing offered in an earlier case touches
      // it.
      const Y_LStringW fuge(std::to_wstring(++nummer));
      Position(fuge, 12, L"m");
      Lies();
      IBeleg &angebot = Neu(L"Y_Angebot"), &nachtrag = Neu(L"Y_Angebot");
      ASSERT_TRUE(Uebergib(fuge, angebot.GetKid())) << GetMeldungen();
      Entry(fuge).GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
      ASSERT_TRUE(UebergibRest(fuge, nachtrag, 2)) << GetMeldungen();
      angebot.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(gemessen);
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID((erstes ? angebot : nachtrag).GetKid())));
      // Without the first quote only the 2 m of the second remain, so 12 m are open whatever was
      // measured. Without the second one it is 14 m less the measured quantity: 2, 4 or 1 m.
      EXPECT_EQ(Entry(fuge).GetPosState()->GetUebergebbareMenge(14), erstes ? 12 : 14 - gemessen);
    }
}

// The second quote is for all 14 m although the first has 12 m, which brings a hint but is
// allowed. When it is withdrawn, only the 2 m that nobody else has are open.
TEST_F(Ausschreibung, WhatAnEarlierQuoteHasStaysThereWhenTheOneForAllOfItIsWithdrawn) {
  Position(L"1", 12, L"m");
  Lies();
  SetPreis(L"1", 10);
  const Y_ID erstes = Neu(L"Y_Angebot").GetKid(), zweites = Neu(L"Y_Angebot").GetKid();
  ASSERT_TRUE(Uebergib(L"1", erstes)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  // A second round shows that a withdrawal leaves nothing behind: the same handover gives the same
  // sum, hint and rest.
  for (int mal = 0; mal < 2; ++mal) {
    ASSERT_TRUE(Uebergib(L"1", zweites));
    EXPECT_EQ(Netto(zweites), Betrag(140));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_GANZE_MENGE_AUCH_ANDERSWO")) << "the first quote has 12 m";
    errors.Clear();
    Y_BelegListe geaendert;
    ASSERT_TRUE(GetBeleg(zweites).ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
    EXPECT_EQ(Entry(L"1").GetPosState()->GetUebergebbareMenge(14), 2);
  }
  ASSERT_TRUE(UebergibRest(L"1", Neu(L"Y_Angebot"), 2)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(15.0, changed);
  ASSERT_TRUE(Uebergib(L"1", zweites) && vorgang->DeleteBeleg(Y_ID(zweites))) << GetMeldungen();
  // The first quote has 12 m and the third 2 m, so 1 m of 15 m is open. The 15 m of the deleted
  // quote must not hide the others.
  EXPECT_EQ(Entry(L"1").GetPosState()->GetUebergebbareMenge(15), 1) << "two quotes have 14 m";
}

// The quotes have 12 m, then all 14 m, then 1 m more. The second covers the metres of the first,
// so the two do not add up to 26 m.
TEST_F(Ausschreibung, AQuoteThatReplacesAnotherOneLeavesTheRestToAThird) {
  // Each pair is the place of the deleted quote and what is open of 15 m then. Without the first,
  // 14 + 1 are taken; without the second, 12 + 1; without the third, 14.
  for (const auto& [geloescht, offene] : {std::pair(0, 0), {1, 2}, {2, 1}}) {
    const Y_LStringW fuge(std::to_wstring(geloescht + 1));
    Position(fuge, 12, L"m");
    Lies();
    IBeleg* const angebote[] = {&Neu(L"Y_Angebot"), &Neu(L"Y_Angebot"), &Neu(L"Y_Angebot")};
    ASSERT_TRUE(Uebergib(fuge, angebote[0]->GetKid())) << GetMeldungen();
    Entry(fuge).GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
    ASSERT_TRUE(Uebergib(fuge, angebote[1]->GetKid()));
    Entry(fuge).GetArtikelMenge().ChangeArtikelMengeTo(15.0, changed);
    ASSERT_TRUE(UebergibRest(fuge, *angebote[2], 1)) << GetMeldungen();
    ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(angebote[geloescht]->GetKid())));
    EXPECT_EQ(Entry(fuge).GetPosState()->GetUebergebbareMenge(15), offene) << "of 12 or 14, and 1";
  }
}

// First 26 m and then 6 m are shared between two quotes, and a third is for all 35 m. When the
// first one grows, only the 6 m beside it are deducted: 42 - 6 = 36 m at 10.00. The 35 m of the
// third quote leave that split alone.
TEST_F(Ausschreibung, WhatTwoQuotesShareStaysSharedWhenAThirdForAllOfItIsNotTaken) {
  Position(L"1", 26, L"m");
  Lies();
  SetPreis(L"1", 10);
  IBeleg &erstes = Neu(L"Y_Angebot"), &rest = Neu(L"Y_Angebot"), &ganzes = Neu(L"Y_Angebot");
  const auto frage = [&](double menge) { Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(menge, changed); };
  ASSERT_TRUE(Uebergib(L"1", erstes.GetKid())) << GetMeldungen();
  frage(32);
  ASSERT_TRUE(UebergibRest(L"1", rest, 6)) << GetMeldungen();
  frage(35);
  ASSERT_TRUE(Uebergib(L"1", ganzes.GetKid()));
  frage(42);
  ASSERT_TRUE(Uebergib(L"1", erstes.GetKid())) << GetMeldungen();
  EXPECT_EQ(erstes.GetBelegNettoSumme(Mandant), Betrag(360)) << "beside 6 m";
}

TEST_F(Ausschreibung, MoreMetresThanWereOfferedFirstAreNotSoldAgainInAnotherQuote) {
  Position(L"1", 12, L"m");
  Lies();
  SetPreis(L"1", 10);
  IBeleg &angebot = Neu(L"Y_Angebot"), &nachtrag = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  ASSERT_TRUE(UebergibRest(L"1", nachtrag, 2)) << GetMeldungen();
  angebot.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(13);
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(17.0, changed);
  ASSERT_TRUE(angebot.AktualisiereAlles() && Uebergib(L"1", nachtrag.GetKid())) << GetMeldungen();
  // The first quote has grown to 13 m, so the second gets 17 - 13 = 4 m. Reckoning with the 12 m
  // offered at first would give 5 m and sell one metre twice.
  EXPECT_EQ(nachtrag.GetBelegNettoSumme(Mandant), Betrag(40));

  Position(L"2", 12, L"m");
  Lies();
  IBeleg &erstes = Neu(L"Y_Angebot"), &ganzes = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"2", erstes.GetKid())) << GetMeldungen();
  // More is typed into the quote than the tender asks for: 14 m against 13 m.
  erstes.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(14);
  Entry(L"2").GetArtikelMenge().ChangeArtikelMengeTo(13.0, changed);
  ASSERT_TRUE(erstes.AktualisiereAlles() && Uebergib(L"2", ganzes.GetKid()) &&
              vorgang->DeleteBeleg(Y_ID(ganzes.GetKid())));
  // The difference would be 13 - 14 = -1, but an open quantity does not go below zero.
  EXPECT_EQ(Entry(L"2").GetPosState()->GetUebergebbareMenge(13), 0) << "the first quote has 14 m";
}

// A quote holds 33 m while only 32 m are wanted. In one case this is the second quote, which
// stands for the whole entry, and in the other the first, beside a second one with just 4 m.
TEST_F(Ausschreibung, AQuoteInWhichMoreMetresWereTypedGrowsByWhatIsAskedFor) {
  for (const bool ersetztErstes : {true, false}) {  // or it has only the rest, and the first one grows at the site
    const Y_LStringW fuge(ersetztErstes ? L"1" : L"2");
    Position(fuge, 23, L"m");
    Lies();
    SetPreis(fuge, 10);
    IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
    const auto frage = [&](double menge) { Entry(fuge).GetArtikelMenge().ChangeArtikelMengeTo(menge, changed); };
    ASSERT_TRUE(Uebergib(fuge, erstes.GetKid())) << GetMeldungen();
    frage(27);
    ASSERT_TRUE(ersetztErstes ? Uebergib(fuge, zweites.GetKid()) : UebergibRest(fuge, zweites, 4));
    IBeleg& gemessenes = ersetztErstes ? zweites : erstes;
    gemessenes.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(33);
    frage(32);
    ASSERT_TRUE(gemessenes.AktualisiereAlles() && Uebergib(fuge, zweites.GetKid())) << GetMeldungen();
    // As the quote for everything, the second follows the 32 m asked for and not the 33 m typed.
    // With only the rest it keeps its 4 m, since the first has more than enough.
    EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(ersetztErstes ? 320 : 40));
  }
}

// The copy of the tender lies in the same process and offers its own entry 1 in a second quote.
// When the entry of the original comes back, that other quote must not keep it taken.
TEST_F(Ausschreibung, WhatComesBackIsOpenAlsoWhereACopyOfTheBidHasOfferedIt) {
  Position(L"1", 12, L"m");
  Lies();
  auto neue = Y_VorgangManager::CreateBelegKopie(vorgang, lv);
  // The raw pointer stays good after the move, because only the ownership goes over to the
  // process.
  Y_LeistungsVerzeichnis* const kopie = neue->GetLeistungsVerzeichnis();
  vorgang->InsertBeleg(std::move(neue), true);
  IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", erstes.GetKid())) << GetMeldungen();
  Y_LeistungsVerzeichnis* const original = std::exchange(lv, kopie);
  ASSERT_TRUE(Uebergib(L"1", zweites.GetKid())) << GetMeldungen();
  lv = original;
  Y_BelegListe geaendert;
  ASSERT_TRUE(erstes.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
  EXPECT_TRUE(Entry(L"1").IsErfasst());
}

// The price of the bid rises from 480.00 to 500.00 between the two handovers. The quote keeps the
// price of its first 12 pieces for all 14 and says so with a hint.
TEST_F(Ausschreibung, WhoAsksForMoreAtAnotherPriceHearsThatThatOfTheFirstOnesHolds) {
  for (const bool alsFenster : {false, true}) {
    const Y_LStringW nummer = alsFenster ? L"1" : L"2";
    Position(nummer, 12);
    Lies();
    SetPreis(nummer, 480);
    const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
    ASSERT_TRUE(Uebergib(nummer, angebot, alsFenster) && errors.IsEmpty()) << GetMeldungen();
    Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
    SetPreis(nummer, 500);
    ASSERT_TRUE(Uebergib(nummer, angebot, alsFenster));
    EXPECT_EQ(Netto(angebot), Betrag(14 * 480));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"));
    // The second turn of the loop demands an empty list of messages after its first handover.
    errors.Clear();
  }
}

// The quantity is so small that the rounded sum gives a false unit price. Each later handover
// therefore has to be reckoned from the price and discount of the bid, not from the amount already
// in the quote.
TEST_F(Ausschreibung, WhoAsksForMoreMetresPaysWhatWasBidToTheCent) {  // 10.90 for half a metre is 5.45
  Position(L"1", 0.5, L"m");
  Lies();
  SetPreis(L"1", 11.67);
  SetRabatt(L"1", 6.7);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(9.75, changed);
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", angebot.GetKid()));
  // 9.75 m at 11.67 are 113.78, and 6.7 % of it are 7.62. Starting from 10.90 a metre it would be
  // 106.28, which is 12 cents too much.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(106.16));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(106.16));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(19.5, changed);
  ASSERT_TRUE(lv->AktualisiereAlles() && UebergibRest(L"1", angebot, 9.75));
  // Two lines of 9.75 m at 106.16 each; the bid for 19.5 m comes to the same sum.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(212.32));
}

TEST_F(Ausschreibung, ALumpSumStaysWhenThereIsMoreForIt) {
  Position(L"1", 1);
  Lies();
  ASSERT_TRUE(Entry(L"1").GetArtikelPreis().ChangePauschalPreisTo(Mandant, Betrag(577), changed));
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(9.0, changed);
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", angebot.GetKid()));
  // From one piece to nine, the lump sum neither grows nor causes a hint, as the quote still has
  // the whole entry.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(577));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(11.0, changed);
  ASSERT_TRUE(UebergibRest(L"1", Neu(L"Y_Angebot"), 2)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(13.0, changed);
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid()));
  // Another quote has 2 of the 13 pieces, so 11 are left for this one. The lump sum was for nine
  // of them: 577 / 9 * 11 = 705.22. It is now a price for more than was agreed, hence the hint.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(705.22)) << "for eleven";
  EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE")) << GetMeldungen();
}

// The entry is offered with quantity 0, and the price is changed from 10 to 9 in the quote itself.
// When 12 m are asked for later, the agreed price holds: 12 * 9 = 108.00.
TEST_F(Ausschreibung, WhatWasAgreedBeforeItsQuantityIsKnownHoldsForIt) {
  Position(L"1", 0, L"m").AddItem(L"freiemenge", true);
  Lies();
  SetPreis(L"1", 10);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  ASSERT_TRUE(angebot.GetPositionsDaten()
                  ->pFirst()
                  ->CreatePreisBearbeiter(Mandant, 0)
                  ->ChangeArtikelPreisTo(Betrag(9), changed));
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(12.0, changed);
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", angebot.GetKid()));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(108));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"));
}

// Entry 2 is a surcharge on entry 1. It is offered when there are ten windows, as 10 % of 4800.00,
// and this amount remains in the quote when more windows follow.
TEST_F(Ausschreibung, WhoAsksForMoreHearsThatTheSurchargeOnItStays) {
  Position(L"1", 10);
  Zuschlag(L"2", {L"1"});
  Lies();
  SetPreis(L"1", 480);
  // A discount below zero is a surcharge, here of 10 %.
  SetRabatt(L"2", -10);
  IBeleg& angebot = Neu(L"Y_Angebot");
  const Y_ID kid = angebot.GetKid();
  ASSERT_TRUE(Uebergib(L"1", kid, true) && Uebergib(L"2", kid)) << GetMeldungen();
  const IPositionEntry& fenster = *angebot.GetPositionsDaten()->pFirst();
  Y_PosUebDataListe zwei;
  zwei.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetReUebergebbareStk().First(2)));
  Y_BelegListe geaendert;
  // Two windows go back and are offered again. There are ten as before, so the surcharge still
  // fits and no hint may appear.
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&angebot, geaendert, zwei) && Uebergib(L"1", kid, true, 2));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  for (const bool alsFenster : {true, false}) {  // more of them, or a line of its own
    const int stueck = alsFenster ? 14 : 16;
    Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(double(stueck), changed);
    ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", kid, alsFenster));
    EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(stueck * 528));
    // For 14 pieces the bid is at 7392.00 and the quote at 7200.00, because the quote has the
    // surcharge for ten only. The hint tells of that difference.
    EXPECT_EQ(Netto(kid), Betrag(stueck * 480 + 480));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE"));
    errors.Clear();
  }
}

// The surcharge 1.2 counts on 1.3 alone, so a second piece of 1.1 does not concern it. With the
// discount of the section it is 10.04 less 10 %, or 9.036, and a cent of rounding there must not
// be taken for a changed price.
TEST_F(Ausschreibung, WhoAsksForMoreReadsNothingOfACentInASurchargeOnOthers) {
  Titel(L"1");
  Position(L"1.1", 1);
  Zuschlag(L"1.2", {L"1.3"});
  Position(L"1.3", 1);
  Lies();
  SetPreis(L"1.1", 100.04);
  SetPreis(L"1.3", 100.40);
  SetRabatt(L"1.2", -10);
  SetRabatt(L"1", 10);
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& nummer : Y_String_Array{L"1.1", L"1.2", L"1.3"}) ASSERT_TRUE(Uebergib(nummer, angebot));
  Entry(L"1.1").GetArtikelMenge().ChangeArtikelMengeTo(2.0, changed);
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1.1", angebot));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// Two of twelve windows return and go into another quote. Giving the number 2 makes them two
// windows at 480.00 each, not the price of the whole entry spread over two.
TEST_F(Ausschreibung, WindowsThatCameBackAreOfferedAgainAtTheirPriceEach) {
  Position(L"1", 12);
  Lies();
  SetPreis(L"1", 480);
  const Y_ID erstes = Neu(L"Y_Angebot").GetKid(), zweites = Neu(L"Y_Angebot").GetKid();
  ASSERT_TRUE(Uebergib(L"1", erstes, true)) << GetMeldungen();
  const IPositionEntry& fenster = *GetBeleg(erstes).GetPositionsDaten()->pFirst();
  Y_PosUebDataListe zwei;
  zwei.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetReUebergebbareStk().First(2)));
  Y_BelegListe geaendert;
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&GetBeleg(erstes), geaendert, zwei)) << GetMeldungen();
  ASSERT_TRUE(Uebergib(L"1", zweites, true, 2)) << GetMeldungen();
  EXPECT_EQ(Netto(erstes), Betrag(10 * 480));
  EXPECT_EQ(Netto(zweites), Betrag(2 * 480));
}

TEST_F(Ausschreibung, AWindowIsOneOfWhatTheTenderCountsAlsoInPairs) {
  IEinheit paar(*YGetEinheitenServer().GetEntry(Stammdaten::Stueck));
  // The unit starts as a copy of the piece and gets an id of its own, so that it is saved beside
  // the piece. It has to be saved before the tender is read with entries in it.
  paar.SetKid(Y_KidFactory::GetNewKid());
  paar.SetKurzBez(L"Paar");
  paar.SetZaehler(2);
  Y_Error error;
  ASSERT_TRUE(YGetEinheitenServer().Save(paar, error));
  Position(L"1", 4, L"Paar");
  Lies();
  SetPreis(L"1", 480);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid(), true)) << GetMeldungen();
  // One window answers one pair, so there are 4 and not 8, and the sum is 1920.00.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(4 * 480));
  const IPositionEntry& fenster = *angebot.GetPositionsDaten()->pFirst();
  Y_PosUebDataListe zwei;
  zwei.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetReUebergebbareStk().First(2)));
  Y_BelegListe geaendert;
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&angebot, geaendert, zwei)) << GetMeldungen();
  EXPECT_EQ(Entry(L"1").GetPosState()->GetUebergebbareMenge(4), 2);
}

TEST_F(Ausschreibung, HandlesThatAreTwelvePiecesComeBackOnlyFromTheQuoteThatHasThem) {
  Position(L"1", 12);
  Lies();
  SetPreis(L"1", 50);
  // Offers the entry as so many pieces of quantity 1 rather than as one line with the whole
  // quantity.
  const auto biete = [&](IBeleg& angebot) {
    Y_ErrorLog log;
    bool abbruch = false;
    auto griffe = Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get())
                      .CreateArtikel(angebot.GetPositionsDaten(), Artikel::Sonderteil, log, abbruch);
    // The count is read before the quantity is set to 1, since it would be lost afterwards.
    const int stueck = int(griffe->GetMenge().GetValue());
    griffe->CreateMengenBearbeiter(true)->SetGesamtMenge(1);
    griffe->SetStueck(stueck);
    return Uebergib(L"1", std::move(griffe));
  };
  const auto offene = [&] { return Entry(L"1").GetPosState()->GetUebergebbareMenge(14); };
  IBeleg &erstes = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
  ASSERT_TRUE(biete(erstes)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(14.0, changed);
  ASSERT_TRUE(biete(zweites)) << GetMeldungen();
  // The manager proposes only what the first quote does not have, 14 - 12 = 2 pieces.
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(2 * 50));
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(zweites.GetKid())));
  EXPECT_EQ(offene(), 2);
  // With the later quote gone, the entry has to lead to the quote that still has its pieces.
  EXPECT_EQ(Entry(L"1").GetPosState()->GetNachfolgerBelegId(), erstes.GetKid()) << "where its progress is read";
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erstes.GetKid())));
  EXPECT_EQ(offene(), 14);
}

// With quantity 0 one window is offered. When ten are asked for, it counts as the first of them,
// so nine follow and not ten.
TEST_F(Ausschreibung, AWindowThatIsOfferedBeforeItsNumberIsKnownIsOneOfThem) {
  Titel(L"0");
  Position(L"1", 0).AddItem(L"freiemenge", true);
  Lies();
  SetPreis(L"1", 480);
  SetRabatt(L"1", 10);
  SetRabatt(L"0", 5);
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  ASSERT_TRUE(Uebergib(L"1", angebot, true)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(10.0, changed);
  ASSERT_TRUE(Uebergib(L"1", angebot, true)) << GetMeldungen();
  // 480.00 less 10 % is 432.00, and less the 5 % of the section 410.40.
  EXPECT_EQ(Netto(angebot), Betrag(10 * 410.40));
}

// An amount of 5.55 is taken off the section and not a percentage. It belongs to the section as a
// whole, so a single window of open number still costs 480.00.
TEST_F(Ausschreibung, WhatIsTakenOffASectionInMoneyIsNotThePriceOfAWindowThere) {
  Titel(L"0");
  Position(L"1", 0).AddItem(L"freiemenge", true);
  Lies();
  SetPreis(L"1", 480);
  ASSERT_TRUE(Entry(L"0").GetArtikelPreis().ChangeRabattBetragTo(Mandant, Betrag(5.55), changed));
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  ASSERT_TRUE(lv->AktualisiereAlles() && Uebergib(L"1", angebot, true)) << GetMeldungen();
  EXPECT_EQ(Netto(angebot), Betrag(480));
}

TEST_F(Ausschreibung, AnArticleThatHasNoQuantityYetCostsWhatTheBidAsksForEach) {
  struct Fall {
    Y_LStringW nummer;
    Y_ID artikel;
    double preis;
  };
  for (const auto& [nummer, artikel, preis] : {Fall{L"1", Artikel::Sonderteil, 0.125},
                                               {L"2.a", Artikel::Sonderteil, 0.125},
                                               {L"3", Artikel::Schlossgriff, 12.345}}) {
    const Y_LStringW ganzes = nummer == L"2.a" ? L"2" : nummer;
    Position(ganzes, 0);
    Lies();
    SetPreis(ganzes, preis);
    SetRabatt(ganzes, 10);
    // The price is set on the whole entry first, and the split leaves it with 2.a, the part that
    // is offered.
    if (ganzes != nummer) Zerlege(ganzes, 2);
    IBeleg& angebot = Neu(L"Y_Angebot");
    Y_PosTab* const table = angebot.GetPositionsDaten();
    Y_ErrorLog log;
    bool abbruch = false;
    Y_LvFolgePosAnlageManager anlage(&Entry(nummer), workSpace.get());
    ASSERT_TRUE(Uebergib(nummer, anlage.CreateArtikel(table, artikel, log, abbruch))) << GetMeldungen();
    table->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
    ASSERT_TRUE(table->UpdateAt(Y_ListPos(0), table->pFirst()) && angebot.AktualisiereAlles());
    EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(900 * preis));
  }
}

// The tender counts millimetres, and the article metres.
TEST_F(Ausschreibung, AnArticleThatHasItsOwnUnitCostsWhatTheBidAsksFor) {
  Position(L"1", 0, L"mm");
  Position(L"2", 12000, L"mm");
  Lies();
  IBeleg &angebot = Neu(L"Y_Angebot"), &zweites = Neu(L"Y_Angebot");
  // A rest of 0 keeps the quantity the manager has worked out. Any other value is given in the
  // unit of the tender, so 2000 stands for 2 m.
  const auto biete = [&](const Y_LStringW& nummer, IBeleg& ziel, double rest) {
    Y_ErrorLog log;
    bool abbruch = false;
    auto fuge = Y_LvFolgePosAnlageManager(&Entry(nummer), workSpace.get())
                    .CreateArtikel(ziel.GetPositionsDaten(), Artikel::Abdichtung, log, abbruch);
    if (rest != 0) fuge->CreateMengenBearbeiter(true)->SetGesamtMenge(rest);
    return Uebergib(nummer, std::move(fuge));
  };
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) {
    SetPreis(nummer, 0.01);
    ASSERT_TRUE(biete(nummer, angebot, 0)) << GetMeldungen();
  }
  // Entry 1 has no quantity yet and adds nothing, while entry 2 has 12000 mm at 0.01.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(120));
  Folge(L"Y_Auftrag", angebot);
  Entry(L"2").GetArtikelMenge().ChangeArtikelMengeTo(14000.0, changed);
  EXPECT_FALSE(biete(L"2", zweites, 0)) << "12 m are ordered";
  ASSERT_TRUE(biete(L"2", zweites, 2000)) << GetMeldungen();
  EXPECT_EQ(zweites.GetBelegNettoSumme(Mandant), Betrag(20));
  // The first position answers entry 1. Its quantity becomes known only now, 5000 mm at 0.01, so
  // 50.00 are added to the 120.00.
  angebot.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(5000);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(120 + 50));
}

// Three lump sums of 900.00 less 10 % make 2430.00. They are answered by an article, by a window
// and by the two parts of a split entry, and the quote has to agree with the bid in each way.
TEST_F(Ausschreibung, ALumpSumForWhatHasNoQuantityCostsInTheQuoteWhatItDoesInTheBid) {
  Titel(L"0");
  Position(L"1", 0);
  Position(L"2", 0);
  Position(L"3", 0);
  Lies();
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3"})
    ASSERT_TRUE(Entry(nummer).GetArtikelPreis().ChangePauschalPreisTo(Mandant, Betrag(900), changed));
  SetRabatt(L"0", 10);
  Zerlege(L"3", 2);
  for (const Y_LStringW& teil : Y_String_Array{L"3.a", L"3.b"}) ASSERT_TRUE(Uebergib(teil, angebot));
  for (const bool alsFenster : {false, true})
    ASSERT_TRUE(Uebergib(alsFenster ? L"2" : L"1", angebot, alsFenster)) << GetMeldungen();
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(2430));
  EXPECT_EQ(Netto(angebot), Betrag(2430));
}

// The sections 1, 2.1 and 3 have a lump sum, though hardly an entry below them has a price and
// those of section 3 have no quantity. The sums have to reach the quote through such entries too.
TEST_F(Ausschreibung, ALumpSumForASectionWithoutPricesIsInTheQuote) {
  Position(L"9", 1);  // above the first section, it counts there
  Titel(L"1");
  Position(L"1.1", 4);
  Titel(L"2");
  Titel(L"2.1");
  Position(L"2.1.1", 4).AddItem(L"alternativ", true);
  for (const Y_LStringW& nummer : Y_String_Array{L"2.1.2", L"2.1.3"}) Position(nummer, 4);
  Titel(L"2.2");
  Position(L"2.2.1", 1);
  Titel(L"3");
  for (const Y_LStringW& nummer : Y_String_Array{L"3.1", L"3.2"}) Position(nummer, 0);  // nobody has said how many
  Lies();
  SetPreis(L"2.2.1", 100);
  SetPreis(L"3.2", 50);
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2.1", L"3"})
    ASSERT_TRUE(Entry(nummer).GetArtikelPreis().ChangePauschalPreisTo(Mandant, Betrag(900), changed));
  SetRabatt(L"2", 10);
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& nummer : Y_String_Array{L"9", L"1.1", L"2.1.1", L"2.1.2", L"2.1.3", L"2.2.1", L"3.1", L"3.2"})
    ASSERT_TRUE(Uebergib(nummer, angebot)) << GetMeldungen();
  // Section 2 has 900.00 for 2.1 and 100.00 for 2.2.1, less 10 %, so each of the three sections is
  // at 900.00.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(2700));
  EXPECT_EQ(Netto(angebot), Betrag(2700));
}

// Both values of the setting are tried at 500.00 each. Only one of the two entries counts in the
// sum, and it has to be the same in the bid and in the quote.
TEST_F(Ausschreibung, WhatIsOnDemandCountsInTheQuoteAsInTheBid) {
  for (const int mitGesamtBetrag : {1, 2})
    Position(Y_LStringW(std::to_wstring(mitGesamtBetrag)), 1).AddItem(L"bedarf", mitGesamtBetrag);
  Lies();
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) {
    SetPreis(nummer, 500);
    ASSERT_TRUE(Uebergib(nummer, angebot)) << GetMeldungen();
  }
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(500));
  EXPECT_EQ(Netto(angebot), Betrag(500));
}

// All answers go over in a single call. The bid leaves the alternative out and stays at 500.00,
// but the main order charges both, and the hint points to that.
TEST_F(Ausschreibung, WhoMakesAMainOrderOfTheWholeBidHearsThatItsAlternativeIsSold) {
  Position(L"1", 1);
  Position(L"2", 1).AddItem(L"alternativ", true);
  Lies();
  IBeleg& auftrag = Neu(L"Y_HauptAuftrag");
  std::vector<Gebot::Antwort> antworten;
  for (ILvTabEntry* const entry : Tabelle()) {
    SetPreis(entry->GetLvNbr().ToString(), 500);
    Y_ErrorLog log;
    bool abbruch = false;
    Y_LvFolgePosAnlageManager anlage(entry, workSpace.get());
    antworten.push_back({entry, anlage.CreateArtikel(auftrag.GetPositionsDaten(), Artikel::Griff, log, abbruch)});
  }
  Y_BelegListe geaendert;
  ASSERT_TRUE(Gebot::Uebergib(antworten, geaendert)) << GetMeldungen();
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(500));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(1000));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"));
}

// 12 * 500.00 = 6000.00, and 7 % on all of it gives 6420.00. If the handle kept the tax rate of
// its article, the sum would differ.
TEST_F(Ausschreibung, TheHandleOfAWindowIsTaxedAsTheBidSays) {
  Position(L"1", 12).AddItem(L"mwst_prz", 7.0);
  Lies();
  SetPreis(L"1", 500);
  const IPositionEntry& fenster = FensterMitGriff();
  IBeleg& angebot = Neu(L"Y_Angebot");
  Y_ErrorLog log;
  Y_LvFolgePosAnlageManager anlage(&Entry(L"1"), workSpace.get());
  ASSERT_TRUE(Uebergib(L"1", anlage.CreatePositionsKopie(angebot.GetPositionsDaten(), &fenster, log)))
      << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), Betrag(6420));
}

TEST_F(Ausschreibung, ABidAsksForAWindowWithoutTheHandleThatIsOnlyOfferedBelowIt) {
  Position(L"1", 12);
  Lies();
  const IPositionEntry& fenster = FensterMitGriff();
  IBeleg& angebot = Neu(L"Y_Angebot");
  Y_ErrorLog log;
  Y_Error error;
  Y_LvPreisKalkSettings formeln;
  formeln.Init(1);
  formeln.SetAt(0, L"EP");
  auto antwort = Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get())
                     .CreatePositionsKopie(angebot.GetPositionsDaten(), &fenster, log);
  // The handle becomes optional before the answer is priced, so the bid asks for 300.00 and not
  // for 312.50.
  antwort->GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  ASSERT_TRUE(Gebot::Bepreise(Entry(L"1"), *antwort, formeln, error));
  EXPECT_EQ(Entry(L"1").GetEinzelPreis(Mandant), Betrag(300));
  // A price typed later replaces the calculated one, and the quote follows it with 12 * 500.00.
  SetPreis(L"1", 500);
  ASSERT_TRUE(Uebergib(L"1", std::move(antwort))) << GetMeldungen();
  EXPECT_EQ(Netto(angebot.GetKid()), Betrag(6000));
}

// A wider window costs 100.00 more, and joints 4.50 a metre.
TEST_F(Ausschreibung, ABidCanAskForWhatItsWindowsAndArticlesCost) {
  Y_Error error;
  // The customer is set before the tender is read, since the sums are checked in his currency as
  // well.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), error));
  Position(L"1", 12);
  Position(L"2", 62.4, L"m");
  Position(L"3", 0, L"m").AddItem(L"freiemenge", true);
  Position(L"4", 3);
  Position(L"5", 12).AddItem(L"alternativ", true);
  Lies();
  const IPositionEntry& fenster = FensterMitGriff();
  IBeleg& angebot = Neu(L"Y_Angebot");
  Y_ErrorLog log;
  Y_LvPreisKalkSettings formeln;
  formeln.Init(1);
  formeln.SetAt(0, L"EP");
  const X_Blob breiter(Technik::CreateSkript({.breite = 1500.0}));
  // The order of the table matters: entry 5 is answered by a variant of the first position of the
  // quote, which is there only after entry 1 was handed over.
  for (ILvTabEntry* const entry : Tabelle()) {
    Y_PosTab* const table = angebot.GetPositionsDaten();
    const Y_LStringW nummer = entry->GetLvNbr().ToString();
    Y_LvFolgePosAnlageManager anlage(entry, workSpace.get());
    bool abbruch = false;
    auto antwort = nummer == L"1"   ? anlage.CreatePositionsKopie(table, &fenster, log)
                   : nummer == L"5" ? anlage.CreateKonstruktionsVariante(table, table->pFirst(), breiter, log)
                                    : anlage.CreateArtikel(table, nummer == L"4" ? Artikel::Griff : Artikel::Abdichtung,
                                                           log, abbruch);
    // First the answer sets the price of its entry, then the bid is updated, and only then does
    // the answer move into the quote.
    ASSERT_TRUE(antwort && Gebot::Bepreise(*entry, *antwort, formeln, error) && lv->AktualisiereAlles());
    ASSERT_TRUE(Uebergib(nummer, std::move(antwort))) << GetMeldungen();
  }
  EXPECT_EQ(Entry(L"3").GetEinzelPreis(Mandant), Betrag(4.50));
  // 300.00 for the window, 12.50 for the handle and 100.00 for the greater width.
  EXPECT_EQ(Entry(L"5").GetEinzelPreis(Mandant), Betrag(412.50));
  // 12 * 312.50, 62.4 * 4.50 and 3 * 12.50. Entry 3 has no quantity and entry 5 is an alternative,
  // so both are left out.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(3750 + 280.80 + 37.50));
  EXPECT_EQ(lv->GetBelegNettoSumme(Gp), Betrag(4063.92 + 304.51 + 40.65));  // 338.66, 4.88 and 13.55 dollars each
  EXPECT_EQ(Netto(angebot.GetKid()), Betrag(3750 + 280.80 + 37.50));
}

// Splitting leaves 100.01 with 1.a, and the two other parts get prices of their own. Each part has
// the whole quantity, so one unit costs 100.01 + 33.33 + 12.34. The three rounded parts, 679.07,
// 226.31 and 83.79, have to meet the sum of the bid.
TEST_F(Ausschreibung, ThePartsOfAnItemCostWhatTheBidAsksForIt) {
  Position(L"1", 7);
  Lies();
  SetPreis(L"1", 100.01);
  SetRabatt(L"1", 3);
  Zerlege(L"1", 3);
  SetPreis(L"1.b", 33.33);
  SetPreis(L"1.c", 12.34);
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  for (const Y_LStringW& teil : Y_String_Array{L"1.a", L"1.b", L"1.c"}) ASSERT_TRUE(Uebergib(teil, angebot));
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(989.17));  // 7 times 145.68, less 3 %
  EXPECT_EQ(Netto(angebot), Betrag(989.17));
}

TEST_F(Ausschreibung, AVariantCostsWhatItsAlternativeAsksForBeyondTheWindow) {
  Titel(L"0");
  Position(L"1", 12);
  Position(L"2", 12).AddItem(L"alternativ", true);
  Lies();
  SetPreis(L"1", 480);
  SetPreis(L"2", 560);
  SetRabatt(L"0", 10);  // on all of the section
  const IPositionEntry& fenster = FensterMitGriff();
  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  Y_PosTab* const table = GetBeleg(angebot).GetPositionsDaten();
  const X_Blob breiter(Technik::CreateSkript({.breite = 1500.0}));
  Y_ErrorLog log;
  ASSERT_TRUE(Uebergib(
      L"1", Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get()).CreatePositionsKopie(table, &fenster, log)))
      << GetMeldungen();
  Y_LvFolgePosAnlageManager anlage(&Entry(L"2"), workSpace.get());
  ASSERT_TRUE(Uebergib(L"2", anlage.CreateKonstruktionsVariante(table, table->pFirst(), breiter, log)))
      << GetMeldungen();
  // While it is an alternative, the variant does not count, and only the window is in the sum, at
  // 480.00 less 10 %.
  EXPECT_EQ(Netto(angebot), Betrag(12 * 432));
  table->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
  ASSERT_TRUE(GetBeleg(angebot).AktualisiereAlles());
  // Once the variant counts, the sum rises by 12 * 72.00, the difference between 504.00 and
  // 432.00, and not by its full price.
  EXPECT_EQ(Netto(angebot), Betrag(12 * 504));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The bid comes to 2676.22 with two tax rates and is set to 2600.00. The deduction has to arrive
// in full whether all entries share one quote or each has its own.
TEST_F(Ausschreibung, ARoundedBidIsAsRoundInOneQuoteAndInThree) {
  Position(L"1", 3);
  Position(L"2", 7).AddItem(L"mwst_prz", 7.0);
  Position(L"3", 11);
  Lies();
  SetPreis(L"1", 480.11);
  SetPreis(L"2", 77.77);
  SetPreis(L"3", 33.33);
  SetRabatt(L"1", 3.3);
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, lv->GetSummenDaten()).ChangeBruttoSummeTo(Betrag(2600)) &&
              lv->AktualisiereAlles());
  for (const int zahl : {1, 3}) {
    std::vector<Y_ID> angebote;
    for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3"}) {
      // With zahl 1 a quote is made only for the first entry, with zahl 3 for each of them.
      if (int(angebote.size()) < zahl) angebote.push_back(Neu(L"Y_Angebot").GetKid());
      ASSERT_TRUE(Uebergib(nummer, angebote.back(), true)) << GetMeldungen();
      // A quote takes its share of the deduction once all its entries are in it: after entry 3 if
      // there is one quote, otherwise after each entry.
      if (zahl == 3 || nummer == L"3") {
        ASSERT_TRUE(GetBeleg(angebote.back()).UebernehmeZuAbschlagAusVorgBeleg(lv));
      }
    }
    Y_Currency summe;
    for (const Y_ID& angebot : angebote) summe += GetBeleg(angebot).GetBelegSumme(Mandant);
    EXPECT_EQ(summe, Betrag(2600)) << zahl;
    // Deleting the quotes frees the entries, which the next turn offers again.
    for (const Y_ID& angebot : angebote) ASSERT_TRUE(vorgang->DeleteBeleg(angebot));
  }
}

// Each metre has a price in cents there, too.
TEST_F(Ausschreibung, ABidThatIsRoundInDollarsIsSoInTwoQuotes) {
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()));
  Position(L"1", 12);
  Position(L"2", 62.4, L"m");
  Position(L"3", 3).AddItem(L"mwst_prz", 7.0);
  Lies();
  SetPreis(L"1", 480);
  SetPreis(L"2", 4.50);
  SetPreis(L"3", 966.67);
  // The round sum is set for Gp, so it is round in the currency of the customer and not in that of
  // Mandant.
  ASSERT_TRUE(Y_BruttoSummenController(Gp, lv->GetSummenDaten()).ChangeBruttoSummeTo(Betrag(10000)) &&
              lv->AktualisiereAlles());
  IBeleg &fenster = Neu(L"Y_Angebot"), &rest = Neu(L"Y_Angebot");
  // The order of the operands counts: each quote first gets its entries and then its share of the
  // rounding.
  ASSERT_TRUE(Uebergib(L"1", fenster.GetKid(), true) && fenster.UebernehmeZuAbschlagAusVorgBeleg(lv) &&
              Uebergib(L"2", rest.GetKid()) && Uebergib(L"3", rest.GetKid(), true) &&
              rest.UebernehmeZuAbschlagAusVorgBeleg(lv))
      << GetMeldungen();
  EXPECT_EQ(fenster.GetBelegSumme(Gp) + rest.GetBelegSumme(Gp), Betrag(10000));
}

// One part of the bid goes into a quote and the other directly into a main order. Each takes its
// own share of the rounding, so together they give 2000.00 and the difference is not deducted
// twice.
TEST_F(Ausschreibung, ARoundedBidThatGoesIntoAQuoteAndTheMainOrderIsRoundedOnce) {
  Position(L"1", 3);
  Position(L"2", 11);
  Lies();
  SetPreis(L"1", 480);
  SetPreis(L"2", 33);
  ASSERT_TRUE(Y_BruttoSummenController(Mandant, lv->GetSummenDaten()).ChangeBruttoSummeTo(Betrag(2000)) &&
              lv->AktualisiereAlles());
  Y_Currency summe;
  for (const auto& [nummer, klasse] :
       {std::pair<Y_LStringW, Y_LStringW>(L"1", L"Y_Angebot"), {L"2", L"Y_HauptAuftrag"}}) {
    IBeleg& ziel = Neu(klasse);
    ASSERT_TRUE(Uebergib(nummer, ziel.GetKid()) && ziel.UebernehmeZuAbschlagAusVorgBeleg(lv)) << GetMeldungen();
    summe += ziel.GetBelegSumme(Mandant);
  }
  EXPECT_EQ(summe, Betrag(2000));
}

// 0.3 m at 12.35 are 3.705, rounded to 3.71. When 300 m are measured, the unit price of the bid
// has to count: 3705.00. Deriving it from the rounded sum would give 3710.00.
TEST_F(Ausschreibung, TheUnitPriceOfTheBidHoldsForWhatIsMeasuredAtTheSite) {
  Position(L"1", 0.3, L"m");
  Lies();
  SetPreis(L"1", 12.35);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(Uebergib(L"1", angebot.GetKid())) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(3.71));
  angebot.GetPositionsDaten()->pFirst()->CreateMengenBearbeiter(true)->SetGesamtMenge(300);
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(3705));
}

// The whole way in one test, with Weiter between the steps, so that each step starts from what was
// saved. Documents are kept as ids for that reason.
TEST_F(Ausschreibung, FromTheTenderToTheInvoice) {
  Titel(L"1");
  NachLohnUndStoffen(Position(L"1.10", 12));
  NachLohnUndStoffen(Position(L"1.20", 3));
  Zuschlag(L"1.30", {L"1.10", L"1.20"});
  Item& statt = Position(L"1.40", 1);
  statt.AddItem(L"alternativ", true);
  NachLohnUndStoffen(statt);
  Titel(L"2");
  Item& zuletzt = Position(L"2.10", 7);
  zuletzt.AddItem(L"mwst_prz", 7.0);
  NachLohnUndStoffen(zuletzt);
  Lies();
  Weiter();
  // Index 1 is the title, so 1.10 is at index 2. It has its quantity already, but no prices yet.
  EXPECT_EQ(PreisListe()[2], L"1.10;Text 1.10;0,00;0,00;0,00;12,000;0,00;0,00;0,00;0,00;");

  // This replaces the list just written, under the name that csv points to. The text column is
  // empty and the texts of the tender remain. 1.30 is not in the file, as it is a percentage of
  // other entries.
  folder.Write("preise.csv",
               "Nr;Text;Lohn;Stoffe\n1.10;;85,50;395,05\n1.20;;120;780,10\n1.40;;500;0\n2.10;;19,995;0\n");
  Y_LvPreisCsvDatenEinleser einleser(Mandant);
  // The columns have to be set up before the entries are read, and the && keeps to that.
  ASSERT_TRUE(einleser.InitCsvColumnList(csv, lv->GetEpSplitInfo()) && einleser.DoWork(Alle(), csv));
  SetRabatt(L"1.30", -3.5);
  Weiter();
  // Wages and materials are added up: 85.50 + 395.05 = 480.55, times 12 is 5766.60.
  EXPECT_EQ(PreisListe()[2], L"1.10;Text 1.10;85,50;395,05;480,55;12,000;5766,60;0,00;0,00;5766,60;");
  EXPECT_EQ(Gesamt(L"1.30"), Betrag(296.34));  // 3.5 % on 5,766.60 and 2,700.30
  EXPECT_EQ(Gesamt(L"1"), Betrag(8763.24));
  // 7 * 19.995 = 139.965, so the price keeps its third decimal and only the sum is rounded.
  EXPECT_EQ(Gesamt(L"2"), Betrag(139.97));
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(10578.03));  // with 19 %, and 7 % on 139.97
  EXPECT_EQ(lv->GetUebernahmeStatus(), Status::Erfasst());

  const Y_ID angebot = Neu(L"Y_Angebot").GetKid();
  // Only 1.10 is answered by a window. The surcharge goes last, and the check of the last position
  // below relies on it.
  for (const Y_LStringW& nummer : Y_String_Array{L"1.10", L"1.20", L"1.40", L"1.30"})
    ASSERT_TRUE(Uebergib(nummer, angebot, nummer == L"1.10")) << GetMeldungen();
  Weiter();
  EXPECT_EQ(GetBeleg(angebot).GetPositionsDaten()->pFirst()->GetStueck(), 12) << "a window is a piece";
  EXPECT_EQ(Netto(angebot), Betrag(8763.24));
  EXPECT_EQ(GetBeleg(angebot).GetPositionsDaten()->pLast()->GetPosNbrArchitekt().ToString(), L"1.30");
  // 2.10 is not offered yet, so the tender is only partly taken over.
  EXPECT_EQ(lv->GetUebernahmeStatus(), Status::TeilUebernommen());

  // The customer orders the quote, and the second section with it.
  const Y_ID hauptAuftrag = Folge(L"Y_HauptAuftrag", GetBeleg(angebot)).GetKid();
  ASSERT_TRUE(GetBeleg(angebot).SetStateAfterAbSchluss()) << "without the alternative";
  // This entry skips the quote and goes into the main order directly, beside what came from the
  // quote: 8763.24 + 139.97 = 8903.21.
  ASSERT_TRUE(Uebergib(L"2.10", hauptAuftrag)) << GetMeldungen();
  Weiter();
  EXPECT_EQ(Netto(hauptAuftrag), Betrag(8903.21));
  EXPECT_EQ(Entry(L"2.10").GetPosState()->GetNachfolgerBelegArt(), Y_AtVKBelegArt::HauptAuftrag());
  EXPECT_EQ(lv->GetUebernahmeStatus(), Status::Abgewickelt());
  EXPECT_EQ(GetBeleg(angebot).GetUebernahmeStatus(), Status::Abgewickelt());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  EXPECT_FALSE(Uebergib(L"1.10", hauptAuftrag)) << "it went into the quote";
  EXPECT_EQ(Netto(hauptAuftrag), Betrag(8903.21));
  // The refusal above was intended. Its messages are removed so that the check at the end sees
  // only those of the invoice.
  errors.messages.clear();

  const Y_ID rechnung = Neu(L"Y_SchlussRechnung", &GetBeleg(hauptAuftrag)).GetKid();
  Y_PosUebDataListe alles;
  // Collects from every position the pieces that the main order can still pass on to an invoice.
  for (const IPositionEntry* const position : *GetBeleg(hauptAuftrag).GetPositionsDaten())
    alles.AddTail(Y_PosUebData(position->GetKid(), position->GetAnRechnungAusHAUebergebbareStk()));
  Y_BelegListe geaendert;
  ASSERT_TRUE(GetBeleg(rechnung).UebernehmePositionenAusBeleg(&GetBeleg(hauptAuftrag), geaendert, alles));
  Weiter();
  // The same gross sum as in the bid, after a quote, an order and several rounds of saving.
  EXPECT_EQ(GetBeleg(rechnung).GetBelegSumme(Mandant), Betrag(10578.03));
  // Nothing is left in the main order for a further invoice.
  EXPECT_EQ(GetBeleg(hauptAuftrag).GetAnRechnungAusHAUebergebbarePosStkZahl(), 0);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}
}  // namespace

/*
 * Exercises the table of a document's lines: numbering, moving, sorting, finding by id, number or
 * origin, copying, storing, and keeping sums, references and VAT keys right. Baue fills the table
 * from a row of numbers in which T marks a text and Z a subtotal, and Nummern reads it back in the
 * same form. Y_PosTabModeScope switches work off until its block ends, so its place in a test
 * matters. VolleTabelle starts from a table with entries below its lines, since copies and new ids
 * must reach those too; FremdeZeilen deletes the document that lines were copied from.
 */
#include <random>

#include "../entries/AlleArtenFixture.h"
#include "Tabelle.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTabIdRefAktualisierer.h"
#include "lumo/postab/YPosTabMwstSettingsChecker.h"
#include "lumo/postab/YPosTabNummerierer.h"
#include "lumo/postab/YPosTabSortierer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/core/YException.h"
#include "platform/trade/IRegionalschema.h"
#include "support/Mutations.h"
#include "support/TestVariante.h"

namespace {

using PosTabTest = Tabelle;

TEST_F(PosTabTest, NumbersANewLineBetweenItsNeighbours) {
  // vor is the index to insert before, and one past the end appends. With mode 1, 4 and 5 leave no
  // whole number between them, so the new line becomes 4.1, or 4.3 when 4.1 and 4.2 are used
  // elsewhere; in front of 0 nothing smaller is left and the highest number counts on, 4 to 5.
  // Mode 0 gives no number. Texts and subtotals have series of their own.
  const struct {
    Y_LStringW vorher;
    int vor, mode;
    Y_LStringW className, nummer;
  } faelle[] = {
      {L"", 0, 1, L"Y_FreePositionEntry", L"1"},        {L"7 3", 2, 1, L"Y_FreePositionEntry", L"8"},
      {L"7", 1, -2, L"Y_FreePositionEntry", L"7.1"},    {L"7.4", 1, 2, L"Y_FreePositionEntry", L"7.5"},
      {L"3.2 4", 0, 1, L"Y_FreePositionEntry", L"2.2"}, {L"0 4", 0, 1, L"Y_FreePositionEntry", L"5"},
      {L"4 5", 1, 1, L"Y_FreePositionEntry", L"4.1"},   {L"4.1 5", 1, 1, L"Y_FreePositionEntry", L"4.2"},
      {L"4 T1 6", 1, 1, L"Y_FreePositionEntry", L"5"},  {L"4 5 4.1 4.2", 1, 1, L"Y_FreePositionEntry", L"4.3"},
      {L"4 5", 1, 0, L"Y_FreePositionEntry", L""},      {L"1 1.0", 1, 1, L"Y_FreePositionEntry", L"2.0"},
      {L"1 T1 2 3 T3", 3, 1, L"Y_TextEntry", L"T2"},    {L"1 T1", 2, 1, L"Y_ZwSumEntry", L"Z1"}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(fall.vorher.ToUtf8());
    Baue(fall.vorher);
    posTab->SetPosNrInkrMode(At_PosNrInkrMode(fall.mode));
    ASSERT_TRUE(posTab->InsertBefore(Y_ListPos(fall.vor), Factory::CreatePositionByClassName(posTab, fall.className)));
    EXPECT_EQ(posTab->pElement(fall.vor)->GetPosNbr().ToString(), fall.nummer);
  }
  EXPECT_EQ(GetMeldungen(), "");

  Baue(L"1");
  // Level 3 cannot be added below a plain 1. The line is still taken in, without a number and with
  // a message.
  posTab->SetPosNrInkrMode(At_PosNrInkrMode(-3));
  posTab->AddTail(Factory::CreatePositionByClassName(posTab, L"Y_FreePositionEntry"));
  EXPECT_TRUE(posTab->pLast()->GetPosNbr().IsEmpty()) << "there is no third level to count on in";
  EXPECT_NE(GetMeldungen(), "");
}

TEST_F(PosTabTest, TheArchitectsNumbersGoByThoseOfTheNeighboursAndNeedNotBeUnique) {
  // The table holds 10, 11, 20 and 10.1. Between 10 and 11 the new line gets 10.1 although the
  // last line has it; at the end it gets 21, one above the highest, not 10.2 after its neighbour.
  const struct {
    int vor, mode;
    Y_LStringW nummer;
  } faelle[] = {{0, 1, L"9"}, {1, 1, L"10.1"}, {2, 1, L"12"}, {4, 1, L"21"}, {1, 0, L""}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(fall.vor);
    Baue(L"1 2 3 4");
    for (int i = 0; const Y_LStringW& nummer : Y_String_Array{L"10", L"11", L"20", L"10.1"})
      posTab->pElement(i++)->SetPosNbrArchitekt(nummer);
    posTab->ActivateLvNbrManager(At_PosNrInkrMode(fall.mode));
    ASSERT_TRUE(
        posTab->InsertBefore(Y_ListPos(fall.vor), Factory::CreatePositionByClassName(posTab, L"Y_FreeArtikelEntry")));
    EXPECT_EQ(posTab->pElement(fall.vor)->GetPosNbrArchitekt().ToString(), fall.nummer);
  }
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(PosTabTest, NumbersManyAppendedLinesWhateverHappensBetweenThem) {
  const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
  const auto add = [&] { return AddZeile(L"Y_FreePositionEntry").GetPosNbr().ToString(); };
  for (int i = 0; i < 4; ++i) add();
  posTab->pFirst()->SetPosNbr(L"20");
  EXPECT_EQ(add(), L"21");
  posTab->pLast()->SetPosNbr(L"7");
  EXPECT_TRUE(posTab->RemoveAt(Y_ListPos(0)));
  // The 21 has become 7 and the 20 is gone, so 7 is the highest again: a highest number merely
  // remembered would give 22.
  EXPECT_EQ(add(), L"8");
  EXPECT_EQ(add(), L"9");

  AddZeile(L"Y_TextEntry");
  EXPECT_TRUE(
      posTab->InsertBefore(posTab->GetLastPos(), Factory::CreatePositionByClassName(posTab, L"Y_FreePositionEntry")));
  EXPECT_EQ(add(), L"11");  // the one before the text got 10
}

TEST_F(PosTabTest, NumbersAlikeWhetherUpdatesAreSuspendedOrNot) {
  // Does 30 random steps and returns the numbers after each one. The same seed draws the same
  // steps, so the two modes must give the same log. Each step makes its three draws before it
  // chooses, which keeps the sequences aligned.
  const auto wandere = [&](unsigned seed, std::uint32_t modes) {
    Baue(L"");
    const Y_PosTabModeScope scope(*posTab, modes);
    std::mt19937 zufall(seed);
    // 30, 030, 0030 and A30 share a value but differ as text, which puts the check for numbers
    // already used to the test.
    const Y_String_Array nummern{L"1", L"2", L"2.1", L"3", L"30", L"030", L"0030", L"A30"};
    Y_LStringW verlauf;
    for (int schritt = 0; schritt < 30; ++schritt) {
      const Y_ListPos pos(int(zufall() % (posTab->Anzahl() + 1)));
      const Y_LStringW& nummer = nummern[int(zufall() % nummern.Anzahl())];
      auto neu = Factory::CreateArtikelEntry(posTab);
      Fill(*neu, Artikel::CreateDaten(Artikel::Griff));
      neu->SetPosNbr(nummer);
      const unsigned wahl = zufall() % 8;
      if (wahl < 3) EXPECT_TRUE(posTab->InsertBefore(pos, std::move(neu)));
      else if (wahl < 5 || !posTab->IsValid(pos)) EXPECT_TRUE(posTab->UebernehmePosition(std::move(neu)));
      else if (wahl < 6) posTab->pCurr(pos)->SetPosNbr(nummer);
      else if (wahl < 7) EXPECT_TRUE(posTab->RemoveAt(pos));
      else EXPECT_TRUE(posTab->AddHead(posTab->ExtractAliveAt(pos)));
      verlauf += Nummern() + L"\n";
    }
    return verlauf.ToUtf8();
  };
  for (unsigned seed = 0; seed < 12; ++seed) EXPECT_EQ(wandere(seed, Y_PosTab::OhneBelegUpdate), wandere(seed, 0));
}

TEST_F(PosTabTest, LinesThatAreTakenOverKeepTheirNumbersWhileTheseAreFree) {
  const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
  // The second 5 is taken and becomes 6, one above the highest. The 6 then finds its own number
  // used and becomes 7, and the second 2 becomes 8; 3 and 9 are free and stay.
  for (const char* nummer : {"2", "5", "5", "3", "6", "2", "9"}) {
    auto position = Factory::CreateArtikelEntry(posTab);
    Fill(*position, Artikel::CreateDaten(Artikel::Griff));
    position->SetPosNbr(Y_LStringW::FromUtf8(nummer));
    EXPECT_TRUE(posTab->UebernehmePosition(std::move(position)));
  }
  EXPECT_EQ(Nummern(), L"2 5 6 3 7 8 9");
}

TEST_F(PosTabTest, ChecksTypedNumbers) {
  Baue(L"1 2 T1");
  const IPosNummerAgent& agent = *posTab->GetPosNbrManager();
  // Eight characters are the limit. Blanks in front are not counted, but one at the end fails the
  // check.
  EXPECT_TRUE(agent.ValidatePosNbr(L"  12345678"));
  EXPECT_FALSE(agent.ValidatePosNbr(L"12345678 "));
  EXPECT_FALSE(agent.ValidatePosNbr(L" "));
  // A line may keep its own number; only that of another line is a clash.
  EXPECT_TRUE(agent.CheckForUniquePosNbr(posTab->pFirst(), L"1"));
  EXPECT_FALSE(agent.CheckForUniquePosNbr(posTab->pFirst(), L"2"));
  Y_PosNummer getippt;
  getippt.Restore(L"2");
  EXPECT_FALSE(posTab->CheckPosNrEindeutigkeit(getippt));
  getippt.Restore(L"3");
  EXPECT_TRUE(posTab->CheckPosNrEindeutigkeit(getippt));
  // The text line behind it does not count.
  EXPECT_TRUE(posTab->IsLastPosNbr(Y_ListPos(1)));
  EXPECT_FALSE(posTab->IsLastPosNbr(Y_ListPos(0)));

  posTab->pFirst()->SetPosNbr(L"123456789");
  EXPECT_EQ(posTab->pFirst()->GetCauseInValid().GetItems().at(0).message.GetKey(), L"ERF_ERR_POSNBRLENGTH");
  posTab->pFirst()->SetPosNbr(L"12345678");
  EXPECT_FALSE(posTab->pFirst()->GetCauseInValid().HasError());
}

TEST_F(PosTabTest, MovesLines) {
  Baue(L"0 1 2 3 4 5");
  // Both indices and the target refer to the table before the move: 1 and 3 land in front of 5, in
  // their order.
  EXPECT_TRUE(posTab->MoveElementsTo({Y_ListPos(1), Y_ListPos(3)}, Y_ListPos(5)));
  EXPECT_EQ(Nummern(), L"0 2 4 1 3 5");
  // Does not exchange the two: the later line, 3 at index 4, goes in front of index 1 and those
  // between move back by one.
  EXPECT_TRUE(posTab->SwapElements(Y_ListPos(4), Y_ListPos(1)));
  EXPECT_EQ(Nummern(), L"0 3 2 4 1 5");
  EXPECT_FALSE(posTab->SwapElements(Y_ListPos(6), Y_ListPos(1)));
  EXPECT_TRUE(posTab->MoveElementsToEnd({Y_ListPos(0), Y_ListPos(2)}));
  EXPECT_EQ(Nummern(), L"3 4 1 5 0 2");
}

TEST_F(PosTabTest, StaticModesLeaveOutHooksAndSums) {
  AddArtikel(Artikel::Griff, 2);
  IPositionEntry& zwischenSumme = AddZeile(L"Y_ZwSumEntry");
  EXPECT_EQ(zwischenSumme.GetAuszuweisendenGesamtPreis(Gp), Betrag(25));
  {
    const Y_PosTabModeScope scope(*posTab, Y_PosTab::OhneBelegUpdate);
    posTab->pFirst()->SetStueck(4);
    Update(*posTab->pFirst());
    // Four pieces would cost 50, but the sums are at rest in this mode.
    EXPECT_EQ(zwischenSumme.GetAuszuweisendenGesamtPreis(Gp), Betrag(25));
  }
  const Y_PosTabModeScope scope(*posTab, Y_PosTab::OhneHooks);
  EXPECT_EQ(AddArtikel().GetPosNbr().ToString(), L"");
  // 4 x 12.50; the article just added stands behind the subtotal and does not count.
  EXPECT_EQ(zwischenSumme.GetAuszuweisendenGesamtPreis(Gp), Betrag(50));
}

TEST_F(PosTabTest, FindsEntriesOfEveryLevelInAnyOrder) {
  Baue(L"1 2a 3 4");
  IZubehoerEntry& zubehoer = AddZubehoer(*posTab->pElement(1), Artikel::Schlossgriff);
  const IPosTabEntry* const teil = zubehoer.GetFolgeZubehoerListe()->pLast();
  Y_ListPos pos;
  // Jumps back and forth, so that a search which only goes on from its last hit would miss.
  for (const int index : {3, 0, 2, 1, 0}) {
    EXPECT_EQ(posTab->pFindKey(posTab->pElement(index)->GetKid(), pos), posTab->pElement(index));
    // The exact search returns the part itself, while pos names the line it belongs to.
    EXPECT_EQ(posTab->pFindKeyExact(teil->GetKid(), pos), teil);
    EXPECT_EQ(pos, Y_ListPos(1));
  }
  EXPECT_EQ(posTab->pFindPosition(zubehoer.GetKid()), posTab->pElement(1));
  EXPECT_EQ(posTab->pFindPosition(Y_LStringW(L"3"), pos), posTab->pElement(2));
  EXPECT_EQ(posTab->pFindKey(Y_ID(5), pos), nullptr);
  EXPECT_FALSE(posTab->IsValid(pos));
}

TEST_F(PosTabTest, FindsLinesInAnyOrderWhileOthersComeAndGo) {
  const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
  std::mt19937 zufall(1);
  for (int schritt = 0; schritt < 2000; ++schritt) {
    const Y_ListPos pos(int(zufall() % (posTab->Anzahl() + 1)));
    // The first 60 steps only insert, so a line can be drawn below from the start. After that one
    // insertion and one removal in 16 steps roughly keep the size, and the searches in between run
    // on an unchanged table.
    if (schritt < 60 || schritt % 16 == 0)
      ASSERT_TRUE(posTab->InsertBefore(pos, Factory::CreatePositionByClassName(posTab, L"Y_TextEntry")));
    else if (schritt % 16 == 8) posTab->RemoveAt(pos);
    const Y_ListPos gesucht(int(zufall() % posTab->Anzahl()));
    Y_ListPos gefunden;
    ASSERT_EQ(posTab->pFindPosition(posTab->pCurr(gesucht)->GetKid(), gefunden), posTab->pCurr(gesucht));
    ASSERT_EQ(gefunden, gesucht);
  }
}

TEST_F(PosTabTest, WhatHasItsIdTwiceIsFoundInTheLineThatWasAskedForBefore) {
  const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
  const IPositionEntry& fenster = AddFenster({.mitRollladen = true});
  for (int i = 0; i < 20; ++i) AddZeile(L"Y_TextEntry");
  auto zwilling = fenster.CreateCopy(posTab);  // as from a second delivery
  // Only the line gets a new id; the roller shutter inside keeps the one it shares with the
  // original.
  zwilling->ChangeIdTo(Y_KidFactory::GetNewKid());
  ASSERT_TRUE(posTab->AddTail(std::move(zwilling)));
  const Y_ID rollladen = fenster.GetPosExtensionListe()->pFirst()->GetKid();
  for (int i = 0; i < 40; ++i) {
    const IPositionEntry* const gefragt = i % 2 ? posTab->pLast() : posTab->pFirst();
    // This search has to come first: it settles which of the two lines the next one prefers.
    ASSERT_EQ(posTab->pFindPosition(gefragt->GetKid()), gefragt);
    ASSERT_EQ(posTab->pFindKeyExact(rollladen)->GetOwner(), gefragt) << i;
  }
}

TEST(PosTab, ADocumentCanCloseAfterADayOfNewTables) {
  auto table = std::make_unique<Y_PosTab>(nullptr);
  // If each table kept its predecessor, the last one would destroy 100,000 of them nested in each
  // other and could exhaust the stack.
  for (int i = 0; i < 100'000; ++i) {
    auto next = std::make_unique<Y_PosTab>(nullptr);
    next->TakePlaceOf(std::move(table));
    table = std::move(next);
  }
}

TEST_F(PosTabTest, FindsPositionsByWhereTheyComeFrom) {
  AddArtikel();
  const Y_ID quelle = AddArtikel(Artikel::Griff, 3).GetKid();
  Y_PosTab& auftrag = *Folge(L"Y_Auftrag", *beleg).GetPositionsDaten();
  Y_Error error;
  // Splits one piece off the last line, so two lines now come from the same source.
  ASSERT_TRUE(auftrag.AddTail(Y_BelegManager::SplittPosition(&auftrag, auftrag.pLast(), 1, error)));

  EXPECT_EQ(YEntryKids(*auftrag.FindUebernommenePositionen(quelle)),
            (Y_Kid_Array{auftrag.pElement(1)->GetKid(), auftrag.pElement(2)->GetKid()}));
  Y_ListPos pos;
  // The first of the two is returned; the document they came from has to match as well.
  EXPECT_EQ(auftrag.pFindUebernommenePosition(quelle, beleg->GetKid(), pos), auftrag.pElement(1));
  EXPECT_EQ(auftrag.pFindUebernommenePosition(quelle, Y_ID(5), pos), nullptr);
}

TEST_F(PosTabTest, TheLatestConstructionFallsBackToAnEarlierOne) {
  AddZeile(L"Y_TextEntry");
  const IPositionEntry& erstes = AddFenster();
  AddArtikel();
  AddFenster({.typ = Technik::Festfeld});
  EXPECT_EQ(posTab->GetLatestPosition(), posTab->pLast());
  Y_TechnikModulKeyList module;
  EXPECT_TRUE(posTab->GetContainedTechnikModulKeys(module));
  // Both windows belong to the same module, so the key is listed once.
  EXPECT_EQ(module.Anzahl(), 1);

  EXPECT_TRUE(posTab->RemoveAt(posTab->GetLastPos()));
  EXPECT_EQ(posTab->GetLatestPosition(), &erstes);
  EXPECT_TRUE(posTab->RemoveAt(Y_ListPos(1)));
  // The text and the article left over are no constructions.
  EXPECT_FALSE(posTab->HasLatestPosition());
}

TEST_F(PosTabTest, Renumbers) {
  // The old numbers do not matter, only the order of the lines and the start: from 10.1 the
  // deepest level gives 10.2 and the first gives 11.1. Texts and subtotals are counted on their
  // own.
  const struct {
    Y_LStringW start;
    At_PosNrInkrMode mode;
    Y_LStringW nummern;
  } faelle[] = {{L"", InkrErsteEbene, L"1 T1 2 Z1 T2 3"},
                {L"10.1", InkrTiefsteEbene, L"10.1 T1 10.2 Z1 T2 10.3"},
                {L"10.1", InkrErsteEbene, L"10.1 T1 11.1 Z1 T2 12.1"},
                {L"A", InkrErsteEbene, L"A T1 A1 Z1 T2 A2"}};
  for (const auto& fall : faelle) {
    Baue(L"9 T7 4.1 Z3 T5 2");
    posTab->SetPosNrInkrMode(fall.mode);
    Y_LumoNumerateSettings settings;
    settings.SetStartNbr(fall.start);
    EXPECT_TRUE(Y_PosTabNummerierer().DoWork(posTab, settings));
    EXPECT_EQ(Nummern(), fall.nummern);
  }
}

TEST_F(PosTabTest, Sorts) {
  using Settings = Y_LumoSortSettings;
  // T2 stands behind 2 and before 1, so it follows 2 in the first mode and goes ahead of 1 in the
  // second. T1 has nothing before it and T3 nothing after it; in those modes they go to the start
  // and the end.
  const struct {
    void (Settings::*einstellung)();
    Y_LStringW nummern;
  } faelle[] = {{&Settings::SetModeAttachToPrevious, L"T1 1 1.1 2 T2 10 T3"},
                {&Settings::SetModeAttachToFollower, L"T2 1 1.1 T1 2 10 T3"},
                {&Settings::SetModeAppend, L"1 1.1 2 10 T1 T2 T3"},
                {&Settings::SetSortDesc, L"T1 10 T3 2 T2 1.1 1"}};
  Y_PosTabSortierer sortierer;
  for (const auto& fall : faelle) {
    Baue(L"T1 2 T2 1 1.1 10 T3");
    Settings settings;
    // The descending case names no mode of its own and needs this one; the others override it.
    settings.SetModeAttachToPrevious();
    (settings.*fall.einstellung)();
    EXPECT_TRUE(sortierer.DoWork(posTab, settings));
    EXPECT_EQ(Nummern(), fall.nummern);
  }
}

TEST_F(PosTabTest, SubtotalsFollowTheSorting) {
  Baue(L"2 Z1 1");
  // Own numbers and architect's numbers are made to disagree: sorting by the own ones would put 0
  // first.
  posTab->pLast()->SetPosNbrArchitekt(L"1");
  posTab->pFirst()->SetPosNbrArchitekt(L"2");
  posTab->pFirst()->SetPosNbr(L"0");
  Y_LumoSortSettings settings;
  settings.SetSortByLvNbr();
  settings.SetModeAttachToPrevious();
  EXPECT_TRUE(Y_PosTabSortierer().DoWork(posTab, settings));
  EXPECT_EQ(Nummern(), L"1 0 Z1");
  // Z1 moved along behind 0 and now sums both articles instead of one.
  EXPECT_EQ(posTab->pLast()->GetAuszuweisendenGesamtPreis(Gp), Betrag(25));
}

// ---- Copies and storage, of a table with entries on all levels

class VolleTabelle : public Tabelle {
 protected:
  // The tests below rely on this order by index: a window with roller shutter, accessory and its
  // part, then a text, then a sum that refers to the window by id, then a subtotal.
  VolleTabelle() {
    IPositionEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true}, 2);
    AddZubehoer(fenster, Artikel::Schlossgriff);
    AddZeile(L"Y_TextEntry");
    auto summe = Factory::CreateSumPosTabEntry(posTab);
    Fill(*summe, Artikel::CreateDaten(Artikel::Abdichtung));
    summe->SetPosBezugsListe({fenster.GetKid()});
    Verlange(posTab->AddTail(std::move(summe)), "sum");
    AddZeile(L"Y_ZwSumEntry");
  }

  static std::string Bytes(const Y_PosTab& tabelle) {
    Y_Archive archive;
    tabelle.StoreToArchive(archive);
    // The length is given because the bytes may contain zeros.
    return {reinterpret_cast<const char*>(archive.pBuffer()), std::size_t(archive.Bufsize())};
  }

  static std::vector<IPosTabEntry*> Alle(Y_PosTab& tabelle) {
    // With every bit set no kind of entry is left out, on whatever level.
    const auto liste = tabelle.FindPosTabEntrys(Y_MultiState(0xFFFFFFFF));
    return {liste->begin(), liste->end()};
  }

  void ExpectSameEntries(Y_PosTab& kopie) {
    const auto original = Alle(*posTab), gelesen = Alle(kopie);
    ASSERT_EQ(gelesen.size(), original.size());
    for (std::size_t i = 0; i < original.size(); ++i) {
      SCOPED_TRACE(original[i]->ClassName().ToUtf8());
      EXPECT_EQ(gelesen[i]->ClassName(), original[i]->ClassName());
      EXPECT_EQ(gelesen[i]->GetKid(), original[i]->GetKid());
      // An entry that still pointed to the old table could pass the other checks.
      EXPECT_EQ(gelesen[i]->GetPosTab(), &kopie);
      EXPECT_EQ(gelesen[i]->GetPosNbr().ToString(), original[i]->GetPosNbr().ToString());
      EXPECT_EQ(gelesen[i]->GetAuszuweisendenGesamtPreis(Gp), original[i]->GetAuszuweisendenGesamtPreis(Gp));
    }
    EXPECT_EQ(kopie.GetLatestPosition(), kopie.pFirst());
    EXPECT_EQ(GetMeldungen(), "");
  }
};

TEST_F(VolleTabelle, IsCopied) { ExpectSameEntries(*posTab->CreateCopy(nullptr)); }

TEST_F(VolleTabelle, IsStoredAndLoaded) {
  posTab->SetPosNrInkrMode(At_PosNrInkrMode(-3));
  posTab->SetPriceThreshold(Betrag(2.5));
  Y_Archive archive;
  posTab->StoreToArchive(archive);
  EXPECT_EQ(posTab->ArchiveSize(), archive.Bufsize());
  Y_PosTab gelesen(beleg);
  gelesen.LoadFromArchive(archive);
  // Nothing may be left over, or whatever is stored behind the table would be read from the wrong
  // place.
  EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  EXPECT_EQ(Bytes(gelesen), Bytes(*posTab));
  EXPECT_EQ(gelesen.GetPosNbrManager()->GetInkrMode(), -3);
  ExpectSameEntries(gelesen);
}

TEST_F(VolleTabelle, IsExchanged) {
  Y_ExchangeItemClass item(L"postab");
  ASSERT_TRUE(posTab->ToExchangeItem(&item));
  Y_PosTab gelesen(beleg);
  ASSERT_TRUE(gelesen.FromExchangeItem(&item)) << GetMeldungen();
  ExpectSameEntries(gelesen);

  const Y_ExchangeItemClass leer(L"postab");
  EXPECT_FALSE(gelesen.FromExchangeItem(&leer));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  EXPECT_EQ(gelesen.Anzahl(), 4);

  Y_ExchangeItemSequence& zeilen = *item.GetItemSequence(L"positionsliste");
  // The first line now occurs twice with one id, which is refused; with all ids removed the same
  // five lines are accepted.
  zeilen.AddItem(zeilen.GetItemByIdx(0)->CreateCopy());
  EXPECT_TRUE(!gelesen.FromExchangeItem(&item) && errors.Has(L"YSTORE_ERR_EXISTS"));
  for (int i = 0; i < zeilen.GetCount(); ++i) zeilen.GetItemClassByIdx(i)->ExtractItemAlive(L"positionsid");
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));  // another program does not know our ids
  EXPECT_EQ(gelesen.Anzahl(), 5);
}

TEST_F(VolleTabelle, GoesBackToItsBackup) {
  const std::string vorher = Bytes(*posTab);
  Y_PosTabBackup backup;
  backup.Backup(posTab);
  // Twice, since a restore must not use up the backup or tie it to the table.
  for (int mal = 0; mal < 2; ++mal) {
    posTab->RemoveAt(posTab->GetFirstPos());
    AddArtikel();
    backup.Restore(posTab);
    EXPECT_EQ(Bytes(*posTab), vorher);
  }
}

TEST_F(VolleTabelle, AnUnknownVersionLeavesIt) {
  for (const int version : {1, 8}) {
    Y_Archive archive;
    archive.StoreUByte(std::uint8_t(version));
    // What follows is genuine, so the version byte alone decides.
    archive.StoreBytes(Bytes(*posTab).data() + 1, 100);
    posTab->LoadFromArchive(archive);
    EXPECT_TRUE(archive.IsDamaged());
    EXPECT_EQ(posTab->Anzahl(), 4);
  }
}

TEST_F(VolleTabelle, SurvivesDamagedRecords) {
  int beschaedigt = 0;
  ForEachMutation({Bytes(*posTab)}, 300, [&](const std::string& bytes) {
    Y_Archive archive;
    archive.StoreBytes(bytes.data(), int(bytes.size()));
    Y_PosTab gelesen(beleg);
    try {
      gelesen.LoadFromArchive(archive);
    } catch (const Y_InfoException&) {  // a unit that the master data do not have
    }
    beschaedigt += archive.IsDamaged();
    // Whatever was loaded must still be able to give its price, damaged or not.
    for (const IPosTabEntry* entry : Alle(gelesen)) entry->GetAuszuweisendenGesamtPreis(Gp);
  });
  // Guards against mutations that hardly touch anything.
  EXPECT_GT(beschaedigt, 100);
}

TEST_F(VolleTabelle, GetsNewIdsAndTheReferencesFollow) {
  const auto kopie = posTab->CreateCopy(nullptr);
  EXPECT_TRUE(Y_PosTabIdRefAktualisierer().DoWork(kopie.get()));
  for (const IPosTabEntry* entry : Alle(*kopie)) EXPECT_EQ(posTab->pFindKeyExact(entry->GetKid()), nullptr);
  EXPECT_EQ(kopie->GetLatestPosition(), kopie->pFirst());

  const IPositionEntry& summe = *kopie->pElement(2);
  Y_Kid_Array bezug;
  // The first round sets the id that the window already has.
  for (const Y_ID kid : {kopie->pFirst()->GetKid(), Y_ID(77)}) {  // the second only if the position knows the new sum
    EXPECT_TRUE(kopie->pFirst()->ChangeIdTo(kid));
    summe.GetPosBezugsListe(bezug);
    EXPECT_EQ(bezug, Y_Kid_Array{kid});
  }
}

TEST_F(VolleTabelle, NewIdsReachIntoAVariant) {
  auto neu = CreateVariante(*posTab->pFirst());
  // Stays valid after the move below, which hands over the pointer and not the object.
  Y_KonstruktionsVarEntry& variante = *neu;
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  const auto extension = [&] { return variante.GetVarKonstruktion()->GetPosExtensionListe()->pFirst()->GetKid(); };
  const Y_ID bisher = extension();
  EXPECT_TRUE(Y_PosTabIdRefAktualisierer().DoWork(posTab));
  EXPECT_EQ(variante.GetRefKonstruktion(), posTab->pFirst());
  EXPECT_NE(extension(), bisher);
}

TEST_F(VolleTabelle, AVariantWithoutAWindowThatCountsIsFaultyAndWhatIsMadeOfItIsNot) {
  IPositionEntry& fenster = *posTab->pFirst();
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  IPositionEntry& variante = *posTab->pLast();
  const auto istFehlerhaft = [](const IPositionEntry& position) { return position.GetCauseInValid().HasError(); };
  // A window of this kind does not count, so the variant loses what it refers to. The copy made of
  // the variant is free of the fault, and so is the variant itself once it has the same kind or
  // both are reset.
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Update(fenster);
  EXPECT_TRUE(istFehlerhaft(variante));
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &variante), Y_LumoCopySettings()));
  EXPECT_FALSE(istFehlerhaft(*posTab->pLast()));
  ASSERT_TRUE(variante.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_FALSE(istFehlerhaft(variante));
  ASSERT_TRUE(variante.ResetPosArt() && fenster.ResetPosArt());
  Update(fenster);
  EXPECT_FALSE(istFehlerhaft(variante));
  // A text takes the window's place, so the reference has nothing left to point to.
  ASSERT_TRUE(posTab->ExchangeAt(Y_ListPos(0), Y_BelegManager::CreatePositionsKopie(posTab, posTab->pElement(1))));
  EXPECT_TRUE(istFehlerhaft(variante));
}

TEST_F(VolleTabelle, ForeignVatKeysBecomeTheStandardOne) {
  IPositionEntry& fenster = *posTab->pFirst();
  IZubehoerEntry& griff = *fenster.GetZubehoerListe()->pFirst();
  fenster.SetMwst(Stammdaten::Mwst7);
  griff.SetMwst(Y_ID(5));
  Y_PosTabMwstSettingsChecker checker(posTab->GetMwstSettings());
  EXPECT_TRUE(fenster.Visit(checker));
  // Not the standard key, but one the document knows, so it stays.
  EXPECT_EQ(fenster.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(griff.GetFolgeZubehoerListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst19);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD"));
  EXPECT_TRUE(errors.Has(L"Zubehör GRIFF-S zu Position 1 (DK)"));
}

TEST_F(VolleTabelle, ANewLineUnderAKeyOfItsOwnThatTheDocumentLacksIsToldNotTheUsualOneOfTheCompany) {
  Y_MwstSettings ausland = beleg->GetMwstSettings();  // where only one rate is known
  std::erase_if(ausland.GetMwstIterator(), [](const auto& satz) { return satz.GetMWSTKeyID() != Stammdaten::Mwst7; });
  ausland.SetDefaultMWSTKeyID(Stammdaten::Mwst7);
  ASSERT_TRUE(beleg->ChangeMwstSettingsTo(ausland, nullptr));
  // The document knows only Mwst7, so all three end there. Dropping Mwst19, the company's usual
  // key, or having no key at all is not worth a message; dropping 5 is.
  for (const auto& [key, gesagt] : {std::pair(Stammdaten::Mwst19, false), {Y_ID(), false}, {Y_ID(5), true}}) {
    errors.Clear();
    auto neu = Factory::CreateArtikelEntry(posTab);
    Fill(*neu, Artikel::CreateDaten(Artikel::Griff));
    neu->SetMwst(key);
    ASSERT_TRUE(posTab->AddTail(std::move(neu)));
    EXPECT_EQ(posTab->pLast()->GetIdMwstKey(), Stammdaten::Mwst7);
    EXPECT_EQ(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD"), gesagt) << key.ToString().ToUtf8();
  }
  for (const bool verrechnet : {false, true}) {  // then it is taxed as its window
    errors.Clear();
    auto griff = Factory::CreateZubehoerEntry(posTab->pFirst());
    Fill(*griff, Artikel::CreateDaten(Artikel::Griff));
    if (verrechnet) griff->SetPreisDarstellung(Y_LStringW(L"PREISDARST_VERRECHNET"));
    griff->SetMwst(Y_ID(5));
    ASSERT_TRUE(posTab->pFirst()->AppendZubehoer(std::move(griff)));
    EXPECT_NE(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD"), verrechnet);
  }

  IRegionalschema region = *YGetRegionalschemaServer().GetEntry(Stammdaten::Inland);  // has no other to choose
  // With the region's system equal to that of the document, even the loss of 5 goes unmentioned.
  region.SetMWSTSystem(ausland.GetMwstSystem());
  ASSERT_TRUE(YGetRegionalschemaServer().Save(region, NoError()));
  errors.Clear();
  auto neu = Factory::CreateArtikelEntry(posTab);
  Fill(*neu, Artikel::CreateDaten(Artikel::Griff));
  neu->SetMwst(Y_ID(5));
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  EXPECT_FALSE(errors.Has(L"ERF_HINT_MWSTKEY_SET_TO_STANDARD"));
}

TEST_F(VolleTabelle, AnArticleInThePlaceOfAnotherIsTaxedByBothKeysOfTheDocument) {
  Y_MwstSettings settings = beleg->GetMwstSettings();
  settings.SetDoppelBerechnung(true);
  ASSERT_TRUE(beleg->ChangeMwstSettingsTo(settings, nullptr));
  const IPositionEntry& alter = AddArtikel();
  const auto keys = [](const IPosTabEntry& entry) { return std::pair(entry.GetIdMwstKey(), entry.GetIdMwst2Key()); };
  // Both keys are taken before the exchange, which destroys the old article that alter refers to.
  const auto soll = keys(alter);
  // Without a second key the comparisons would prove nothing about it.
  ASSERT_TRUE(soll.second.IsValid());
  const auto fuelle = [&](IPosTabEntry& neuer) {
    auto daten = Artikel::CreateDaten(Artikel::Rosette);
    daten->SetItem(L"kid_mwst", Y_KidFactory::GetKidKeinenEintrag());  // that of the document
    Fill(neuer, std::move(daten));
  };
  // Once under the same id and once under a new one. The list is complete before the first
  // exchange, so it holds a copy of the old id.
  for (const Y_ID& kid : {Y_ID(alter.GetKid()), Y_KidFactory::GetNewKid()}) {
    auto neuer = std::make_unique<Y_ArtikelEntry>(kid, posTab);
    fuelle(*neuer);
    ASSERT_TRUE(posTab->ExchangeAt(posTab->GetLastPos(), std::move(neuer)));
    EXPECT_EQ(keys(*posTab->pLast()), soll);
  }

  IPositionEntry& position = *posTab->pLast();
  const Y_ID zubehoer = AddZubehoer(position).GetKid();
  auto neues = std::make_unique<Y_ZubehoerEntry>(zubehoer, &position);
  fuelle(*neues);
  ASSERT_TRUE(position.ExchangeZubehoer(zubehoer, std::move(neues)));
  Update(position);
  EXPECT_EQ(keys(*position.GetZubehoerListe()->pFirst()), soll);

  // In the price of its position it is taxed like that.
  position.SetMwst(Stammdaten::Mwst7);
  for (const Y_ID& artikel : {Artikel::Griff, Artikel::Fensterbank}) {
    Y_ZubehoerEntry verrechnetes(zubehoer, &position);
    auto daten = Artikel::CreateDaten(artikel);
    daten->SetItem(L"zubpreisdarst", Y_AtZubehoerPreisDarst::Verrechnet().Get());
    Fill(verrechnetes, std::move(daten));
    // Two ways in, updating the accessory and exchanging it, must lead to the same keys.
    ASSERT_TRUE(artikel == Artikel::Griff ? position.UpdateZubehoer(zubehoer, &verrechnetes)
                                          : position.ExchangeZubehoer(zubehoer, verrechnetes.CreateCopy(&position)));
    EXPECT_EQ(keys(*position.GetZubehoerListe()->pFirst()), keys(position));
  }
}

TEST_F(VolleTabelle, ASumBeforeItsPositionIsFaulty) {
  IPositionEntry& summe = *posTab->pElement(2);
  EXPECT_FALSE(summe.GetCauseInValid().HasError());
  posTab->SwapElements(Y_ListPos(0), Y_ListPos(2));
  EXPECT_EQ(summe.GetCauseInValid().GetItems().at(0).message.GetKey(), L"ERF_ERR_SUMPOSTABENTRY_REF");
  // As an ordinary article it has no reference whose order could be wrong.
  EXPECT_FALSE(Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(posTab, &summe)->GetCauseInValid().HasError());
  // The sum was brought to index 0; at the end it stands behind its window again.
  ASSERT_TRUE(posTab->MoveElementsToEnd({Y_ListPos(0)}));
  EXPECT_FALSE(summe.GetCauseInValid().HasError());
  Y_LumoSortSettings absteigend;
  absteigend.SetModeAttachToPrevious();
  absteigend.SetSortDesc();
  ASSERT_TRUE(Y_PosTabSortierer().DoWork(posTab, absteigend));
  EXPECT_TRUE(summe.GetCauseInValid().HasError());
}

// ---- What was copied for the table of another document

class FremdeZeilen : public AlleArtenFixture {
 protected:
  FremdeZeilen() : AlleArtenFixture(Ausland) {}

  // A quote with all the lines of one at another rate, which is then deleted
  IBeleg& Uebernimm(bool alsTabelle, bool fuerDasZiel) {
    auto &quelle = Neu<Y_Angebot>(), &ziel = Neu<Y_Angebot>();
    // Lets the fixture's helpers fill the source. Both members still refer to it after it is
    // deleted, so a test has to go on with the returned document.
    beleg = &quelle;
    posTab = quelle.GetPositionsDaten();
    Verlange(quelle.AktualisiereGpPreise(1.5, nullptr), "another rate");
    AddAlleArten();
    Y_PosTab* const neue = ziel.GetPositionsDaten();
    // A null target gives a copy that is not told where it will go; the other way serves as the
    // yardstick.
    if (alsTabelle) ziel.SetPositionen(posTab->CreateCopy(fuerDasZiel ? &ziel : nullptr));
    else
      for (const IPositionEntry* zeile : *posTab) neue->AddTail(zeile->CreateCopy(fuerDasZiel ? neue : nullptr));
    // Any reference that a copy kept to its source would show from here on.
    Verlange(vorgang->DeleteBeleg(quelle.GetKid()), "deleting the source");
    return ziel;
  }
};

TEST_F(FremdeZeilen, CostWhatTheyDoInTheirNewDocumentAndOutliveTheOldOne) {
  for (const bool alsTabelle : {false, true}) {
    SCOPED_TRACE(alsTabelle);
    IBeleg &ziel = Uebernimm(alsTabelle, false), &vergleich = Uebernimm(alsTabelle, true);
    EXPECT_EQ(ziel.GetBelegSumme(Gp), vergleich.GetBelegSumme(Gp));
    Y_LumoVisitorHelper::ForEachEntry(*ziel.GetPositionsDaten(), [&](const IPosTabEntry& entry) {
      const Y_ArtikelPreis& preis = entry.GetArtikelPreis();
      // Compares addresses, since an equal currency of the old document would not do.
      EXPECT_EQ(preis.GetWaehrung(Gp), &ziel.GetGpWaehrung()) << entry.ClassName().ToUtf8();
      const IPreisBasis* const basis = preis.GetPreisBasis();
      EXPECT_TRUE(!basis || basis->GetWaehrung() == &ziel.GetMandantenWaehrung()) << entry.ClassName().ToUtf8();
      return true;
    });
    // A later change of rate must reach these lines just as it does those copied for their
    // document.
    for (const double kurs : {1.2, 1.7}) {
      ASSERT_TRUE(ziel.AktualisiereGpPreise(kurs, nullptr) && vergleich.AktualisiereGpPreise(kurs, nullptr));
      EXPECT_EQ(ziel.GetBelegSumme(Gp), vergleich.GetBelegSumme(Gp)) << kurs;
      EXPECT_EQ(ziel.GetBelegSumme(Mandant), vergleich.GetBelegSumme(Mandant)) << kurs;
    }
  }
}

TEST_F(FremdeZeilen, AnAccessoryAndItsPartsCountThePiecesOfTheirNewPosition) {
  auto &quelle = Neu<Y_Angebot>(), &ziel = Neu<Y_Angebot>();
  ASSERT_TRUE(quelle.AktualisiereGpPreise(1.5, nullptr));
  auto& zubehoer = Zubehoer(AddPosition(quelle, 2, 200), 10, Darstellung::EinzelPreis());
  const auto& teil = Teil(zubehoer, 1, Darstellung::EinzelPreis());
  IPositionEntry& position = AddPosition(ziel, 5, 100);
  ASSERT_TRUE(position.AppendZubehoer(zubehoer.CreateCopy(nullptr)));
  IZubehoerEntry& kopie = *position.GetZubehoerListe()->pFirst();
  // The copy already brought this part along, so it now has it twice: the 2 x 1 in the sum below.
  ASSERT_TRUE(kopie.AppendFolgeZubehoer(teil.CreateCopy(nullptr)));
  ASSERT_TRUE(vorgang->DeleteBeleg(quelle.GetKid()) && ziel.AktualisiereAlles());
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(560));  // 5 x (100 + 10 + 2 x 1)
  Y_LumoVisitorHelper::ForEachEntry(position, [&](const IPosTabEntry& entry) {
    EXPECT_EQ(entry.GetPosTab(), ziel.GetPositionsDaten()) << entry.ClassName().ToUtf8();
    EXPECT_EQ(entry.GetArtikelPreis().GetWaehrung(Gp), &ziel.GetGpWaehrung()) << entry.ClassName().ToUtf8();
    return true;
  });
}

}  // namespace

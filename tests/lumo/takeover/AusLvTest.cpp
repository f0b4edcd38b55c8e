/*
 * Takes entries of a bill of quantities over into quotes and orders, hands them back, and checks
 * that nothing is sold twice or lost on the way. A test fills the bill with Position(), calls
 * Lies() and only then looks up entries. It builds a template position, lists entry, pieces and
 * template in a Y_PosUebData, and lets the target document take over that list. Results are read
 * from net sums, line counts, the state of the entry and the messages in the fixture's log, which
 * has to be cleared between checks that look for the same message.
 */
#include "../../../examples/host/Artikel.h"
#include "../../../examples/host/Technik.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YPosStatusInfoErmittler.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "support/TestLv.h"

namespace {
using AusLv = TestLv;

struct AusLvIn : TestLv, testing::WithParamInterface<Y_LStringW> {
  // Takes the given number of pieces of one entry over into the target, with the template as the
  // answer. Each piece gets a new kid, and the pieces are counted one by one because StkBasiert is
  // set.
  bool Biete(IBeleg& ziel, const Y_LStringW& nummer, IPositionEntry& vorlage, int stueck = 1) {
    Y_PosUebDataListe auftraege;
    // AddTail returns the element inside the list, so filling it afterwards changes what is handed
    // over. ZielEntry is a plain pointer, so the template has to live until the takeover is done.
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(nummer).GetKid(), {}));
    for (int i = 0; i < stueck; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.StkBasiert = true;
    auftrag.ZielEntry = &vorlage;
    return ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  }
  // Shared by the takeovers and returns of one test, which are all passed this same list of
  // documents.
  Y_BelegListe geaendert;
};
// Every TEST_P below runs once with a quote and once with a main order as the target.
INSTANTIATE_TEST_SUITE_P(Arten, AusLvIn, testing::Values(Y_LStringW(L"Y_Angebot"), Y_LStringW(L"Y_HauptAuftrag")));

TEST_P(AusLvIn, AnEntryGoesThereOnceAndComesBack) {
  Position(L"1", 4.5);  // half a piece is none
  Lies();
  ILvTabEntry& entry = Entry(L"1");
  IBeleg& ziel = Neu(GetParam());
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(ziel.GetPositionsDaten());
  SetPreis(L"1", 100);
  ASSERT_TRUE(vorlage->CopyFromLvTabEntry(&entry)) << GetMeldungen();
  // Has to follow CopyFromLvTabEntry, which brings the quantity of the entry along. With one unit
  // per piece, the 4.5 units of the entry allow four pieces.
  vorlage->CreateMengenBearbeiter(true)->SetGesamtMenge(1);  // each unit becomes a piece
  const auto uebernimm = [&](int stueck) { return Biete(ziel, L"1", *vorlage, stueck); };
  // All four pieces fit and form one line of 4 * 100 = 400. A fifth is refused, since only half a
  // unit is left.
  ASSERT_TRUE(uebernimm(4)) << GetMeldungen();
  EXPECT_FALSE(uebernimm(1));
  EXPECT_EQ(ziel.GetPositionsDaten()->Anzahl(), 1);
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(400));

  Y_PositionsAuftragsUebergabeStatusInfo zeile, beleg;
  ASSERT_TRUE(Y_LvPosUebergabeStatusInfoErmittler().DoWorkForLvTab(&entry, zeile));
  ASSERT_TRUE(Y_BelegAuftragsUebergabeStatusInfoErmittler().DoWork(lv, beleg));
  EXPECT_EQ(zeile.GetProgressLevel(), 100);
  EXPECT_EQ(beleg.GetProgress().GetIst(), 4);
  Y_PositionsHerkunftsStatusInfo herkunft;
  ASSERT_TRUE(Y_PosHerkunftsStatusInfoErmittler().DoWork(ziel.GetPositionsDaten()->pFirst(), herkunft));
  EXPECT_EQ(herkunft.GetPositionsStatus(), Y_AtPositionStatus::Uebernommen());
  EXPECT_EQ(herkunft.GetRefs().Anzahl(), 1);

  const IPositionEntry& position = *ziel.GetPositionsDaten()->pFirst();
  Y_PosUebDataListe zwei;
  zwei.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk().First(2)));
  auto& auftrag = Neu<Y_Auftrag>();
  // Two pieces move on into an order, and the target hands back what it still can. The ordered
  // ones stay where they are, so two of the four are free again in the bill.
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(&ziel, geaendert, zwei) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert))
      << GetMeldungen();
  EXPECT_EQ(entry.GetPosState()->GetUebergebbareMenge(4), 2) << "two are ordered";
  ASSERT_TRUE(vorgang->Save());
  // The way back runs in the opposite order: the order returns its pieces to the target first, and
  // only then can the target return them to the bill. After that its table is empty and all four
  // are free.
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(&ziel, geaendert) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert))
      << GetMeldungen();
  EXPECT_EQ(ziel.GetPositionsDaten()->Anzahl(), 0);
  EXPECT_EQ(entry.GetPosState()->GetUebergebbareMenge(4), 4);
  ASSERT_TRUE(vorgang->Save());
  // A second work space reads the process from the database, so this checks the state that was
  // saved and not the objects in memory.
  IWorkSpace anderer(stammdaten.GetDatabase());
  EXPECT_TRUE(anderer.Get(Y_VkVorgang(vorgang->GetKid()))->GetBeleg(lv->GetKid())->GetUebernahmeStatus().IsErfasst());

  ASSERT_TRUE(uebernimm(4));
  // The answer is back in one line of four. Two more units in the entry allow two more pieces,
  // which join that line: 6 * 100 = 600.
  entry.GetArtikelMenge().ChangeArtikelMengeTo(6.0, changed);
  ASSERT_TRUE(uebernimm(2)) << "the tender asks for two more: " << GetMeldungen();
  EXPECT_EQ(ziel.GetPositionsDaten()->Anzahl(), 1);
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(600));
  EXPECT_FALSE(Neu(L"Y_Rechnung").UebernehmeAllePositionenAusVorgBeleg(&ziel, geaendert, {}));
  EXPECT_TRUE(errors.Has(L"ERR_POSITIONSUEBERNAHME_RECHNUNG")) << GetMeldungen();
}

TEST_P(AusLvIn, PiecesNeverJoinAText) {  // where the user stands in the host's grid, say
  Position(L"1", 2);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab* const table = ziel.GetPositionsDaten();
  ASSERT_TRUE(table->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(table, L"Y_TextEntry")));
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(table);
  Y_PosUebDataListe auftraege;
  Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {}));
  for (int i = 0; i < 2; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
  auftrag.StkBasiert = true;
  auftrag.ZielEntry = vorlage.get();
  // The line named as the place for the pieces is the text. They must get a line of their own,
  // worth 2 * 100 = 200.
  auftrag.ZielPosId = table->pFirst()->GetKid();
  ASSERT_TRUE(ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(200));
}

TEST_P(AusLvIn, OneMoreThanTenListedPiecesIsOneMore) {
  Position(L"1", 10);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  // The first pass takes over ten listed pieces, then the entry grows to eleven. The second lists
  // a single piece and must add just that one: 11 * 100 = 1100. StkBasiert is not set here, unlike
  // in Biete().
  for (const int stueck : {10, 1}) {
    const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(ziel.GetPositionsDaten());
    ASSERT_TRUE(vorlage->CopyFromLvTabEntry(&Entry(L"1")));
    vorlage->CreateMengenBearbeiter(true)->SetGesamtMenge(1);  // each unit becomes a piece
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {}));
    for (int i = 0; i < stueck; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.ZielEntry = vorlage.get();
    ASSERT_TRUE(ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
    Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(11.0, changed);
  }
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(1100));
}

TEST_P(AusLvIn, AnEntryIsFreeWhenItsLastWindowIsBack) {
  Position(L"1", 4.5);  // four windows
  Position(L"2", 2, L"m²");
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab* table = ziel.GetPositionsDaten();
  Y_ErrorLog log;
  bool abbruch = false;
  // An entry measured in square metres cannot become a window that is counted in pieces, so the
  // creation fails with a message about the units.
  EXPECT_FALSE(Y_LvFolgePosAnlageManager(&Entry(L"2"), workSpace.get())
                   .CreateKonstruktion(table, Technik::Fenster, log, abbruch));
  EXPECT_TRUE(errors.Has(L"ERR_EINHEITEN_NICHT_KOMPATIBEL"));

  ILvTabEntry& entry = Entry(L"1");
  // Lists as many pieces as the created window has, so the number follows from the entry and not
  // from the test.
  const auto uebernimm = [&](IBeleg& beleg) {
    const auto fenster = Y_LvFolgePosAnlageManager(&entry, workSpace.get())
                             .CreateKonstruktion(beleg.GetPositionsDaten(), Technik::Fenster, log, abbruch);
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(entry.GetKid(), {}));
    for (int i = 0; i < fenster->GetStueck(); ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.ZielEntry = fenster.get();
    return beleg.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  ASSERT_TRUE(uebernimm(ziel)) << GetMeldungen();
  Y_PosUebDataListe eines;
  eines.AddTail(Y_PosUebData(table->pFirst()->GetKid(), table->pFirst()->GetUebergebbareStk().First(1)));
  auto& bestellt = Neu<Y_Auftrag>();
  // One window is ordered before the target returns the rest, which leaves 4 - 1 = 3 free in the
  // bill.
  ASSERT_TRUE(bestellt.UebernehmePositionenAusBeleg(&ziel, geaendert, eines) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  EXPECT_EQ(entry.GetPosState()->GetUebergebbareMenge(4.5), 3) << "one is ordered";

  IBeleg& zweites = Neu<Y_Angebot>();
  // The second quote takes windows while one is still in the order. When that one comes back too,
  // the target is empty, but the entry may not return to its first state before the second quote
  // has handed back its own.
  ASSERT_TRUE(uebernimm(zweites)) << GetMeldungen();
  ASSERT_TRUE(bestellt.ReUebergebeAllePositionenAnVorgBeleg(&ziel, geaendert) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  EXPECT_TRUE(table->IsEmpty() && !entry.IsErfasst()) << "the others are in the second quote";
  ASSERT_TRUE(zweites.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  EXPECT_TRUE(entry.IsErfasst());
}

TEST_P(AusLvIn, WhatIsChosenForOneMoreIsNotSoldAsWhatWasThere) {
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3"}) Position(nummer, 1);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_Currency erwartet;
  const struct {
    Y_LStringW nummer;
    Y_ID typ;
    double preis = 0;
    // The price doubles as a switch: above zero the answer is a free article at that price,
    // otherwise a construction of the given type.
    bool mitGriff = false;
  } antworten[] = {
      {L"1", Technik::Fenster},         {L"1", Technik::Fenster},          {L"1", Technik::Fenster, 0, true},
      {L"1", Technik::Fenster},         {L"1", Technik::Haustuer},         {L"2", Artikel::Sonderteil, 200},
      {L"2", Artikel::Sonderteil, 100}, {L"3", Technik::Fenster, 0, true}, {L"3", Technik::Fenster}};
  for (const auto& [nummer, typ, preis, mitGriff] : antworten) {
    Y_ErrorLog log;
    bool abbruch = false;
    Y_LvFolgePosAnlageManager anlage(&Entry(nummer), workSpace.get());
    Y_PosTab* const posTab = ziel.GetPositionsDaten();
    const auto neues = preis > 0 ? anlage.CreateFreeArtikel(posTab, typ, log, abbruch)
                                 : anlage.CreateKonstruktion(posTab, typ, log, abbruch);
    neues->CreateMengenBearbeiter(true)->SetGesamtMenge(1);  // each unit becomes a piece
    if (preis > 0) neues->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(preis), changed);
    // Read before the handle is attached, because the handle is added to the expected sum by
    // itself below.
    erwartet += neues->GetAuszuweisendenEinzelPreis(Mandant);
    if (mitGriff) {
      auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(neues.get());
      ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                  neues->AppendZubehoer(std::move(griff)));
      erwartet += Betrag(12.50);
    }
    ASSERT_TRUE(Biete(ziel, nummer, *neues)) << GetMeldungen();
    EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), erwartet);
    // Raises the entry by one unit after each answer, as the next answer to the same entry would
    // otherwise find nothing left to take.
    Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(Entry(nummer).GetMenge().GetValue() + 1, changed);
  }
  // Of the nine answers, only the first, second and fourth are alike in entry, type, price and
  // accessories. They share one line, and the other six have one each.
  EXPECT_EQ(ziel.GetPositionsDaten()->Anzahl(), 7);  // the first windows without a handle are one line
}

// In the first entry the handle costs more by then, in the second the colour.
TEST_P(AusLvIn, ASecondWindowHasThePricesAndTheVatOfTheFirstAndTheUserHearsIt) {
  // Each entry is answered twice from the same template, and in between one part of it gets
  // dearer. The second window must come in at the price and VAT key of the first, with a hint for
  // either difference.
  const Y_String_Array nummern{L"1", L"2"};
  for (const Y_LStringW& nummer : nummern) Position(nummer, 1);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  IPositionEntry& vorlage = AddKonstruktion(Neu<Y_Angebot>(), {.farbig = true});
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&vorlage);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              vorlage.AppendZubehoer(std::move(griff)));
  Y_Currency erwartet;
  for (const Y_LStringW& nummer : nummern) {
    // The first entry varies the price of the handle, the second that of the colour. The handle
    // stays at 20.00 from the first round, so within the second entry only the colour differs.
    IPosTabEntry* teil = vorlage.GetZubehoerListe()->pFirst();
    if (nummer == L"2") teil = vorlage.GetPosExtensionListe()->pFirst();
    for (const double preis : {12.50, 20.00}) {
      // On the second pass this also proves that the first window was taken over without a hint.
      EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
      ASSERT_TRUE(teil->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(preis), changed));
      const auto fenster = Y_LvFolgePosAnlageManager(&Entry(nummer), workSpace.get())
                               .CreatePositionsKopie(ziel.GetPositionsDaten(), &vorlage, log);
      fenster->SetMwst(preis > 15 ? Stammdaten::Mwst7 : Stammdaten::Mwst19);
      // Only the first, cheaper window is counted, and twice, because the second one has to adopt
      // its price.
      if (preis < 15) erwartet += fenster->CreatePreisBearbeiter(Mandant, 0)->GetEinzelPreis() * 2;
      ASSERT_TRUE(Biete(ziel, nummer, *fenster)) << GetMeldungen();
      Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(2.0, changed);
    }
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_FRUEHERER_STUECKE") && errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"));
    errors.Clear();
  }
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), erwartet);
}

TEST_P(AusLvIn, FurtherWindowsGetTheirHandlesWhenTheTenderAsksForThem) {
  const Y_String_Array nummern{L"1", L"2"};  // windows, and their handles
  for (const Y_LStringW& nummer : nummern) Position(nummer, 3);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab& table = *ziel.GetPositionsDaten();
  Y_ErrorLog log;
  bool abbruch = false;
  const auto bieteFenster = [&](int stueck) {
    const auto fenster = Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get())
                             .CreateKonstruktion(&table, Technik::Fenster, log, abbruch);
    return Biete(ziel, L"1", *fenster, stueck);
  };
  // The windows have to be in the table first, since the handles are sent to its last line. One
  // listed piece is enough for the handles, however many of them the windows need.
  const auto bieteMitGriffen = [&](int stueck) {
    if (!bieteFenster(stueck)) return false;
    // The pair is kept until the takeover is done, because ZielEntry points to the handle inside
    // it.
    const auto [summe, griff] = Y_LvFolgePosAnlageManager(&Entry(L"2"), workSpace.get())
                                    .CreateZubehoerForSumZub(&table, Artikel::Griff, log, abbruch);
    Y_PosUebDataListe griffe;
    Y_PosUebData& auftrag =
        *griffe.AddTail(Y_PosUebData(Entry(L"2").GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}));
    auftrag.ZielEntry = griff.get();
    auftrag.ZielPosIds.AddTail(table.pLast()->GetKid());
    return ziel.UebernehmePositionenAusBeleg(lv, geaendert, griffe);
  };
  // Three windows with handles, then two more after both entries have grown to five: 5 * (300 +
  // 12.50) = 1562.50.
  ASSERT_TRUE(bieteMitGriffen(3)) << GetMeldungen();
  for (const Y_LStringW& nummer : nummern) Entry(nummer).GetArtikelMenge().ChangeArtikelMengeTo(5.0, changed);
  ASSERT_TRUE(bieteMitGriffen(2)) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(5 * 312.50));

  Y_PosUebDataListe eines;  // goes back, and is offered again
  eines.AddTail(Y_PosUebData(table.pFirst()->GetKid(), table.pFirst()->GetReUebergebbareStk().First(1)));
  // Only the window is offered again here, yet the sum is the same as before. Its handle therefore
  // has to return with it, as the entry for handles still asks for five.
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&ziel, geaendert, eines) && bieteFenster(1)) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(5 * 312.50));

  // The entry for handles stays at five, so the sixth window adds only its own 300.
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(6.0, changed);  // without a handle
  ASSERT_TRUE(bieteFenster(1)) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(5 * 312.50 + 300));
}

// Two entries for windows, and one for the handles of both
TEST_P(AusLvIn, HandlesThatAnswerAnEntryComeBackWithTheirWindows) {
  const Y_LStringW fenster[]{L"1", L"2"}, griffe = L"3";
  Position(fenster[0], 2);
  Position(fenster[1], 3);
  Position(griffe, 5);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab& table = *ziel.GetPositionsDaten();
  Y_ErrorLog log;
  bool abbruch = false;
  const auto bieteFenster = [&](const Y_LStringW& nummer) {
    const auto neue = Y_LvFolgePosAnlageManager(&Entry(nummer), workSpace.get())
                          .CreateKonstruktion(&table, Technik::Fenster, log, abbruch);
    return Biete(ziel, nummer, *neue, neue->GetStueck());
  };
  const auto bieteGriffe = [&] {
    const auto [summe, griff] = Y_LvFolgePosAnlageManager(&Entry(griffe), workSpace.get())
                                    .CreateZubehoerForSumZub(&table, Artikel::Griff, log, abbruch);
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag =
        *auftraege.AddTail(Y_PosUebData(Entry(griffe).GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}));
    auftrag.ZielEntry = griff.get();
    // Picks only constructions without an accessory. This leaves out the lines that hold sums as
    // well as windows that already have their handles, so the lambda can be called again after a
    // part has been returned.
    for (const IPositionEntry* const position : table)
      if (position->IsKonstruktionsEntry() && position->GetZubehoerListe()->IsEmpty())
        auftrag.ZielPosIds.AddTail(position->GetKid());
    return ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  ASSERT_TRUE(bieteFenster(fenster[0]) && bieteFenster(fenster[1]) && bieteGriffe()) << GetMeldungen();
  // The first line takes its two windows and their handles back to the bill, which leaves 3 *
  // 312.50 = 937.50. Offering both again restores 5 * 312.50 = 1562.50.
  ASSERT_TRUE(ziel.ReUebergebeEinzelPositionAnVorgBeleg(lv, table.pFirst()->GetKid(), geaendert));
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(3 * 312.50));
  ASSERT_TRUE(bieteFenster(fenster[0]) && bieteGriffe()) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(5 * 312.50));

  // The loop relies on each return removing the first line. Should one fail, the assertion ends
  // the test, so it cannot run forever.
  while (!table.IsEmpty())  // the sums go with the last of their windows
    ASSERT_TRUE(ziel.ReUebergebeEinzelPositionAnVorgBeleg(lv, table.pFirst()->GetKid(), geaendert)) << GetMeldungen();
  EXPECT_TRUE(Entry(griffe).IsErfasst());
}

// With only one of them, the four windows could be quoted again, or would be quoted by nobody.
TEST_P(AusLvIn, AfterAnotherUserWasFasterItStaysOnlyWithTheBillOfQuantities) {
  // The other work space saves the process after ours was stored, so our copy is out of date when
  // the takeover changes both the target and the bill.
  Position(L"1", 4);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  ASSERT_TRUE(dort->Save());
  Y_ErrorLog log;
  bool abbruch = false;
  const auto fenster = Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get())
                           .CreateKonstruktion(ziel.GetPositionsDaten(), Technik::Fenster, log, abbruch);
  Y_PosUebDataListe auftraege;
  Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {}));
  for (int i = 0; i < 4; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
  auftrag.ZielEntry = fenster.get();
  ASSERT_TRUE(ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
  const std::array beide{ziel.GetKid(), lv->GetKid()};
  for (const Y_ID& kid : beide) ASSERT_TRUE(vorgang->UpdateBeleg(kid, &GetBeleg(kid)));
  // Keeping just one of the two changed documents over a reload is refused, whichever it is. The
  // log is cleared in each pass so that the message belongs to that attempt. With both in the set,
  // the reload and the save succeed.
  for (const Y_ID& kid : beide) {
    errors.Clear();
    EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kid})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  }
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(beide)) && vorgang->Save());
}

TEST_P(AusLvIn, ANewAnswerDoesNotJoinTheSpareWindowThatTheOldOneLeft) {
  Position(L"1", 4);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab& table = *ziel.GetPositionsDaten();
  // Answers the entry with four pieces of the same article at the given price. The lambda returns
  // a value, and the ASSERT macros of GoogleTest need a function that returns void, so the
  // preparations are checked with Verlange().
  const auto antworte = [&](double preis) {
    const auto vorlage = Y_PosTabEntryFactory::CreatePositionByClassName(&table, L"Y_ArtikelEntry");
    Y_ErrorLog log;
    Verlange(vorlage->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                 vorlage->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(preis), changed),
             "the same article at another price");
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {}));
    for (int i = 0; i < 4; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.StkBasiert = true;
    auftrag.ZielEntry = vorlage.get();
    Verlange(vorlage->CopyFromLvTabEntry(&Entry(L"1")), "the entry's data");
    vorlage->CreateMengenBearbeiter(true)->SetGesamtMenge(1);
    return ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  // Both passes leave one piece at 100 that does not come from the bill: first within the line of
  // the old answer, then split off beforehand.
  for (const bool allein : {false, true}) {  // in a line of its own
    table.RemoveAll();
    ASSERT_TRUE(antworte(100)) << GetMeldungen();
    // The fifth piece is added by hand. Handing everything back returns the four pieces of the
    // entry and leaves this one in the table.
    table.pFirst()->SetStueck(5);
    Y_Error error;
    ASSERT_TRUE(table.UpdateAt(Y_ListPos(0), table.pFirst()) &&
                (!allein || table.AddTail(Y_BelegManager::SplittPosition(&table, table.pFirst(), 4, error))) &&
                ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
    ASSERT_TRUE(antworte(250)) << GetMeldungen();
    // The spare piece keeps its 100 and the new answer has its own price: 100 + 4 * 250 = 1100.
    // Had the four joined the old line at its price, the sum would be 500.
    EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(100 + 4 * 250)) << allein;
    // Frees the entry for the next pass, which clears the spare piece out of the table at its
    // start.
    ASSERT_TRUE(ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  }
}

TEST_P(AusLvIn, WhatALaterQuoteHasIsNotFreeWhenAnEarlierOneHandsBackItsRest) {
  Position(L"1", 5);
  Lies();
  ILvTabEntry& entry = Entry(L"1");
  IBeleg &ziel = Neu(GetParam()), &zweites = Neu<Y_Angebot>();
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 5, 100).CreateCopy(ziel.GetPositionsDaten());
  // Lists five pieces for either quote, also for the second one, when two pieces of the first are
  // already ordered.
  const auto uebernimm = [&](IBeleg& beleg) {
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(entry.GetKid(), {}));
    for (int i = 0; i < 5; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.ZielEntry = vorlage.get();
    return beleg.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  ASSERT_TRUE(uebernimm(ziel)) << GetMeldungen();
  const IPositionEntry& position = *ziel.GetPositionsDaten()->pFirst();
  Y_PosUebDataListe zwei;
  zwei.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk().First(2)));
  auto& bestellt = Neu<Y_Auftrag>();
  ASSERT_TRUE(bestellt.UebernehmePositionenAusBeleg(&ziel, geaendert, zwei) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert) && uebernimm(zweites))
      << GetMeldungen();
  // The first quote gets its ordered pieces back and returns them to the bill. That must not make
  // the entry available, because the second quote still holds an answer to it.
  ASSERT_TRUE(bestellt.ReUebergebeAllePositionenAnVorgBeleg(&ziel, geaendert) &&
              ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  EXPECT_FALSE(entry.IsUebergebbar());
  ASSERT_TRUE(zweites.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  EXPECT_TRUE(entry.IsErfasst());
}

TEST_P(AusLvIn, AHeadingComesBackWithTheLastPosition) {
  Titel(L"1");
  Position(L"1.10", 4);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  Y_PosTab* table = ziel.GetPositionsDaten();
  // This position does not come from the bill. It stays in the target through all returns, which
  // is why one line is left each time.
  AddPosition(ziel, 1, 50);
  const auto text = Y_PosTabEntryFactory::CreateTextEntry(table);
  const auto artikel = AddPosition(Neu<Y_Angebot>(), 4, 100).CreateCopy(table);
  const auto uebernimm = [&](const Y_LStringW& nummer, IPositionEntry& antwort) {
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(Entry(nummer).GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
        &antwort;
    return ziel.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  // The second pass repeats the takeover with the same two templates, which shows that heading and
  // position were really free again and that a takeover leaves the templates with the caller.
  for (int mal = 0; mal < 2; ++mal) {
    ASSERT_TRUE(uebernimm(L"1", *text) && uebernimm(L"1.10", *artikel)) << GetMeldungen();
    EXPECT_FALSE(Entry(L"1").IsUebergebbar());
    ASSERT_TRUE(ziel.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
    EXPECT_TRUE(Entry(L"1").IsUebergebbar() && Entry(L"1.10").IsUebergebbar());
    EXPECT_EQ(table->Anzahl(), 1);
  }
  ASSERT_TRUE(uebernimm(L"1", *text) && uebernimm(L"1.10", *artikel));
  // Returning the position alone leaves the heading in the table beside the independent position;
  // the heading then needs a return of its own.
  ASSERT_TRUE(ziel.ReUebergebeEinzelPositionAnVorgBeleg(lv, table->pLast()->GetKid(), geaendert));
  EXPECT_EQ(table->Anzahl(), 2);  // by itself, each goes alone
  ASSERT_TRUE(ziel.ReUebergebeEinzelPositionAnVorgBeleg(lv, table->pLast()->GetKid(), geaendert));
  EXPECT_TRUE(Entry(L"1").IsUebergebbar() && table->Anzahl() == 1);
  // The kid is passed as a copy, so it does not depend on the document that this call deletes.
  // Deleting a quote that holds only the heading must free the heading too.
  ASSERT_TRUE(uebernimm(L"1", *text) && vorgang->DeleteBeleg(Y_ID(ziel.GetKid())));
  EXPECT_TRUE(Entry(L"1").IsUebergebbar()) << "nothing else was there from the tender";
}

TEST_P(AusLvIn, AnEntryThatAsksForMoreMakesItsPositionLargerUntilThatIsOrderedOrBilled) {
  Position(L"1", 10, L"m");
  Lies();
  IBeleg& ziel = Neu(GetParam());
  const auto fuge = Y_PosTabEntryFactory::CreateArtikelEntry(ziel.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(fuge->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&  // 4.50 a metre
              fuge->CopyFromLvTabEntry(&Entry(L"1")));
  // The answer is a length and not a count, so a single listed piece carries the whole quantity of
  // the entry.
  const auto uebernimm = [&](IBeleg& beleg) {
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
        fuge.get();
    return beleg.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  ASSERT_TRUE(uebernimm(ziel));
  Y_PosUebDataListe gewaehlte;
  gewaehlte.AddTail(Y_PosUebData(ziel.GetPositionsDaten()->pFirst()->GetKid(),
                                 ziel.GetPositionsDaten()->pFirst()->GetUebergebbareStk()));
  ASSERT_TRUE(lv->ReUebernehmePositionenAusBeleg(&ziel, geaendert, gewaehlte)) << GetMeldungen();
  EXPECT_TRUE(Entry(L"1").IsErfasst()) << "its one piece has all ten metres";

  ASSERT_TRUE(uebernimm(ziel));
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(12.0, changed);
  // The quantity of the entry has grown from ten to twelve metres, and the second takeover
  // enlarges the existing position: 12 * 4.50 = 54.
  ASSERT_TRUE(uebernimm(ziel)) << GetMeldungen();
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(12 * 4.50));

  const IPositionEntry& position = *ziel.GetPositionsDaten()->pFirst();
  // A quote is followed by an order, a main order by a partial invoice, so both kinds of target
  // get a successor that holds the position.
  IBeleg& naechster = ziel.IsAngebot() ? Neu<Y_Auftrag>() : Neu(L"Y_TeilRechnung", &ziel);
  Y_PosUebDataListe alles;
  alles.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk()));
  ASSERT_TRUE(naechster.UebernehmePositionenAusBeleg(&ziel, geaendert, alles)) << GetMeldungen();
  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(15.0, changed);
  // Both attempts have to fail for this to pass: the second is made only if the first has returned
  // false. Neither the position that has moved on nor a new document may take the three extra
  // metres.
  EXPECT_FALSE(uebernimm(ziel) || uebernimm(Neu<Y_HauptAuftrag>())) << "it would be sold twice";
  EXPECT_TRUE(errors.Has(L"WORKFLOWFAULT_POSSTATE"));
  EXPECT_TRUE(errors.Has(Y_LumoHelper::GetPosTabEntryIdentification(&position))) << "one of many, perhaps";
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(12 * 4.50)) << "three metres would be billed by nobody";
}

TEST_F(AusLv, TheCopyOfABillIsAnsweredByLinesOfItsOwn) {
  Position(L"1", 4);
  Lies();
  auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, lv);
  // The plain pointer is taken before ownership moves into the process, which keeps the copy alive
  // from then on.
  IBeleg* const zweites = kopie.get();
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(kopie), true));
  IBeleg& angebot = Neu<Y_Angebot>();
  Y_BelegListe geaendert;
  // The cast gives both elements of the list the same type, as lv is declared with a more specific
  // one.
  for (IBeleg* const bill : {static_cast<IBeleg*>(lv), zweites}) {
    ILvTabEntry& entry = *bill->GetLeistungsVerzeichnis()->GetLeistungsVerzeichnisDaten()->pElement(0);
    const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(angebot.GetPositionsDaten());
    ASSERT_TRUE(vorlage->CopyFromLvTabEntry(&entry));
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(entry.GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
        vorlage.get();
    ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(bill, geaendert, auftraege)) << GetMeldungen();
  }
  // Each bill contributes 4 * 100 = 400. The entry and its copy must not be taken for the same
  // one, so the quote holds both answers.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(800));
}

TEST_F(AusLv, WhoOrdersAQuoteBesideABillHearsThatOneHasADiscount) {
  Position(L"1", 4);
  Lies();
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 70);
  auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), angebot.GetSummenDaten());
  // The percentage is set before the entry is moved into the totals table; the && guarantees that
  // order.
  ASSERT_TRUE(rabatt->SetZuschlagProzentTo(-10) && angebot.GetSummenDaten()->AppendEntry(std::move(rabatt)));
  auto& auftrag = Folge<Y_HauptAuftrag>(angebot);
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&angebot) && errors.IsEmpty());

  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(auftrag.GetPositionsDaten());
  ASSERT_TRUE(vorlage->CopyFromLvTabEntry(&Entry(L"1")));
  Y_PosUebDataListe auftraege;
  auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
      vorlage.get();
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(lv, geaendert, auftraege));
  // The quote brings 2 * 70 = 140 and the bill 4 * 100 = 400. The discount of the quote now
  // applies to both, 540 * 0.9 = 486, and the user is told because the bill has none.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(540 * 0.9)) << "of both";
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
  errors.Clear();
  // Taking over the discounts of the bill, which has none, removes the one from the quote. The sum
  // returns to 540, with the same hint.
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(lv));
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(540)) << "of none";
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"));
}

TEST_F(AusLv, EntriesThatAreAnsweredFromOneTemplateAreLinesOfTheirOwn) {
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) Position(nummer, 4);
  Lies();
  IBeleg& angebot = Neu<Y_Angebot>();
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(angebot.GetPositionsDaten());
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(vorlage.get());
  auto summe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(angebot.GetPositionsDaten());
  Y_ErrorLog log;
  // The sum has to refer to the handle before the handle is moved into the template, as the local
  // pointer is empty afterwards.
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              summe->SetRefZubehoerTo(griff.get()) && vorlage->AppendZubehoer(std::move(griff)));
  Y_PosUebDataListe auftraege;
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"})
    auftraege.AddTail(Y_PosUebData(Entry(nummer).GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
        vorlage.get();
  Y_BelegListe geaendert;
  ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
  // The template keeps its one piece, since nothing copies the quantity of the entries into it.
  // Two lines of 100 + 12.50 make 225.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(225));
  // Adding the sum moves the handles out of the prices of their positions. The total must stay at
  // 225 and not count them twice.
  ASSERT_TRUE(angebot.GetPositionsDaten()->AddTail(std::move(summe)) && angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(225)) << "also when the handles are summed";
}

TEST_F(AusLv, WhatStandsBehindADeletedEntryIsFreeWhenItsQuoteIsDeleted) {
  Y_PosUebDataListe auftraege;
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) Position(nummer, 4);
  Lies();
  IBeleg& angebot = Neu<Y_Angebot>();
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(angebot.GetPositionsDaten());
  for (const ILvTabEntry* const entry : Tabelle())
    auftraege.AddTail(Y_PosUebData(entry->GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}))->ZielEntry =
        vorlage.get();
  Y_BelegListe geaendert;
  // The first entry is deleted from the bill only after the quote has taken it over, so the quote
  // is left with a line whose predecessor is gone.
  ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege) && Tabelle().RemoveAt(Y_ListPos(0)));
  // Deleting the quote reports the missing predecessor but goes on, so that the second entry
  // becomes free all the same.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(angebot.GetKid())));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT")) << GetMeldungen();
  EXPECT_TRUE(Entry(L"2").IsErfasst());
}

TEST_F(AusLv, CountsOfBillionsOfPiecesStopAtTheLargest) {
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3"}) Position(nummer, 3e9);
  Lies();
  Y_PositionsHerkunftsStatusInfo herkunft;
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3"}) {
    ILvTabEntry& entry = Entry(nummer);
    ASSERT_TRUE(entry.SetState(std::make_unique<Y_LvPositionsStatus>(0)));  // by pieces
    Y_PositionsAuftragsUebergabeStatusInfo zeile;
    // Each count is cut from three billion to one billion. Three such counts would add up to
    // 3'000'000'000, more than a signed 32-bit number can hold, so the total has to stop at the
    // same limit.
    ASSERT_TRUE(zeile.Init(&entry) && herkunft.AddLvTabEntry(&entry));
    EXPECT_EQ(zeile.GetProgress().GetSoll(), 1'000'000'000);
  }
  EXPECT_EQ(herkunft.GetProgress().GetSoll(), 1'000'000'000);
  ASSERT_TRUE(lv->AktualisiereStatusDaten());
  EXPECT_EQ(lv->GetPosStkZahl(), 1'000'000'000);
}

TEST_F(AusLv, AnEntryBecomesAnAccessoryOfSeveralPositionsAndTheirSum) {
  Position(L"1", 5);
  Lies();
  auto& angebot = Neu<Y_Angebot>();
  Y_PosTab* table = angebot.GetPositionsDaten();
  const auto summe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(table);
  // The handle is created with the sum as its owner, so the sum has to stay alive as long as the
  // handle serves as a template.
  const auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(summe.get());
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));

  Y_PosUebDataListe auftraege;
  Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {}));
  for (int i = 0; i < 5; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
  auftrag.StkBasiert = true;  // and yet their sum is one piece
  auftrag.ZielEntry = griff.get();
  for (const int stueck : {2, 3}) auftrag.ZielPosIds.AddTail(AddPosition(angebot, stueck, 100).GetKid());
  // No position has this id. One unknown target must make the whole takeover fail, so the two real
  // positions get no handles and the sum stays at 2 * 100 + 3 * 100 = 500.
  auftrag.ZielPosIds.AddTail(Y_ID(4711));
  Y_BelegListe geaendert;
  EXPECT_FALSE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_POS_NOT_FOUND_KEY"));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(500));
  errors.Clear();

  auftrag.ZielPosIds.pop_back();
  table->pFirst()->SetPosNbr(L"1");
  // Now the handles could be attached, but the line for their sum cannot get a number. The
  // takeover has to undo what it has done so far, and the old mode is put back for the attempt
  // that succeeds.
  const At_PosNrInkrMode modus = table->ChangePosNrInkrMode(At_PosNrInkrMode(-5));  // "1" has no such level to count on
  EXPECT_FALSE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege));
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(500)) << "no handle stays behind without its sum";
  table->ChangePosNrInkrMode(modus);
  errors.Clear();
  ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
  ASSERT_EQ(table->Anzahl(), 3);
  EXPECT_TRUE(table->pLast()->IsSumZubehoerEntry());
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(562.50));  // five handles at 12.50

  Entry(L"1").GetArtikelMenge().ChangeArtikelMengeTo(6.0, changed);  // one more, for another window
  // Only the target positions are replaced; the rest of the request is used again. The new window
  // and its handle add 112.50: 562.50 + 112.50 = 675.
  auftrag.ZielPosIds = {AddPosition(angebot, 1, 100).GetKid()};
  ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege)) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(675));

  ASSERT_TRUE(angebot.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
  EXPECT_TRUE(Entry(L"1").IsErfasst());
  // What stays is the three positions with 2, 3 and 1 pieces. Their handles keep their prices, 6 *
  // 100 + 6 * 12.50 = 675, although the entry is free again.
  EXPECT_EQ(table->Anzahl(), 3);  // the sums go; as after their deletion, the handles stay with their positions
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(675));
}

TEST_P(AusLvIn, AnEntryIsNoAccessoryOfWhatIsOrderedOrBilled) {
  Position(L"1", 3);
  Lies();
  IBeleg& ziel = Neu(GetParam());
  IPositionEntry& fenster = AddPosition(ziel, 3, 100);
  IBeleg& naechster = ziel.IsAngebot() ? Neu<Y_Auftrag>() : Neu(L"Y_TeilRechnung", &ziel);
  Y_PosUebDataListe eines, griffe;
  eines.AddTail(Y_PosUebData(fenster.GetKid(), fenster.GetUebergebbareStk().First(1)));
  // One of the three pieces has moved on to an order or a partial invoice. From then on the line
  // must not change in price, as the successor already holds part of it.
  ASSERT_TRUE(naechster.UebernehmePositionenAusBeleg(&ziel, geaendert, eines)) << GetMeldungen();

  Y_ErrorLog log;
  bool abbruch = false;
  const auto [summe, griff] = Y_LvFolgePosAnlageManager(&Entry(L"1"), workSpace.get())
                                  .CreateZubehoerForSumZub(ziel.GetPositionsDaten(), Artikel::Griff, log, abbruch);
  Y_PosUebData& auftrag =
      *griffe.AddTail(Y_PosUebData(Entry(L"1").GetKid(), {Y_PosStkUebData(Y_KidFactory::GetNewKid())}));
  auftrag.ZielEntry = griff.get();
  auftrag.ZielPosIds.AddTail(fenster.GetKid());
  // The refusal must leave no trace: the entry keeps its first state, and the position stays at 3
  // * 100 = 300 without handles.
  EXPECT_FALSE(ziel.UebernehmePositionenAusBeleg(lv, geaendert, griffe));
  EXPECT_TRUE(errors.Has(L"WORKFLOWFAULT_POSSTATE") && Entry(L"1").IsErfasst());
  EXPECT_EQ(ziel.GetBelegNettoSumme(Mandant), Betrag(300)) << "handles that nobody would bill";
}
}  // namespace

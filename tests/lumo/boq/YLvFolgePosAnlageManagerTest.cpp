/*
 * Checks the positions that Y_LvFolgePosAnlageManager creates in answer to one entry of a tender.
 * The fixture sets up a tender whose entry 1.10 asks for 4, an empty quote, and a manager bound to
 * that entry. Tests call a Create method with the quote's position table and then look at class,
 * number, price, unit or text of what comes back. The new position belongs to the caller and gets
 * into the quote only by a separate transfer. Errors collect in a shared log, while a separate
 * flag reports that the user cancelled.
 */
#include "lumo/boq/YLvFolgePosAnlageManager.h"

#include "../../../examples/host/Artikel.h"
#include "../../../examples/host/Technik.h"
#include "lumo/boq/YLeistungsVerzeichnisManager.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/screen/IRTFStream.h"
#include "support/RecordingScreenHost.h"
#include "support/TestLv.h"

namespace {
class LvFolgePosition : public TestLv {
 protected:
  // The members below are initialised before this body runs, so the quote already exists when the
  // tender gets its position. Lies() has to follow Position(), since Entry() looks up what was
  // read in.
  explicit LvFolgePosition(const Y_ID& regionalschema = Stammdaten::Inland) : TestLv(regionalschema) {
    Position(L"1.10", 4);
    Lies();
    manager.emplace(&Entry(L"1.10"), workSpace.get());
  }
  std::string Protokoll() {
    Y_Error error;
    log.ToError(error);
    return error.ToString().ToUtf8() + GetMeldungen();
  }

  // Optional because the manager needs an entry, which exists only once the constructor body has
  // read the tender. Tests also use emplace to bind it to another entry.
  std::optional<Y_LvFolgePosAnlageManager> manager;
  IBeleg& angebot = Neu(L"Y_Angebot");
  // Reads angebot, so it must stay declared after it; members are initialised in order of
  // declaration.
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
  Y_ErrorLog log;
  bool abbruch = false;
};
struct LvFolgePositionImAusland : LvFolgePosition {
  LvFolgePositionImAusland() : LvFolgePosition(Ausland) {}
};

TEST_F(LvFolgePosition, IsOfTheKindThatTheModuleSaysAndNamesItsEntry) {
  // A failed ASSERT leaves only this lambda, which protects the dereferences below it but lets the
  // test go on with the next kind.
  const auto pruefe = [&](const std::unique_ptr<IPositionEntry>& position, const Y_LStringW& klasse) {
    ASSERT_TRUE(position) << klasse.ToUtf8() << Protokoll();
    EXPECT_EQ(position->ClassName(), klasse);
    EXPECT_EQ(position->GetPosNbrArchitekt().ToString(), L"1.10");
    EXPECT_TRUE(position->HasLvPosInfo());
  };
  // The class follows from the article and not from the method: CreateArtikel gives a
  // Y_FreeArtikelEntry for Sonderteil, just as CreateFreeArtikel does.
  pruefe(manager->CreateArtikel(posTab, Artikel::Griff, log, abbruch), L"Y_ArtikelEntry");
  pruefe(manager->CreateArtikel(posTab, Artikel::Sonderteil, log, abbruch), L"Y_FreeArtikelEntry");
  pruefe(manager->CreateKonstruktion(posTab, Technik::Fenster, log, abbruch), L"Y_KonstruktionsEntry");
  pruefe(manager->CreateZubehoerForSumZub(posTab, Artikel::Griff, log, abbruch).position, L"Y_SumZubehoerEntry");
  pruefe(manager->CreateFreeArtikel(posTab, Artikel::Sonderteil, log, abbruch), L"Y_FreeArtikelEntry");
  for (const auto create : {&Y_LvFolgePosAnlageManager::CreateText, &Y_LvFolgePosAnlageManager::CreateZwSum})
    EXPECT_EQ((*manager.*create)(posTab, {}, log, abbruch)->GetPosNbr().ToString(), L"1.10");  // these take its number
  // The table is passed to each Create call, yet none of them inserts into it. This has to be
  // checked before AddPosition puts a position into the same quote.
  EXPECT_TRUE(posTab->IsEmpty());
  pruefe(manager->CreatePositionsKopie(posTab, &AddPosition(angebot, 1, 10), log), L"Y_FreeArtikelEntry");

  // Failure shows as a null result plus an entry in the log. The cancel flag stays false, so a
  // caller can tell an error from a cancellation.
  EXPECT_FALSE(manager->CreateArtikel(posTab, Y_ID(4040), log, abbruch));
  EXPECT_GT(log.GetNbrOfErrors(), 0);
  EXPECT_FALSE(abbruch);
}

TEST_F(LvFolgePosition, IsMadeAlsoAfterTheUserHasCancelledAnotherOne) {
  for (const auto& [create, kid] : {std::pair(&Y_LvFolgePosAnlageManager::CreateArtikel, Artikel::Griff),
                                    {&Y_LvFolgePosAnlageManager::CreateFreeArtikel, Artikel::Sonderteil},
                                    {&Y_LvFolgePosAnlageManager::CreateKonstruktion, Technik::Fenster}}) {
    // Stands for a flag left over from an earlier cancelled call. The method has to reset it
    // itself, or the caller would take the new position for cancelled too.
    abbruch = true;
    EXPECT_TRUE((*manager.*create)(posTab, kid, log, abbruch)) << Protokoll();
    EXPECT_FALSE(abbruch);
  }
  abbruch = true;
  // Tested apart from the loop because it returns a pair of results instead of a single pointer,
  // so its address does not fit the list above.
  EXPECT_TRUE(manager->CreateZubehoerForSumZub(posTab, Artikel::Griff, log, abbruch).zubehoer) << Protokoll();
  EXPECT_FALSE(abbruch);
}

// In the dialog with the designs of an insect screen he closes the tender, say.
TEST_F(LvFolgePosition, ItsEntryMayBeGoneWhenTheUserHasChosenADesign) {
  // A local struct cannot capture the test's variables, so the override hands over to a
  // std::function that is filled in afterwards.
  struct : RecordingScreenHost {
    bool ChooseAusfuehrungen(const Y_PreisTabelle&, Y_LStringW&) override { return schliesse(); }
    std::function<bool()> schliesse;
  } user;
  // Runs in the middle of CreateArtikel and deletes the tender that holds the manager's entry.
  // Whatever is needed from the entry must therefore have been fetched before the dialog opens.
  user.schliesse = [&] { return vorgang->DeleteBeleg(Y_ID(lv->GetKid())) && vorgang->Reload(); };
  EXPECT_TRUE(manager->CreateArtikel(posTab, Artikel::Insektenschutz, log, abbruch)) << Protokoll();
}

TEST_F(LvFolgePosition, GoesIntoTheQuoteWithTheQuantityOfItsEntry) {
  const auto position = manager->CreateArtikel(posTab, Artikel::Griff, log, abbruch);
  auto daten = std::make_unique<Y_PosUebData>();
  daten->PosId = Entry(L"1.10").GetKid();
  daten->Stuecke.AddTail(Y_PosStkUebData(Y_KidFactory::GetNewKid()));
  // Only a borrowed pointer: the const unique_ptr above keeps ownership, so position must live
  // until the transfer is done.
  daten->ZielEntry = position.get();
  Y_PosUebDataListe liste;
  liste.AddTail(std::move(daten));
  Y_BelegListe geaendert;

  ASSERT_TRUE(angebot.UebernehmePositionenAusBeleg(lv, geaendert, liste)) << Protokoll();
  // The quantity comes from the entry: 4 * 12.50 = 50, although the list holds just one
  // Y_PosStkUebData.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(4 * 12.50));
  // A second position without any link to the tender, so that the search by entry id has something
  // to leave out.
  AddPosition(angebot, 1, 10);
  const auto gefunden = posTab->FindUebernommeneLvPosTabEntrys(Entry(L"1.10").GetKid());
  ASSERT_TRUE(gefunden && gefunden->Anzahl() == 1);
  EXPECT_EQ(gefunden->pFirst(), posTab->pFirst());
  // Reloading makes the two status checks read what was saved. The fixture's tender has 1.10 as
  // its one position, so settling that settles the whole tender.
  lv = &SpeichereUndLade(*lv);
  EXPECT_TRUE(Entry(L"1.10").IsAbgewickelt());
  EXPECT_EQ(lv->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Abgewickelt());
}

TEST_F(LvFolgePosition, ACopyOfSeveralPiecesHasTheQuantityOfTheEntryOnce) {
  const auto kopie = manager->CreatePositionsKopie(posTab, &AddPosition(angebot, 5, 10), log);
  ASSERT_TRUE(kopie) << Protokoll();
  // The copied position has 5 pieces at 10, but the copy costs 4 * 10 = 40. Neither the old 50 nor
  // a multiplied 5 * 4 * 10 = 200 may come out.
  EXPECT_EQ(kopie->GetAuszuweisendenGesamtPreis(Mandant), Betrag(4 * 10));
  EXPECT_EQ(manager->CreatePositionsKopie(posTab, &AddKonstruktion(angebot, {}, 5), log)->GetStueck(), 4);
}

TEST_F(LvFolgePosition, ACopyOfWhatAPartnerAsksForIsSoldAtTheOwnPrice) {
  // The price is set to 150 in each document. A copy from the quote keeps it, giving 4 * 150 =
  // 600; a copy from an incoming request or order drops it for the own price, giving 4 * 300 =
  // 1200.
  for (const auto& [beleg, preis] :
       {std::pair(L"Y_EingehendeAnfrage", 300), {L"Y_EingehendeBestellung", 300}, {L"Y_Angebot", 150}}) {
    IPositionEntry& fenster = AddKonstruktion(Neu(Y_LStringW(std::wstring(beleg))), {}, 2);
    bool changed = false;
    ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(150), changed));
    const auto kopie = manager->CreatePositionsKopie(posTab, &fenster, log);
    ASSERT_TRUE(kopie) << Protokoll();
    EXPECT_EQ(kopie->GetAuszuweisendenGesamtPreis(Mandant), Betrag(4 * preis));
  }
}

TEST_F(LvFolgePosition, CostsTheSameInWhateverUnitTheTenderCounts) {
  Position(L"2.10", 4, L"m");
  // The same length as 2.10, as 4000 mm are 4 m. Both must cost 4 * 4.50 = 18, while the displayed
  // unit stays that of the tender.
  Position(L"2.20", 4000, L"mm");
  Lies();
  for (const Y_LStringW& nummer : {Y_LStringW(L"2.10"), Y_LStringW(L"2.20")}) {
    // The manager is a temporary that is gone after this statement, so the position it made must
    // not depend on it.
    const auto fuge = Y_LvFolgePosAnlageManager(&Entry(nummer), workSpace.get())
                          .CreateArtikel(posTab, Artikel::Abdichtung, log, abbruch);
    ASSERT_TRUE(fuge) << Protokoll();
    EXPECT_EQ(fuge->GetAuszuweisendenGesamtPreis(Mandant), Betrag(4 * 4.50));
    EXPECT_EQ(fuge->GetArtikelMenge().GetEinheitKurzBez(Y_ArtikelMenge::AnzeigeEinheit),
              nummer == L"2.10" ? L"m" : L"mm");
  }
}

TEST_F(LvFolgePosition, CanAnswerAnotherEntryAndCostsWhatThatAsksFor) {
  Position(L"2.10", 7);
  Lies();
  const std::pair<Y_ID, double> preise[] = {{Artikel::Griff, 12.50},
                                            {Artikel::Schlossgriff, 37.60},  // with the screws of each
                                            {Artikel::Insektenschutz, 80},
                                            {Artikel::Sonderteil, 50},
                                            {Artikel::Rollladen, 100}};
  for (const auto& [artikel, preis] : preise) {
    const auto position = manager->CreateArtikel(posTab, artikel, log, abbruch);
    ASSERT_TRUE(position) << Protokoll();
    EXPECT_EQ(position->GetAuszuweisendenGesamtPreis(Mandant), Betrag(4 * preis));
    // Rebinds the finished position from 1.10 to 2.10, so its quantity goes from 4 to 7. Griff
    // rises from 50 to 87.50, and Schlossgriff from 150.40 to 263.20, which holds only if its
    // screws are scaled along.
    ASSERT_TRUE(position->CopyFromLvTabEntry(&Entry(L"2.10")));
    EXPECT_EQ(position->GetAuszuweisendenGesamtPreis(Mandant), Betrag(7 * preis));
  }
}

TEST_F(LvFolgePosition, AVariantAnswersAnAlternative) {
  const X_Blob skript(Technik::CreateSkript({.breite = 1500.0}));
  const auto variante = manager->CreateKonstruktionsVariante(posTab, &AddKonstruktion(angebot), skript, log);
  ASSERT_TRUE(variante) << Protokoll();
  EXPECT_TRUE(variante->HasLvPosInfo());
  // Compares the price of a single piece, so the entry's quantity of 4 does not enter into the
  // 100.
  EXPECT_EQ(variante->GetAuszuweisendenEinzelPreis(Mandant), Betrag(100));
}

TEST_F(LvFolgePositionImAusland, GivesTheCustomerHisOwnTextInPlaceOfThatOfTheArticle) {
  Zeile(L"y_remarkentry", L"2");
  Lies();
  Y_LStringW deutsch = L"Sonderteil nach Zeichnung";
  // Captures deutsch by reference, so assigning a new text below also changes what the Mandant
  // view is expected to show.
  const auto pruefe = [&](const std::unique_ptr<IPositionEntry>& position, const Y_LStringW& englisch) {
    for (const auto& [ansicht, erwartet] : {std::pair(Mandant, deutsch), {Gp, englisch}}) {
      IRTFStream text;
      EXPECT_TRUE(position->GetLangText(text, ansicht));
      EXPECT_EQ(text.GetText(L"|"), erwartet);
    }
  };
  manager.emplace(&Entry(L"1.10"), workSpace.get());
  pruefe(manager->CreateArtikel(posTab, Artikel::Sonderteil, log, abbruch), L"Special part to drawing");  // no text yet

  deutsch = L"Gerüst bauseits";
  Y_SingleLanguageRTFText bauseits(L"de");
  ASSERT_TRUE(bauseits.SetText(deutsch, NoError()));
  // From here on the entries carry a text in German only. It replaces the article's text in both
  // views, so the customer's view expects German as well, not the English article text.
  for (ILvTabEntry* const entry : Tabelle()) entry->SetLangText(bauseits);
  manager.emplace(&Entry(L"2"), workSpace.get());
  pruefe(manager->CreateText(posTab, {}, log, abbruch), deutsch);
  manager.emplace(&Entry(L"1.10"), workSpace.get());
  pruefe(manager->CreateArtikel(posTab, Artikel::Sonderteil, log, abbruch), deutsch);
}

TEST_F(LvFolgePosition, TheChooserOffersWhatTheDocumentTakes) {
  using Manager = Y_LeistungsVerzeichnisManager;
  for (const auto& [biete, anzahl] : {std::pair(&Manager::GetArtikelChooseOptions, 3),
                                      {&Manager::GetSumZubehoerChooseOptions, 6},
                                      {&Manager::GetKonstruktionsChooseOptions, 0},
                                      {&Manager::GetAnbautenChooseOptions, 0}}) {
    // Fresh for each chooser, so the counts do not add up over the loop. The tender refuses with
    // false, whereas the quote answers true even where the list stays empty.
    int mode = 0;
    Y_String_Array optionen;
    EXPECT_FALSE(biete(lv, mode, optionen));
    EXPECT_TRUE(biete(&angebot, mode, optionen));
    EXPECT_EQ(std::pair(mode, optionen.Anzahl()), std::pair(1, anzahl));
  }
}
}  // namespace

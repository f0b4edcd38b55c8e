// Summed positions and summed accessories
#include "EntryFixture.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YDelZubehoerFinder.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YPositionEntryManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosForSumPosTabEntryFinder.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/postab/YZubehoerForDelZubehoerFinder.h"
#include "lumo/postab/YZubehoerForSumZubehoerFinder.h"
#include "lumo/postab/YZubehoerForSumZubehoerVergleicher.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YListItem.h"
#include "support/Buchpruefung.h"

namespace {
// Two screens at 80.00 and three at 110.00, each with a lockable handle at 37.60
struct Sums : EntryFixture {
  // These references point at the lines in the table itself. A test that exchanges or replaces a
  // line, or loads the document anew, has to look it up again by id or position.
  Y_ArtikelEntry &klein = AddArtikel(Artikel::Insektenschutz, 2), &gross = AddArtikel(Artikel::Insektenschutz, 3);
  Y_ZubehoerEntry &griff1 = AddZubehoer(klein, Artikel::Schlossgriff),
                  &griff2 = AddZubehoer(gross, Artikel::Schlossgriff);
  // Pieces times price: 2 x 80 + 3 x 110 = 490 for the screens, and 5 x 37.60 = 188 for the
  // handles, 678 together. A handle's 37.60 includes its parts: 0.30 for two screws and 2.40 for a
  // rose.
  static constexpr double gesamt = 490 + 188;

  Sums() {
    // The sizes decide the length of the joint: 2 x (0.5 + 1) = 3 m around a small screen and 2 x
    // (1.5 + 1) = 5 m around a large one.
    SetMasse(klein, 500, 1000);
    SetMasse(gross, 1500, 1000);
  }
  // The references are set before the line enters the table. For both screens the joint comes to 2
  // x 3 + 3 x 5 = 21 m, which at 4.50 per metre costs 94.50. Verlange stands in for ASSERT_TRUE
  // here, because the fatal assertions of GoogleTest work in void functions alone.
  Y_SumPosTabEntry& AddAbdichtung() {
    auto summe = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);
    Verlange(summe->SetPosBezugsListe({klein.GetKid(), gross.GetKid()}), "references");
    return Add(std::move(summe));
  }
  void MakeOption(const Y_PosTabEntryArt& art) {  // with its summed handle, as older records have it
    // The screen becomes an option while the table still reacts. The handle follows with the hooks
    // switched off, so that it is marked as an option and the sum is not told. The scope ends with
    // the function, and whatever the test does afterwards is noticed again.
    ASSERT_TRUE(klein.SetPosArt(art.CreateCopy()));
    const Y_PosTabModeScope gelesen(*posTab, Y_PosTab::OhneHooks);
    ASSERT_TRUE(griff1.SetPosArt(art.CreateCopy()) && griff1.GetPosArt()->IsOption());
  }
  static double Menge(const IPosTabEntry* entry) { return entry->GetMenge().GetValue(); }
};

// The joint is measured again after each change: 21 m at first, 11 m with one large screen, 6 m
// once that screen is gone. At 4.50 per metre the first length adds 94.50 to the total.
TEST_F(Sums, ASummedPositionFollowsItsPositions) {
  const Y_SumPosTabEntry& fuge = AddAbdichtung();
  EXPECT_DOUBLE_EQ(Menge(&fuge), 2 * 3 + 3 * 5);
  EXPECT_EQ(Summe(), gesamt + 94.50);
  gross.SetStueck(1);
  Update(gross);
  EXPECT_DOUBLE_EQ(Menge(&fuge), 2 * 3 + 5);

  // The small screen gets a new id before the other is removed. The joint still measures 6 m
  // afterwards, so its list of references must have taken over the new id.
  ASSERT_TRUE(klein.ChangeIdTo(Y_KidFactory::GetNewKid()));
  Y_ListPos pos = PosOf(gross);
  ASSERT_TRUE(posTab->RemoveAt(pos));
  EXPECT_EQ(fuge.GetCountBezugPos(), 1);
  EXPECT_DOUBLE_EQ(Menge(&fuge), 2 * 3);

  EXPECT_TRUE(klein.HasRefToSumPosTabEntry());
  // With the large screen gone, the joint has moved up to its place, so the same position now
  // removes the joint. The remaining screen must then lose its mark of belonging to a summed
  // position.
  ASSERT_TRUE(posTab->RemoveAt(pos));
  EXPECT_FALSE(klein.HasRefToSumPosTabEntry());
  EXPECT_EQ(GetMeldungen(), "");
}

// Update is deliberately not called for the large screen after its number changes. Renewing the
// whole document has to measure the joint first and add up the subtotal after it, otherwise the
// subtotal would still contain the 21 m.
TEST_F(Sums, FollowAChangeOfWhichOnlyTheDocumentIsTold) {
  const Y_SumPosTabEntry& fuge = AddAbdichtung();
  const IPositionEntry& zwischensumme = AddZeile(L"Y_ZwSumEntry");
  gross.SetStueck(1);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_DOUBLE_EQ(Menge(&fuge), 2 * 3 + 5);
  EXPECT_EQ(zwischensumme.GetAuszuweisendenGesamtPreis(Mandant), Betrag(432.30));  // 235.20, 147.60 and 49.50
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(432.30));
}

// Document updates are held back inside the scope, yet prices and copies must be worked out from
// the quantities of that moment. When the price of 120 is typed, the sums stand at 2 + 1 = 3
// handles and 6 + 5 = 11 m.
TEST_F(Sums, ArePricedAndCopiedAsTheyAreWhileManyLinesChange) {
  IBeleg& auftrag = Neu(L"Y_Auftrag");
  Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  Y_SumPosTabEntry& fuge = AddAbdichtung();
  {
    const Y_PosTabModeScope viele(*posTab, Y_PosTab::OhneBelegUpdate);
    gross.SetStueck(1);
    Update(gross);
    bool changed = false;
    for (IPositionEntry* const summe : std::initializer_list<IPositionEntry*>{&griffe, &fuge})
      ASSERT_TRUE(summe->CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(120), changed, true));
    // One small screen less leaves 2 handles and 8 m. The copies made next must already have these
    // quantities, although the scope is still open.
    klein.SetStueck(1);
    Update(klein);
    ASSERT_TRUE(posTab->AddTail(Y_BelegManager::CreatePositionsKopie(posTab, &griffe)));
    Y_PositionsListe kopierte;
    kopierte.AddTail(&fuge);
    ASSERT_TRUE(auftrag.KopierePositionen(kopierte, {}));
  }
  EXPECT_EQ(Menge(auftrag.GetPositionsDaten()->pFirst()), 8);
  // The 120 typed for three handles make 40 each, so two cost 80, once in the sum and once in its
  // copy. The joint costs 120 / 11 x 8 = 87.27.
  EXPECT_EQ(Summe(), 80 + 110 + 2 * 40 + 87.27 + 2 * 40);  // 8 m of joint for 11
}

// Sills by the metre: each is rounded by itself, their sum once.
TEST_F(Sums, TheCommissionIsPaidOnWhatTheyCost) {
  // Any of the sills can stand for the sum, since it gathers accessories by article; the last one
  // added is used. The net amount on which commission is paid has to equal the net total of the
  // document to the cent, whichever way the single sills were rounded.
  const Y_ZubehoerEntry* bank = nullptr;
  for (const double breite : {1333, 777, 1111})
    bank = &AddZubehoer(AddFenster({.breite = breite}, 3), Artikel::Fensterbank);
  AddSumme(*bank);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Y_VertreterSummenErsteller provision;
  ASSERT_TRUE(provision.DoWork(beleg));
  EXPECT_EQ(provision.GetSummenJeProvisionsGruppe().GetGesamtNettoSumme(), beleg->GetBelegNettoSumme(Mandant));
}

TEST_F(Sums, AreWithoutWhatTheCustomerMayStillChooseUnlessTheyAreAnOptionThemselves) {
  Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  Y_SumPosTabEntry& fuge = AddAbdichtung();
  // Handles, screws and metres of joint, in this order. They are read anew at each call, so one
  // helper shows the effect of every change of kind.
  const auto mengen = [&] {
    return std::vector{Menge(&griffe), Menge(griffe.GetZubehoerListe()->pFirst()), Menge(&fuge)};
  };
  const auto setze = [&](IPositionEntry& position, const Y_PosTabEntryArt& art) {
    ASSERT_TRUE(position.SetPosArt(art.CreateCopy()));
    Update(position);
  };
  // The alternative needs an entry with its id in the surrounding business case before a position
  // can refer to it.
  vorgang->GetAlternativenTexte().emplace_back().SetKid(Y_ID(77));
  setze(gross, Y_PosTabEntryArtOptional(Y_ID(77)));
  // Once the large screen is an alternative, the sums keep what belongs to the small one: 2
  // handles, 4 screws and 6 m. Its own three handles are then priced below it, at 3 x 37.60 =
  // 112.80.
  EXPECT_EQ(mengen(), (std::vector{2., 4., 2. * 3}));
  EXPECT_EQ(Summe(), 160 + 2 * 37.60 + 6 * 4.50);
  EXPECT_EQ(griff2.GetAuszuweisendenGesamtPreis(Mandant), Betrag(3 * 37.60)) << "who chooses it pays for its handles";
  Buchpruefung::Pruefe(*beleg);
  Y_LumoCopySettings alsAlternative;
  alsAlternative.SetKeepAlternativ(true);
  // The settings keep the copy an alternative like its source, so neither the copied screen nor
  // its handles may enter the total.
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &gross, alsAlternative), alsAlternative));
  EXPECT_EQ(Summe(), 160 + 2 * 37.60 + 6 * 4.50) << "its handle is no longer summed, and still offered";
  ASSERT_TRUE(posTab->RemoveAt(posTab->GetLastPos()));

  // Now the sums themselves are offers. The joint then also goes around the alternative screen and
  // is back at 21 m, while the sum of handles stays at 2. Just the small screens are left in the
  // total: 2 x 80 = 160.
  setze(griffe, Y_PosTabEntryArtOptional());
  setze(fuge, Y_PosTabEntryArtBedarf());
  EXPECT_EQ(mengen(), (std::vector{2., 4., 21.}));
  EXPECT_EQ(Summe(), 160);
  setze(gross, Y_PosTabEntryArtStandard());
  // The large screens are sold again and their three handles are paid for there. The two handles
  // of the small screens belong to a sum that is still an option, so they cost nothing yet.
  EXPECT_EQ(Summe(), 490 + 3 * 37.60);
  Buchpruefung::Pruefe(*beleg);  // the summed handles are still an offer

  for (IPositionEntry* position : {static_cast<IPositionEntry*>(&gross), static_cast<IPositionEntry*>(&griffe),
                                   static_cast<IPositionEntry*>(&fuge)})
    setze(*position, Y_PosTabEntryArtStandard());
  EXPECT_EQ(Summe(), gesamt + 94.50);
  EXPECT_EQ(GetMeldungen(), "");
}

// Both screens are options, so nothing is left for the sum to order. The plain handle added as an
// article is the one line that the order may contain; a count of 2 would mean that the empty sum
// went along.
TEST_F(Sums, OfOptionsAloneAreNotOrdered) {  // "0 handles" on the paper
  AddSumme(griff1);
  AddArtikel(Artikel::Griff);
  for (Y_ArtikelEntry* const position : {&klein, &gross}) {
    ASSERT_TRUE(position->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    Update(*position);
  }
  EXPECT_EQ(Folge<Y_Auftrag>(*beleg).GetPositionsDaten()->Anzahl(), 1);
}

// Summing moves the 188 from the screens to a line of its own, and the total must stay at 678. The
// summed handles therefore stop counting below their screens, and count there again once the sum
// is removed.
TEST_F(Sums, SummingAccessoriesChangesNoTotal) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  EXPECT_TRUE(griff1.IsSummiertesZubehoer() && griff2.IsSummiertesZubehoer());
  EXPECT_EQ(Menge(&summe), 5);
  EXPECT_EQ(Menge(summe.GetZubehoerListe()->pElement(0)), 10);  // the screws
  EXPECT_EQ(summe.GetAuszuweisendenGesamtPreis(Mandant), Betrag(188));
  // The quantity of the sum comes from its accessories. A number of pieces set from outside must
  // not multiply the price.
  summe.SetStueck(2);  // as a host does that offers the pieces of every line
  EXPECT_EQ(Summe(), gesamt);

  Y_ListPos pos = PosOf(summe);
  ASSERT_TRUE(posTab->RemoveAt(pos));
  // The mark has to go from the handle and from the parts below it as well; a part that kept it
  // would be missing from the total.
  EXPECT_FALSE(griff2.IsSummiertesZubehoer() || griff2.GetFolgeZubehoerListe()->pElement(0)->IsSummiertesZubehoer());
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// The display decides about the tax: an accessory offset into its screen is taxed like the screen,
// here at 7 %, and one in a line of its own by its own rate, here 19 %. The sum is such a line of
// its own.
TEST_F(Sums, AreTaxedLikeAccessoriesThatAreShownInALineOfTheirOwn) {
  // The handle stands in a line of its own while the screen changes its tax. It is offset
  // afterwards and has to take the 7 % over at that moment.
  griff1.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  klein.SetMwst(Stammdaten::Mwst7);
  griff1.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  ASSERT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst7);
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  EXPECT_EQ(summe.GetIdMwstKey(), Stammdaten::Mwst19);
  EXPECT_EQ(summe.GetZubehoerListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst19);
  Update(klein);
  EXPECT_EQ(GetMeldungen(), "") << "nothing was set for it alone";
  ASSERT_TRUE(posTab->RemoveAt(PosOf(summe)));
  // Without the sum, the handle is offset into its screen again and goes back to the rate of that.
  EXPECT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst7);
}

// The sum is removed with the hooks off, so its handles still believe they are summed and nobody
// bills them: the total falls to 490. Restoring the references lets them count for themselves,
// unless the sum was an option that the customer had not ordered.
TEST_F(Sums, AccessoriesWhoseSumHasNotComeAlongArePaidForByThemselvesUnlessItWasAnOption) {
  for (const bool option : {true, false}) {
    Y_SumZubehoerEntry& summe = AddSumme(griff1);
    if (option) summe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    Update(summe);
    // The detour of the screen through being an option must not leave a mark on the handles that
    // later decides whether they are billed.
    klein.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());  // for a while, which is no matter of the sum
    klein.ResetPosArt();
    {
      const Y_PosTabModeScope wieUebernommen(*posTab, Y_PosTab::OhneHooks);
      ASSERT_TRUE(posTab->RemoveAt(PosOf(summe)));
    }
    ASSERT_EQ(Summe(), 490);
    ASSERT_TRUE(Y_SumZubehoerManager(posTab).RestoreSumZubehoerReferenzen());
    EXPECT_EQ(Summe(), option ? 490 : gesamt);
    // Both handles go back to their ordinary kind, so that the second pass starts like the first
    // one.
    for (Y_ZubehoerEntry* griff : {&griff1, &griff2}) griff->ResetPosArt();
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// Here the table notices the removal. The handles return to their screens and are billed again,
// unlike handles whose optional sum has merely failed to come along.
TEST_F(Sums, AccessoriesAreSoldWithTheirWindowsAgainWhenTheirSumIsDeletedAlsoIfItWasAnOption) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Update(summe);
  ASSERT_EQ(Summe(), 490);
  ASSERT_TRUE(posTab->RemoveAt(PosOf(summe)));
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// Leaving and joining shift a handle between the sum and its screen without changing the total.
// Deleting the handle is different: the sum falls to the two of the small screen, with 2 x 2 = 4
// screws.
TEST_F(Sums, AccessoriesLeaveAndJoinASum) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  Y_SumZubehoerManager manager(posTab);
  ASSERT_TRUE(manager.RemoveZubehoerRefFromSumZubehoer(griff1.GetKid()) && posTab->AktualisiereAlles());
  EXPECT_EQ(Menge(&summe), 3);
  EXPECT_EQ(Summe(), gesamt);
  ASSERT_TRUE(manager.AddZubehoerRefToSumZubehoer(griff1.GetKid()) && posTab->AktualisiereAlles());
  EXPECT_EQ(Menge(&summe), 5);

  ASSERT_TRUE(gross.DeleteZubehoer(griff2.GetKid()) && posTab->AktualisiereAlles());
  EXPECT_EQ(Menge(&summe), 2);
  EXPECT_EQ(Menge(summe.GetZubehoerListe()->pElement(0)), 4);
  EXPECT_EQ(GetMeldungen(), "");
}

// Pieces and metres cannot be added up. A third handle, on the large screen, is counted in metres,
// or its screw is, and this happens before or after the sum is made. In all four cases it has to
// stay outside and cost 3 x 37.60 = 112.80 in its position.
TEST_F(Sums, WhatIsCountedInAnotherUnitIsPaidForInItsPosition) {
  const IEinheit* const meter = YGetEinheitenServer().GetEntry(Stammdaten::Meter);
  for (const bool schraube : {false, true})
    for (const bool spaeter : {false, true}) {
      SCOPED_TRACE(testing::Message() << (schraube ? "its screw " : "") << (spaeter ? "later" : "before"));
      Y_ZubehoerEntry& neuer = AddZubehoer(gross, Artikel::Schlossgriff);
      // In the later case the sum already exists when the unit changes, so the handle has to leave
      // it. In the other case the sum is made after the change and must not take the handle in.
      Y_SumZubehoerEntry* summe = spaeter ? &AddSumme(griff1) : nullptr;
      IPosTabEntry& anderer = schraube ? static_cast<IPosTabEntry&>(*neuer.GetFolgeZubehoerListe()->pFirst()) : neuer;
      bool changed = false;
      ASSERT_TRUE(anderer.CreateMengenBearbeiter(true)->ChangeEinheitTo(meter, changed) && changed);
      Update(gross);
      if (!summe) summe = &AddSumme(griff1);
      EXPECT_FALSE(neuer.IsSummiertesZubehoer());
      EXPECT_EQ(Menge(summe), 5);
      EXPECT_EQ(Summe(), gesamt + 3 * 37.60);
      // Joining by hand is refused too, and renewing the table must not bring the handle in by
      // another way.
      EXPECT_FALSE(Y_SumZubehoerManager(posTab).AddZubehoerRefToSumZubehoer(neuer.GetKid()));
      EXPECT_TRUE(posTab->AktualisiereAlles());
      EXPECT_EQ(Summe(), gesamt + 3 * 37.60);
      // The sum goes first, then the additional handle, so that the next pass starts with the two
      // handles of the fixture.
      ASSERT_TRUE(posTab->RemoveAt(PosOf(*summe)) && gross.DeleteZubehoer(Y_ID(neuer.GetKid())));
    }
  EXPECT_EQ(GetMeldungen(), "");
}

// A sum that comes back must take up the handles it had, not search for matching ones again. The
// handle added after it shows the difference: it matches, but has to stay outside with its 2 x
// 37.60 = 75.20.
TEST_F(Sums, ASumThatIsTakenOutAndPutBackSumsWhatItDid) {
  const Y_ListPos pos = PosOf(AddSumme(griff1));
  Y_ZubehoerEntry& spaeter = AddZubehoer(klein, Artikel::Schlossgriff);  // stands for itself
  // The sum has 5 handles, then 3 without those of the small screen, then none. An empty sum that
  // is put back must stay empty.
  for (const double menge : {5, 3, 0}) {
    for (const bool alsKopie : {false, true}) {  // from before
      // The copy is made before the original leaves the table, so it carries the references as
      // they were while the sum was in place.
      auto kopie = posTab->pElement(pos.GetIndex())->CreateCopy(posTab);
      auto original = posTab->ExtractAliveAt(pos);
      ASSERT_TRUE(posTab->InsertBefore(pos, std::move(alsKopie ? kopie : original)));
      EXPECT_FALSE(spaeter.IsSummiertesZubehoer());
      EXPECT_EQ(Menge(posTab->pElement(pos.GetIndex())), menge);
      EXPECT_EQ(Summe(), gesamt + 2 * 37.60);
    }
    // The first handle leaves after the pass with 5 and the second after the pass with 3. After
    // the last pass the second one is tried once more, and since it is no longer in the sum, the
    // manager has to answer false.
    const Y_ID naechster = (menge == 5 ? griff1 : griff2).GetKid();
    ASSERT_EQ(Y_SumZubehoerManager(posTab).RemoveZubehoerRefFromSumZubehoer(naechster), menge > 0);
    ASSERT_TRUE(posTab->AktualisiereAlles());
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// The joint is a summed position and holds a handle that is itself in the sum of handles. Removing
// the joint has to take that handle out as well, which leaves the 5 handles of the screens and the
// total of 678.
TEST_F(Sums, AnAccessoryLeavesItsSumWithTheSummedPositionThatHoldsIt) {
  Y_SumPosTabEntry& fuge = AddAbdichtung();
  const Y_ID griff = AddZubehoer(fuge, Artikel::Schlossgriff).GetKid();
  const Y_SumZubehoerEntry& summe = AddSumme(griff1);
  ASSERT_TRUE(Y_SumZubehoerManager(posTab).AddZubehoerRefToSumZubehoer(griff));
  Y_ListPos pos = PosOf(fuge);
  ASSERT_TRUE(posTab->RemoveAt(pos));
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(Menge(&summe), 5);
  EXPECT_EQ(GetMeldungen(), "");
}

// The sum stands for all its accessories. A deleted part and a typed price reach them at once; the
// goods group is checked after an update of the sum. Without the rose, 5 x 2.40 = 12 are missing
// from the total.
TEST_F(Sums, WhatIsChangedInTheSumHoldsForItsAccessories) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.SetWarenGruppe(Stammdaten::Tueren);
  ASSERT_TRUE(summe.DeleteZubehoer(summe.GetZubehoerListe()->pElement(1)->GetKid()));  // the rose
  EXPECT_EQ(griff2.GetFolgeZubehoerListe()->Anzahl(), 1);                              // at once
  Update(summe);
  EXPECT_EQ(griff2.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(Summe(), gesamt - 5 * 2.40);

  bool changed = false;  // a price, as soon as it is typed
  // The price is looked at below the screen without an update in between, since it has to arrive
  // while it is being typed.
  ASSERT_TRUE(summe.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(20), changed));
  EXPECT_EQ(griff2.GetArtikelPreis().GetArtikelPreis(Mandant).GetValue(), Betrag(20));
}

// Deleting the rose in the sum also deleted it below both handles. Putting the earlier copy of the
// sum back therefore has to create it again there, not just in the sum, so that each handle has
// two parts again.
TEST_F(Sums, APartThatIsPutBackBelowTheSumIsBelowItsAccessoriesAgain) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  auto vorher = summe.CreateCopy(posTab);
  ASSERT_TRUE(summe.DeleteZubehoer(summe.GetZubehoerListe()->pElement(1)->GetKid()));
  ASSERT_TRUE(posTab->UpdateAt(PosOf(summe), std::move(vorher)) && posTab->AktualisiereAlles());
  EXPECT_EQ(griff2.GetFolgeZubehoerListe()->Anzahl(), 2);
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// Both copies are made while everything is complete. Afterwards the screws are deleted below one
// handle and the rose in the sum. When the first copy is put back, the screws return with it and
// the rose does not, because the sum no longer has it.
TEST_F(Sums, APositionThatAnEditorPutsBackHasThePartsThatItsSumHas) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  const Y_ListPos pos = PosOf(gross);
  auto kopie = gross.CreateCopy(posTab), weitere = gross.CreateCopy(posTab);
  ASSERT_TRUE(griff2.DeleteFolgeZubehoer(griff2.GetFolgeZubehoerListe()->pFirst()->GetKid()));  // the screws
  ASSERT_TRUE(summe.DeleteZubehoer(summe.GetZubehoerListe()->pElement(1)->GetKid()));           // the rose
  ASSERT_TRUE(posTab->UpdateAt(pos, std::move(kopie)) && posTab->AktualisiereAlles());
  // The table now holds the copy, so the handle is reached through the position rather than
  // through the references of the fixture.
  EXPECT_EQ(posTab->pCurr(pos)->GetZubehoerListe()->pFirst()->GetFolgeZubehoerListe()->Anzahl(), 1);
  EXPECT_EQ(Summe(), gesamt - 5 * 2.40);

  const Y_ID griff = posTab->pCurr(pos)->GetZubehoerListe()->pFirst()->GetKid();
  // Even after the handle has left the sum, the second old copy must not bring the rose back. All
  // five handles stay without it: 678 - 12 = 666.
  ASSERT_TRUE(Y_SumZubehoerManager(posTab).RemoveZubehoerRefFromSumZubehoer(griff));
  EXPECT_TRUE(posTab->UpdateAt(pos, std::move(weitere)));
  EXPECT_EQ(Summe(), gesamt - 5 * 2.40);
  EXPECT_EQ(GetMeldungen(), "");
}

// By then the rose is deleted in another sum. The customer reads it below this position again, and pays for it.
TEST_F(Sums, APositionThatAnEditorPutsBackLeavesASumThatItNeverJoined) {
  // The copy remembers the first sum, which is then removed. The second sum loses its rose while
  // it also holds the handle of the large screen. The returning handle does not join it and keeps
  // its rose, so just the two handles of the small screen are cheaper: 678 - 2 x 2.40 = 673.20.
  Y_ListPos alte = PosOf(AddSumme(griff1));
  auto kopie = gross.CreateCopy(posTab);
  ASSERT_TRUE(posTab->RemoveAt(alte));
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  ASSERT_TRUE(summe.DeleteZubehoer(summe.GetZubehoerListe()->pElement(1)->GetKid()));
  ASSERT_TRUE(posTab->UpdateAt(PosOf(gross), std::move(kopie)));
  EXPECT_EQ(Summe(), gesamt - 2 * 2.40);
  EXPECT_EQ(GetMeldungen(), "");
}

// It is in no total of the quote: who copies, orders or bills the position without the sum has never seen it.
TEST_F(Sums, APriceTypedForASummedAccessoryCountsNowhereAlsoInCopiesAndOrders) {
  // While a handle is summed, the price that counts is that of the sum. Prices typed below it, for
  // the handle or for its screws, must leave the total at 678 and tell the user so.
  AddSumme(griff1);
  IPosTabEntry* const schrauben = griff2.GetFolgeZubehoerListe()->pFirst();
  for (IPosTabEntry* entry : {static_cast<IPosTabEntry*>(&griff2), schrauben}) {
    bool changed = false;
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed));
    EXPECT_EQ(Summe(), gesamt);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_DER_SUMME"));
    errors.Clear();

    Y_Error error;
    // The purchase price is reported in the same way as the selling price.
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeEkPreisTo(Betrag(3), true, false, changed, error));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_DER_SUMME")) << "a purchase order would ask for 3.00";
    errors.Clear();
  }
  // Hiding the price below the position suggests that it is not billed, hence the message. Setting
  // it off against the screen does not, so no message may appear.
  griff2.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());  // the sum bills it all the same
  EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_DER_SUMME"));
  errors.Clear();
  griff2.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());  // where it is shown changes no price
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &gross), {}));
  // A copy of the position without the sum counts its handles itself, at the price offered in the
  // sum and not at the 900 typed: 3 x (110 + 37.60) = 442.80.
  EXPECT_EQ(Summe(), gesamt + 3 * (110 + 37.60));

  auto& auftrag = Neu<Y_Auftrag>();
  Y_BelegListe geaendert;
  Y_PosUebDataListe auftraege;
  // The order takes the large screen alone and must come to the same 442.80.
  Y_PosUebAuftraege::Add(auftraege, gross.GetKid(), gross.GetUebergebbareStk());
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(3 * (110 + 37.60)));
  EXPECT_EQ(GetMeldungen(), "");
}

// Offset into the screens they would be taxed like these. The order takes all pieces, but not the sum.
TEST_F(Sums, WhatIsSoldWithoutItsSumIsTaxedAsThere) {
  // The offset handles would be taxed at 19 % with their screens, but the sum sets 7 % for them.
  // This has to hold in the quote, for a piece that is split off, and in an order that leaves the
  // sum behind.
  for (Y_ZubehoerEntry* griff : {&griff1, &griff2})
    griff->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  Update(klein);
  Update(gross);
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.SetMwst(Stammdaten::Mwst7);
  EXPECT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst7);  // also where nobody tells the table: it may be billed alone
  Update(summe);
  Y_Error error;
  ASSERT_TRUE(posTab->AddTail(Y_BelegManager::SplittPosition(posTab, &gross, 1, error)) && beleg->AktualisiereAlles());
  // The screens make 490 x 1.19 = 583.10 and the handles 188 x 1.07 = 201.16, together 784.26.
  const double brutto = 490 * 1.19 + 188 * 1.07;
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(brutto));

  auto& auftrag = Neu<Y_Auftrag>();
  Y_BelegListe geaendert;
  Y_PosUebDataListe auftraege;
  // Every line but the sum is handed over, including the piece that was split off.
  for (const IPositionEntry* position : *posTab)
    if (position != &summe) Y_PosUebAuftraege::Add(auftraege, position->GetKid(), position->GetUebergebbareStk());
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(brutto));
}

// The order has the sum of the other handles already when the second screen comes: 657.48 at 19 %, 201.16 at 7 %.
TEST_F(Sums, SoIsWhatIsSoldWithOneOfItsTwoSums) {
  // Each screen gets a second, plain handle at 12.50, which makes two sums with different tax. The
  // net amount at 19 % is 490 + 5 x 12.50 = 552.50.
  const Y_ZubehoerEntry& griff = AddZubehoer(klein, Artikel::Griff);
  AddZubehoer(gross, Artikel::Griff);
  for (Y_ZubehoerEntry* schloss : {&griff1, &griff2})
    schloss->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  Y_SumZubehoerEntry& fehlende = AddSumme(griff1);
  fehlende.SetMwst(Stammdaten::Mwst7);
  Update(fehlende);
  Y_SumZubehoerEntry& summe = AddSumme(griff);

  auto& auftrag = Neu<Y_Auftrag>();
  // The lines are handed over one at a time, so the order already has a sum when the large screen
  // arrives. The lock handle of that screen must not take the tax or the place of the sum that is
  // there.
  for (const IPositionEntry* position : std::initializer_list<const IPositionEntry*>{&klein, &summe, &gross}) {
    Y_BelegListe geaendert;
    Y_PosUebDataListe auftraege;
    Y_PosUebAuftraege::Add(auftraege, position->GetKid(), position->GetUebergebbareStk());
    ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege) && auftrag.AktualisiereAlles());
  }
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(858.64));
}

// Of each handle, 2.40 are for its rose.
TEST_F(Sums, SoIsAPartOfWhatIsSoldWithoutItsSum) {
  // Now the rate differs for a single part of the sum: the rose is taxed at 7 %, and the handle
  // with its screws stays at 19 %.
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.GetZubehoerListe()->pElement(1)->SetMwst(Stammdaten::Mwst7);
  Update(summe);
  // Tax and goods group are set on one summed handle, once during an edit of that handle and once
  // directly. Both ways have to report the tax and put the goods group of the sum back.
  for (const bool bearbeitet : {true, false}) {  // what one handle has by itself is in no total
    std::optional<Y_PosTabEntryAccess> bearbeitung;
    if (bearbeitet) bearbeitung.emplace(&griff2);
    griff2.SetMwst(Stammdaten::Mwst7);
    griff2.SetWarenGruppe(Stammdaten::Tueren);
    if (bearbeitet) griff2.SetDirty(IPosTabEntry::CausePreis);
    else Update(gross);
    // The edit ends here, before the messages and the values are looked at.
    bearbeitung.reset();
    EXPECT_TRUE(errors.Has(L"ERF_HINT_STEUER_DER_SUMME"));
    EXPECT_EQ(griff2.GetWarenGruppe(), summe.GetWarenGruppe());
    errors.Clear();
  }
  // The five roses cost 5 x 2.40 = 12, so 666 x 1.19 + 12 x 1.07 = 805.38. The order without the
  // sum has to arrive at the same amount.
  const double brutto = (gesamt - 12) * 1.19 + 12 * 1.07;
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(brutto));

  auto& auftrag = Neu<Y_Auftrag>();
  Y_BelegListe geaendert;
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* position : {&klein, &gross})
    Y_PosUebAuftraege::Add(auftraege, position->GetKid(), position->GetUebergebbareStk());
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(brutto));
}

// With the hooks off, the handle gets a price of 900 of its own, a state the sum knows nothing of.
// After saving and loading, removing the sum has to give its handles the price of the sum: 678
// instead of a total with the 900.
TEST_F(Sums, TheirPriceIsThatOfTheAccessoriesInAnOlderDocumentTooWhichLeaveWithIt) {
  const Y_ID summe = AddSumme(griff1).GetKid();
  {
    const Y_PosTabModeScope wieFrueher(*posTab, Y_PosTab::OhneHooks);
    bool changed = false;
    ASSERT_TRUE(griff2.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed));
  }
  // From here on the fixture works on the loaded document. The references to screens and handles
  // still point into the one before, which is why the sum was remembered by its id.
  beleg = &SpeichereUndLade(*beleg);
  posTab = beleg->GetPositionsDaten();
  Y_ListPos pos;
  ASSERT_TRUE(posTab->pFindKey(summe, pos) && posTab->RemoveAt(pos));
  EXPECT_EQ(Summe(), gesamt);
}

// There an accessory that was exchanged stayed listed.
TEST_F(Sums, FollowTheirAccessoriesInAnOlderDocumentAlsoWhenTheyListOneThatIsGone) {
  // An id that no accessory in the table has is added to the list of the sum. Renewing the
  // document has to pass over it without a message and still count the five handles that exist.
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.GetBezug().AddTail(Y_KidFactory::GetNewKid());
  EXPECT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(gesamt));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The sum disappears without the handles being told, so they are billed nowhere and the total
// falls to 490. Renewing the evaluation of the document has to notice this and bill them below
// their screens again.
TEST_F(Sums, AccessoriesWhoseSumAnOlderDocumentHasLostArePaidForAgainWhenItIsRenewed) {
  const Y_SumZubehoerEntry& summe = AddSumme(griff1);
  {
    const Y_PosTabModeScope wieFrueher(*posTab, Y_PosTab::OhneHooks);
    ASSERT_TRUE(posTab->RemoveAt(PosOf(summe)));
  }
  ASSERT_EQ(Summe(), 490);
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr)) << GetMeldungen();
  EXPECT_EQ(Summe(), gesamt);
}

// The price of 900 is typed in a copy of the position. It comes back either through the accessory
// alone or with the whole position, and both ways have to report it and drop it: once the sum is
// removed, the total is 678.
TEST_F(Sums, HaveOnePriceWhateverWasTypedInTheCopyOfAnEditor) {
  const Y_ID summe = AddSumme(griff1).GetKid(), griff = griff2.GetKid();
  Y_ListPos pos = PosOf(gross);
  for (const bool alsGanzes : {false, true}) {
    // The copy is taken from the table anew in each pass, and the handle is found in it by its id.
    auto kopie = posTab->pCurr(pos)->CreateCopy(posTab);
    bool changed = false;
    ASSERT_TRUE(
        kopie->FindZubehoer(griff)->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed));
    ASSERT_TRUE(alsGanzes ? posTab->UpdateAt(pos, std::move(kopie))
                          : posTab->pCurr(pos)->UpdateZubehoer(griff, kopie->FindZubehoer(griff)));
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_DER_SUMME"));
    errors.Clear();
  }
  ASSERT_TRUE(posTab->pFindKey(summe, pos) && posTab->RemoveAt(pos));
  EXPECT_EQ(Summe(), gesamt);
}

// An exchanged handle is another object in the same place. The sum has to count the copy instead
// of the old one: not 3 because it lost one, and not 7 because it kept both.
TEST_F(Sums, TakeInACopyThatStandsInPlaceOfOneOfTheirAccessories) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  auto kopie = Make<Y_ZubehoerEntry>(&klein);
  ASSERT_TRUE(kopie->CopyFrom(&griff1) && klein.ExchangeZubehoer(griff1.GetKid(), std::move(kopie)));
  Update(klein);
  EXPECT_EQ(Menge(&griffe), 5);
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// Deleting in a copy must not reach the sum before the copy is accepted. In the first pass the
// copy is thrown away and everything stays at 5 handles and 10 screws; in the second it goes into
// the table, and 2 and 4 are left.
TEST_F(Sums, LoseAnAccessoryOnceTheCopyInWhichItWasDeletedGoesIntoTheTable) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  const Y_ID kid = griff2.GetKid();
  for (const bool abgebrochen : {true, false}) {
    auto kopie = gross.CreateCopy(posTab);
    IZubehoerEntry& griff = *kopie->FindZubehoer(kid);
    // The screws are deleted first and the handle after them, so the sum has to cope with a handle
    // that had already lost a part.
    ASSERT_TRUE(griff.DeleteFolgeZubehoer(griff.GetFolgeZubehoerListe()->pFirst()->GetKid()) &&
                kopie->DeleteZubehoer(griff.GetKid()));
    ASSERT_TRUE(abgebrochen || posTab->UpdateAt(PosOf(gross), std::move(kopie)));
    EXPECT_EQ(Summe(), gesamt - (abgebrochen ? 0 : 3 * 37.60));
    EXPECT_EQ(Menge(&griffe), abgebrochen ? 5 : 2);
    EXPECT_EQ(Menge(griffe.GetZubehoerListe()->pFirst()), abgebrochen ? 10 : 4);
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// The same holds for the parts alone. A cancelled copy changes nothing; an accepted one takes
// screws and rose from the three handles of the large screen, 3 x 2.70 = 8.10, while the handles
// stay in the total.
TEST_F(Sums, LoseThePartsOfAnAccessoryOnceTheCopyInWhichTheyWereDeletedIsGivenBack) {
  AddSumme(griff1);
  for (const bool abgebrochen : {true, false}) {
    const auto kopie = griff2.CreateCopy(&gross);
    kopie->RemoveAllFolgeZubehoere();
    ASSERT_TRUE(abgebrochen || gross.UpdateZubehoer(griff2.GetKid(), kopie.get()));
    EXPECT_EQ(Summe(), gesamt - (abgebrochen ? 0 : 3 * 2.70));
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// A handle can be freed from the sum in a copy or directly in the table. It is then billed below
// its screen and must not be gathered again, so the total stays at 678 while the sum shrinks from
// 5 to 2 and then to none.
TEST_F(Sums, LeaveAnAccessoryAloneThatWasTakenOutInTheCopyOfAnEditorOrInTheTable) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  auto kopie = gross.CreateCopy(posTab);
  ASSERT_TRUE(kopie->FindZubehoer(griff2.GetKid())->ResetSummiertesZubehoer() &&
              posTab->UpdateAt(PosOf(gross), std::move(kopie)));
  EXPECT_EQ(Menge(&griffe), 2);
  EXPECT_EQ(Summe(), gesamt);
  ASSERT_TRUE(griff1.ResetSummiertesZubehoer());
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(Menge(griffe.GetZubehoerListe()->pFirst()), 0);
}

// The changes arrive through CopyFrom on the line itself, not by replacing it in the table. The
// sum has to hear of the handle that was added and of the screws that were deleted.
TEST_F(Sums, HearOfWhatWasChangedInACopyAlsoWhenTheLineItselfTakesItOver) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  const Y_ID summe = griffe.GetKid(), kid = griff2.GetKid();
  const auto kopie = gross.CreateCopy(posTab);
  auto weiterer = Make<Y_ZubehoerEntry>(kopie.get());
  IZubehoerEntry& griff = *kopie->FindZubehoer(kid);
  // The order matters: the second handle is copied while the first still has its screws. So the
  // sum holds 2 + 3 + 3 = 8 handles, but 2 x 2 + 3 x 2 = 10 screws.
  ASSERT_TRUE(weiterer->CopyFrom(&griff) && kopie->AppendZubehoer(std::move(weiterer)) &&
              griff.DeleteFolgeZubehoer(griff.GetFolgeZubehoerListe()->pFirst()->GetKid()) &&
              gross.CopyFrom(kopie.get()));
  Update(gross);
  EXPECT_EQ(Menge(&griffe), 8);
  EXPECT_EQ(Menge(griffe.GetZubehoerListe()->pFirst()), 10);

  Y_PositionsListe geaenderte;
  geaenderte.AddTail(kopie.get());
  // The first handle is now deleted in the same copy, which goes back through the document. The 3
  // handles copied from it remain with the 2 of the small screen. The table is fetched again
  // afterwards, and the sum is found by its id.
  ASSERT_TRUE(kopie->DeleteZubehoer(kid) && beleg->UpdatePositionen(geaenderte));
  posTab = beleg->GetPositionsDaten();
  EXPECT_EQ(Menge(posTab->pFindPosition(summe)), 5);
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// The copy of the sum is older than the change below the screen. It goes back once through the
// line itself and once in its place, and neither way may undo what happened meanwhile.
TEST_F(Sums, KnowWhatHasLeftOrJoinedSinceAnEditorMadeACopyOfThem) {
  const Y_ID summe = AddSumme(griff1).GetKid();
  Y_ListPos pos;
  ASSERT_TRUE(posTab->pFindKey(summe, pos));
  for (const bool dazu : {false, true}) {
    IPositionEntry* const griffe = posTab->pCurr(pos);
    auto kopie = griffe->CreateCopy(posTab);
    auto weiterer = Make<Y_ZubehoerEntry>(&gross);
    ASSERT_TRUE(weiterer->CopyFrom(&griff1));
    // First a handle leaves, then one joins. The old copy still lists the deleted handle in the
    // first pass and does not know the new one in the second, but the result must be 2 and then 5.
    ASSERT_TRUE(dazu ? gross.AppendZubehoer(std::move(weiterer)) : gross.DeleteZubehoer(griff2.GetKid()));
    Update(gross);
    ASSERT_TRUE(dazu ? posTab->UpdateAt(pos, std::move(kopie))
                     : griffe->CopyFrom(kopie.get()) && posTab->UpdateAt(pos, griffe));
    EXPECT_EQ(Menge(posTab->pCurr(pos)), dazu ? 5 : 2);
    EXPECT_EQ(Menge(posTab->pCurr(pos)->GetZubehoerListe()->pFirst()), dazu ? 10 : 4);
  }
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// The sum is taken along with the large screen alone, both by copying and by ordering. The new
// document may bill just the three handles of that screen, 3 x (110 + 37.60) = 442.80, and the
// user is told that the sum was taken in part.
TEST_F(Sums, WhoTakesASumWithOneOfItsPositionsPaysForTheHandlesOfThat) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  Y_PositionsListe gewaehlt;
  Y_PosUebDataListe auftraege;
  for (IPositionEntry* position : {static_cast<IPositionEntry*>(&gross), static_cast<IPositionEntry*>(&summe)}) {
    gewaehlt.AddTail(position);
    Y_PosUebAuftraege::Add(auftraege, position->GetKid(), position->GetUebergebbareStk());
  }
  IBeleg &kopie = Neu(L"Y_Angebot"), &auftrag = Neu<Y_Auftrag>();
  Y_BelegListe geaendert;
  ASSERT_TRUE(kopie.KopierePositionen(gewaehlt, {}) &&
              auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege));
  for (IBeleg* neuer : {&kopie, &auftrag}) {
    ASSERT_TRUE(neuer->AktualisiereAlles());
    EXPECT_EQ(neuer->GetBelegPositionsSumme(Mandant), Betrag(3 * (110 + 37.60))) << neuer->ClassName().ToUtf8();
  }
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ZUBEHOERSUMME_TEILWEISE")) << GetMeldungen();
  IBeleg& nurGriffe = Neu(L"Y_Angebot");  // without any of the positions it is an article
  gewaehlt.RemoveAll();
  gewaehlt.AddTail(&summe);
  ASSERT_TRUE(nurGriffe.KopierePositionen(gewaehlt, {}) && nurGriffe.AktualisiereAlles());
  EXPECT_EQ(nurGriffe.GetBelegPositionsSumme(Mandant), summe.GetAuszuweisendenGesamtPreis(Mandant));
  // The sum taken alone has to keep its full price, which is more than the three handles of the
  // large screen cost.
  EXPECT_GT(summe.GetAuszuweisendenGesamtPreis(Mandant), Betrag(3 * 37.60));

  IBeleg &alles = Neu(L"Y_AusgehendeAnfrage", beleg), &einzeln = Neu(L"Y_AusgehendeAnfrage", beleg);
  // The list already holds the large screen and the sum; the small screen is added, and the number
  // of pieces of the first entry is set for this kind of document. Taking all lines one by one
  // then has to cost the same as taking them together.
  Y_PosUebAuftraege::Add(auftraege, klein.GetKid(), klein.GetAnTransferBelegUebergebbareStk());
  auftraege.pFirst()->Stuecke = gross.GetAnTransferBelegUebergebbareStk();
  ASSERT_TRUE(alles.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert, {}) &&
              einzeln.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege));
  EXPECT_EQ(einzeln.GetBelegPositionsSumme(Mandant), alles.GetBelegPositionsSumme(Mandant)) << "purchase prices";
}

// The sum itself has an accessory: three plain handles at 10, which belong to no screen. Copying
// has to carry these 30 along, whether the whole table is copied (30 + 678) or the sum alone (30 +
// 188).
TEST_F(Sums, ACopyHasWhatWasAddedBelowThemToo) {
  const Y_SumZubehoerEntry& summe = AddSumme(griff1);
  Y_ZubehoerEntry& eigenes = AddZubehoer(*posTab->pLast(), Artikel::Griff);
  eigenes.SetStueck(3);
  bool changed = false;
  ASSERT_TRUE(eigenes.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(10), changed));
  for (const bool aufWunsch : {false, true}) {
    // As an option the accessory is still billed in the copy, but the user has to be told. The
    // number of messages is compared with the flag: one message if it is an option, none
    // otherwise.
    if (aufWunsch) eigenes.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    for (const bool allein : {false, true}) {
      Y_PositionsListe gewaehlt;
      for (IPositionEntry* position : *posTab)
        if (!allein || position == &summe) gewaehlt.AddTail(position);
      IBeleg& kopie = Neu(L"Y_Angebot");
      ASSERT_TRUE(kopie.KopierePositionen(gewaehlt, {}) && kopie.AktualisiereAlles());
      EXPECT_EQ(kopie.GetBelegPositionsSumme(Mandant), Betrag(30 + (allein ? 188 : gesamt)));
      EXPECT_EQ(errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET"), aufWunsch) << "he has not ordered it yet";
      EXPECT_EQ(errors.messages.size(), aufWunsch) << GetMeldungen();
      errors.Clear();
    }
  }
}

// One copy is made before the sum exists and one after. The first does not know that its handle is
// summed and would bill it a second time; the second relies on a sum that is gone by then and
// would not bill it at all.
TEST_F(Sums, BillEachAccessoryOnceWhenTheCopyOfAnEditorIsOlderThanTheyAre) {
  auto ohneSumme = gross.CreateCopy(posTab);
  const Y_ID summe = AddSumme(griff1).GetKid();
  auto mitSumme = gross.CreateCopy(posTab);
  Y_ListPos pos = PosOf(gross);
  ASSERT_TRUE(posTab->UpdateAt(pos, std::move(ohneSumme)));
  EXPECT_EQ(Summe(), gesamt);
  // Looking up the sum has overwritten the position, so the large screen is addressed by its
  // place, index 1.
  ASSERT_TRUE(posTab->pFindKey(summe, pos) && posTab->RemoveAt(pos) &&
              posTab->UpdateAt(Y_ListPos(1), std::move(mitSumme)));
  EXPECT_EQ(Summe(), gesamt);
}

// The same two copies, now of the handle alone. It is either exchanged as an object or overwritten
// by CopyFrom, and after each step the total has to be 678.
TEST_F(Sums, BillAnAccessoryOnceWhenACopyOfItselfIsOlderThanTheyAre) {
  const Y_ID kid = griff2.GetKid();
  for (const bool getauscht : {false, true}) {
    const auto setze = [&](std::unique_ptr<IZubehoerEntry> kopie) {
      Verlange(
          getauscht ? gross.ExchangeZubehoer(kid, std::move(kopie)) : gross.FindZubehoer(kid)->CopyFrom(kopie.get()),
          "copy");
      Update(gross);
      return Summe();
    };
    auto ohneSumme = gross.FindZubehoer(kid)->CreateCopy(&gross);
    // The handle is looked up by id each time, because exchanging it replaces the object that the
    // fixture refers to.
    const Y_ID summe = AddSumme(dynamic_cast<Y_ZubehoerEntry&>(*gross.FindZubehoer(kid))).GetKid();
    auto mitSumme = gross.FindZubehoer(kid)->CreateCopy(&gross);
    EXPECT_EQ(setze(std::move(ohneSumme)), gesamt);
    // A copy of the copy is handed over, so that the original is still there for the step after
    // the sum is removed.
    EXPECT_EQ(setze(mitSumme->CreateCopy(&gross)), gesamt);
    Y_ListPos pos;
    ASSERT_TRUE(posTab->pFindKey(summe, pos) && posTab->RemoveAt(pos));
    EXPECT_EQ(setze(std::move(mitSumme)), gesamt);
  }
}

// An editor removes the small screen in a copy of the table. Before that copy is accepted, one of
// the two small screens goes into an order.
TEST_F(Sums, HoldTheHandleAndTheJointOfAScreenThatWasRemovedInACopyButSoldMeanwhile) {
  AddSumme(griff1);
  AddAbdichtung();
  auto kopie = posTab->CreateCopy(nullptr);
  ASSERT_TRUE(kopie->RemoveAt(PosOf(klein)));
  Y_BelegListe geaendert;
  Y_PosUebDataListe auftraege;
  Y_PosUebAuftraege::Add(auftraege, klein.GetKid(), klein.GetUebergebbareStk().First(1));
  ASSERT_TRUE(Neu(L"Y_Auftrag").UebernehmePositionenAusBeleg(beleg, geaendert, auftraege)) << GetMeldungen();
  ASSERT_TRUE(beleg->SetPositionen(std::move(kopie)));
  // The piece that was sold has to stay in the quote, with its handle and its joint: 80 + 330 for
  // the screens, 4 x 37.60 = 150.40 for the handles and 18 x 4.50 = 81 for the joint, 641.40 in
  // all.
  EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), Betrag(80 + 3 * 110 + 4 * 37.60 + (3 + 3 * 5) * 4.50));
}

// The copy of the order still contains every screen, although all of them have gone back to the
// quote meanwhile. When it is accepted, neither the screens nor the sum of their handles may be
// billed in the order again.
TEST_F(Sums, ForgetTheHandlesOfScreensThatWentBackToTheQuoteWhileACopyOfAllLinesWasOpen) {
  AddSumme(griff1);
  IBeleg& auftrag = Folge<Y_Auftrag>(*beleg);
  auto kopie = auftrag.GetPositionsDaten()->CreateCopy(nullptr);
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));
  ASSERT_TRUE(auftrag.SetPositionen(std::move(kopie))) << GetMeldungen();
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(0));
}

// The copy of the window is older than the joint, so it knows nothing of belonging to it. After it
// is put back and one piece is split off, the joint still has to go around both parts: 21 m and
// 94.50.
TEST_F(Sums, AJointHasAllOfAWindowThatIsSplitAlsoWhenAnEditorHeldAnOlderCopyOfThat) {
  const Y_ID kid = gross.GetKid();
  auto fenster = gross.CreateCopy(posTab);
  AddAbdichtung();
  ASSERT_TRUE(posTab->UpdateAt(PosOf(gross), std::move(fenster)));
  Y_Error error;
  ASSERT_TRUE(posTab->AddHead(Y_BelegManager::SplittPosition(posTab, posTab->pFindPosition(kid), 1, error)));
  EXPECT_EQ(Summe(), gesamt + 94.50);
}

TEST_F(Sums, AJointThatAnEditorHoldsGoesAroundTheWindowsThatWereSplitOffMeanwhileButNotAroundWhatWasTakenOut) {
  const Y_ID kid = AddAbdichtung().GetKid();
  // The joint is looked up at every use, since putting a copy into the table replaces the object.
  const auto fuge = [&]() -> Y_SumPosTabEntry& { return dynamic_cast<Y_SumPosTabEntry&>(*posTab->pFindPosition(kid)); };
  const auto teileGross = [&] {
    Y_Error error;
    Verlange(posTab->AddHead(Y_BelegManager::SplittPosition(posTab, &gross, 1, error)), "split");
  };
  auto kopie = fuge().CreateCopy(posTab);
  teileGross();
  // The copy was made before the split and lists the large screen alone, without the part that
  // came off. It is put back first through the line itself and then as a new object, and both
  // times the joint has to keep its 21 m.
  ASSERT_TRUE(fuge().CopyFrom(kopie.get()) && posTab->UpdateAt(PosOf(fuge()), &fuge()));
  EXPECT_EQ(Summe(), gesamt + 94.50);
  ASSERT_TRUE(posTab->UpdateAt(PosOf(fuge()), std::move(kopie)));
  EXPECT_EQ(Summe(), gesamt + 94.50);

  kopie = fuge().CreateCopy(posTab);
  // This time the user has taken the large screen out of the joint on purpose. Another split of
  // that screen must not bring it back, so the joint stays at the 2 x 3 = 6 m of the small one.
  ASSERT_TRUE(dynamic_cast<Y_SumPosTabEntry&>(*kopie).SetPosBezugsListe({klein.GetKid()}) &&
              posTab->UpdateAt(PosOf(fuge()), std::move(kopie)));
  teileGross();
  EXPECT_DOUBLE_EQ(Menge(&fuge()), 2 * 3);
}

// The first sum is inserted between the two screens and gathers the handle above it. The second,
// at the end of the table, takes the handles below the first, so 2 and 3 handles are summed and
// none twice.
TEST_F(Sums, ASumEndsAtThePreviousSumOfItsArticle) {
  auto erste = Make<Y_SumZubehoerEntry>(posTab);
  ASSERT_TRUE(erste->SetRefZubehoerTo(&griff1) && posTab->InsertAfter(PosOf(klein), std::move(erste)));
  EXPECT_FALSE(griff2.IsSummiertesZubehoer());
  EXPECT_EQ(Menge(&AddSumme(griff2)), 3);
  EXPECT_EQ(Menge(posTab->pElement(1)), 2);
}

// Each handle gets the same screw a second time, once per handle at 0.15. The five additional
// screws cost 0.75 and must remain a part of their own instead of merging with the ten others.
TEST_F(Sums, AnArticleThatAPartsListNamesTwiceIsSummedTwice) {
  for (Y_ZubehoerEntry* griff : {&griff1, &griff2})
    ASSERT_TRUE(griff->AppendFolgeZubehoer(Fill<Y_StueckListEntry>(griff, Artikel::Schraube)));
  AddSumme(griff1);
  EXPECT_EQ(Summe(), gesamt + 0.75);

  IBeleg& auftrag = SpeichereUndLade(Folge<Y_Auftrag>(*beleg));
  ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles());
  const Y_ZubehoerListe& teile = *auftrag.GetPositionsDaten()->pElement(2)->GetZubehoerListe();
  EXPECT_EQ(Menge(teile.pElement(0)), 10);
  EXPECT_EQ(Menge(teile.pElement(2)), 5);
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(gesamt + 0.75));
  EXPECT_EQ(GetMeldungen(), "");
}

// The handle, its screw, the sum and the screw of the sum all get new ids. The links between them
// have to follow, or the screws could no longer be counted.
TEST_F(Sums, NewIdsKeepTheReferences) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  for (IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{&griff1, griff1.GetFolgeZubehoerListe()->pElement(0),
                                                                  &summe, summe.GetZubehoerListe()->pElement(0)})
    ASSERT_TRUE(entry->ChangeIdTo(Y_KidFactory::GetNewKid())) << entry->ClassName().ToUtf8();
  Update(summe);
  EXPECT_EQ(Menge(summe.GetZubehoerListe()->pElement(0)), 10);
  // With the handle of the small screen deleted, 3 x 2 = 6 screws remain, which shows that its new
  // id is also used when it leaves.
  ASSERT_TRUE(klein.DeleteZubehoer(griff1.GetKid()) && posTab->AktualisiereAlles());
  EXPECT_EQ(Menge(summe.GetZubehoerListe()->pElement(0)), 6);
  EXPECT_EQ(GetMeldungen(), "");
}

// A plain article that takes over a sum keeps its price, 188 for the handles and 94.50 for the
// joint. The parts of the sum turn into ordinary accessories of the article.
TEST_F(Sums, BecomePlainArticles) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  const Y_SumPosTabEntry& fuge = AddAbdichtung();
  const auto a = Make<Y_ArtikelEntry>(posTab), b = Make<Y_ArtikelEntry>(posTab);
  ASSERT_TRUE(a->CopyFromSumZubehoerEntry(&griffe) && b->CopyFromSumPosTabEntry(&fuge));
  EXPECT_EQ(Preis(*a), 188);
  EXPECT_EQ(Preis(*b), 94.50);
  EXPECT_TRUE(a->GetZubehoerListe()->pElement(0)->IsZubehoerEntry());
}

// Copied alone into a new order, the sums have no positions to count there. They become articles
// that carry the quantity and the price of the original.
TEST_F(Sums, CopiesOfThemStandAloneAtTheSamePrice) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  const Y_SumPosTabEntry& fuge = AddAbdichtung();
  // Document and table of the fixture now belong to the new order, while the sums and the large
  // screen are still lines of the quote.
  posTab = (beleg = &Neu<Y_Auftrag>())->GetPositionsDaten();
  EXPECT_TRUE(Add(Y_BelegManager::CreatePositionsKopie(posTab, &griffe)).IsArtikelEntry());
  EXPECT_EQ(Summe(), 188);
  EXPECT_TRUE(Add(Y_BelegManager::CreatePositionsKopieForFertigung(posTab, &fuge)).IsArtikelEntry());
  EXPECT_EQ(Summe(), 188 + 94.50);

  // The copy of an option must not be an option, nor refer to sums that stay behind in the quote.
  // The screen and its three handles are then billed in full, 3 x 147.60 = 442.80.
  gross.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  IPositionEntry& gitter = Add(Y_BelegManager::CreatePositionsKopieForFertigung(posTab, &gross));
  EXPECT_FALSE(gitter.IsAlternativ() || gitter.HasRefToSumPosTabEntry() || gitter.HasRefToSumZubehoerEntry());
  EXPECT_EQ(Summe(), 188 + 94.50 + 3 * (110 + 37.60));
  EXPECT_EQ(GetMeldungen(), "");
}

// The copied handle goes into a position of one piece that costs nothing itself. It does not
// belong to the sum, although its source does, and so adds its own 37.60.
TEST_F(Sums, CopiesOfSummedAccessoriesAndTheirPartsCountForThemselves) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  IPositionEntry& neu = AddPosition(*beleg, 1, 0);
  ASSERT_TRUE(neu.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&neu, &griff1)));
  EXPECT_EQ(Summe(), gesamt + 37.60);

  IZubehoerEntry& griff = *neu.GetZubehoerListe()->pFirst();
  const IFolgeZubehoerEntry* const rosette = griff1.GetFolgeZubehoerListe()->pLast();
  // Another rose is copied from the summed handle and adds 2.40, which makes 40 for the copied
  // handle.
  ASSERT_TRUE(griff.AppendFolgeZubehoer(Y_BelegManager::CreateFolgeZubehoerKopie(&griff, rosette)));
  EXPECT_EQ(Summe(), gesamt + 40);

  // The part of a sum is copied with the quantity that was summed: five roses at 2.40 add 12. It
  // has to become an ordinary accessory, as there is no sum above it here.
  ASSERT_TRUE(neu.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&neu, griffe.GetZubehoerListe()->pLast())));
  EXPECT_TRUE(neu.GetZubehoerListe()->pLast()->IsZubehoerEntry());
  EXPECT_EQ(Summe(), gesamt + 40 + 5 * 2.40);
  EXPECT_EQ(GetMeldungen(), "");
}

// Two of the three large screens move to a line of their own behind the rest. Handles and joint
// have to count both lines, so the total stays at 772.50.
TEST_F(Sums, PiecesThatAreSplitOffStayInThem) {
  AddSumme(griff1);
  AddAbdichtung();
  Y_Error error;
  ASSERT_TRUE(posTab->InsertAfter(PosOf(gross), Y_BelegManager::SplittPosition(posTab, &gross, 2, error)));
  EXPECT_EQ(Summe(), gesamt + 94.50);

  posTab = (beleg = &SpeichereUndLade(*beleg))->GetPositionsDaten();
  // Index 2 is the line that was split off. Removing it after loading takes away two screens with
  // their handles and 5 m of joint each, 2 x 170.10 = 340.20, which proves that the references
  // were saved as well.
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(2)));
  EXPECT_EQ(Summe(), gesamt + 94.50 - 2 * (110 + 37.60 + 5 * 4.50));
  EXPECT_EQ(GetMeldungen(), "");
}

// The line that is split off is destroyed at once and is at no time part of the table. The sum
// must not count it or look for it later: with four large screens it has 2 + 4 = 6 handles.
TEST_F(Sums, ASplitThatIsThrownAwayLeavesNoTraceInThem) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  Y_Error error;
  ASSERT_TRUE(Y_BelegManager::SplittPosition(posTab, &gross, 2, error));
  gross.SetStueck(4);
  EXPECT_TRUE(posTab->AktualisiereAlles());
  EXPECT_EQ(Menge(&griffe), 6);
  EXPECT_EQ(GetMeldungen(), "");
}

// Taking the position out and putting it at the head of the table is a move. Its handle and its
// joint have to be counted again when it comes back, although it now stands in another place.
TEST_F(Sums, APositionThatIsTakenOutAndPutBackCountsAsBefore) {
  AddSumme(griff1);
  AddAbdichtung();
  ASSERT_TRUE(posTab->AddHead(posTab->ExtractAliveAt(PosOf(gross))));
  EXPECT_EQ(Summe(), gesamt + 94.50);
  EXPECT_EQ(GetMeldungen(), "");
}

// One handle has no screws when the sum is made. The sum has them for the first handle and makes
// both alike, so there are 10 and the total is 678. After the sum is removed, the handle keeps the
// screws it was given.
TEST_F(Sums, AnAccessoryThatLacksAPartOfTheSumGetsIt) {
  ASSERT_TRUE(griff2.DeleteFolgeZubehoer(griff2.GetFolgeZubehoerListe()->pFirst()->GetKid()));  // the screws
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  EXPECT_EQ(Menge(griffe.GetZubehoerListe()->pFirst()), 10);
  EXPECT_EQ(Summe(), gesamt);
  ASSERT_TRUE(posTab->RemoveAt(PosOf(griffe)));
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// The opposite case: a part is deleted below one handle after the sum was made. Two handles with
// two screws each save 4 x 0.15 = 0.60, and neither renewing the position nor updating the sum may
// bring the screws back.
TEST_F(Sums, ALineThatWasDeletedBelowTheirAccessoriesStaysAwayAlsoWhenTheSumIsChanged) {
  Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  ASSERT_TRUE(griff1.DeleteFolgeZubehoer(griff1.GetFolgeZubehoerListe()->pFirst()->GetKid()));  // the screws, twice
  EXPECT_EQ(Summe(), gesamt - 0.60);
  Y_ErrorLog log;
  Y_PosTabAuswertungsAktualisierer aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  ASSERT_TRUE(aktualisierer.DoWork(&klein, log)) << Text(log);
  EXPECT_EQ(Summe(), gesamt - 0.60);
  Update(griffe);
  EXPECT_EQ(Summe(), gesamt - 0.60);

  auto& auftrag = Neu<Y_Auftrag>();  // without those that still have them
  Y_BelegListe geaendert;
  Y_PosUebDataListe auftraege;
  Y_PosUebAuftraege::Add(auftraege, klein.GetKid(), klein.GetUebergebbareStk());
  Y_PosUebAuftraege::Add(auftraege, griffe.GetKid(), {});
  ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege)) << GetMeldungen();
  Update(*auftrag.GetPositionsDaten()->pLast());
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  // The order has the small screen and the sum alone. Its handles have no screws, so they cost
  // 37.30 each, although the sum still lists screws for the large screen in the quote.
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(160 + 2 * 37.30));
  ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));

  // Now the second handle loses its screws as well, another 6 x 0.15 = 0.90. Updating the sum must
  // not restore the part even when no handle has it any longer: 678 - 1.50 = 676.50.
  ASSERT_TRUE(griff2.DeleteFolgeZubehoer(griff2.GetFolgeZubehoerListe()->pFirst()->GetKid()));  // now below none
  Update(griffe);
  EXPECT_EQ(Summe(), gesamt - 1.50);
}

// The joint first gets a new id and then a new price of 5 per metre, which makes 21 x 5 = 105.
// Removing a screen afterwards has to reach the joint under its new id and leave one reference.
TEST_F(Sums, ASummedPositionTakesANewIdAndANewPrice) {
  Y_SumPosTabEntry& fuge = AddAbdichtung();
  const auto daten = Artikel::CreateDaten(Artikel::Abdichtung);
  daten->GetItemClass(L"artikeleinzelpreis")->SetItem(L"vkpreis", Betrag(5));
  Y_ErrorLog log;
  ASSERT_TRUE(fuge.ChangeIdTo(Y_KidFactory::GetNewKid()) && fuge.UpdateAuswertungsDaten(daten.get(), log)) << Text(log);
  EXPECT_EQ(Summe(), gesamt + 21 * 5);
  ASSERT_TRUE(posTab->RemoveAt(PosOf(gross)));
  EXPECT_EQ(fuge.GetCountBezugPos(), 1);
}

TEST_F(Sums, PrintTheNumbersOfTheirPositionsInTheOrderOfTheTable) {
  const auto nummern = [](const IPositionEntry& summe, const Y_LStringW& art = {}) {
    const Y_LStringW key = L"POSTEXT_SUM_POS_REFERENCE\\BELEG_ENTRY_POSNR" + art;
    Y_FieldContainerItem feld(key);
    return summe.FillFieldContainer(key, feld, nullptr) ? feld.GetValue().ToString() : L"<none>";
  };
  const IPositionEntry &griffe = AddSumme(griff1), &fuge = AddAbdichtung();
  // The lines change places but keep their numbers, so the list reads 2, 1: it follows the table,
  // not the order in which the references were made.
  ASSERT_TRUE(posTab->SwapElements(PosOf(klein), PosOf(gross)));
  EXPECT_EQ(nummern(griffe), L"2, 1");
  EXPECT_EQ(nummern(fuge), L"2, 1");
  EXPECT_EQ(nummern(klein), L"");
  EXPECT_EQ(nummern(fuge, L"_ARCHITEKT"), L"") << "nobody has given any";
  // One of the two positions has such a number. The other is left out of the list and leaves no
  // separator behind.
  klein.SetPosNbrArchitekt(L"3.1");
  EXPECT_EQ(nummern(fuge, L"_ARCHITEKT"), L"3.1");
}

// A price agreed for one handle gets lost when the handle is summed, and the user has to be told
// once per occasion. The occasions are a discount, a price before the sum is made, and a price
// before a single handle joins.
TEST_F(Sums, TellWhereAnotherPriceWasAgreed) {
  const auto vereinbare = [this](IPosTabEntry& entry, double preis) {
    bool changed = false;
    Verlange(entry.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(preis), changed), "a price");
  };
  const auto erwarteHinweis = [&](const char* was) {
    EXPECT_EQ(errors.messages.size(), 1u) << was << GetMeldungen();
    EXPECT_TRUE(errors.Has(L"ERF_HINT_PREIS_DER_SUMME")) << was;
    errors.Clear();
  };
  bool changed = false;
  ASSERT_TRUE(griff2.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(20, changed));
  // The sum is removed again right away, so that the handle has a price of its own for the next
  // step.
  ASSERT_TRUE(posTab->RemoveAt(PosOf(AddSumme(griff1))));
  erwarteHinweis("one with a discount is summed");
  vereinbare(griff2, 9.99);
  const Y_SumZubehoerEntry& summe = AddSumme(griff1);
  erwarteHinweis("all are summed");

  Y_SumZubehoerManager manager(posTab);
  for (IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{&griff2, griff2.GetFolgeZubehoerListe()->pFirst()}) {
    // The handle leaves the sum before its price is typed. A price typed inside the sum would be
    // reported at once and could not show that joining reports it too.
    ASSERT_TRUE(manager.RemoveZubehoerRefFromSumZubehoer(griff2.GetKid()));
    vereinbare(*entry, 9.99);
    ASSERT_TRUE(manager.AddZubehoerRefToSumZubehoer(griff2.GetKid()));
    erwarteHinweis("one joins");
  }
  EXPECT_EQ(Menge(&summe), 5);
}

// The form prints the article text and the numbers of the summed positions. A typed text has to
// survive updates as long as this content stays the same, and has to give way as soon as the
// quantity or a position number changes.
TEST_F(Sums, KeepWhatWasTypedIntoTheirTextUntilTheyComeToSomethingElse) {
  ASSERT_TRUE(Stammdaten::SavePosTextFormular(
      Y_PositionsTextMarken::GetKeyForArtikelForm(),
      {L"POSTEXT_VKARTIKELLANGTEXT\\TEXT", L"POSTEXT_SUM_POS_REFERENCE\\BELEG_ENTRY_POSNR"}, NoError()));
  Y_SumPosTabEntry& fuge = AddAbdichtung();
  Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  // A summed position, a summed accessory and a part of the latter, since all three have a long
  // text of their own.
  IPosTabEntry* const summen[] = {&fuge, &griffe, griffe.GetZubehoerListe()->pFirst()};
  const auto nachUpdate = [&](IPositionEntry& position) {
    Update(position);
    std::vector<Y_LStringW> texte;
    for (const IPosTabEntry* summe : summen) texte.push_back(LangText(*summe));
    return texte;
  };
  // The texts as the form creates them serve as the standard for the comparisons further down.
  const std::vector<Y_LStringW> formular = nachUpdate(klein);
  EXPECT_EQ(formular[0], L"Anschlussfuge abdichten\n1, 2");

  IRTFStream getippt;
  getippt.SetText(L"wie besprochen");
  const auto tippe = [&] {
    for (IPosTabEntry* summe : summen) summe->SetLangText(getippt, Mandant);
  };
  tippe();
  EXPECT_EQ(nachUpdate(klein), std::vector<Y_LStringW>(3, L"wie besprochen"));
  // The new position number appears in the text of the joint, so the typed words are replaced
  // there by a text with the numbers 7, 2.
  klein.SetPosNbr(L"7");
  EXPECT_EQ(nachUpdate(klein)[0], L"Anschlussfuge abdichten\n7, 2");
  tippe();
  // One large screen instead of three changes the quantity of all three sums, so each text comes
  // from the form again.
  gross.SetStueck(1);
  const std::vector<Y_LStringW> neue = nachUpdate(gross);
  EXPECT_EQ(neue, (std::vector{Y_LStringW(L"Anschlussfuge abdichten\n7, 2"), formular[1], formular[2]}));
}

// At first both screens stand above the sums, and the search must find nothing below them. After
// the reordering it has to name the large screen for each of the two sums.
TEST_F(Sums, KnowOfAPositionThatWasMovedBelowThem) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  const Y_SumPosTabEntry& fuge = AddAbdichtung();
  IPositionEntry* found = nullptr;
  EXPECT_FALSE(Y_PositionEntryManager::HasBezugsPositionAfter(&griffe, found));
  ASSERT_TRUE(posTab->OrderElements({gross.GetKid()}));
  EXPECT_TRUE(Y_PositionEntryManager::HasBezugsPositionAfter(&griffe, found) && found == &gross);
  EXPECT_TRUE(Y_PositionEntryManager::HasBezugsPositionAfter(&fuge, found) && found == &gross);
}

// When a text line takes the place of the sum, the handles are billed below their screens again.
// If the copy of the sum returns to that place, it gathers them anew. The total is 678 after every
// step.
TEST_F(Sums, LetGoOfTheirAccessoriesWhenAnotherLineTakesTheirPlace) {
  const Y_SumZubehoerEntry& griffe = AddSumme(griff1);
  auto kopie = griffe.CreateCopy(nullptr);
  ASSERT_TRUE(posTab->ExchangeAt(PosOf(griffe), Make<Y_TextEntry>(posTab)));
  EXPECT_EQ(Summe(), gesamt);
  ASSERT_TRUE(posTab->ExchangeAt(posTab->GetLastPos(), std::move(kopie)));
  EXPECT_TRUE(griff1.IsSummiertesZubehoer());
  EXPECT_EQ(Summe(), gesamt) << "the user takes that back";

  ASSERT_TRUE(posTab->ExchangeAt(posTab->GetLastPos(), Make<Y_TextEntry>(posTab)));
  // A new sum that refers to one handle has to gather all five from its place in the table, and
  // keeps the position number 7 that it was given beforehand.
  auto neue = Make<Y_SumZubehoerEntry>(posTab);
  neue->SetPosNbr(L"7");
  ASSERT_TRUE(neue->SetRefZubehoerTo(&griff1) && posTab->ExchangeAt(posTab->GetLastPos(), std::move(neue)));
  EXPECT_EQ(Menge(posTab->pLast()), 5) << "a new one sums them as well";
  EXPECT_EQ(posTab->pLast()->GetPosNbr().ToString(), L"7");
  EXPECT_EQ(Summe(), gesamt);
  EXPECT_EQ(GetMeldungen(), "");
}

// The large screen is moved behind the sum of its handles. When lines are handed over in the order
// of the table, the sum reaches the order before this screen, and still has to count its handles:
// 10 screws and a total of 678.
TEST_F(Sums, APositionBelowItsSumIsPaidForInTheOrderToo) {
  AddSumme(griff1);
  ASSERT_TRUE(posTab->MoveElementsToEnd({PosOf(gross)}));
  const IBeleg& auftrag = Folge<Y_Auftrag>(*beleg);
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(gesamt));
  EXPECT_EQ(Menge(auftrag.GetPositionsDaten()->pElement(1)->GetZubehoerListe()->pFirst()), 10);
  EXPECT_EQ(GetMeldungen(), "");
}

// While the small screen is an option, the total is that of the large ones, 330 + 112.80 = 442.80.
// When it is sold again, its handle has to return to the sum and to the tax of the sum.
TEST_F(Sums, AreWholeAgainWhenAPositionIsNoOptionAnyLonger) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.SetMwst(Stammdaten::Mwst7);
  Update(summe);
  const Y_PosTabEntryArtBedarf bedarf;
  const auto nimmZurueck = [&] {
    Update(klein);
    EXPECT_EQ(Summe(), 330 + 3 * 37.60);
    ASSERT_TRUE(klein.ResetPosArt() && klein.ResetPosArt());  // once more changes nothing
    Update(klein);
    EXPECT_EQ(Summe(), gesamt);
    EXPECT_EQ(Menge(&summe), 5);  // and taxed there
  };
  // First the state of an older record, in which the handle was marked as an option without the
  // sum being told.
  MakeOption(bedarf);
  nimmZurueck();
  // Then the usual way, after which the handle is exchanged for its own copy. The copy has to
  // remember that it came out of the sum, or it would stay outside.
  ASSERT_TRUE(klein.SetPosArt(bedarf.CreateCopy()) &&
              klein.ExchangeZubehoer(griff1.GetKid(), griff1.CreateCopy(&klein)));
  nimmZurueck();
  EXPECT_EQ(GetMeldungen(), "");
}

// An offset handle outside its sum is taxed like the screen, so it changes from 7 % to 19 % while
// the screen is an option. That difference arose by itself and must not keep the handle from
// returning to the sum.
TEST_F(Sums, TakeBackAnOffsetHandleThatWasTaxedLikeItsScreenWhileThatWasAnOption) {
  for (Y_ZubehoerEntry* griff : {&griff1, &griff2})
    griff->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  summe.SetMwst(Stammdaten::Mwst7);
  Update(summe);
  ASSERT_TRUE(klein.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Update(klein);
  EXPECT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst19);
  ASSERT_TRUE(klein.ResetPosArt());
  Update(klein);
  EXPECT_EQ(Menge(&summe), 5);
  EXPECT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst7);
}

// The customer may still choose the screen, but has already bought its handle. So 330 + 188 = 518
// are due, whether the sum was made before or after the screen became an option.
TEST_F(Sums, LeaveAloneTheHandleThatIsSoldWithoutItsScreen) {
  const auto setze = [&](IPosTabEntry& entry, std::unique_ptr<Y_PosTabEntryArt> art) {
    ASSERT_TRUE(entry.SetPosArt(std::move(art)));
    Update(*YPositionVon(entry));
  };
  for (const bool vorher : {false, true}) {
    Y_SumZubehoerEntry* summe = vorher ? &AddSumme(griff2) : nullptr;
    setze(klein, std::make_unique<Y_PosTabEntryArtBedarf>());
    setze(griff1, std::make_unique<Y_PosTabEntryArtStandard>());
    EXPECT_EQ(Summe(), gesamt - 160);
    if (!summe) summe = &AddSumme(griff2);
    EXPECT_EQ(Summe(), gesamt - 160);
    setze(klein, std::make_unique<Y_PosTabEntryArtStandard>());
    EXPECT_EQ(Summe(), gesamt);
    // A sum that existed before gets the handle back together with the screen and has 5. One made
    // meanwhile did not gather the handle and stays at 3, while the handle is billed below its
    // screen.
    EXPECT_EQ(Menge(summe), vorher ? 5 : 3);
    ASSERT_TRUE(posTab->RemoveAt(PosOf(*summe)));
  }
  EXPECT_EQ(GetMeldungen(), "");
}

// The sum and the small screen both become options, and then the sum alone is sold. The handles of
// that screen have to leave it: 678 - 2 x 117.60 = 442.80 remain, and the two handles are offered
// with their screen.
TEST_F(Sums, ThatAreSoldAfterAllLeaveTheHandlesOfAnOptionToIt) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  for (IPositionEntry* const position : std::initializer_list<IPositionEntry*>{&summe, &klein}) {
    ASSERT_TRUE(position->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    Update(*position);
  }
  ASSERT_TRUE(summe.ResetPosArt());
  Update(summe);
  EXPECT_EQ(Summe(), gesamt - 2 * 117.60);
  EXPECT_EQ(griff1.GetAuszuweisendenGesamtPreis(Mandant), Betrag(2 * 37.60)) << "who chooses the screen pays for it";
}

TEST_F(Sums, AnOptionCostsWhatWasOfferedAndIsTaxedSo) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  // Makes the small screen an option, lets something change meanwhile and sells the screen again.
  // Whether its handle then returns to the sum depends on what was changed.
  const auto biete = [&](const std::function<void()>& inzwischen) {
    ASSERT_TRUE(klein.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    Update(klein);
    inzwischen();
    Update(klein);
    ASSERT_TRUE(klein.ResetPosArt());
    Update(klein);
  };
  // If the tax of the sum changes, the handle returns and takes it over. If the handle gets a
  // different tax itself, it stays outside with it. Once it has the same tax as the sum again, it
  // returns.
  biete([&] { summe.SetMwst(Stammdaten::Mwst7); });
  EXPECT_EQ(Menge(&summe), 5);
  biete([&] { griff1.SetMwst(Stammdaten::Mwst19); });
  EXPECT_EQ(Menge(&summe), 3);
  EXPECT_EQ(griff1.GetIdMwstKey(), Stammdaten::Mwst19);
  biete([&] { griff1.SetMwst(Stammdaten::Mwst7); });
  EXPECT_EQ(Menge(&summe), 5);
  biete([&] {
    bool changed = false;
    // The price of the sum changes while the handle is outside. The customer was offered the old
    // price, so the handle keeps it.
    ASSERT_TRUE(summe.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(40), changed));
    Update(summe);
  });
  // The screens cost 490, the three summed handles 3 x (40 + 2.70) = 128.10 and the two offered
  // ones 2 x 37.60 = 75.20.
  EXPECT_EQ(Summe(), 693.30);  // three screens with the new price, two with the old one
  EXPECT_EQ(GetMeldungen(), "");
}

// A summed handle shares the kind of its sum. Making it an option is refused with a message,
// whether it is set directly or arrives with the copy of an editor, and its parts do not become
// options either.
TEST_F(Sums, AnAccessoryIsNoOptionByItself) {
  AddSumme(griff1);
  const auto kopie = griff1.CreateCopy(&klein);
  kopie->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  for (const bool imEditor : {false, true}) {
    errors.Clear();
    if (imEditor) ASSERT_TRUE(klein.UpdateZubehoer(griff1.GetKid(), kopie.get()));
    else griff1.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
    EXPECT_EQ(Summe(), gesamt);
    EXPECT_FALSE(griff1.IsBedarf() || griff1.GetFolgeZubehoerListe()->pFirst()->IsBedarf());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ART_DER_SUMME"));
  }
}

// The hooks were off when the handle became an option, so the sum does not know about it. Ordering
// the screen alone still has to bring its two handles along: 160 + 75.20 = 235.20.
TEST_F(Sums, OfAnOlderDocumentAreOrderedWithAPositionThatWasAnOption) {
  vorgang->GetAlternativenTexte().emplace_back().SetKid(Y_ID(77));
  AddSumme(griff1);
  const Y_PosTabEntryArtBedarf bedarf;
  const Y_PosTabEntryArtOptional alternative(Y_ID(77));
  for (const Y_PosTabEntryArt* const art : std::initializer_list<const Y_PosTabEntryArt*>{&bedarf, &alternative}) {
    MakeOption(*art);
    Update(klein);
    auto& auftrag = Neu<Y_Auftrag>();
    Y_BelegListe geaendert;
    Y_PosUebDataListe auftraege;
    Y_PosUebAuftraege::Add(auftraege, klein.GetKid(), klein.GetUebergebbareStk());
    ASSERT_TRUE(auftrag.UebernehmePositionenAusBeleg(beleg, geaendert, auftraege) && auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(160 + 2 * 37.60));
    // The order gives everything back to the quote, so that the screen is available again for the
    // second kind of option.
    ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));
  }
}

// The sum is an option and the screens are not. The flags ask for options too, so the order has to
// contain the sum, and its handles with screws and rose have to be billed there: 678.
TEST_F(Sums, AnOptionIsOrderedWithItsParts) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  ASSERT_TRUE(summe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Update(summe);
  auto& auftrag = Neu<Y_Auftrag>();
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(beleg, geaendert,
                                                           Y_MultiState(IBeleg::MitAlternativen | IBeleg::MitBedarf)) &&
              auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(gesamt));
}

// With a further screw the handle no longer has the same parts as the others and leaves the sum,
// which keeps 3. It takes the kind of the sum along, down to the new screw, and so does not enter
// the total.
TEST_F(Sums, AnOptionalHandleThatGetsAScrewOfItsOwnIsStillOnlyOffered) {
  Y_SumZubehoerEntry& summe = AddSumme(griff1);
  ASSERT_TRUE(summe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Update(summe);
  ASSERT_TRUE(griff1.AppendFolgeZubehoer(Fill<Y_StueckListEntry>(&griff1, Artikel::Schraube)));
  Update(klein);
  EXPECT_EQ(Menge(&summe), 3);
  EXPECT_EQ(Summe(), 490);
  EXPECT_TRUE(griff1.IsBedarf() && griff1.GetFolgeZubehoerListe()->pLast()->IsBedarf());
  EXPECT_EQ(GetMeldungen(), "");
}

// Each sum has the handles of one screen. The reordering puts the large screen above the first
// sum, which would find its handles there if it searched anew. In the order each handle still has
// to be billed once.
TEST_F(Sums, InTheOrderASumTakesNoAccessoriesOfAnother) {
  auto erste = Make<Y_SumZubehoerEntry>(posTab);
  ASSERT_TRUE(erste->SetRefZubehoerTo(&griff1) && posTab->InsertAfter(PosOf(klein), std::move(erste)));
  const Y_ID zweite = AddSumme(griff2).GetKid();
  ASSERT_TRUE(posTab->OrderElements({gross.GetKid(), posTab->pElement(1)->GetKid(), klein.GetKid(), zweite}));
  EXPECT_EQ(Folge<Y_Auftrag>(*beleg).GetBelegPositionsSumme(Mandant), Betrag(gesamt));
}

// Another article takes the place of the large screen. The handles of the old position leave the
// table with it and must leave the sum too.
TEST_F(Sums, AReplacedPositionTakesItsAccessoriesOutOfTheSum) {
  const Y_SumZubehoerEntry& summe = AddSumme(griff1);
  ASSERT_TRUE(posTab->ExchangeAt(PosOf(gross), Fill<Y_ArtikelEntry>(posTab, Artikel::Rosette))) << GetMeldungen();
  EXPECT_EQ(Menge(&summe), 2);
  EXPECT_EQ(Summe(), 237.60);  // 2 x (80 + 37.60) + 2.40
}

// The sum is made from outdated article data in which the handle and its screws cost 10. The five
// handles take over these prices: 10 + 2 x 10 + 2.40 = 32.40 each.
TEST_F(Sums, NewPricesOfTheArticleModuleReachTheSumAndItsParts) {
  const auto alt = Artikel::CreateDaten(Artikel::Schlossgriff);
  for (Item* artikel : {alt.get(), alt->GetItemSequence(L"stueckliste")->GetItemClassByIdx(0)})
    artikel->GetItemClass(L"artikeleinzelpreis")->SetItem(L"vkpreis", Betrag(10));
  // The handle made from the old data is a temporary object that lives until the end of this
  // statement. The sum may use it to find its article, but is tied to the handles in the table.
  Y_SumZubehoerEntry& summe = AddSumme(*Fill<Y_ZubehoerEntry>(&klein, *alt));
  EXPECT_EQ(Summe(), 490 + 5 * 32.40);  // the handle and two screws at 10.00, and the rose

  Y_ErrorLog log;
  Y_PosTabAuswertungsAktualisierer aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  // Renewing the sum brings back the current prices of the article and its parts. They also have
  // to reach the handles below, which is checked after the sum is removed.
  ASSERT_TRUE(aktualisierer.DoWork(&summe, log)) << Text(log);
  Update(summe);
  EXPECT_EQ(Summe(), gesamt);
  ASSERT_TRUE(posTab->RemoveAt(PosOf(summe)));
  EXPECT_EQ(Preis(griff2), 37.60);
}

// The handle of an optional screen is outside the sum when the prices are renewed. It has to be
// renewed as well, so that it costs the same as the sum when the screen is sold again.
TEST_F(Sums, ANewListReachesTheHandlesOfAnOptionThatIsSoldBehindIt) {
  const auto alt = Artikel::CreateDaten(Artikel::Schlossgriff);
  alt->GetItemClass(L"artikeleinzelpreis")->SetItem(L"vkpreis", Betrag(10));
  AddSumme(*Fill<Y_ZubehoerEntry>(&klein, *alt));
  ASSERT_TRUE(klein.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()) && beleg->AktualisiereAlles());
  ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr) && klein.ResetPosArt());
  EXPECT_EQ(Summe(), gesamt);
}

// Before accessories are summed, the user sees in which ways they differ. The additional handles
// differ in one respect or another, and one entry is listed for each variant.
TEST_F(Sums, TheVariantsOfAnAccessoryAreListedBeforeTheyAreMadeAlike) {
  const auto weiterer = [&]() -> Y_ZubehoerEntry& { return AddZubehoer(AddArtikel(), Artikel::Schlossgriff); };
  Y_ZubehoerEntry &umgestellt = weiterer(), &ohneRosette = weiterer(), &ohneSkonto = weiterer(), &gruppe12 = weiterer(),
                  &teurer = weiterer();
  Y_FolgeZubehoerListe& teile = *umgestellt.GetFolgeZubehoerListe();
  // The same parts in another order are no difference, so this handle must not show up as a
  // variant.
  teile.SwapElements(teile.GetFirstPos(), teile.GetLastPos());
  ohneRosette.DeleteFolgeZubehoer(ohneRosette.GetFolgeZubehoerListe()->pLast()->GetKid());
  ohneSkonto.SetSkontoFaehig(false);
  bool changed = false;
  ASSERT_TRUE(teurer.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(34.91), changed));
  AddZubehoer(gross, Artikel::Griff);
  // Goods group and revenue account give the digits 123 in both cases. The two handles have to be
  // told apart all the same, so the values must be compared one by one and not as a joined text.
  for (Y_ZubehoerEntry* griff : {&griff1, &griff2, &umgestellt, &gruppe12}) {  // 1 and 23, but 12 and 3
    griff->SetWarenGruppe(Y_ID(griff == &gruppe12 ? 12 : 1));
    griff->SetErloeskonto(Y_ID(griff == &gruppe12 ? 3 : 23));
  }

  const auto varianten = [&] {
    Y_ZubehoerForSumZubehoerVergleicher vergleicher(posTab);
    Y_SubPositionsListe liste;
    EXPECT_TRUE(vergleicher.DoWork(posTab->pLast()->GetKid(), griff1.GetKid()) && vergleicher.GetZubehoerListe(liste));
    return YEntryKids(liste);
  };
  // The handle asked about comes first. The others do not follow the order of the table, where the
  // more expensive one is last.
  EXPECT_EQ(varianten(), (Y_Kid_Array{griff1.GetKid(), teurer.GetKid(), gruppe12.GetKid(), ohneSkonto.GetKid(),
                                      ohneRosette.GetKid()}));

  auto summe = Make<Y_SumZubehoerEntry>(posTab);
  // The new sum stands behind the position of the handle without discount. What is above it,
  // including the handle added next, is no longer offered. The handle asked about is listed
  // although it is above as well.
  ASSERT_TRUE(summe->SetRefZubehoerTo(&griff1) && posTab->InsertAfter(PosOf(ohneSkonto), std::move(summe)));
  AddZubehoer(klein, Artikel::Schlossgriff).SetSkontoFaehig(false);
  EXPECT_EQ(varianten(), (Y_Kid_Array{griff1.GetKid(), teurer.GetKid(), gruppe12.GetKid()}))
      << "up to the previous sum";
}

TEST_F(Sums, FindersListWhatCanBeChosen) {
  AddZubehoer(gross, Artikel::Fensterbank);
  Add(Make<Y_TextEntry>(posTab));
  const Y_ID fuge = AddAbdichtung().GetKid();
  AddZubehoer(AddArtikel(Artikel::Griff), Artikel::Rosette);

  // Two positions can be chosen for the joint, the screens above it. The text line is not among
  // them, nor is the article below the joint.
  Y_PosForSumPosTabEntryFinder positionen(posTab);
  ASSERT_TRUE(positionen.DoWork(fuge));
  EXPECT_EQ(positionen.GetCountPositionen(), 2);
  EXPECT_EQ(positionen.GetPositionsListe().pElement(0), &klein);

  Y_ListItemList liste;
  Y_ZubehoerForSumZubehoerFinder summierbare(posTab);
  // Up to the joint there are two articles to sum, the lock handle and the sill; the lock handle
  // appears once although it occurs twice. Without a limit the rose at the end of the table is the
  // third.
  ASSERT_TRUE(summierbare.DoWork(fuge) && summierbare.GetZubehoerListe(liste));
  EXPECT_EQ(liste.Anzahl(), 2);
  ASSERT_TRUE(summierbare.DoWork() && summierbare.GetZubehoerListe(liste));
  EXPECT_EQ(liste.Anzahl(), 3);
  Y_ZubehoerForDelZubehoerFinder alle(posTab);
  ASSERT_TRUE(alle.DoWork() && alle.GetZubehoerListe(liste));
  EXPECT_EQ(liste.Anzahl(), 3);

  auto rosette = Artikel::CreateDaten(Artikel::Rosette);  // of another supplier, who has the same number for it
  // The article is recognised by its id and not by its number, so this rose is a fourth entry next
  // to the one with the same number.
  rosette->SetItem(L"kid_vkartikel", Y_ID(4712));
  ASSERT_TRUE(gross.AppendZubehoer(Fill<Y_ZubehoerEntry>(&gross, *rosette)));
  ASSERT_TRUE(summierbare.DoWork() && summierbare.GetZubehoerListe(liste));
  EXPECT_EQ(liste.Anzahl(), 4);
  ASSERT_TRUE(alle.DoWork() && alle.GetZubehoerListe(liste));
  EXPECT_EQ(liste.Anzahl(), 4);

  Y_Kid_Array ids;
  Y_DelZubehoerFinder griffe(posTab);
  ASSERT_TRUE(griffe.DoWork(Artikel::Schlossgriff) && griffe.GetZubehoerListe(ids));
  // This search lists single accessories instead of articles, so both handles appear, in the order
  // of the table.
  EXPECT_EQ(ids, (Y_Kid_Array{griff1.GetKid(), griff2.GetKid()}));
}
}  // namespace

/*
 * Checks how surcharges for colour relate to the window or shutter they belong to: which VAT,
 * group, account, discount and position kind they take over and which they may have themselves.
 * The fixture sets up a coloured window with a coloured shutter. Most tests change one entry, let
 * the window update itself and then compare the total, in which entries that are only offered do
 * not count.
 */
#include "lumo/subentries/YZuschlagFaktorEntry.h"

#include "EntryFixture.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"

namespace {
struct Surcharge : EntryFixture {
  // The window costs 300.00 and its colour 50.00, the shutter 100.00 and its colour 20.00. The
  // sums below are written in these parts, so a missing one shows which entry was left out.
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});
  // The result keeps the order of the extension list, and the tests rely on it: at(0) is the
  // colour of the window, at(1) that of the shutter.
  std::vector<Y_ZuschlagFaktorEntry*> Find() const {  // the colour of the window, and that of its shutter
    std::vector<Y_ZuschlagFaktorEntry*> found;
    for (IPosExtensionEntry* extension : *fenster.GetPosExtensionListe())
      if (auto* zuschlag = extension->GetZuschlagFaktorEntry()) found.push_back(zuschlag);
    return found;
  }
};

TEST_F(Surcharge, IsBookedAsItsPositionUntilItGetsAGroupOfItsOwn) {
  Y_ZuschlagFaktorEntry& farbe = *Find().at(0);
  fenster.SetWarenGruppe(Stammdaten::Tueren);
  fenster.SetMwst(Stammdaten::Mwst7);
  farbe.SetMwst(Stammdaten::Mwst19);
  // The surcharge was just given 19 % but still answers with the key of its window: VAT cannot
  // deviate, while the group below can.
  EXPECT_EQ(farbe.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Tueren);
  farbe.SetWarenGruppe(Stammdaten::Zubehoer);
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Zubehoer);
  // The key for no entry does not count as a group. It removes the surcharge's own one, so that of
  // the window applies again.
  farbe.SetWarenGruppe(Y_KidFactory::GetKidKeinenEintrag());
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Tueren);
}

TEST_F(Surcharge, TakesItsNamesakesAlongIntoAnotherPositionKind) {
  Y_ZuschlagFaktorEntry &farbe = *Find().at(0), &andere = *Find().at(1);
  EXPECT_EQ(Summe(), 300 + 50 + 100 + 20);
  ASSERT_TRUE(farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && farbe.DoAfterUpdate());
  Update(fenster);
  EXPECT_TRUE(andere.IsBedarf());
  // Both colours have left the total, 470.00 less 50.00 and 20.00, although only the first was
  // changed.
  EXPECT_EQ(Summe(), 300 + 100);
}

TEST_F(Surcharge, WithoutANumberTakesAlongWhatHasNoneEither) {
  // A second shutter puts a further entry without a number in the list. Empty numbers count as
  // equal, so the change has to reach the shutters as well as the surcharges.
  ASSERT_TRUE(fenster.AppendPosExtension(fenster.GetAnbauten().at(0)->CreateCopy(&fenster)));
  for (IPosExtensionEntry* extension : *fenster.GetPosExtensionListe()) extension->GetDaten().m_artikelNr = {};
  Y_ZuschlagFaktorEntry& farbe = *Find().at(1);
  ASSERT_TRUE(farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && farbe.DoAfterUpdate());
  for (const IPosExtensionEntry* extension : *fenster.GetPosExtensionListe()) EXPECT_TRUE(extension->IsBedarf());
}

TEST_F(Surcharge, OfAShutterThatIsOnlyOfferedIsOnlyOfferedToo) {
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  ASSERT_TRUE(rollladen.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  Update(fenster);
  EXPECT_EQ(Summe(), 300 + 50);
  // Entries with the same number normally follow each other, but here the colour of the window
  // must neither bring back that of the shutter nor be dropped with it.
  ASSERT_TRUE(Find().at(0)->DoAfterUpdate());  // the window's colour has the same number
  Update(fenster);
  EXPECT_EQ(Summe(), 300 + 50);
  // Renews the window first without its colour and then with it, for 300.00 and 350.00. The
  // shutter stays only offered both times, and its object must outlast both updates, as it is used
  // again below.
  for (const bool farbig : {false, true}) {
    Y_ErrorLog log;
    ASSERT_TRUE(
        fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.farbig = farbig, .mitRollladen = true}).get(), log));
    Update(fenster);
    EXPECT_EQ(Summe(), 300 + 50 * farbig);
  }
  ASSERT_TRUE(rollladen.ResetPosArt());
  Update(fenster);
  EXPECT_EQ(Summe(), 300 + 50 + 100 + 20);
  Y_ZuschlagFaktorEntry& farbe = *fenster.GetPosExtensionListe()->GetZuschlaege(&rollladen).at(0);
  ASSERT_TRUE(farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));  // an alternative without a name
  // While the shutter or the window is only offered, the surcharge reports that too. Its own kind
  // is kept underneath and returns with the reset, so 20.00 stays out of the total. The casts give
  // both pointers the one type that the list needs.
  for (IPosTabEntry* oben : {static_cast<IPosTabEntry*>(&rollladen), static_cast<IPosTabEntry*>(&fenster)}) {
    ASSERT_TRUE(oben->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    EXPECT_TRUE(farbe.IsBedarf());
    ASSERT_TRUE(oben->ResetPosArt());
    EXPECT_TRUE(farbe.IsAlternativ());
    EXPECT_EQ(Summe(), 300 + 50 + 100);
  }
}

TEST_F(Surcharge, IsWhatTheUserMadeOfItWhenItsWindowIsRenewed) {
  Y_ZuschlagFaktorEntry& farbe = *Find().at(0);
  ASSERT_TRUE(farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  farbe.SetWarenGruppe(Stammdaten::Tueren);
  farbe.SetSkontoFaehig(false);
  farbe.SetKundenRabattFaehig(false);
  Update(fenster);
  ASSERT_EQ(Summe(), 300 + 100 + 20);
  Y_ErrorLog log;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.farbig = true, .mitRollladen = true}).get(), log));
  Update(fenster);
  EXPECT_EQ(Summe(), 300 + 100 + 20);
  // Looked up afresh, so that the test does not depend on the old surcharge outliving the renewal.
  const Y_ZuschlagFaktorEntry& neue = *Find().at(0);
  EXPECT_TRUE(neue.IsBedarf());
  EXPECT_EQ(neue.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_FALSE(neue.IsSkontoFaehig() || neue.IsKundenRabattFaehig());
}

TEST_F(Surcharge, SaysThatItTakesTheDiscountOfItsWindowWhenItsRecordDoesNot) {
  // The message is compared in its German wording, so the German resources must be loaded first.
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  const auto daten = Technik::CreateDaten({.farbig = true});
  Item& satz = *daten->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0);
  satz.ExtractItemAlive(L"rabattnichtuebernehmen");
  Y_ErrorLog log;
  // A missing field is no failure: the call succeeds, uses 0 and says so in the log.
  ASSERT_TRUE(Y_ZuschlagFaktorEntry(Y_KidFactory::GetNewKid(), &fenster).SetPosTabEntryData(satz, log));
  EXPECT_NE(Text(log).find("„rabattnichtuebernehmen“ fehlt in den Daten. Es gilt „0“"), std::string::npos) << Text(log);
}

TEST_F(Surcharge, MayHaveAssignmentsAndADiscountOfItsOwn) {
  ASSERT_TRUE(
      beleg->ChangeRabattSchemaTo(YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema)->GetWert(), {}, nullptr));
  const auto daten = Technik::CreateDaten({.farbig = true});
  Item& satz = *daten->GetItemSequence(L"zuschlaege")->GetItemClassByIdx(0);
  satz.SetItem(L"zuschlag_wg", YGetWarenGruppenServer().GetEntry(Stammdaten::Tueren)->GetKurzBez());
  // This text matches no account, so the surcharge answers with the one set at its window further
  // down.
  satz.SetItem(L"zuschlag_ek", L"unbekannt");
  satz.SetItem(L"rabattnichtuebernehmen", true);
  satz.SetItem(L"zuschlag_rg", L"BESCHLAG");  // 10 %
  auto& neues = Add(Fill<Y_KonstruktionsEntry>(posTab, *daten));
  neues.SetErloeskonto(Stammdaten::ErloesInland);
  const IPosTabEntry& farbe = *neues.GetPosExtensionListe()->pFirst();
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(farbe.GetErloeskonto(), Stammdaten::ErloesInland);
  EXPECT_EQ(Preis(neues), 300 + 45);

  bool changed = false;
  ASSERT_TRUE(neues.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(50.0, changed));
  // The 50 % halves the 300.00 of the window only. The colour keeps its own 10 %, 50.00 less 5.00,
  // because its record declines the window's discount.
  EXPECT_EQ(Preis(neues), 150 + 45);
}
}  // namespace

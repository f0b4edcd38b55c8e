/*
 * Checks how an accessory and the parts below it share price, VAT key and offer state with the
 * position above them. The fixture builds one small tree of a position, an accessory and two
 * parts; the tests change one node and read the effect at another level. The display chosen for a
 * node decides whether its price is offset into its owner or shown by itself, and the VAT key in
 * force follows from that. Other tests send the tree through copying, archiving, exchange items
 * and replacement to see what survives, and read messages from the fixture's error log.
 */
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "support/TestBeleg.h"

namespace {

const Y_LStringW Einzeln = L"PREISDARST_EINZELPREIS", Verrechnet = L"PREISDARST_VERRECHNET",
                 Verborgen = L"PREISDARST_VERBORGEN", Unterdrueckt = L"PREISDARST_UNTERDRUECKT";

// Two pieces at 12.50, each with an accessory at 34.90 whose screws (0.30) and rose (2.40) are offset
class UnterEntryTest : public TestBeleg {
 protected:
  // These initialisers run in the order of declaration, so the position has to stay before the
  // accessory and the accessory before its parts. Both parts are references into the accessory's
  // parts list: the screws are its first element, the rose its last.
  Y_ArtikelEntry& position = AddArtikel(Artikel::Griff, 2);
  Y_ZubehoerEntry& zubehoer = AddZubehoer(position, Artikel::Schlossgriff);
  IFolgeZubehoerEntry& schraube = *zubehoer.GetFolgeZubehoerListe()->pFirst();
  IFolgeZubehoerEntry& rosette = *zubehoer.GetFolgeZubehoerListe()->pLast();
};

// For one piece the accessory comes to 34.90 + 0.30 + 2.40 = 37.60. Offset, it lifts the total of
// the two pieces to 2 * (12.50 + 37.60) = 100.20; in the other three cases the position stays at
// 25.00.
TEST_F(UnterEntryTest, TheDisplayDecidesWhereThePriceCounts) {
  const struct {
    Y_LStringW darstellung;
    double verrechnet, ausgewiesen;
    Y_AtLumoSymbol symbol, symbolDerPosition;
  } faelle[] = {{Verrechnet, 37.6, 0, Y_AtLumoSymbol::ArrowUpRBold(), Y_AtLumoSymbol::ArrowTrBold()},
                {Einzeln, 0, 37.6, Y_AtLumoSymbol::ArrowRBold(), Y_AtLumoSymbol::ArrowRBold()},
                {Verborgen, 0, 0, Y_AtLumoSymbol::ArrowRHide(), Y_AtLumoSymbol::ArrowRBold()},
                {Unterdrueckt, 0, 0, Y_AtLumoSymbol::ArrowRSuppress(), Y_AtLumoSymbol::ArrowRBold()}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(fall.darstellung.ToUtf8());
    zubehoer.SetPreisDarstellung(fall.darstellung);
    EXPECT_EQ(zubehoer.GetVerrechnetenPreisAnteil(Gp), Betrag(fall.verrechnet));
    EXPECT_EQ(zubehoer.GetAusgewiesenenPreisAnteil(Gp), Betrag(fall.ausgewiesen));
    EXPECT_EQ(position.GetAuszuweisendenGesamtPreis(Gp), Betrag(2 * (12.5 + fall.verrechnet)));
    EXPECT_EQ(zubehoer.GetEinzelPreisSymbolIntern(), fall.symbol.Get());
    EXPECT_EQ(position.GetEinzelPreisSymbolIntern(), fall.symbolDerPosition.Get());
  }
  // The loop has left the accessory suppressed. After an unknown display text it still reads as
  // suppressed, and a message is logged.
  zubehoer.SetPreisDarstellung(L"?");
  EXPECT_TRUE(zubehoer.IsUnterdrueckt());
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(UnterEntryTest, PartsThatAreNotShownVanishWithTheirAccessory) {
  rosette.SetPreisDarstellung(Einzeln);
  zubehoer.SetStueck(3);
  // The share is per accessory and ignores the quantities above it, while the total multiplies
  // through all levels: 2 pieces * 3 accessories * 2.40 = 14.40.
  EXPECT_EQ(rosette.GetAusgewiesenenPreisAnteil(Gp), Betrag(2.4));
  EXPECT_EQ(rosette.GetAuszuweisendenGesamtPreis(Gp), Betrag(2 * 3 * 2.4));

  // The screws are still offset, so they are hidden together with their accessory. The rose may
  // stay visible below a hidden owner; asking to offset it leaves it shown, and only marking it
  // internal hides it.
  zubehoer.SetPreisDarstellung(Verborgen);
  EXPECT_TRUE(schraube.IsVerborgen());
  rosette.SetPreisDarstellung(Verrechnet);  // there is no price to offset it into
  EXPECT_TRUE(rosette.IsAusgewiesen());
  rosette.SetInternesZubhoer(true);
  EXPECT_TRUE(rosette.IsVerborgen());
}

// While it is offset, the accessory reports the key of the position but remembers its own. The
// parts that are offset into it report the position's key as well.
TEST_F(UnterEntryTest, OffsetItIsTaxedLikeItsOwnerAndGetsItsOwnKeyBackWhenItIsShownAgain) {
  zubehoer.SetPreisDarstellung(Einzeln);
  zubehoer.SetMwst(Stammdaten::Mwst7);
  ASSERT_EQ(position.GetIdMwstKey(), Stammdaten::Mwst19);
  zubehoer.SetPreisDarstellung(Verrechnet);
  EXPECT_EQ(zubehoer.GetIdMwstKey(), Stammdaten::Mwst19);
  EXPECT_EQ(schraube.GetIdMwstKey(), Stammdaten::Mwst19);

  // All three ways of duplicating run while the accessory reports Mwst19. The duplicates can
  // return to Mwst7 only if the remembered key is carried along with the reported one.
  Y_Archive archive;
  Y_ExchangeItemClass item(L"position");
  position.StoreToArchive(archive);
  ASSERT_TRUE(position.ToExchangeItem(&item));
  const auto kopie = position.CreateCopy(posTab);
  const auto geladen = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
  const auto gelesen = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
  geladen->LoadFromArchive(archive);
  ASSERT_TRUE(gelesen->FromExchangeItem(&item));
  for (const IPositionEntry* entry :
       std::initializer_list<IPositionEntry*>{kopie.get(), geladen.get(), gelesen.get()}) {
    IZubehoerEntry& andere = *entry->GetZubehoerListe()->pFirst();
    andere.SetPreisDarstellung(Einzeln);
    EXPECT_EQ(andere.GetIdMwstKey(), Stammdaten::Mwst7);
    EXPECT_EQ(andere.GetFolgeZubehoerListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst7);
  }

  // A change for the whole document also reaches the remembered key, so showing the accessory
  // again no longer brings back Mwst7.
  ASSERT_TRUE(beleg->ChangeMwstKeyTo(Stammdaten::Mwst19, nullptr));  // for all of it
  zubehoer.SetPreisDarstellung(Einzeln);
  EXPECT_EQ(zubehoer.GetIdMwstKey(), Stammdaten::Mwst19);
}

// The screws are taken out of an accessory that is itself offset. They get the accessory's own
// Mwst7, not the Mwst19 that it takes from the position for the time being.
TEST_F(UnterEntryTest, SoIsAPartThatIsOffsetIntoAnOffsetAccessory) {
  zubehoer.SetPreisDarstellung(Einzeln);
  zubehoer.SetMwst(Stammdaten::Mwst7);
  zubehoer.SetPreisDarstellung(Verrechnet);
  schraube.SetPreisDarstellung(Einzeln);
  EXPECT_EQ(schraube.GetIdMwstKey(), Stammdaten::Mwst7);

  // The position changes its key while the accessory is summed. When the summing is undone, the
  // rose must report the new key of the position and not the Mwst19 from before.
  ASSERT_TRUE(zubehoer.SetSummiert(true, Y_KidFactory::GetNewKid()));
  position.SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(zubehoer.SetSummiert(false, {}));
  EXPECT_EQ(rosette.GetIdMwstKey(), Stammdaten::Mwst7);
}

TEST_F(UnterEntryTest, ItsPartsGoOnFollowingItsKeyAfterItWasOffsetForAWhile) {
  zubehoer.SetPreisDarstellung(Einzeln);
  position.SetMwst(Stammdaten::Mwst7);
  // Offset, the accessory takes the position's Mwst7; shown again, it is back at its own Mwst19.
  // The key typed after that must still reach the screws, so the round trip may not leave them
  // with a key of their own.
  for (const Y_LStringW& darstellung : {Verrechnet, Einzeln}) zubehoer.SetPreisDarstellung(darstellung);
  ASSERT_EQ(zubehoer.GetIdMwstKey(), Stammdaten::Mwst19);
  zubehoer.SetMwst(Stammdaten::Mwst7);
  schraube.SetPreisDarstellung(Einzeln);
  EXPECT_EQ(schraube.GetIdMwstKey(), Stammdaten::Mwst7);
}

TEST_F(UnterEntryTest, AKeyTypedWhileItIsOffsetIsTypedForItsCopiesTooWhateverItIsCalled) {
  // Edits a copy of the key record and saves it, so only the short name changes and the id stays
  // the same.
  const auto nenne = [](const Y_LStringW& name) {
    IMWSTKey satz = *YGetMWSTKeySystemServer().GetEntry(Stammdaten::Mwst7);
    satz.SetKurzBez(name);
    EXPECT_TRUE(YGetMWSTKeySystemServer().Save(satz, NoError()));
  };
  nenne(L"19");  // as the other one
  zubehoer.SetPreisDarstellung(Verrechnet);
  zubehoer.SetMwst(Stammdaten::Mwst7);
  ASSERT_TRUE(posTab->AddTail(Y_BelegManager::CreatePositionsKopie(posTab, &position)));
  // The first pass checks the original while both keys are called "19", then renames the key. The
  // second pass checks the copy under the new name, so neither a duplicate name nor a changed one
  // may decide which key is found.
  for (IPositionEntry* eine : *posTab) {
    IZubehoerEntry& griff = *eine->GetZubehoerListe()->pFirst();
    griff.SetPreisDarstellung(Einzeln);
    EXPECT_EQ(griff.GetIdMwstKey(), Stammdaten::Mwst7);
    nenne(L"ermäßigt");
  }
}

// While it is offset, the accessory reports Mwst7, which belongs to the first position. The copy
// in another article must fall back to the accessory's own Mwst19, and so must its parts.
TEST_F(UnterEntryTest, TheKeyOfAnotherPositionIsNotItsOwn) {
  zubehoer.SetPreisDarstellung(Verrechnet);
  position.SetMwst(Stammdaten::Mwst7);
  Y_ArtikelEntry& andere = AddArtikel();
  ASSERT_TRUE(andere.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&andere, &zubehoer)));
  IZubehoerEntry& kopie = *andere.GetZubehoerListe()->pFirst();
  kopie.SetPreisDarstellung(Einzeln);
  EXPECT_EQ(kopie.GetIdMwstKey(), Stammdaten::Mwst19);
  EXPECT_EQ(kopie.GetFolgeZubehoerListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst19);
}

TEST_F(UnterEntryTest, ItsCopyNamesTheOfferedPartsThatAreSoldWithIt) {
  // Copies the accessory with an empty log and tells whether the hint was given. In each case the
  // copy and its last part must be sold, whatever the original was.
  const auto nenntVerkaufte = [&] {
    errors.Clear();
    const auto kopie = Y_BelegManager::CreateZubehoerKopie(&position, &zubehoer);
    EXPECT_FALSE(kopie->IsBedarf() || kopie->GetFolgeZubehoerListe()->pLast()->IsBedarf());
    return errors.Has(L"ERF_HINT_OPTION_WIRD_BERECHNET");
  };
  EXPECT_FALSE(nenntVerkaufte());
  rosette.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_TRUE(nenntVerkaufte());
  zubehoer.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_FALSE(nenntVerkaufte()) << "who copies what is offered wants it";
}

TEST_F(UnterEntryTest, AnOptionIsNeitherOffsetNorInternal) {
  zubehoer.SetInternesZubhoer(true);
  EXPECT_TRUE(zubehoer.IsVerrechnet());
  EXPECT_TRUE(zubehoer.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  // The first pass sees what becoming an option did to an internal, offset accessory. The second
  // sees that asking for both again changes nothing, so the position stays at 12.50.
  for (int mal = 0; mal < 2; ++mal) {
    EXPECT_TRUE(zubehoer.IsAusgewiesen());
    EXPECT_FALSE(zubehoer.IsInternesZubehoer());
    EXPECT_EQ(position.GetAuszuweisendenEinzelPreis(Gp), Betrag(12.5));
    zubehoer.SetPreisDarstellung(Verrechnet);
    zubehoer.SetInternesZubhoer(true);
  }
  EXPECT_TRUE(schraube.IsBedarf() && schraube.IsVerrechnet());
}

// The accessories come from an offered position with Mwst7. In the new article they must be sold
// and carry its key, so neither state may be taken along from the old owner.
TEST_F(UnterEntryTest, WhoTakesThePlaceOfAnOfferedArticleSellsItsAccessories) {
  zubehoer.SetPreisDarstellung(Verrechnet);
  position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  position.SetMwst(Stammdaten::Mwst7);
  const auto neu = Y_PosTabEntryFactory::CreateArtikelEntry(posTab);
  Fill(*neu, Artikel::CreateDaten(Artikel::Rosette));
  ASSERT_TRUE(neu->CopySubPosFrom(&position));
  const IZubehoerEntry& griff = *neu->GetZubehoerListe()->pFirst();
  EXPECT_FALSE(griff.IsBedarf() || griff.GetFolgeZubehoerListe()->pFirst()->IsBedarf());
  EXPECT_EQ(griff.GetIdMwstKey(), neu->GetIdMwstKey());
}

TEST_F(UnterEntryTest, AnAccessoryInThePlaceOfAnotherIsLikeOneThatWasAdded) {
  position.SetMwst(Stammdaten::Mwst7);
  auto daten = Artikel::CreateDaten(Artikel::Schlossgriff);
  daten->SetItem(L"zubpreisdarst", Verrechnet);
  auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
  // The reference names the entry and not the pointer, so it stays usable after the pointer is
  // moved into the position and reused for the next accessory.
  const IZubehoerEntry& griff = *neu;
  Fill(*neu, std::move(daten));
  ASSERT_TRUE(position.ExchangeZubehoer(zubehoer.GetKid(), std::move(neu)));
  EXPECT_EQ(griff.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(griff.GetFolgeZubehoerListe()->pFirst()->GetIdMwstKey(), Stammdaten::Mwst7);

  daten = Artikel::CreateDaten(Artikel::Schlossgriff);
  daten->SetItem(L"zubpreisdarst", Verborgen);
  neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
  Fill(*neu, std::move(daten));
  ASSERT_TRUE(position.ExchangeZubehoer(griff.GetKid(), std::move(neu)));
  // Read through the list, because griff still names the accessory that was just replaced. The
  // part of an accessory that arrives hidden is shown, as there is no price to offset it into.
  EXPECT_TRUE(position.GetZubehoerListe()->pFirst()->GetFolgeZubehoerListe()->pFirst()->IsAusgewiesen());
}

TEST_F(UnterEntryTest, ANewPartTakesAfterItsAccessory) {
  zubehoer.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  auto neu = Y_PosTabEntryFactory::CreateStueckListEntry(&zubehoer);
  const IFolgeZubehoerEntry* const teil = neu.get();
  Fill(*neu, Artikel::CreateDaten(Artikel::Rosette));
  EXPECT_TRUE(zubehoer.InsertFolgeZubehoer(std::move(neu), rosette.GetKid()));
  // The new part takes index 1, between screws and rose, so the kid passed to the call names the
  // part it is put in front of.
  EXPECT_EQ(zubehoer.GetFolgeZubehoerListe()->pElement(1), teil);
  EXPECT_TRUE(teil->IsBedarf());
  EXPECT_EQ(teil->GetPosNbrOwner(), L"1");
}

TEST_F(UnterEntryTest, ChangesOfThePartsListReachThePosition) {
  // The lambda subtracts the fixed prices of article and accessory, which leaves the parts: 0.30 +
  // 2.40 = 2.70 at the start.
  zubehoer.SetPreisDarstellung(Verrechnet);
  const auto preis = [&] { return position.GetAuszuweisendenEinzelPreis(Gp) - Betrag(12.5 + 34.9); };
  EXPECT_EQ(preis(), Betrag(2.7));

  auto kopie = rosette.CreateCopy(&zubehoer);
  kopie->SetStueck(2);
  EXPECT_TRUE(zubehoer.UpdateFolgeZubehoer(rosette.GetKid(), kopie.get()));
  EXPECT_EQ(preis(), Betrag(5.1));
  // The update took over the values of the copy, not the object, so two roses give 0.30 + 4.80 =
  // 5.10 and a later change to the copy has no effect. Only the exchange brings in the third: 0.30
  // + 7.20 = 7.50.
  kopie->SetStueck(3);
  EXPECT_EQ(preis(), Betrag(5.1));
  EXPECT_TRUE(zubehoer.ExchangeFolgeZubehoer(rosette.GetKid(), std::move(kopie)));
  EXPECT_EQ(preis(), Betrag(7.5));
  EXPECT_FALSE(zubehoer.DeleteFolgeZubehoer(Y_ID(5)));
  EXPECT_TRUE(zubehoer.DeleteFolgeZubehoer(schraube.GetKid()));
  EXPECT_EQ(preis(), Betrag(7.2));
  zubehoer.RemoveAllFolgeZubehoere();
  EXPECT_EQ(preis(), Betrag(0));

  Y_ExchangeItemClass vorher(L"accessory");
  ASSERT_TRUE(zubehoer.ToExchangeItem(&vorher));
  // Shown by itself, the accessory leaves the position's price, hence -34.90. Reading the saved
  // item back restores the offset display and must make the position calculate again.
  zubehoer.SetPreisDarstellung(Einzeln);
  EXPECT_EQ(preis(), Betrag(-34.9));
  EXPECT_TRUE(zubehoer.FromExchangeItem(&vorher));
  EXPECT_EQ(preis(), Betrag(0));
}

TEST_F(UnterEntryTest, TheUserDecidesWhetherThePartsFollowAQuantityTypedIntoTheGrid) {
  // Builds a row of 23 cells with the value in the given cell, true in the cell just before it and
  // false in the others.
  const auto zeile = [](int zelle, const Y_ViewValue& wert) {
    Y_ViewContainer row({}, VcDataMandant);
    for (int i = 0; i < 23; ++i) row.Add(i == zelle ? wert : Y_ViewValue(i + 1 == zelle));
    return row;
  };
  zubehoer.CreateMengenBearbeiter(false)->SetMengenFormel(L"3*A8");
  posTab->SetMessageOutput([](Y_Message& frage) { return frage.SetAntwort(Y_Message::AntwortNein), true; });
  position.CreateMengenBearbeiter(false)->SetGesamtMenge(5);  // keeps the handles, whose screws go on following them
  double menge = 1;
  // Two handles with the answer yes give four screws, two for each. Three handles with the answer
  // no leave the screws at four, where following would have made six.
  for (const auto& [antwort, schrauben] : {std::pair(Y_Message::AntwortJa, 4.0), {Y_Message::AntwortNein, 4.0}}) {
    // The answer is captured by value, as the handler stays installed after this pass of the loop.
    posTab->SetMessageOutput([antwort = antwort](Y_Message& frage) { return frage.SetAntwort(antwort), true; });
    Y_ViewContainer row = zeile(16, ++menge);
    ASSERT_TRUE(position.UpdateZubehoer(zubehoer.GetKid(), row));
    EXPECT_EQ(schraube.GetMenge().GetValue(), schrauben);
  }
  Y_ViewContainer row = zeile(18, Betrag(3));
  ASSERT_TRUE(zubehoer.UpdateFolgeZubehoer(rosette.GetKid(), row));
  // Three handles, four screws at 0.15 and two roses at the typed 3.00 make 104.70 + 0.60 + 6.00 =
  // 111.30 for one piece, and 222.60 for the two.
  EXPECT_EQ(zubehoer.GetAuszuweisendenGesamtPreis(Mandant), Betrag(2 * (3 * 34.90 + 4 * 0.15 + 2 * 3)));
}

TEST_F(UnterEntryTest, EachLevelAnswersItsPrintMarks) {
  IPosTabEntry& rollladen = *AddFenster({.mitRollladen = true}).GetPosExtensionListe()->pFirst();
  IPosTabEntry& farbe = *AddFenster({.farbig = true}).GetPosExtensionListe()->pFirst();
  for (IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{&zubehoer, &rollladen, &farbe})
    entry->SetNotiz(L"links", L"\n");
  zubehoer.GetDaten().m_lieferInfo.SetWarenTarifNr(L"8302");
  // Stands for a mark that the entry refuses, to keep that apart from a mark answered with an
  // empty text. The accessory has one of each among its references to a sum.
  const Y_LStringW keine = L"not answered", notiz = L"VKX_NOTIZ\\TEXT", bezug = L"POSTEXT_SUM_POS_REFERENCE\\";
  const std::tuple<const IPosTabEntry&, Y_LStringW, Y_LStringW> faelle[] = {
      {zubehoer, notiz, L"links"},
      {rollladen, notiz, L"links"},
      {farbe, notiz, keine},
      {rosette, L"POSNUMMER", L"1"},
      {rollladen, L"POSNUMMER", L"2"},
      {zubehoer, L"WARENTARIFNR", L"8302"},
      {zubehoer, bezug + L"BELEG_ENTRY_POSNR_INTERN", L""},
      {zubehoer, bezug + L"KURZBEZ", keine},
      {position, L"INTERN", keine}};
  for (const auto& [entry, marke, text] : faelle) {
    Y_FieldContainerItem item(marke);
    EXPECT_EQ(entry.FillFieldContainer(marke, item, nullptr) ? item.GetValue().ToString() : keine, text)
        << marke.ToUtf8();
  }
}
}  // namespace

#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "support/TestBeleg.h"

namespace {

const Y_LStringW Einzeln = L"PREISDARST_EINZELPREIS", Verrechnet = L"PREISDARST_VERRECHNET",
                 Verborgen = L"PREISDARST_VERBORGEN", Unterdrueckt = L"PREISDARST_UNTERDRUECKT";

// Two pieces at 12.50, each with an accessory at 34.90 whose screws (0.30) and rose (2.40) are offset
class UnterEntryTest : public TestBeleg {
 protected:
  Y_ArtikelEntry& position = AddArtikel(Artikel::Griff, 2);
  Y_ZubehoerEntry& zubehoer = AddZubehoer(position, Artikel::Schlossgriff);
  IFolgeZubehoerEntry& schraube = *zubehoer.GetFolgeZubehoerListe()->pFirst();
  IFolgeZubehoerEntry& rosette = *zubehoer.GetFolgeZubehoerListe()->pLast();
};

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
  zubehoer.SetPreisDarstellung(L"?");
  EXPECT_TRUE(zubehoer.IsUnterdrueckt());
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(UnterEntryTest, PartsThatAreNotShownVanishWithTheirAccessory) {
  rosette.SetPreisDarstellung(Einzeln);
  zubehoer.SetStueck(3);
  EXPECT_EQ(rosette.GetAusgewiesenenPreisAnteil(Gp), Betrag(2.4));
  EXPECT_EQ(rosette.GetAuszuweisendenGesamtPreis(Gp), Betrag(2 * 3 * 2.4));

  zubehoer.SetPreisDarstellung(Verborgen);
  EXPECT_TRUE(schraube.IsVerborgen());
  rosette.SetPreisDarstellung(Verrechnet);  // there is no price to offset it into
  EXPECT_TRUE(rosette.IsAusgewiesen());
  rosette.SetInternesZubhoer(true);
  EXPECT_TRUE(rosette.IsVerborgen());
}

TEST_F(UnterEntryTest, AnOptionIsNeitherOffsetNorInternal) {
  zubehoer.SetInternesZubhoer(true);
  EXPECT_TRUE(zubehoer.IsVerrechnet());
  EXPECT_TRUE(zubehoer.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  for (int mal = 0; mal < 2; ++mal) {
    EXPECT_TRUE(zubehoer.IsAusgewiesen());
    EXPECT_FALSE(zubehoer.IsInternesZubehoer());
    EXPECT_EQ(position.GetAuszuweisendenEinzelPreis(Gp), Betrag(12.5));
    zubehoer.SetPreisDarstellung(Verrechnet);
    zubehoer.SetInternesZubhoer(true);
  }
  EXPECT_TRUE(schraube.IsBedarf() && schraube.IsVerrechnet());
}

TEST_F(UnterEntryTest, ANewPartTakesAfterItsAccessory) {
  zubehoer.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  auto neu = Y_PosTabEntryFactory::CreateStueckListEntry(&zubehoer);
  const IFolgeZubehoerEntry* const teil = neu.get();
  Fill(*neu, Artikel::CreateDaten(Artikel::Rosette));
  EXPECT_TRUE(zubehoer.InsertFolgeZubehoer(std::move(neu), rosette.GetKid()));
  EXPECT_EQ(zubehoer.GetFolgeZubehoerListe()->pElement(1), teil);
  EXPECT_TRUE(teil->IsBedarf());
  EXPECT_EQ(teil->GetPosNbrOwner(), L"1");
}

TEST_F(UnterEntryTest, ChangesOfThePartsListReachThePosition) {
  zubehoer.SetPreisDarstellung(Verrechnet);
  const auto preis = [&] { return position.GetAuszuweisendenEinzelPreis(Gp) - Betrag(12.5 + 34.9); };
  EXPECT_EQ(preis(), Betrag(2.7));

  auto kopie = rosette.CreateCopy(&zubehoer);
  kopie->SetStueck(2);
  EXPECT_TRUE(zubehoer.UpdateFolgeZubehoer(rosette.GetKid(), kopie.get()));
  EXPECT_EQ(preis(), Betrag(5.1));
  kopie->SetStueck(3);
  EXPECT_EQ(preis(), Betrag(5.1));
  EXPECT_TRUE(zubehoer.ExchangeFolgeZubehoer(rosette.GetKid(), std::move(kopie)));
  EXPECT_EQ(preis(), Betrag(7.5));
  EXPECT_FALSE(zubehoer.DeleteFolgeZubehoer(Y_ID(5)));
  EXPECT_TRUE(zubehoer.DeleteFolgeZubehoer(schraube.GetKid()));
  EXPECT_EQ(preis(), Betrag(7.2));
  zubehoer.RemoveAllFolgeZubehoere();
  EXPECT_EQ(preis(), Betrag(0));
}

}  // namespace

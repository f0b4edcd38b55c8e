#include "lumo/subentries/YZuschlagFaktorEntry.h"

#include "EntryFixture.h"
#include "lumo/status/YPosTabEntryArt.h"

namespace {
struct Surcharge : EntryFixture {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true, .mitRollladen = true});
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
  EXPECT_EQ(farbe.GetIdMwstKey(), Stammdaten::Mwst7);
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Tueren);
  farbe.SetWarenGruppe(Stammdaten::Zubehoer);
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Zubehoer);
  farbe.SetWarenGruppe(Y_KidFactory::GetKidKeinenEintrag());
  EXPECT_EQ(farbe.GetWarenGruppe(), Stammdaten::Tueren);
}

TEST_F(Surcharge, TakesItsNamesakesAlongIntoAnotherPositionKind) {
  Y_ZuschlagFaktorEntry &farbe = *Find().at(0), &andere = *Find().at(1);
  EXPECT_EQ(Summe(), 300 + 50 + 100 + 20);
  ASSERT_TRUE(farbe.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && farbe.DoAfterUpdate());
  Update(fenster);
  EXPECT_TRUE(andere.IsBedarf());
  EXPECT_EQ(Summe(), 300 + 100);
}
}  // namespace

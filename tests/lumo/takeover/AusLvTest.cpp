#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YPosStatusInfoErmittler.h"
#include "lumo/status/YPosUebData.h"
#include "support/TestLv.h"

namespace {
using AusLv = TestLv;

TEST_F(AusLv, AnEntryGoesIntoAQuoteOnceAndComesBack) {
  Position(L"1", 4);
  Lies();
  ILvTabEntry& entry = Entry(L"1");
  auto& angebot = Neu<Y_Angebot>();
  const auto vorlage = AddPosition(Neu<Y_Angebot>(), 1, 100).CreateCopy(angebot.GetPositionsDaten());
  SetPreis(L"1", 100);
  ASSERT_TRUE(vorlage->CopyFromLvTabEntry(&entry)) << GetMeldungen();
  vorlage->CreateMengenBearbeiter(true)->SetGesamtMenge(1);  // each unit becomes a piece
  Y_BelegListe geaendert;
  const auto uebernimm = [&](int stueck) {
    Y_PosUebDataListe auftraege;
    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(entry.GetKid(), {}));
    for (int i = 0; i < stueck; ++i) auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.StkBasiert = true;
    auftrag.ZielEntry = vorlage.get();
    return angebot.UebernehmePositionenAusBeleg(lv, geaendert, auftraege);
  };
  ASSERT_TRUE(uebernimm(4)) << GetMeldungen();
  EXPECT_FALSE(uebernimm(1));
  EXPECT_EQ(angebot.GetPositionsDaten()->Anzahl(), 1);
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(400));

  Y_PositionsAuftragsUebergabeStatusInfo zeile, beleg;
  ASSERT_TRUE(Y_LvPosUebergabeStatusInfoErmittler().DoWorkForLvTab(&entry, zeile));
  ASSERT_TRUE(Y_BelegAuftragsUebergabeStatusInfoErmittler().DoWork(lv, beleg));
  EXPECT_EQ(zeile.GetProgressLevel(), 100);
  EXPECT_EQ(beleg.GetProgress().GetIst(), 4);

  ASSERT_TRUE(angebot.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert)) << GetMeldungen();
  EXPECT_EQ(angebot.GetPositionsDaten()->Anzahl(), 0);
  EXPECT_EQ(entry.GetPosState()->GetUebergebbareMenge(4), 4);
}
}  // namespace

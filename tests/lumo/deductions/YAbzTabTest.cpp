#include "lumo/deductions/YAbzPosEntry.h"
#include "support/TestUebernahme.h"

namespace {

class AbzTab : public TestUebernahme {
 protected:
  void SetUp() override {
    AddPosition(auftrag, 4, 250);
    AddPosition(auftrag, 1, 200, Stammdaten::Mwst7);
  }
  static std::string Zeilen(const Y_AbzTab& table) {
    std::string zeilen;
    for (const IAbzTabEntry* zeile : table)
      zeilen += zeile->ClassName().ToUtf8() + " " + zeile->GetNettoBetrag(Mandant).ToString().ToUtf8() + " " +
                zeile->GetBruttoBetrag(Mandant).ToString().ToUtf8() + "\n";
    return zeilen;
  }
  Y_AbzTab& MitAllenArten() {
    Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100, 119);
    Y_AbschlagsZahlung& zweiter = NeuerAbschlag(auftrag);
    Fordere(zweiter, Stammdaten::Mwst7, 50, 53.5);
    Nimm(zweiter, Pos(auftrag), 2);
    return *zweiter.GetAbschlagsZahlungsDaten();
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

TEST_F(AbzTab, EachKindOfRowStandsAboveItsSum) {
  EXPECT_EQ(Zeilen(MitAllenArten()),
            "Y_AftTeilSummenEntry 1000 1190\n"
            "Y_AftTeilSummenEntry 200 214\n"
            "Y_AftSummeEntry 1200 1404\n"
            "Y_VorgAbzTeilSummenEntry 100 119\n"
            "Y_AftOffeneSummeEntry 1100 1285\n"
            "Y_NeueAbzTeilSummenEntry 50 53.5\n"
            "Y_AbzPosEntry 500 595\n"
            "Y_AftRestSummeEntry 550 636.5\n"
            "Y_AbzZuZahlendeSummeEntry 550 648.5\n");
}

TEST_F(AbzTab, ComesBackFromAnArchiveATreeAndACopy) {
  const Y_AbzTab& table = MitAllenArten();
  Y_Archive archive;
  table.StoreToArchive(archive);
  Y_Archive reader(archive);
  Y_AbzTab geladen(table.GetOwner()), gelesen(table.GetOwner());
  geladen.LoadFromArchive(reader);
  Y_ExchangeItemClass item(L"abschlaege");
  Y_ExchangeContainerInfo info;
  ASSERT_TRUE(table.ToExchangeItem(&item, &info) && gelesen.FromExchangeItem(&item, &info)) << GetMeldungen();
  const auto kopie = table.CreateCopy(nullptr);
  for (Y_AbzTab* andere : {&geladen, &gelesen, kopie.get()}) {
    EXPECT_EQ(Zeilen(*andere), Zeilen(table));
    ASSERT_TRUE(andere->AktualisiereSummen());
    EXPECT_EQ(Zeilen(*andere), Zeilen(table));
    EXPECT_EQ(andere->pElement(6)->GetVorgaengerPosId(), Pos(auftrag).GetKid());
  }
}

TEST_F(AbzTab, ARowWithoutItsSumIsRefused) {
  Y_AbzTab leer(&NeuerAbschlag(auftrag));
  EXPECT_FALSE(leer.AppendEntry(Y_AbschlagZahlungsManager::CreateAbschlagsPosition(&leer)));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_ABZTAB_SUMME_MISSING"));
}
}  // namespace

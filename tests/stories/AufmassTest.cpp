// An order goes out for measuring and comes back with three of its five windows changed and one added. Between two
// steps the process is saved and read again.
#include "host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/measurement/YAufmassPositionsImportManager.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/core/YGuid.h"
#include "support/Buchpruefung.h"
#include "support/Messgeraet.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
class VomAufmass : public TestUebernahme {
 protected:
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }

  void AddFensterbank(IPositionEntry& fenster) {
    auto bank = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
    Y_ErrorLog log;
    Verlange(bank->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Fensterbank), log) &&
                 fenster.AppendZubehoer(std::move(bank)) && fenster.GetBeleg()->AktualisiereAlles(),
             "adding a sill");
  }
  static std::vector<Y_Currency> Preise(const IBeleg& beleg) {  // of one piece, without what it shows separately
    std::vector<Y_Currency> preise;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      preise.push_back(position->GetEigenAnteilEinzelPreis(Mandant));
    return preise;
  }
};

TEST_F(VomAufmass, PositionsAndPricesFollowTheNewMeasures) {
  // Four windows of 1 m by 1 m at 300.00, each with a sill at 24.00 a metre, and a higher one at 380.00
  const auto angebot = Merke(Neu<Y_Angebot>());
  AddFensterbank(AddKonstruktion(*angebot, {}, 4));
  AddKonstruktion(*angebot, {.hoehe = 1400});
  const auto auftrag = Merke(Folge<Y_Auftrag>(*angebot));
  SpeichereUndLade();
  ASSERT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(1676));

  // Two of the four are 1.25 m wide, the single one is 1.6 m high, and the cellar needs a window too.
  Messgeraet geraet(*this, *auftrag);
  geraet.Miss(0, 2, 1250, 1000);
  geraet.Markiere(0, 3, L"replaced");
  geraet.Miss(1, 0, 1000, 1600);
  geraet.Neu(L"DK", {{800, 600}});

  Y_AufmassImportManager manager(workSpace.get(), nullptr);
  ASSERT_TRUE(manager.DoWork(&*auftrag, geraet.Abgabe())) << manager.GetError().ToString().ToUtf8();
  SpeichereUndLade();
  EXPECT_EQ(StueckZahlen(*auftrag), (std::vector{2, 2, 1, 1}));
  EXPECT_EQ(Preise(*auftrag), (std::vector{Betrag(300), Betrag(400), Betrag(460), Betrag(300)}));
  EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(2268));  // 2 x 324.00 + 2 x 430.00 + 460.00 + 300.00
  EXPECT_EQ(auftrag->GetBelegSumme(Mandant), Betrag(2698.92));

  // The five still come from the quote, and all six can be delivered.
  EXPECT_EQ(auftrag->GetAusVorgaengerUebernommenePosStkZahl(), 5);
  EXPECT_EQ(angebot->GetUebergebbarePosStkZahl(), 0);
  const auto lieferschein = Merke(Folge<Y_Lieferschein>(*auftrag, &*auftrag));
  SpeichereUndLade();
  EXPECT_EQ(lieferschein->GetPosStkZahl(), 6);
  EXPECT_EQ(auftrag->GetLieferbarePosStkZahl(), 0);
}

// The user is told, and enters a price. The other window follows its measures.
TEST_F(VomAufmass, AWindowThatTheTableHasNoPriceForKeepsNobodyFromMeasuring) {
  for (const bool inTabelle : {false, true}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddKonstruktion(auftrag);
    AddKonstruktion(auftrag);
    Messgeraet geraet(*this, auftrag);
    geraet.Miss(0, 0, 9000, 1000);
    geraet.Miss(1, 0, 1250, 1000);
    const Y_AufmassImportSettings abgabe = geraet.Abgabe();
    EXPECT_TRUE(
        inTabelle
            ? Y_AufmassPositionsImportManager(workSpace.get(), nullptr).DoWork(auftrag.GetPositionsDaten(), abgabe)
            : Y_AufmassImportManager(workSpace.get(), nullptr).DoWork(&auftrag, abgabe));
    EXPECT_TRUE(auftrag.AktualisiereAlles());
    EXPECT_EQ(Preise(auftrag), (std::vector{Betrag(300), Betrag(400)}));
    EXPECT_FALSE(errors.IsEmpty());
    errors.Clear();
  }
}

TEST_F(VomAufmass, WhatWasAgreedHoldsForWhatIsMeasuredAsOrdered) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  IPositionEntry& fenster = AddKonstruktion(*auftrag, {.farbig = true}, 3);  // 300.00 and 50.00 for the colour
  IPosTabEntry& farbe = *fenster.GetPosExtensionListe()->pFirst();           // for nothing
  bool changed = false;
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(250), changed) &&
              farbe.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo({}, changed) &&
              auftrag->AktualisiereAlles());
  SpeichereUndLade();
  ASSERT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(750));

  Messgeraet geraet(*this, *auftrag);
  geraet.Miss(0, 0, 1000, 1000);
  geraet.Miss(0, 1, 1000, 1000);
  geraet.Miss(0, 2, 1250, 1000);
  Y_AufmassImportManager manager(workSpace.get(), nullptr);
  ASSERT_TRUE(manager.DoWork(&*auftrag, geraet.Abgabe())) << manager.GetError().ToString().ToUtf8();
  EXPECT_TRUE(errors.Has(L"ERF_HINT_AUFMASS_PREIS"));  // of the wider one
  errors.Clear();
  SpeichereUndLade();
  EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(950));  // 2 x 250.00 and 450.00
}

// A window and its shutter are both wider. One question to another module stays without an answer: what that has cost
// is put right when the file is read again.
TEST_F(VomAufmass, WhateverFailsOnceIsPutRightByTheNextReading) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddKonstruktion(*auftrag, {.farbig = true, .mitRollladen = true}, 2);
  SpeichereUndLade();
  Messgeraet geraet(*this, *auftrag);
  geraet.Miss(0, 1, 1250, 1000);
  const Y_AufmassImportSettings abgabe = geraet.Abgabe();
  bool gefragt = true;
  for (int ausfall = 0; gefragt; ++ausfall) {
    gefragt = false;
    services.fails = [&, frage = 0](const TestServices::Call&) mutable {
      const bool diese = frage++ == ausfall;
      gefragt |= diese;
      return diese;
    };
    Y_PosTab& posTab = *auftrag->GetPositionsDaten();
    const auto vorher = posTab.CreateCopy(nullptr);
    Y_AufmassPositionsImportManager(workSpace.get(), nullptr).DoWork(&posTab, abgabe);
    services.fails = nullptr;
    ASSERT_TRUE(Y_AufmassPositionsImportManager(workSpace.get(), nullptr).DoWork(&posTab, abgabe) &&
                auftrag->AktualisiereAlles())
        << ausfall;
    EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(470 + 470 + 125)) << ausfall;  // 370 + 100 and 470 + 125
    auftrag->SetPositionen(vorher->CreateCopy(nullptr));
    errors.Clear();
  }
}

// One file of the tool grows from day to day. It was made for the quote, which is an order by now, and what it measures
// is built and delivered meanwhile.
class Baustelle : public Walk<TestUebernahme> {
 protected:
  void BringWeiter(IBeleg& auftrag) {
    const bool liefern = Bis(2);
    IBeleg& folge = liefern ? Neu(L"Y_Lieferschein", &auftrag) : Neu(L"Y_BetriebsAuftrag", &auftrag);
    const Stuecke offene = liefern ? &IPositionEntry::GetLieferbareStk : &IPositionEntry::GetAnBAUebergebbareStk;
    for (int i = 0; i < auftrag.GetPositionsDaten()->Anzahl(); ++i)
      if (const int anzahl = (Pos(auftrag, i).*offene)().Anzahl(); anzahl > 0 && Bis(3) == 0)
        Nimm(folge, Pos(auftrag, i), Zahl(1, anzahl), offene);
  }
};
INSTANTIATE_TEST_SUITE_P(, Baustelle, testing::Range(1u, 9u));

TEST_P(Baustelle, EachWindowCostsWhatItWasMeasuredAtLastAndNoneIsLostOrSoldTwice) {
  auto& angebot = Neu<Y_Angebot>();
  for (const int stueck : {4, 1, 3}) AddKonstruktion(angebot, {}, stueck);
  Messgeraet geraet(*this, angebot);
  const auto auftrag = Merke(Folge<Y_Auftrag>(angebot));
  std::map<std::pair<int, int>, std::pair<Y_ID, double>> fenster;  // by their place in the file
  for (int posten = 0; const IPositionEntry* position : *angebot.GetPositionsDaten()) {
    for (int i = 0; const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
      fenster[{posten, i++}] = {stueck.GetKid(), 300};
    ++posten;
  }

  for (int tag = 0, neue = 0; tag < 6; ++tag) {
    std::set<Y_ID> freie;
    for (const IPositionEntry* position : *auftrag->GetPositionsDaten())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        if (stueck.IsSplittbar()) freie.insert(stueck.GetVorgKid().ToKid());
    for (auto& [platz, wert] : fenster) {
      if (!freie.contains(wert.first) || Bis(3)) continue;
      const bool gestrichen = Bis(8) == 0, breit = Bis(2);
      if (gestrichen) geraet.Markiere(platz.first, platz.second, L"deleted");
      else geraet.Miss(platz.first, platz.second, breit ? 1200 : 1000, 1000);
      wert.second = gestrichen ? 0 : breit ? 400 : 300;
    }
    if (Bis(3) == 0) {
      auto& stueck = *geraet.Neu(L"DK", {{800, 600}}).GetItemSequence(L"item_pieces")->GetItemClassByIdx(0);
      stueck.AddItem(L"piece_id_extsys", Y_Guid().ToKString());
      ++neue;
    }
    Y_AufmassImportManager manager(workSpace.get(), nullptr);
    ASSERT_TRUE(manager.DoWork(&*auftrag, geraet.Abgabe())) << tag << manager.GetError().ToString().ToUtf8();
    double summe = neue * 300;
    for (const auto& [platz, wert] : fenster) summe += wert.second;
    ASSERT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(summe)) << tag;
    BringWeiter(*auftrag);
    if (Bis(3) == 0) SpeichereUndLade();
  }
}
}  // namespace

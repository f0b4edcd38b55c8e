#include "lumo/takeover/YPositionsAktualisierer.h"

#include "../../../examples/host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "support/Print.h"
#include "support/TestVorgang.h"

namespace {
using K = Y_AtPositionsKomponente;

class PositionsAktualisierer : public testing::Test, public TestVorgang {
 protected:
  bool Aktualisiere(IPositionEntry& source, IPositionEntry& target, std::initializer_list<K> komponenten) {
    Y_String_Set namen;
    for (const K& komponente : komponenten) namen.Add(komponente.Get());
    return aktualisierer.DoWork(&source, &target, Y_PosUpdateSettings(namen));
  }
  static Y_Currency Preis(IPositionEntry& position) { return position.CreatePreisBearbeiter(Mandant, 0)->GetArtikelPreis(); }
  static std::vector<Y_LStringW> Zubehoere(const IPositionEntry& position) {
    std::vector<Y_LStringW> nummern;
    for (const IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) nummern.push_back(zubehoer->GetArtikelNr());
    return nummern;
  }
  void AddZubehoer(IPositionEntry& position, const Y_ID& artikel = Artikel::Griff) {
    auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
    Y_ErrorLog log;
    Verlange(neu->SetPosTabEntryData(*Artikel::CreateDaten(artikel), log) && position.AppendZubehoer(std::move(neu)), "accessory");
  }
  IBeleg* beleg = &Neu(L"Y_Angebot");
  Y_PositionsAktualisierer aktualisierer;
};

TEST_F(PositionsAktualisierer, OnlyTheChosenComponentsChange) {
  IPositionEntry &source = AddPosition(*beleg, 1, 80), &target = AddPosition(*beleg, 1, 50);
  source.SetNotiz(L"links\nunten", L"\n");
  ASSERT_TRUE(Aktualisiere(source, target, {K::Notizen()}));
  EXPECT_EQ(target.GetNotiz(L"\n"), L"links\nunten");
  EXPECT_EQ(Preis(target), Betrag(50));
  ASSERT_TRUE(Aktualisiere(source, target, {K::Preis()}));
  EXPECT_EQ(Preis(target), Betrag(80));
}

TEST_F(PositionsAktualisierer, TwoAccessoriesOfOneNumberStayTwo) {
  IPositionEntry &source = AddPosition(*beleg, 1, 50), &target = AddPosition(*beleg, 1, 50);
  AddZubehoer(source);
  AddZubehoer(source);
  AddZubehoer(target, Artikel::Fensterbank);
  for (int runde = 0; runde < 2; ++runde) {
    ASSERT_TRUE(Aktualisiere(source, target, {K::Zubehoere()}));
    EXPECT_EQ(Zubehoere(target), Zubehoere(source));
  }
  EXPECT_NE(target.GetZubehoerListe()->pElement(0)->GetKid(), source.GetZubehoerListe()->pElement(0)->GetKid());
}

TEST_F(PositionsAktualisierer, AConstructionTakesOnlyThePriceOfAnArticle) {
  IPositionEntry &source = AddPosition(*beleg, 1, 80), &target = AddKonstruktion(*beleg);
  EXPECT_FALSE(Aktualisiere(source, target, {K::TechnikDaten(), K::Preis()}));
  EXPECT_FALSE(aktualisierer.GetError().IsEmpty());
  EXPECT_EQ(Preis(target), Betrag(80));
}

TEST_F(PositionsAktualisierer, AConstructionIsEvaluatedFromTheOthersTechnique) {
  IPositionEntry &source = AddKonstruktion(*beleg, {.breite = 1200}), &target = AddKonstruktion(*beleg, {.breite = 900});
  ASSERT_NE(Preis(target), Preis(source));
  ASSERT_TRUE(Aktualisiere(source, target, {K::TechnikDaten(), K::BAnweisungen()})) << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_EQ(Preis(target), Preis(source));
}
}  // namespace

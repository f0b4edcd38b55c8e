/*
 * Checks how quantities of positions and accessories are edited, first through accessors on a bare
 * Y_ArtikelMenge, then through whole entries in a test document. The accessor tests share one
 * width that was entered in metres and is shown in millimetres, and they watch when the entry is
 * asked before a change. The document tests set measures, formulas or module data through an
 * editor and then read quantity, price or validity from the entry. Several of them close the
 * editor or update the entry before they read the result.
 */
#include "lumo/measures/YPosTabEntryMenge.h"
#include "support/TestBeleg.h"

#include "platform/appfw/YViewContainer.h"
#include "platform/core/YObjSet.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestPosition.h"
#include "support/TestStammdaten.h"

namespace {
using namespace Stammdaten;

template <class Entry>
struct Gefragt final : Entry {
  int fragen = 0;
  // Counts the question and agrees to it, so the change goes on and the test can see how often the
  // entry was asked.
  bool HandleMengenChangeEffectOnSubPositions() override { return ++fragen > 0; }
};

class YPosTabEntryMenge : public testing::Test {
 protected:
  YPosTabEntryMenge() {
    menge.SetHandeingabeMenge(2);
    bool changed = false;
    // The 2 was entered while metres were still shown, so after this switch the same width reads
    // as 2000 mm. Plain numbers given to an accessor from here on count as millimetres.
    menge.ChangeAnzeigeEinheitTo(YGetEinheitenServer().GetEntry(Millimeter), nullptr, changed);
  }
  static void SetRow(Y_ViewContainerSequenz& rows, double wert) {
    rows.RemoveAll();
    Y_ViewContainer& row = *rows.AddTail(std::make_unique<Y_ViewContainer>());
    row.Add(Y_LStringW(L"Breite"));
    row.Add(wert);
    row.Add(true);
  }
  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  Y_ArtikelMenge menge{L"m", L"ARTMASSE_BREITE", false};
};

// Runs the same steps for two kinds of accessor. Values equal to the present ones must not raise
// the question, the first real change raises it once, and later changes through the same accessor
// do not repeat it.
template <class Accessor, class Entry>
void AsksOnce(Y_ArtikelMenge& menge) {
  Gefragt<Entry> entry;
  {
    Accessor accessor(&entry, menge);
    accessor.SetGesamtMenge(2000);  // as shown: nothing new
    accessor.SetMengenBasis(Y_AtMengenBasis::Handeingabe());
    accessor.SetMengenFormel({});
    EXPECT_EQ(entry.fragen, 0);
    accessor.SetGesamtMenge(2);  // millimetres
    EXPECT_EQ(menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit), Y_Menge(0.002, Meter));
    accessor.SetMengenFormel(L"1");
    accessor.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
    EXPECT_EQ(entry.fragen, 1);
    // The basis is now the formula, so a typed total is ignored and the 2 mm entered by hand stay
    // stored for a later return to manual entry.
    accessor.SetGesamtMenge(7);  // a formula decides
    EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(2, Millimeter));
  }
  // A second accessor on the same quantity asks again: the answer is remembered by the accessor,
  // not by the entry or the quantity.
  Accessor(&entry, menge).SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  EXPECT_EQ(entry.fragen, 2);
}
TEST_F(YPosTabEntryMenge, AsksThePositionOnceBeforeChanges) { AsksOnce<Y_PositionsMenge, TestPosition>(menge); }
TEST_F(YPosTabEntryMenge, AsksTheAccessoryOnceBeforeChanges) { AsksOnce<Y_SubPositionMenge, TestZubehoer>(menge); }

TEST_F(YPosTabEntryMenge, TakesMeasuresThatDiffer) {
  Gefragt<TestPosition> position;
  Y_PositionsMenge accessor(&position, menge);
  Y_ViewContainerSequenz rows;
  accessor.SetVermassungsDaten(rows);  // nothing edited: nobody is asked
  EXPECT_EQ(position.fragen, 0);
  EXPECT_FALSE(accessor.HasVermassungChanged());
  // Forming the quantity from measures has to be switched on before the row of 1500 can become the
  // total. Switching it off below makes manual entry the active basis again.
  EXPECT_TRUE(accessor.SetMengeBilden(true));
  SetRow(rows, 1500);
  accessor.SetVermassungsDaten(rows);
  EXPECT_TRUE(accessor.HasVermassungChanged());
  EXPECT_EQ(position.fragen, 1);
  EXPECT_EQ(accessor.GetGesamtMenge(), Y_Menge(1500, Millimeter));
  EXPECT_TRUE(accessor.SetMengeBilden(false));
  EXPECT_TRUE(accessor.IsMengenHandeingabeActive());
}

TEST_F(YPosTabEntryMenge, WorksWithoutAnEntryAsFarAsItCan) {
  // With no entry there are no pieces to count and nothing that could resolve A1, so the count is
  // 0 and the total formula stays empty. Typing a plain total needs no entry and still works.
  Y_FolgeZubehoerMenge accessor(nullptr, menge);
  bool changed = false;
  EXPECT_EQ(accessor.GetStueck(), 0);
  EXPECT_FALSE(accessor.ChangeEinheitTo(YGetEinheitenServer().GetEntry(Stueck), changed));
  accessor.SetMengenFormel(L"A1");
  EXPECT_EQ(accessor.GetGesamtMengenFormel(), L"");
  accessor.SetGesamtMenge(3000);
  EXPECT_EQ(accessor.GetGesamtMenge(), Y_Menge(3000, Millimeter));
}

TEST_F(YPosTabEntryMenge, NamesTheUnitsItNeeds) {
  Y_ExchangeItemClass item(L"menge");
  const Y_Menge flaeche(2, Quadratmeter);  // which the technique module has delivered
  Y_TechnikBerModiList modi;
  modi.AddTail(Y_TechnikBerModus(L"B1", flaeche, flaeche));
  // The modes of the module get in by way of the exchange format: export the quantity, swap its
  // mode list for one with an area, and import it again. Extracting the old list first keeps two
  // items of the same name from standing side by side.
  ASSERT_TRUE(menge.ToExchangeItem(&item) && item.ExtractItemAlive(L"technische_bermodi") &&
              modi.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"technische_bermodi")) &&
              menge.FromExchangeItem(&item));
  const Y_PosExtensionMenge accessor(nullptr, menge);
  Y_Kid_Set kids;
  Y_String_Set namen;
  EXPECT_TRUE(accessor.GetEinheitenRefs(kids));
  EXPECT_TRUE(accessor.GetEinheitenRefs(namen));
  // Three sources each add a unit: metres from the original unit, millimetres from the display,
  // square metres from mode B1.
  EXPECT_EQ(kids, Y_Kid_Set(std::vector{Meter, Millimeter, Quadratmeter}));
  EXPECT_EQ(namen, Y_String_Set(std::vector<Y_LStringW>{L"m", L"mm", L"m²"}));
  // A quantity whose unit name cannot be resolved makes the lookup report failure instead of
  // leaving the unit out silently.
  Y_ArtikelMenge ohne(L"Elle", L"ARTMASSE_OHNE", false);
  EXPECT_FALSE(Y_PosExtensionMenge(nullptr, ohne).GetEinheitenRefs(kids));
}

using Vermassung = TestBeleg;

TEST_F(Vermassung, WhatTheEditorChangesIsPricedWhenItEnds) {
  const struct {
    Y_ID artikel;
    double preis;
  } faelle[] = {{Artikel::Fensterbank, 36}, {Artikel::Insektenschutz, 110}};  // 24.00 a metre; by a table
  for (const auto& fall : faelle) {
    Y_ArtikelEntry& position = AddArtikel(fall.artikel);
    {
      // The inner block ends the editor before the price is read, because the new measures are
      // priced when it is destroyed. For the sill that gives 1.5 m x 24.00 = 36.00.
      const auto editor = position.CreateMengenBearbeiter(true);
      for (IMass* mass : editor->GetEinzelMengen())
        ASSERT_TRUE(mass->SetMassDaten(mass->IsBreite() ? 1500 : mass->IsHoehe() ? 900 : 1, NoError()));
    }
    EXPECT_EQ(position.GetAuszuweisendenEinzelPreis(Gp), Betrag(fall.preis));
  }
}

TEST_F(Vermassung, AWidthThatTheArticleDoesNotComeInMarksItsLine) {
  const struct {
    double maximum;  // 0 or endless: none
    double mass;
    bool passt;
  } faelle[] = {{2000, 3000, false}, {2000, 2000, true}, {2000, 499, false},     {2000, 500, true},
                {0, 3000, true},     {0, 499, false},    {INFINITY, 3000, true}, {INFINITY, 499, false}};
  for (const auto& fall : faelle) {
    auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
    Y_ExchangeItemClass& breite = *daten->GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(1);
    breite.SetItem(L"mincheck", true);
    breite.SetItem(L"minmass", 500.0);
    // A maximum of 0 turns the check off, while INFINITY leaves it on with a limit that no width
    // reaches. Both limits are inclusive: 500 and 2000 pass, 499 and 3000 fail when the maximum is
    // 2000.
    breite.SetItem(L"maxcheck", fall.maximum > 0);
    breite.SetItem(L"maxmass", fall.maximum);
    Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank);
    Fill(bank, std::move(daten));
    Artikel::SetzeMasse(bank, {.breite = fall.mass});  // false for 500, which it starts with
    Update(bank);
    EXPECT_EQ(bank.GetCauseInValid().HasNoError(), fall.passt) << fall.maximum << ' ' << fall.mass;
  }
}

TEST_F(Vermassung, AFormulaTypedIntoTheGridMeasuresTheAccessoryByItsWindow) {
  IPositionEntry& fenster = AddFenster({.breite = 1200});
  Y_ZubehoerEntry& bank = AddZubehoer(fenster, Artikel::Fensterbank);
  const auto menge = bank.CreateMengenBearbeiter(true);
  // The rows of the grid belong to the partial quantities, so this basis is chosen before they are
  // fetched or replaced.
  menge->SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  Y_ViewContainerSequenz gezeigt, getippt;
  ASSERT_TRUE(menge->GetVermassungsDaten(gezeigt));
  ASSERT_EQ(gezeigt.Anzahl(), 2);
  EXPECT_EQ(gezeigt.pLast()->ValueAt<Y_LStringW>(2), L"A1");
  // A1 is the width of the window, so the row Breite gives 1.2 m / 4 = 0.3 m. Two pieces make 0.6
  // m, and at 24.00 a metre the sill costs 14.40.
  for (const auto& [text, formel] : {std::pair<Y_LStringW, Y_LStringW>(L"Anzahl", L"2"), {L"Breite", L"A1/4"}}) {
    Y_ViewContainer& row = *getippt.AddTail(std::make_unique<Y_ViewContainer>());
    row.Add(text);
    row.Add(formel);
    row.Add(true);
  }
  dynamic_cast<Y_SubPositionMenge&>(*menge).SetVermassungsDaten(getippt);
  EXPECT_EQ(menge->GetGesamtMenge(), Y_Menge(0.6, Meter));
  EXPECT_EQ(bank.GetEigenAnteilEinzelPreis(Mandant), Betrag(14.40));
}

// The module says how long the frame is: 1.3 m, then 1.7 m.
TEST_F(Vermassung, WhatTheModuleMeasuresReachesAccessoriesAndTheirParts) {
  const auto entwurf = [](double rahmen) {
    Y_TechnikBerModiList modi;
    // Stored as b1 but used as B1 in the formulas below, so the lookup must not depend on upper or
    // lower case.
    modi.AddTail({L"b1", Y_Menge(rahmen), Y_Menge(rahmen)});
    Y_ExchangeItemSequence liste(L"bermodi");
    modi.ToExchangeItem(&liste);
    auto archive = std::make_unique<Y_Archive>();
    liste.StoreToArchive(*archive);
    auto daten = Technik::CreateDaten({});
    daten->SetItem(L"bermodibin", X_Blob(std::move(archive)));
    daten->AddItem(L"only_basedata_changed", false);
    return daten;
  };
  Y_KonstruktionsEntry& fenster = AddFenster();
  Y_ErrorLog log;
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(0, {}, true, entwurf(1.3).get(), log));
  Y_ZubehoerEntry& griff = AddZubehoer(fenster, Artikel::Schlossgriff);
  IFolgeZubehoerEntry& schraube = *griff.GetFolgeZubehoerListe()->pFirst();
  for (IPosTabEntry* const entry : {static_cast<IPosTabEntry*>(&griff), static_cast<IPosTabEntry*>(&schraube)}) {
    const auto menge = entry->CreateMengenBearbeiter(true);
    // Both the handle and the screw below it take their quantity from the frame length: 1.3 x 10 =
    // 13, later 1.7 x 10 = 17.
    menge->SetMengenBasis(Y_AtMengenBasis::MengenFormel());
    menge->SetMengenFormel(L"B1*10");
  }
  Update(fenster);
  EXPECT_EQ(std::pair(griff.GetMenge().GetValue(), schraube.GetMenge().GetValue()), std::pair(13.0, 13.0));
  // No Update follows this time: taking over new module data must by itself recalculate the
  // accessory and the part below it.
  ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(0, {}, true, entwurf(1.7).get(), log));
  EXPECT_EQ(std::pair(griff.GetMenge().GetValue(), schraube.GetMenge().GetValue()), std::pair(17.0, 17.0));
}
}  // namespace

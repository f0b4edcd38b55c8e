/*
 * Checks a measure whose quantity comes from a formula over a list of entries. A formula such as
 * A1*1.5 is evaluated for each entry with that entry's quantities, and the results are added up in
 * the measure's own unit. Setting the formula and computing it are separate steps, which Berechne
 * joins: the old quantity stands until AktualisiereFormelErgebnis succeeds. The last test lets
 * Y_TeilMengenAktualisierer do that step for a whole list of measures.
 */
#include "lumo/measures/YFormelMass.h"

#include "Masse.h"
#include "lumo/measures/YTeilMengenAktualisierer.h"
#include "platform/appfw/YViewContainer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
class YFormelMass : public testing::Test {
 protected:
  // The units differ on purpose: A1 over both entries is 500 mm + 0.25 m = 750 mm, and with the
  // piece counts 2 * 500 + 4 * 250 = 2000 mm.
  YFormelMass() : mass(NewMass<Y_FormelMassBreite>()) {
    fenster.modi[L"A1"] = Y_Menge(500, Stammdaten::Millimeter);
    fenster.stueck = 2;
    tuer.modi[L"A1"] = Y_Menge(0.25, Stammdaten::Meter);
    tuer.stueck = 4;
    entries.AddTail(&fenster);
    entries.AddTail(&tuer);
  }
  static void SetFormel(Y_FormelMass& mass, const Y_LStringW& formel) {
    Y_ViewContainer row;
    row.Add(L"Breite");
    row.Add(formel);
    row.Add(true);
    bool changed;
    mass.SetVermassungsDaten(row, changed);
  }
  double Berechne(const Y_LStringW& formel, bool mitStueck = false) {
    SetFormel(*mass, formel);
    // Errors of an earlier formula would otherwise still be there when a test looks at this one.
    error.ClearErrors();
    gelungen = mass->AktualisiereFormelErgebnis(&entries, mitStueck, error);
    return mass->GetMenge().GetValue();
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  TestEntry fenster, tuer;
  Y_PosTabEntryListe entries;
  std::unique_ptr<Y_FormelMassBreite> mass;
  Y_Error error;
  bool gelungen = false;
};

TEST_F(YFormelMass, AddsUpItsFormulaOverTheEntries) {
  EXPECT_DOUBLE_EQ(Berechne(L"A1"), 750);
  EXPECT_DOUBLE_EQ(Berechne(L"a1", true), 2000);
  // Plain numbers count as metres and are added per entry: 2 * (0.5 + 0.1) + 2 * (0.25 + 0.1) =
  // 1.9 m.
  EXPECT_DOUBLE_EQ(Berechne(L"2*(A1+0.1)"), 1900);
  EXPECT_TRUE(gelungen && error.IsEmpty());
  // Changing the separator also rewrites the formula already set, so its meaning stays the same.
  mass->ChangeDecSep(L',');
  EXPECT_EQ(mass->GetFormel(), L"2*(A1+0,1)");
  EXPECT_DOUBLE_EQ(Berechne(L"A1*1,5"), 1125);
  // No list of entries is not an error: the sum is 0.
  EXPECT_TRUE(mass->AktualisiereFormelErgebnis(nullptr, false, error));
  EXPECT_EQ(mass->GetMenge().GetValue(), 0);
}

TEST_F(YFormelMass, KeepsItsSeparatorWhenAnItemBringsNone) {
  mass->ChangeDecSep(L',');
  SetFormel(*mass, L"A1*1,5");
  Y_ExchangeItemClass item(L"mass");
  mass->ToExchangeItem(&item);
  item.SetItem(L"mengenformeldezsep", L"");
  ASSERT_TRUE(mass->FromExchangeItem(&item));
  EXPECT_TRUE(mass->AktualisiereFormelErgebnis(&entries, false, error));
  // 750 * 1.5: the formula is still read with the comma after the round trip.
  EXPECT_DOUBLE_EQ(mass->GetMenge().GetValue(), 1125);
}

TEST_F(YFormelMass, NamesTheFormulaThatFailsAndKeepsItsValue) {
  LoadTexte();
  // Sets the 750 that each failing formula below must leave in place.
  Berechne(L"A1");
  const Y_LStringW tief = Y_LStringW(std::wstring(70, L'(') + L"A1" + std::wstring(70, L')'));
  // A1-A1 is 0 for each entry, and no entry has an A2. For the unknown name the key is given as a
  // prefix, which is why the check uses starts_with.
  const std::pair<Y_LStringW, Y_LStringW> cases[] = {{L"A1/(A1-A1)", L"YAPPFW_ERR_FORMEL_DIVISION"},
                                                     {L"A2*2", L"ERF_ERR_FILL_BERMODUS"},
                                                     {L"Länge", L"YAPPFW_ERR_FORMEL_"},
                                                     {L"A1*", L"YAPPFW_ERR_FORMEL_SYNTAX"},
                                                     {tief, L"YAPPFW_ERR_FORMEL_DEPTH"}};
  for (const auto& [formel, key] : cases) {
    EXPECT_DOUBLE_EQ(Berechne(formel), 750) << formel.ToUtf8();
    EXPECT_FALSE(gelungen) << formel.ToUtf8();
    ASSERT_FALSE(error.IsEmpty()) << formel.ToUtf8();
    EXPECT_TRUE(error.ErrorItemListe().front().GetKey().ToUtf8().starts_with(key.ToUtf8())) << formel.ToUtf8();
    EXPECT_NE(error.ToString().ToUtf8().find(formel.ToUtf8()), std::string::npos) << error.ToString().ToUtf8();
  }
}

TEST_F(YFormelMass, IsComputedAnewWithTheOthers) {
  Y_MassListe masse;
  masse.AddTail(NewMass<Y_EinzelMassAnzahl>());
  auto* hoehe = masse.AddTail(NewMass<Y_FormelMassHoehe>())->GetFormelMass();
  auto* breite = masse.AddTail(NewMass<Y_FormelMassBreite>())->GetFormelMass();
  SetFormel(*hoehe, L"A2");
  SetFormel(*breite, L"A1");
  // No entry has an A2, so the height fails. The width behind it is still computed and goes from 0
  // to 750.
  Y_TeilMengenAktualisierer eins(masse, &entries, false);
  EXPECT_FALSE(eins.DoWork());
  EXPECT_TRUE(eins.IsGeaendert()) << "the one after the failed one";
  EXPECT_FALSE(eins.GetError().IsEmpty());
  // The height now succeeds with the 0 it already had and the width gets 750 again, so nothing
  // counts as changed.
  SetFormel(*hoehe, L"0");
  Y_TeilMengenAktualisierer zwei(masse, &entries, false);
  EXPECT_TRUE(zwei.DoWork());
  EXPECT_FALSE(zwei.IsGeaendert());
}
}  // namespace

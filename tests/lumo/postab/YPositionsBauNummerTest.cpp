/*
 * Checks how numbers given to the pieces of a position are kept: which pieces a range claims, how
 * the entries are ordered, and what is left after resetting, importing and copying. The tests fill
 * a collection with single entries and ranges, change it, and compare the numbers, joined by Texte
 * in iteration order. An emptied number therefore shows as a bare semicolon.
 */
#include "lumo/postab/YPositionsBauNummer.h"

#include <gtest/gtest.h>

#include "platform/calc/YAufmassData.h"
#include "support/RecordingErrorHandler.h"

namespace {

using Bereich = Y_BauNummerBereichEintrag;

Y_LStringW Texte(const Y_PositionsBauNummer& nummern) {
  Y_LStringW text;
  for (const Y_BauNummerEintrag* eintrag : nummern.GetConstIterator()) text += eintrag->GetBauNummer() + L";";
  return text;
}

TEST(PositionsBauNummer, FindsPiecesThatHaveTwoNumbers) {
  const RecordingErrorHandler errors;
  const struct {
    Bereich a, b;
    bool frei;
  } faelle[] = {{Bereich({}, 1, 3), Bereich({}, 6, 3), false},
                {Bereich({}, 1, 3), Bereich({}, 4, 6), true},
                {Bereich({}, 2, 3), Bereich({}, 1, 6), false}};
  // Both directions must agree. A range may run backwards: 6 to 3 covers piece 3 and so collides
  // with 1 to 3. Piece 3 lies in every first range.
  for (const auto& fall : faelle) {
    EXPECT_EQ(fall.a.CheckStkNrAssignment(&fall.b, NoError()), fall.frei);
    EXPECT_EQ(fall.b.CheckStkNrAssignment(&fall.a, NoError()), fall.frei);
    EXPECT_FALSE(Y_BauNummerEinzelEintrag({}, 3).CheckStkNrAssignment(&fall.a, NoError()));
  }
}

TEST(PositionsBauNummer, StaysSorted) {
  Y_PositionsBauNummer nummern;
  for (int stueck = 0; const Y_LStringW& text : Y_String_Array{L"c", L"a", L"B"})
    nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(text, ++stueck));
  // Order ignores case, otherwise B would come first.
  EXPECT_EQ(Texte(nummern), L"a;B;c;");
  EXPECT_FALSE(nummern.UpdatePosBauNummerEntry(Y_ID(5), std::make_unique<Bereich>(L"x", 4, 5)));
  // The lookup ignores case too. Resetting empties the number but keeps the entry, which then
  // sorts to the front.
  EXPECT_TRUE(nummern.ResetPosBauNummerEntry(nummern.GetPosBauNummerEntry(Y_LStringW(L"b"))->GetKid()));
  EXPECT_EQ(Texte(nummern), L";a;c;");

  Y_AufmassPosData aufmass;
  aufmass.Stuecke.resize(3);
  aufmass.Stuecke[1].BauNummer = Y_LStringW(L"z");
  aufmass.Stuecke[2].BauNummer = Y_LStringW(L"y");
  EXPECT_TRUE(nummern.ImportFromAufmass(aufmass, NoError()));
  // Piece 1 brings no number and keeps c; pieces 2 and 3 take z and y.
  EXPECT_EQ(Texte(nummern), L"c;y;z;");
  EXPECT_FALSE(nummern.Sort(3));
  EXPECT_TRUE(nummern.Sort(Y_PositionsBauNummer::SortByStkNr));
  EXPECT_EQ(Texte(nummern), L"c;z;y;");
}

TEST(PositionsBauNummer, ACopyIsEditedApartFromItsSource) {
  Y_PositionsBauNummer nummern;
  nummern.InsertPosBauNummerEntry(std::make_unique<Bereich>(L"a", 1, 3));
  nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(L"b", 4));
  Y_PositionsBauNummer kopie = nummern;
  EXPECT_EQ(kopie.GetPosBauNummerEntry(L"a")->GetBereichEintrag()->GetStkNrBis(), 3);
  EXPECT_TRUE(kopie.GetPosBauNummerEntry(L"b")->IsEinzelEintrag());
  // The source's id finds the entry in the copy.
  ASSERT_TRUE(kopie.ResetPosBauNummerEntry(nummern.GetPosBauNummerEntry(L"a")->GetKid()));
  EXPECT_EQ(Texte(kopie) + Texte(nummern), L";b;a;b;");
}
}  // namespace

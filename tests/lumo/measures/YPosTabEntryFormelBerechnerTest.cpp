/*
 * Checks how one formula is evaluated over a list of entries and how the results are added into a
 * quantity. The fixture parses the text, hands the list to the calculator and keeps the target in
 * millimetres, so the sums in metres also pass through a unit conversion. The target starts at 7,
 * which none of the sums yields, so a result that was left untouched can be told from one that was
 * written.
 */
#include "lumo/measures/YPosTabEntryFormelBerechner.h"

#include "platform/calc/YMengenFormel.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
using namespace Stammdaten;

// Answers every mode, and leaves alone the value of one that it does not know.
struct Artikel final : TestEntry {
  bool FillBerModus(Y_BerModus& modus) const override {
    // An unknown mode still returns true, so it counts as nothing in the formula instead of making
    // the whole calculation fail.
    modus.NichtBeantwortet = !TestEntry::FillBerModus(modus);
    return true;
  }
};

class YPosTabEntryFormelBerechner : public testing::Test {
 protected:
  YPosTabEntryFormelBerechner() { window.modi[L"A1"] = Y_Menge(2, Meter); }
  bool Berechne(const Y_LStringW& text, bool mitStueck = false) {
    Y_MengenFormel formel;
    return formel.SetFormel(text) && berechner.BerechneFormelMenge(menge, formel, &entries, mitStueck);
  }
  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  Artikel window, ohneBreite;
  TestEntry fremd;
  Y_PosTabEntryListe entries;
  Y_PosTabEntryFormelBerechner berechner;
  Y_Menge menge{7, Millimeter};
};

TEST_F(YPosTabEntryFormelBerechner, AddsUpWhatEachEntryAnswers) {
  EXPECT_TRUE(Berechne(L"A1"));  // nobody to ask
  EXPECT_EQ(menge, Y_Menge(0, Millimeter));
  entries.AddTail(&window);
  entries.AddTail(&ohneBreite);  // does not repeat the width of the window
  window.stueck = 3;
  // The formula runs once per entry, constant included: 2 m + 0.5 m for the window, 0 + 0.5 m for
  // the entry without A1.
  EXPECT_TRUE(Berechne(L"A1+0.5"));  // 2.5 m + 0.5 m
  EXPECT_EQ(menge, Y_Menge(3000, Millimeter));
  EXPECT_TRUE(Berechne(L"A1+0.5", true));  // 3 x 2.5 m + 0.5 m
  EXPECT_EQ(menge, Y_Menge(8000, Millimeter));
}

TEST_F(YPosTabEntryFormelBerechner, ChangesNothingWhenOneEntryFails) {
  entries.AddTail(&window);
  entries.AddTail(&fremd);
  entries.AddTail(&window);
  EXPECT_FALSE(Berechne(L"A1"));
  EXPECT_EQ(menge, Y_Menge(7, Millimeter));
  ASSERT_EQ(berechner.GetError().ErrorItemListe().size(), 1u);
  EXPECT_EQ(berechner.GetError().ErrorItemListe()[0].GetKey(), L"ERF_ERR_FILL_BERMODUS");

  // The result is expressed in the unit of the target, so a target without a unit is refused even
  // for a plain number.
  menge = Y_Menge(7.0);
  EXPECT_FALSE(Berechne(L"1"));
  EXPECT_EQ(berechner.GetError().ErrorItemListe().back().GetKey(), L"ERF_ERR_MENGE_EINHEIT_MISSING");
  EXPECT_EQ(menge, Y_Menge(7.0));
}
}  // namespace

/*
 * Exercises how the weights and working times of accessories, follow-up accessories and extensions
 * add up in a position. The fixture hangs one follow-up accessory on one accessory of the
 * position; tests add more where they need it. Set gives an entry the same number as weight and as
 * time, so one expected value usually serves both editors. Editors keep their sums until the entry
 * tells them of a change, which the tests check by counting how often an accessory is asked.
 */
#include "lumo/production/YUnterPositionen.h"

#include <gtest/gtest.h>

#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestPosition.h"
#include "support/TestStammdaten.h"

namespace {
// Entries that weigh as many kilograms as they take minutes.
class YUnterPositionen : public testing::Test {
 protected:
  // The position itself weighs and takes nothing, so sums come from its sub-entries unless a test
  // sets it anew. The lists hold pointers to members of this fixture.
  YUnterPositionen() {
    Set(position, 1, 0);
    position.zubehoere.AddTail(&zubehoer);
    zubehoer.folgeZubehoere.AddTail(&folge);
  }
  // The value is for one unit and is multiplied by the quantity. The earlier times are removed, so
  // calling it again replaces the value, but the editors are not told.
  template <class Entry>
  void Set(Entry& entry, int stueck, double wert, double menge = 1) {
    bool changed;
    entry.stueck = stueck;
    entry.menge = Y_Menge(menge);
    entry.gewichtJeEinheit.ChangeGewichtTo(wert, changed);
    Y_EinzelZeit zeit;
    zeit.SetVorgabeZeit(Y_ArbeitsZeit(wert));
    entry.zeiten.RemoveAll();
    entry.zeiten.AddTail(zeit);
    entry.kalkSchema = &schema;
  }
  // Of one piece
  static double Gewicht(IPosTabEntry& entry) { return entry.CreateGewichtBearbeiter()->GetEinzelGewicht().GetValue(); }
  // Each call creates a new editor, so no earlier sum can be returned and no SetDirty is needed
  // between cases.
  static double Zeit(IPosTabEntry& entry) {
    return entry.CreateZeitenBearbeiter()->GetEinzelZeit().GetArbeitsMinuten();
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  const Y_KalkSchema schema;
  TestPosition position;
  TestZubehoer zubehoer, weiteres;
  TestFolgeZubehoer folge;
  TestExtension extension;
};
}  // namespace

TEST_F(YUnterPositionen, AddUpInEachPieceOfThePosition) {
  // 1.5 · 2 = 3 kg in each piece, and 9 kg in the three pieces.
  Set(position, 3, 2, 1.5);  // 2 kg for a square metre
  Set(zubehoer, 2, 0.5);
  Set(folge, 1, 0);
  Set(weiteres, 1, 4);
  zubehoer.istVerrechnet = true;
  position.zubehoere.AddTail(&weiteres);

  const auto gewicht = position.CreatePositionsGewichtBearbeiter();
  EXPECT_EQ(Y_Menge(3, Stammdaten::Kilogramm), gewicht->GetEinzelGewichtAnteilArtikel());
  EXPECT_EQ(Y_Menge(9, Stammdaten::Kilogramm), gewicht->GetGesamtGewichtAnteilArtikel());
  // 2 · 0.5 = 1 kg comes from the first accessory and 4 kg from the other. The three pieces make 3
  // · 8 = 24 kg.
  EXPECT_EQ(Y_Menge(3 + 1 + 4, Stammdaten::Kilogramm), gewicht->GetEinzelGewicht());
  EXPECT_EQ(Y_Menge(24, Stammdaten::Kilogramm), gewicht->GetGesamtGewicht());
  const auto zeit = position.CreatePositionsZeitenBearbeiter();
  EXPECT_EQ(Y_ArbeitsZeit(3), zeit->GetEinzelZeitAnteilArtikel());
  EXPECT_EQ(Y_ArbeitsZeit(9), zeit->GetGesamtZeitAnteilArtikel());
  EXPECT_EQ(Y_ArbeitsZeit(8), zeit->GetEinzelZeit());
  EXPECT_EQ(Y_ArbeitsZeit(24), zeit->GetGesamtZeit());

  // With no quantity the position's own part drops out, while the accessories still count with 1 +
  // 4.
  position.menge = Y_Menge(0.0);
  EXPECT_EQ(5, Gewicht(position));
  EXPECT_EQ(5, Zeit(position));
}

// An accessory of 2 pieces with 1 each, and 5 · 0.2 in each of them.
TEST_F(YUnterPositionen, EachFollowUpAccessoryCountsOnce) {
  Set(zubehoer, 2, 1);
  Set(folge, 5, 0.2);
  // In the first case an accessory has 1 + 5 · 0.2 = 2, and the position 2 · 2 = 4. In the second
  // the follow-up moves to the position, 2 · 1 + 2 · 1, and the sum stays 4. In the third it is in
  // neither, which leaves 2 · 1.
  const struct {
    bool zubehoerSummiert, folgeSummiert, folgeVerrechnet;
    double jeZubehoer, jePosition;
  } cases[] = {{false, false, true, 2, 4},   // within the accessory
               {false, false, false, 1, 4},  // at the position
               {false, true, true, 1, 2},    // where it is summed up
               {false, true, false, 1, 4},   // summed up, but shown by itself: at the position all the same
               {true, false, false, 1, 0}};  // with its accessory, where that is summed up
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    zubehoer.istSummiert = c.zubehoerSummiert;
    folge.istSummiert = c.folgeSummiert;
    folge.istVerrechnet = c.folgeVerrechnet;
    EXPECT_DOUBLE_EQ(c.jeZubehoer, Gewicht(zubehoer));
    EXPECT_DOUBLE_EQ(c.jePosition, Gewicht(position));
    EXPECT_DOUBLE_EQ(c.jeZubehoer, Zeit(zubehoer));
    EXPECT_DOUBLE_EQ(c.jePosition, Zeit(position));
  }
}

TEST_F(YUnterPositionen, ExtensionsCountUnlessTheyAreOnlyOffered) {
  // Leaves the extension as the one source of weight and time, 3 · 2 = 6.
  position.zubehoere.RemoveAll();
  position.extensions.AddTail(&extension);
  extension.owner = &position;
  Set(extension, 3, 2);
  // In the last case the position is an alternative itself, and its alternative extension counts
  // in full again.
  const struct {
    bool zuschlagFaktor, alternativ, positionAlternativ;
    double gewicht, zeit;
  } cases[] = {{false, false, false, 6, 6},
               {true, false, false, 0, 6},  // a surcharge factor takes time, but weighs nothing
               {false, true, false, 0, 0},
               {false, true, true, 6, 6}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    extension.istZuschlagFaktor = c.zuschlagFaktor;
    extension.istAlternativ = c.alternativ;
    position.istAlternativ = c.positionAlternativ;
    EXPECT_EQ(c.gewicht, Gewicht(position));
    EXPECT_EQ(c.zeit, Zeit(position));
  }
}

TEST_F(YUnterPositionen, AreAskedAgainOnlyAfterAChange) {
  Set(zubehoer, 1, 1);
  Set(folge, 1, 0);
  const auto gewicht = position.CreateGewichtBearbeiter();
  const auto zeit = position.CreateZeitenBearbeiter();
  // Reads both editors, so an accessory of 1 gives 1 + 1 = 2, and one complete reading asks it
  // twice.
  const auto lies = [&] { return gewicht->GetGesamtGewicht().GetValue() + zeit->GetGesamtZeit().GetArbeitsMinuten(); };
  EXPECT_EQ(2, lies());
  EXPECT_EQ(2, lies());
  // Still 2 after the second reading: both editors answered from the sums they had kept.
  EXPECT_EQ(2, zubehoer.anfragen);
  Set(zubehoer, 1, 3);
  // Changing the accessory alone does not reach the editors; this call makes them drop their sums.
  // They then find 3 + 3 and ask twice more.
  position.SetDirty(IPosTabEntry::CauseSubPosition);
  EXPECT_EQ(6, lies());
  EXPECT_EQ(4, zubehoer.anfragen);

  bool changed;
  gewicht->ChangeArtikelGewichtTo(10, changed);  // both editors hear of it through the entry
  EXPECT_TRUE(changed);
  // The position's weight is now 10: 10 + 3 for the weight and 3 for the time. The time editor has
  // dropped its sum as well, hence 6 requests.
  EXPECT_EQ(16, lies());
  EXPECT_EQ(6, zubehoer.anfragen);
}

TEST_F(YUnterPositionen, WithoutEditorAreNamedAndAskedAgain) {
  Y_Error error;
  // The expected messages are German texts from the resource, so it must be loaded before an
  // editor reports.
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", error));
  Set(zubehoer, 2, 1);
  Set(folge, 1, 5);
  Set(weiteres, 1, 4);
  position.zubehoere.AddTail(&weiteres);
  zubehoer.kurzBez = L"Griff";
  folge.kurzBez = L"Schraube";
  const auto gewicht = position.CreateGewichtBearbeiter();
  const auto zeit = position.CreateZeitenBearbeiter();
  // Each case reads an editor that has not been asked before, so it starts without a kept sum.
  const struct {
    std::function<double()> lies;
    Y_LStringW griff, schraube;
  } cases[] = {
      {[&] { return gewicht->GetEinzelGewicht().GetValue(); }, L"Das Gewicht von „Griff“ kann nicht ermittelt werden.",
       L"Das Gewicht von „Schraube“ kann nicht ermittelt werden."},
      {[&] { return zeit->GetEinzelZeit().GetArbeitsMinuten(); },
       L"Die Arbeitszeiten von „Griff“ können nicht ermittelt werden.",
       L"Die Arbeitszeiten von „Schraube“ können nicht ermittelt werden."}};
  for (const auto& c : cases) {
    folge.hatBearbeiter = false;
    EXPECT_EQ(2 + 4, c.lies());  // only the follow-up accessories of that one are left out
    EXPECT_TRUE(handler.Has(c.schraube));
    folge.hatBearbeiter = true;
    position.SetDirty(IPosTabEntry::CauseSubPosition);
    // The follow-up accessory adds 1 · 5 in each of the 2 accessories, hence 10.
    EXPECT_EQ(2 + 10 + 4, c.lies());

    zubehoer.hatBearbeiter = false;
    position.SetDirty(IPosTabEntry::CauseSubPosition);
    // An accessory that cannot be asked makes the whole sum 0, even the 4 of the other one, unlike
    // a missing follow-up accessory.
    EXPECT_EQ(0, c.lies());
    EXPECT_TRUE(handler.Has(c.griff));
    zubehoer.hatBearbeiter = true;
    // The 0 was not kept as a result, so the next reading asks again and finds all 16.
    EXPECT_EQ(2 + 10 + 4, c.lies());  // without having been told of a change
  }
}

// A missing entry or scheme gives zero and no message, although the position has a time of 5 in
// the last check.
TEST_F(YUnterPositionen, AreNothingWithoutEntryOrScheme) {
  Y_ArtikelGewicht gewicht;
  Y_ArtikelZeit zeiten;
  EXPECT_EQ(0, Y_PositionsGewicht(nullptr, gewicht).GetGesamtGewicht().GetValue());
  EXPECT_EQ(0, Y_PositionsZeit(nullptr, zeiten).GetStueck());
  EXPECT_EQ(Y_ArbeitsZeit(), Y_PositionsZeit(nullptr, zeiten).GetGesamtZeit());
  Set(position, 1, 5);
  position.kalkSchema = nullptr;
  EXPECT_EQ(0, Zeit(position));
  EXPECT_TRUE(handler.IsEmpty());
}

/*
 * Checks how counts, lengths, areas and volumes are worked out from a list of measures. There are
 * two routes: Ermittle evaluates one named mode on the list, while GetGesamtMenge sends a visitor
 * through the measures and reads the total it has gathered. Both work on the fixture's masse, so a
 * test fills that list first. Lengths go in as millimetres and are expected back in metres, square
 * metres or cubic metres.
 */
#include "lumo/measures/YBerModusErmittler.h"

#include "Masse.h"
#include "lumo/measures/YGesamtMengenErmittler.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YBerModus.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
class YMengenErmittler : public testing::Test {
 protected:
  // The flags and error are overwritten by each call, so a test must read them before it evaluates
  // the next mode.
  Y_Menge Ermittle(const Y_LStringW& name) {
    Y_BerModus modus(name);
    Y_BerModusErmittler ermittler(masse);
    ermittelbar = ermittler.IsErmittelbar(modus);
    ermittelt = ermittler.Ermittle(modus);
    error = ermittler.GetError();
    return modus.GetMenge();
  }
  double GetGesamtMenge(const Y_ID& einheit) {
    // The quantity is built just to get at its unit, which sets what the total is measured in.
    Y_GesamtMengenErmittler ermittler(Y_Menge(einheit).GetEinheit());
    for (IMass* mass : masse) mass->Accept(ermittler);
    return ermittler.GetGesamtMenge().GetValue();
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  Y_MassListe masse;
  bool ermittelbar = false, ermittelt = false;
  Y_Error error;
};

TEST_F(YMengenErmittler, MeasuresAPaneAndABox) {
  masse.AddTail(NewMass<Y_EinzelMassAnzahl>(3));
  masse.AddTail(NewMass<Y_EinzelMassBreite>(1200));
  masse.AddTail(NewMass<Y_EinzelMassHoehe>(1400));
  const auto expect = [&](const Y_LStringW& modus, double wert, const Y_ID& einheit) {
    EXPECT_EQ(Ermittle(modus), Y_Menge(wert, einheit)) << modus.ToUtf8() << " " << Ermittle(modus).GetValue();
    EXPECT_TRUE(ermittelbar && ermittelt);
  };
  expect(L"A9", 3, Stammdaten::Stueck);
  expect(L"A1", 1.2, Stammdaten::Meter);
  expect(L"a2", 1.4, Stammdaten::Meter);
  // The area is 1.2 * 1.4 = 1.68 and the girth 2 * (1.2 + 1.4) = 5.2. The count of 3 does not
  // enter these modes.
  expect(L"A3", 1.68, Stammdaten::Quadratmeter);
  expect(L"a4", 5.2, Stammdaten::Meter);
  for (const Y_LStringW& modus : {Y_LStringW(L"A6"), Y_LStringW(L"A7"), Y_LStringW(L"A8"), Y_LStringW(L"B1")}) {
    Ermittle(modus);
    EXPECT_FALSE(ermittelbar || ermittelt) << modus.ToUtf8();
  }
  // Unlike A3, the total includes the count: 3 * 1.68.
  EXPECT_DOUBLE_EQ(GetGesamtMenge(Stammdaten::Quadratmeter), 5.04);

  masse.RemoveAll();
  masse.AddTail(NewMass<Y_EinzelMassBreite>(1000));
  masse.AddTail(NewMass<Y_EinzelMassHoehe>(2000));
  expect(L"A4", 6, Stammdaten::Meter);
  // A depth turns the pane into a box, and the same modes change meaning: A3 is the surface 2 *
  // (1*2 + 1*3 + 2*3) = 22, A4 the length of all edges 4 * (1 + 2 + 3) = 24.
  masse.AddTail(NewMass<Y_EinzelMassTiefe>(3000));
  expect(L"A3", 22, Stammdaten::Quadratmeter);
  expect(L"A4", 24, Stammdaten::Meter);
  expect(L"A7", 6, Stammdaten::Kubikmeter);
  masse.AddTail(std::make_unique<Y_EinzelMassTiefe>());  // one that cannot be converted
  // Position 2 is the depth of 3000, so width, height and the depth without a unit remain.
  masse.RemoveAt(masse.GetListPos(2));
  Ermittle(L"A3");
  EXPECT_FALSE(ermittelt) << "2 m² would be the area of a pane";
  EXPECT_FALSE(error.IsEmpty());
}

TEST_F(YMengenErmittler, AddsUpMeasuredListsRowByRow) {
  struct Case {
    Y_Real_Array<double> anzahl, breite, hoehe;
    double a1, a3, gesamt;  // below 0: fails
  };
  // In the first case A1 is 2*1 + 3*2 = 8. In the third, three widths meet one height: A3 fails,
  // but the total still takes the row that is complete, 1 * 4. In the fourth, one count for two
  // widths makes both modes fail and leaves a total of 1. Empty lists give 0 without an error.
  const Case cases[] = {
      {{2, 3}, {1000, 2000}, {1000, 1000}, 8, 8, 8},
      {{}, {1200, 1200}, {1400, 1400}, 2.4, 3.36, 3.36},  // without counts each row counts once
      {{}, {1000, 2000, 3000}, {4000}, 6, -1, 4},
      {{1}, {1000, 2000}, {1000, 1000}, -1, -1, 1},
      {{}, {}, {}, 0, 0, 0},
  };
  for (const Case& c : cases) {
    masse.RemoveAll();
    masse.AddTail(NewListe<Y_AufmassListenMassAnzahl>(c.anzahl));
    masse.AddTail(NewListe<Y_AufmassListenMassBreite>(c.breite));
    masse.AddTail(NewListe<Y_AufmassListenMassHoehe>(c.hoehe));
    SCOPED_TRACE(&c - cases);
    for (const auto& [modus, wert] : {std::pair(Y_LStringW(L"A1"), c.a1), std::pair(Y_LStringW(L"A3"), c.a3)}) {
      const double ergebnis = Ermittle(modus).GetValue();
      EXPECT_EQ(ermittelt, wert >= 0) << modus.ToUtf8();
      if (ermittelt) EXPECT_DOUBLE_EQ(ergebnis, wert) << modus.ToUtf8();
      else EXPECT_EQ(error.ErrorItemListe().front().GetKey(), L"ERR_WERTE_DIM");
    }
    EXPECT_DOUBLE_EQ(GetGesamtMenge(Stammdaten::Quadratmeter), c.gesamt);
  }
  masse.RemoveAll();
  masse.AddTail(NewListe<Y_AufmassListenMassAnzahl>({2, 3}));
  EXPECT_EQ(Ermittle(L"A9"), Y_Menge(5, Stammdaten::Stueck));
}

TEST_F(YMengenErmittler, MultipliesMeasuresOfAnyKind) {  // an imported quantity can mix them
  masse.AddTail(NewMass<Y_EinzelMassBreite>(2000));
  TestEntry tuer;
  tuer.modi[L"A2"] = Y_Menge(3, Stammdaten::Meter);
  Y_PosTabEntryListe entries;
  entries.AddTail(&tuer);
  Y_ViewContainer formel;
  formel.Add(L"Höhe");
  formel.Add(L"A2");
  formel.Add(true);
  auto hoehe = NewMass<Y_FormelMassHoehe>();
  bool changed = false;
  // The formula has to be set before it can be evaluated, and && keeps that order.
  ASSERT_TRUE(hoehe->SetVermassungsDaten(formel, changed) && hoehe->AktualisiereFormelErgebnis(&entries, false, error));
  masse.AddTail(std::move(hoehe));
  // 2000 mm times the 3 m from the formula gives 6 m².
  EXPECT_DOUBLE_EQ(GetGesamtMenge(Stammdaten::Quadratmeter), 6);
  masse.AddHead(NewListe<Y_AufmassListenMassAnzahl>({2, 3}));
  // Single measures hold for each row of the list: 2 * 6 + 3 * 6 = 30.
  EXPECT_DOUBLE_EQ(GetGesamtMenge(Stammdaten::Quadratmeter), 30);
}
}  // namespace

/*
 * Checks how an article quantity computes and keeps its total. Numbers come in through measure
 * rows, the hand entry or a formula, and the basis decides which of them counts. The total is then
 * read in the original unit and in the unit shown. Formulas find A1 and A2 through the server
 * list, so a test can change window.modi and call SetDirty to see the total follow. An observer
 * records the cause of each change and answers questions. Further tests cover minimum, raster,
 * sums and price table access.
 */
#include "lumo/measures/YArtikelMenge.h"

#include "lumo/measures/YAufmassListenMass.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRecord.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

#include "Masse.h"

namespace {
using namespace Stammdaten;
constexpr auto Original = Y_ArtikelMenge::OriginalEinheit;
constexpr auto Anzeige = Y_ArtikelMenge::AnzeigeEinheit;
const IEinheit* Einheit(const Y_ID& kid) { return YGetEinheitenServer().GetEntry(kid); }

// The window supplies A1 with 1.2 m and A2 with 1.4 m, while owner serves as observer. Keeping
// them apart leaves in owner.causes just the notices of the quantity under test.
class YArtikelMenge : public testing::Test {
 protected:
  YArtikelMenge() {
    window.modi = {{L"A1", Y_Menge(1200, Millimeter)}, {L"A2", Y_Menge(1400, Millimeter)}};
    server.AddTail(&window);
  }
  // One row for each measure, as the grid hands them back.
  static bool Tippe(Y_ArtikelMenge& menge, std::initializer_list<double> werte) {
    Y_ViewContainerSequenz rows;
    for (const double wert : werte) {
      Y_ViewContainer& row = *rows.AddTail(std::make_unique<Y_ViewContainer>());
      row.Add(Y_LStringW(L"Maß"));
      row.Add(wert);
      row.Add(true);
    }
    return menge.SetVermassungsDaten(rows, nullptr);
  }
  // Fills the measured rows of one dimension. Each value takes two calls, one that adds a row and
  // one that writes to it by its index. The index starts at zero, so the dimension must have no
  // rows yet.
  static bool TippeZeilen(Y_ArtikelMenge& menge, int dimension, std::initializer_list<double> werte) {
    bool changed = false;
    int zeile = 0;
    for (const double wert : werte) {
      Y_ViewContainer neu, wertZeile;
      neu.Add(int(Y_AufmassListenMass::ZeileNeu));
      wertZeile.Add(int(Y_AufmassListenMass::ZeileAendern));
      wertZeile.Add(true);
      wertZeile.Add(zeile++);
      wertZeile.Add(wert);
      IMass& mass = *menge.GetEinzelMengen().pElement(dimension);
      // The row has to exist before it can be changed, and the first refusal ends the whole entry.
      if (!mass.SetVermassungsDaten(neu, changed) || !mass.SetVermassungsDaten(wertZeile, changed)) return false;
    }
    return true;
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler errors;
  TestEntry owner, window;
  Y_PosTabEntryListe server;
};

// Made without arguments, a quantity counts pieces by hand entry. Its kind names the piece count,
// yet there is no measure, and the description has nothing on either side of its colon.
TEST_F(YArtikelMenge, StartsWithNoPiecesAndNoMeasures) {
  const Y_ArtikelMenge menge;
  EXPECT_EQ(menge.GetVermassungsArt().Get(), L"ARTMASSE_ANZAHL");
  EXPECT_EQ(menge.GetNbrOfDimensions(), 0);
  EXPECT_TRUE(menge.IsMengenHandeingabeActive());
  for (const Y_Menge& wert : {menge.GetGesamtMenge(Original), menge.GetGesamtMenge(Anzeige),
                              menge.GetHandeingabeMenge(), menge.GetMindestMenge(), menge.GetFormelMenge()})
    EXPECT_EQ(wert, Y_Menge(0, Stueck));
  EXPECT_EQ(menge.GetVermassungsDescription(), L": ");
}

// Given a unit and a kind, the constructor makes the measures at once and puts the minimum and the
// formula quantity into that unit, even at zero.
TEST_F(YArtikelMenge, IsCompleteWhenMadeForAUnitAndAKind) {
  const Y_ArtikelMenge menge(L"m", L"ARTMASSE_BREITE", false);
  EXPECT_EQ(menge.GetNbrOfDimensions(), 1);
  EXPECT_TRUE(menge.GetEinzelMengen().pElement(0)->IsBreite());
  EXPECT_EQ(menge.GetMindestMenge(), Y_Menge(0, Meter));
  EXPECT_EQ(menge.GetFormelMenge(), Y_Menge(0, Meter));
}

// 1.20 m x 1.40 m = 1.68 m², also where the grid shows square decimetres.
TEST_F(YArtikelMenge, KeepsTheAreaOfAPaneInEveryUnit) {
  // Shares its base unit with the square metre and has 100 as its denominator, so 1.68 m² are
  // shown as 168.
  IEinheit dm2;
  dm2.SetKid(Y_ID(90001));
  dm2.SetKurzBez(L"dm²");
  dm2.SetBasisEinheitKey(Einheit(Quadratmeter)->GetBasisEinheitKey());
  dm2.SetNenner(100);
  Y_Error error;
  // Has to be saved first, since the change of unit below fetches it from the server by its id.
  ASSERT_TRUE(YGetEinheitenServer().Save(dm2, error));

  Y_ArtikelMenge menge(L"m²", L"ARTMASSE_BRE+HOE", false);
  menge.SetObserver(&owner);
  menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  ASSERT_TRUE(Tippe(menge, {1200, 1400}));
  EXPECT_EQ(owner.causes.back(), IPosTabEntry::CauseMenge);
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.68, Quadratmeter));

  bool changed = false;
  ASSERT_TRUE(menge.ChangeAnzeigeEinheitTo(Einheit(dm2.GetKid()), nullptr, changed));
  EXPECT_TRUE(changed);
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.68, Quadratmeter));
  EXPECT_EQ(menge.GetGesamtMenge(Anzeige), Y_Menge(168, dm2.GetKid()));
  // Typed while square decimetres are shown: 1.0 m x 1.4 m = 1.4 m², which is 140 dm².
  ASSERT_TRUE(Tippe(menge, {1000, 1400}));
  EXPECT_EQ(menge.GetGesamtMenge(Anzeige), Y_Menge(140, dm2.GetKid()));

  Y_ViewContainerSequenz rows;  // too few rows: nothing is changed by half
  rows.AddTail(std::make_unique<Y_ViewContainer>());
  EXPECT_FALSE(menge.SetVermassungsDaten(rows, nullptr));
  EXPECT_FALSE(menge.CompareVermassungsDaten(rows));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.4, Quadratmeter));
}

// Two changes that look alike. A new display unit converts, so 5 m are shown as 5000 mm. A new
// unit of the quantity itself keeps the original number and changes its label, so 5 m become 5
// pieces everywhere, also in the hand entry that just read 5000 mm.
TEST_F(YArtikelMenge, ConvertsWhatIsShownAndRelabelsWhatItIs) {
  Y_ArtikelMenge menge(L"m", L"ARTMASSE_OHNE", false);
  menge.SetHandeingabeMenge(5);
  bool changed = false;
  ASSERT_TRUE(menge.ChangeAnzeigeEinheitTo(Einheit(Millimeter), nullptr, changed));
  EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(5000, Millimeter));
  EXPECT_EQ(menge.GetGesamtMenge(Anzeige), Y_Menge(5000, Millimeter));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(5, Meter));

  ASSERT_TRUE(menge.ChangeEinheitTo(Einheit(Stueck), nullptr, changed));
  for (const Y_Menge& wert :
       {menge.GetHandeingabeMenge(), menge.GetGesamtMenge(Original), menge.GetGesamtMenge(Anzeige)})
    EXPECT_EQ(wert, Y_Menge(5, Stueck));
  // The same unit again succeeds and reports no change, whereas a null unit is refused.
  EXPECT_TRUE(menge.ChangeEinheitTo(Einheit(Stueck), nullptr, changed));
  EXPECT_FALSE(changed);
  EXPECT_FALSE(menge.ChangeEinheitTo(nullptr, nullptr, changed));

  // Shown in a unit that it cannot be converted into, it keeps its number, not the thousandfold.
  menge.ChangeEinheitTo(Einheit(Meter), nullptr, changed);
  menge.ChangeAnzeigeEinheitTo(Einheit(Millimeter), nullptr, changed);
  menge.ChangeAnzeigeEinheitTo(Einheit(Kilogramm), nullptr, changed);
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(5, Meter));
}

// Setting the kind it already has sends no notice and makes no measures. A new kind makes them in
// the order of its name, pieces, width and height, and tells the observer once.
TEST_F(YArtikelMenge, MakesItsMeasuresAnewForANewKind) {
  Y_ArtikelMenge menge;
  menge.SetObserver(&owner);
  menge.SetVermassungsArt(L"ARTMASSE_ANZAHL");
  EXPECT_TRUE(owner.causes.empty());
  menge.SetVermassungsArt(L"ARTMASSE_ANZ+BRE+HOE");
  ASSERT_EQ(menge.GetNbrOfDimensions(), 3);
  EXPECT_TRUE(menge.GetEinzelMengen().pElement(0)->IsAnzahl());
  EXPECT_TRUE(menge.GetEinzelMengen().pElement(1)->IsBreite());
  EXPECT_TRUE(menge.GetEinzelMengen().pElement(2)->IsHoehe());
  EXPECT_EQ(owner.causes, std::vector{IPosTabEntry::CausePreis});
}

// A refused switch must not cost the typed rows, so both are still there afterwards. Turning off
// what is already off counts as success.
TEST_F(YArtikelMenge, KeepsMeasuredRowsWhenTheyCannotBecomeFormulas) {
  // With true as last argument a dimension takes many measured rows, which TippeZeilen relies on.
  Y_ArtikelMenge menge(L"m²", L"ARTMASSE_BRE+HOE", true);
  ASSERT_TRUE(TippeZeilen(menge, 0, {1000, 2000}));
  EXPECT_FALSE(menge.SetFormelSupport(true));
  EXPECT_EQ(menge.GetNbrOfValuesPerDimensions(), 2);
  EXPECT_TRUE(menge.SetFormelSupport(false));  // it is off
}

TEST_F(YArtikelMenge, FollowsItsFormula) {
  Y_ArtikelMenge menge(L"m", L"ARTMASSE_BREITE", false);
  menge.SetObserver(&owner);
  ASSERT_TRUE(menge.EnableFormelSupport());
  menge.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
  // Names of modes may be written in small letters.
  menge.SetMengenFormel(L"2*(a1+A2)", &server);  // 2 x (1.2 m + 1.4 m)
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(5.2, Meter));

  window.modi[L"A1"] = Y_Menge(2, Meter);
  // Cleared so that just the two notices of SetDirty are compared, the measures before the
  // quantity.
  owner.causes.clear();
  menge.SetDirty(&server);
  // Computed with the new value of A1: 2 x (2 m + 1.4 m) = 6.8 m.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(6.8, Meter));
  EXPECT_EQ(owner.causes, (std::vector{IPosTabEntry::CauseVermassung, IPosTabEntry::CauseMenge}));
  EXPECT_TRUE(errors.IsEmpty());

  // Whatever is wrong with a formula: the message names it, and the quantity stays.
  LoadTexte();
  // A division by zero, a mode that nobody answers, brackets nested 70 deep, a word that names no
  // mode, and a formula that breaks off.
  const struct {
    Y_LStringW formel, meldung;
  } cases[] = {{L"1/(A1-A1)", L"YAPPFW_ERR_FORMEL_DIVISION"},
               {L"A1*A7", L"ERF_ERR_FILL_BERMODUS"},
               {Y_LStringW(std::wstring(70, L'(') + L"A1" + std::wstring(70, L')')), L"YAPPFW_ERR_FORMEL_DEPTH"},
               {L"A1*Breite", L"YAPPFW_ERR_FORMEL_NAME"},
               {L"A1*", L"YAPPFW_ERR_FORMEL_SYNTAX"}};
  for (const auto& c : cases) {
    errors.Clear();
    menge.SetMengenFormel(c.formel, &server);
    EXPECT_TRUE(errors.Has(c.meldung)) << c.formel.ToUtf8();
    ASSERT_FALSE(errors.IsEmpty());
    const std::string text = errors.messages.front().Message.ToString().ToUtf8();
    EXPECT_NE(text.find(c.formel.ToUtf8()), text.npos) << text;
    // The 6.8 m have to last through the whole table, since each row starts from what the one
    // before left.
    EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(6.8, Meter));
  }
}

// Giving up formulas must not change what is charged. The computed 1.2 m x 10 = 12 m become the
// hand entry and replace the 1 m typed at the start.
TEST_F(YArtikelMenge, TakesTheTotalOverWhenItBecomesAHandEntry) {
  Y_ArtikelMenge menge(L"m", L"ARTMASSE_OHNE", false);
  menge.SetHandeingabeMenge(1);
  menge.EnableFormelSupport();
  menge.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
  menge.SetMengenFormel(L"A1*10", &server);
  ASSERT_TRUE(menge.SetFormelSupport(false));
  // A recalculation after the switch would show the old 1 m if the total had not been taken over.
  menge.SetDirty(&server);
  EXPECT_TRUE(menge.IsMengenHandeingabeActive());
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(12, Meter));

  bool changed = false;  // also where it is shown in another unit
  menge.ChangeAnzeigeEinheitTo(Einheit(Millimeter), nullptr, changed);
  ASSERT_TRUE(menge.ResetMengenBezug());
  // The hand entry is kept in the unit shown, so the 12 m arrive as 12000 mm.
  EXPECT_EQ(menge.GetHandeingabeMenge(), Y_Menge(12000, Millimeter));

  Y_ArtikelMenge scheibe(L"m²", L"ARTMASSE_BRE+HOE", false), summe;
  scheibe.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  Tippe(scheibe, {1200, 1400});
  summe.SetObserver(&owner);
  // Takes over the finished total of the pane, 1.2 m x 1.4 m = 1.68 m². It must still stand after
  // a recalculation without a server list.
  ASSERT_TRUE(summe.InitBySumZubehoerMenge(scheibe));
  owner.causes.clear();
  summe.SetDirty(nullptr);
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(1.68, Quadratmeter));
  EXPECT_FALSE(owner.causes.empty());  // it kept its observer
}

// The minimum raises what was computed and leaves alone what was typed. A formula result of 7
// becomes 10 under a minimum of 10. Under a minimum of 7 it stays and does not count as corrected.
// A hand entry of 3 stays 3 although 10 is the minimum.
TEST_F(YArtikelMenge, RaisesComputedTotalsToTheMinimum) {
  const struct {
    Y_AtMengenBasis basis;
    double minimum, total;
    bool korrektur;
  } cases[] = {{Y_AtMengenBasis::MengenFormel(), 10, 10, true},
               {Y_AtMengenBasis::MengenFormel(), 7, 7, false},
               {Y_AtMengenBasis::TeilMengen(), 10, 10, true},
               {Y_AtMengenBasis::Handeingabe(), 10, 3, false}};
  for (const auto& c : cases) {
    Y_ArtikelMenge menge(L"Stck", L"ARTMASSE_ANZAHL", false);
    menge.SetHandeingabeMenge(3);
    menge.EnableFormelSupport();
    menge.SetMindestMengenSupport(true);
    menge.SetMengenFormel(L"7", &server);
    Y_ExchangeItemClass artikel(L"artikel");
    artikel.AddItem(L"mindestmenge", c.minimum);
    menge.UpdateZuordnungsDaten(&artikel, {}, NoError());
    // Set once hand entry, formula and minimum are in place, so that the recalculation below can
    // choose among them.
    menge.SetMengenBasis(c.basis);
    menge.SetDirty(&server);
    EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(c.total, Stueck));
    EXPECT_EQ(menge.HasMindestMengenKorrektur(), c.korrektur);
    Y_ArtikelMenge summe;  // what it takes over is no correction any more
    ASSERT_TRUE(summe.InitBySumZubehoerMenge(menge));
    EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(c.total, Stueck));
    EXPECT_FALSE(summe.HasMindestMengenKorrektur());
  }
}

// The update alone has to raise the 7 of the formula to 10, with no SetDirty after it. The formula
// must also remain the basis, although the record turns posmengebilden off.
TEST_F(YArtikelMenge, KeepsItsFormulaAndFollowsANewMinimumAtOnce) {
  Y_ArtikelMenge menge(L"Stck", L"ARTMASSE_OHNE", false);
  menge.EnableFormelSupport();
  menge.SetMindestMengenSupport(true);
  menge.SetMengenFormel(L"7", &server);
  menge.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
  Y_ExchangeItemClass artikel(L"artikel");
  artikel.AddItem(L"posmengebilden", false);
  artikel.AddItem(L"mindestmenge", 10.0);
  EXPECT_TRUE(menge.UpdateZuordnungsDaten(&artikel, Y_MultiState(0x20), NoError()));
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(10, Stueck));
  EXPECT_TRUE(menge.GetMengenBasis().IsMengenFormel());
}

// A foreign order counts metres in millimetres, and the article millimetres in metres.
TEST_F(YArtikelMenge, KeepsToTheLimitsOfAnArticleThatCountsInOtherUnits) {
  Y_ArtikelMenge menge(L"m", L"ARTMASSE_BREITE", false);
  menge.SetMindestMengenSupport(true);
  menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  Tippe(menge, {1800});
  Y_ExchangeItemClass artikel(L"artikel");
  artikel.AddItem(L"kid_einheit", Millimeter);
  artikel.AddItem(L"mindestmenge", 1500.0);
  Y_ExchangeItemClass& breite =
      artikel.AddNew<Y_ExchangeItemSequence>(L"artikeldimliste").AddNew<Y_ExchangeItemClass>(L"y_artikeldimbreite");
  // The limits of 0.5 and 3 and the steps 1 and 2 are metres. FillArtikelDim writes mm as the
  // unit, so the next line has to replace it.
  FillArtikelDim(breite, L"MASSZUGRIFF_LASTRASTER", true, 0.5, 3, {1, 2});
  breite.SetItem(L"einheit_key", L"m");
  ASSERT_TRUE(menge.UpdateZuordnungsDaten(&artikel, {}, NoError()));
  // The unit has become that of the article, and the 1.8 m typed before are now 1800 mm.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1800, Millimeter));
  Tippe(menge, {2500});
  // 2.5 m go back to the last step below them, 2 m.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(2000, Millimeter));
  Tippe(menge, {900});
  // 0.9 m lie below both steps, and the minimum of 1500 mm decides.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1500, Millimeter));
}

// The sum counts in metres and shows millimetres, while what is added counts in millimetres. Each
// addition therefore has to be converted for the original total, the shown total and the measures.
// Units that do not convert into each other are refused, and the sum stays as it was.
TEST_F(YArtikelMenge, AddsUpOthersInItsOwnUnits) {
  Y_ArtikelMenge summe(L"m", L"ARTMASSE_BREITE", false), latte(L"mm", L"ARTMASSE_BREITE", false);
  bool changed = false;
  summe.ChangeAnzeigeEinheitTo(Einheit(Millimeter), nullptr, changed);
  latte.SetHandeingabeMenge(2000);
  Tippe(latte, {2000});
  Y_Error error;
  ASSERT_TRUE(summe.AddMenge(latte, 3, error));  // 3 x 2 m
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(6, Meter));
  EXPECT_EQ(summe.GetGesamtMenge(Anzeige), Y_Menge(6000, Millimeter));
  EXPECT_EQ(summe.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(6000, Millimeter));
  // A recalculation has to find the 6 m again, so the addition must reach the source of the total
  // and not just the total itself.
  summe.SetDirty(nullptr);
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(6, Meter));

  Y_ArtikelMenge formel(L"m", L"ARTMASSE_BREITE", false);
  formel.EnableFormelSupport();
  IEinheit rolle, paket;  // convert into no other unit
  rolle.SetKid(Y_ID(90001));
  rolle.SetKurzBez(L"Rolle");
  paket.SetKid(Y_ID(90002));
  paket.SetKurzBez(L"Paket");
  ASSERT_TRUE(YGetEinheitenServer().Save(rolle, error) && YGetEinheitenServer().Save(paket, error));
  Y_ArtikelMenge rollen(L"Rolle", L"ARTMASSE_OHNE", false);
  // The same unit can be added up even though it converts into no other.
  EXPECT_TRUE(rollen.AddMenge(Y_ArtikelMenge(L"Rolle", L"ARTMASSE_OHNE", false), 1, error));
  const struct {
    Y_ArtikelMenge& ziel;
    // Some rows bind this to a temporary. The braces of the table extend its life to that of the
    // table, so the loop may use it.
    const Y_ArtikelMenge& summand;
    Y_LStringW meldung;
  } refused[] = {{formel, latte, L"LUMO_ERR_FORMELSUPPORT"},
                 {rollen, Y_ArtikelMenge(L"Paket", L"ARTMASSE_OHNE", false), L"LUMO_ERR_ORIG_EINHEITEN_DIFFERENT"},
                 {summe, Y_ArtikelMenge(L"Stck", L"ARTMASSE_BREITE", false), L"LUMO_ERR_ORIG_EINHEITEN_DIFFERENT"}};
  for (const auto& c : refused) {
    errors.Clear();
    EXPECT_FALSE(c.ziel.AddMenge(c.summand, 1, error));
    EXPECT_TRUE(errors.Has(c.meldung));
  }
  EXPECT_FALSE(summe.AddMenge(Y_ArtikelMenge(), 1, error));
  EXPECT_EQ(summe.GetGesamtMenge(Original), Y_Menge(6, Meter));

  // Sets the numbers to zero and keeps the units, so the sum still shows millimetres.
  summe.SetToZeroValue();
  EXPECT_EQ(summe.GetGesamtMenge(Anzeige), Y_Menge(0, Millimeter));
  EXPECT_EQ(summe.GetEinzelMengen().pElement(0)->GetMenge(), Y_Menge(0, Millimeter));
}

// Width and height are typed in millimetres and answered in metres, and the area is their product,
// 1.2 m x 1.4 m = 1.68 m². The case of the name does not matter.
TEST_F(YArtikelMenge, AnswersCalculationModes) {
  Y_ArtikelMenge menge(L"m²", L"ARTMASSE_BRE+HOE", false);
  menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
  Tippe(menge, {1200, 1400});
  const struct {
    Y_LStringW name;
    Y_Menge wert;
  } cases[] = {{L"A8", Y_Menge(1.68, Quadratmeter)}, {L"a8", Y_Menge(1.68, Quadratmeter)},
               {L"a5", Y_Menge(1, Stueck)},          {L"A1", Y_Menge(1.2, Meter)},
               {L"a2", Y_Menge(1.4, Meter)},         {L"A3", Y_Menge(1.68, Quadratmeter)}};
  for (const auto& c : cases) {
    Y_BerModus modus(c.name);
    EXPECT_TRUE(menge.FillBerModus(modus, false));
    EXPECT_FALSE(modus.NichtBeantwortet);
    EXPECT_EQ(modus.GetMenge(), c.wert) << c.name.ToUtf8();
  }
  // The call also returns true for a mode it does not know. NichtBeantwortet alone tells the two
  // apart, and the 3 m that the mode came with are left as they were.
  Y_BerModus unbekannt(L"B7");
  unbekannt.SetMenge(Y_Menge(3, Meter));
  EXPECT_TRUE(menge.FillBerModus(unbekannt, false));
  EXPECT_TRUE(unbekannt.NichtBeantwortet);
  EXPECT_EQ(unbekannt.GetMenge(), Y_Menge(3, Meter));
}

// Widths and heights are paired by their row, so both dimensions need the same number of rows.
// Three of each give three pairs, in the order typed.
TEST_F(YArtikelMenge, AnswersAccessMeasuresInPairs) {
  Y_ArtikelMenge menge(L"m²", L"ARTMASSE_BRE+HOE", true);
  ASSERT_TRUE(TippeZeilen(menge, 0, {1000, 1100, 1200}));
  ASSERT_TRUE(TippeZeilen(menge, 1, {2000, 2100, 2200}));
  Y_ObjArray<Y_Menge> breiten, hoehen;
  int anzahl = 0;
  EXPECT_TRUE(menge.GetPreisTabellenZugriffsMasse(breiten, hoehen, anzahl));
  EXPECT_EQ(anzahl, 3);
  ASSERT_EQ(breiten.Anzahl(), 3);
  EXPECT_EQ(breiten[2], Y_Menge(1200, Millimeter));
  EXPECT_EQ(hoehen[0], Y_Menge(2000, Millimeter));

  Y_ViewContainer neu;  // a fourth height has no width
  neu.Add(int(Y_AufmassListenMass::ZeileNeu));
  bool changed = false;
  menge.GetEinzelMengen().pElement(1)->SetVermassungsDaten(neu, changed);
  // The arrays still hold the three pairs of the first call, so they are emptied before the next.
  breiten.RemoveAll(), hoehen.RemoveAll();
  EXPECT_FALSE(menge.GetPreisTabellenZugriffsMasse(breiten, hoehen, anzahl));

  Y_Menge breite, hoehe;
  // The form for a single pair refuses a quantity with several rows.
  EXPECT_FALSE(menge.GetPreisTabellenZugriffsMasse(breite, hoehe));
  Y_ArtikelMenge latte(L"m", L"ARTMASSE_BREITE", false);
  Tippe(latte, {900});
  // Without a height there is no pair, but the width has already been written. A caller must go by
  // the return value and not by the arguments.
  EXPECT_FALSE(latte.GetPreisTabellenZugriffsMasse(breite, hoehe));
  EXPECT_EQ(breite, Y_Menge(900, Millimeter));
}

// A change that touches a formula needs the consent of the user. The observer passes the question
// on: with no observer, or with no as the answer, the formula keeps its point; with yes it is
// rewritten for the comma.
TEST_F(YArtikelMenge, AsksBeforeItChangesWhatFormulasSay) {
  Y_ArtikelMenge menge(L"m", L"ARTMASSE_BREITE", false);
  menge.EnableFormelSupport();
  menge.SetMengenFormel(L"A1*1.5", &server);
  menge.SetMengenBasis(Y_AtMengenBasis::MengenFormel());
  EXPECT_FALSE(menge.CanUpdateMenge());  // nobody there to ask
  int fragen = 0, antwort = Y_Message::AntwortNein;
  owner.answer = [&](Y_Message& frage) {
    frage.SetAntwort(antwort);
    // Counts the question and, being true each time, reports it as answered.
    return ++fragen > 0;
  };
  menge.SetObserver(&owner);
  EXPECT_FALSE(menge.CanUpdateMenge());
  Y_ValidatorListe liste;
  menge.CreateDimensionValidatorList(liste, L',');
  EXPECT_EQ(menge.GetFormel(), L"A1*1.5");
  EXPECT_EQ(liste[0]->Validate(L"A1*2.5"), Y_Validator::Acceptable);  // as it will be read
  antwort = Y_Message::AntwortJa;
  EXPECT_TRUE(menge.CanUpdateMenge());
  menge.CreateDimensionValidatorList(liste, L',');
  // The change to a comma as separator rewrites the formula, or it would no longer be read as 1.5.
  EXPECT_EQ(menge.GetFormel(), L"A1*1,5");
  ASSERT_EQ(liste.size(), 2u);  // value and formula
  EXPECT_FALSE(liste[1]);
  // Two from CanUpdateMenge and two from the validator lists; the very first call had no observer
  // to ask.
  EXPECT_EQ(fragen, 4);
  EXPECT_EQ(menge.CreateMengenFormelValidator(L',')->Validate(L"A1*2,5"), Y_Validator::Acceptable);
  // The formula already has its comma, so making its validator raises no further question.
  EXPECT_EQ(fragen, 4);
  menge.SetDirty(&server);
  // The rewritten formula still means the same: 1.2 m x 1,5 = 1.8 m.
  EXPECT_EQ(menge.GetGesamtMenge(Original), Y_Menge(1.8, Meter));
}
}  // namespace

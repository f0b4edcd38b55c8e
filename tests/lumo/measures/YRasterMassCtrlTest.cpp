/*
 * Checks how a measure is brought onto a list of permitted values, and how typed text is accepted
 * against such a list. The table test sends one value per case through LookUpRaster and compares
 * the value, the adjusted flag, the range flag and the hint. The access mode picks the direction,
 * and the two booleans decide whether the ends of the list act as limits. The validator tests
 * combine the list with an ordinary upper limit and then look at what survives a copy and an
 * archive.
 */
#include "lumo/measures/YRasterMassCtrl.h"

#include "lumo/measures/YRasterMassValidator.h"
#include "platform/core/YArchive.h"
#include "platform/core/YReport.h"
#include "platform/trade/YMenge.h"

namespace {
using Zugriff = Y_AtMassZugriff;
const Y_Real_Array<double> s_raster{100, 200, 300};
const Y_LStringW s_unter = L"RASTERMASS_CTRL_ERR_OUTOF_LOWER_RANGE";
const Y_LStringW s_ueber = L"RASTERMASS_CTRL_ERR_OUTOF_HIGHER_RANGE";

TEST(YRasterMassCtrl, BringsValuesOntoTheRasterOrSaysWhyNot) {
  // One row of the table. A value that is out of range or invalid comes back unchanged, so
  // ergebnis then equals wert and hint names the reason. An angepasst of true means a real move to
  // another value, not the removal of floating point noise.
  struct Case {
    Zugriff zugriff;
    bool minimum, maximum;
    Y_Real_Array<double> raster;
    double wert, ergebnis;
    bool angepasst = false;
    Y_LStringW hint{};  // not empty: out of range
  };
  // NextRaster goes up and has nothing to offer above 300, LastRaster goes down and has nothing
  // below 100. SmartRaster takes the nearer value, and the exact middle goes up: 150 becomes 200,
  // 149.9999 becomes 100. It also pulls values from outside to the nearest end, unless that end is
  // a limit. An empty list is an error for SmartRaster, but no restriction for Exakt and
  // NextRaster.
  const Case cases[] = {
      {Zugriff::NextRaster(), false, false, s_raster, 150, 200, true},
      {Zugriff::NextRaster(), false, false, s_raster, 200.00000000001, 200},
      {Zugriff::NextRaster(), false, false, s_raster, 50, 100, true},
      {Zugriff::NextRaster(), false, false, s_raster, 350, 350, false, s_ueber},
      {Zugriff::LastRaster(), false, false, s_raster, 150, 100, true},
      {Zugriff::LastRaster(), false, false, s_raster, 350, 300, true},
      {Zugriff::LastRaster(), false, false, s_raster, 50, 50, false, s_unter},
      {Zugriff::SmartRaster(), false, false, s_raster, 149.9, 100, true},
      {Zugriff::SmartRaster(), false, false, s_raster, 150, 200, true},
      {Zugriff::SmartRaster(), false, false, s_raster, 149.9999, 100, true},
      {Zugriff::SmartRaster(), false, false, {1, 1.01}, 1.005, 1.01, true},  // 1.005 * 1000 is less than 1005
      {Zugriff::SmartRaster(), false, false, s_raster, 20, 100, true},
      {Zugriff::SmartRaster(), false, false, s_raster, 400, 300, true},
      {Zugriff::SmartRaster(), true, false, s_raster, 20, 20, false, s_unter},
      {Zugriff::SmartRaster(), false, false, {500}, 1e17, 500, true},
      {Zugriff::SmartRaster(), false, false, {0, 1e18}, 6e17, 1e18, true},
      {Zugriff::SmartRaster(), false, false, {}, 7, 7, false, L"RASTERMASS_CTRL_ERR_VALUE_INVALID"},
      {Zugriff::Exakt(), false, false, s_raster, 200, 200},
      {Zugriff::Exakt(), false, false, s_raster, 210, 210, false, L"RASTERMASS_CTRL_ERR_VALUE_INVALID"},
      {Zugriff::Exakt(), true, true, {}, 7, 7},
      {Zugriff::NextRaster(), false, false, {}, 7, 7},
      {Zugriff::None(), true, true, s_raster, 250, 250},
      {Zugriff::None(), true, true, s_raster, 301, 301, false, s_ueber},
      // 0.1 m three times is a hair above 300 mm, and 0.3 m less a tenth three times a hair below nothing.
      {Zugriff::Exakt(), true, true, s_raster, 0.1 * 3 * 1000, 300},
      {Zugriff::NextRaster(), true, true, s_raster, 0.1 * 3 * 1000, 300},
      {Zugriff::LastRaster(), true, true, s_raster, 100 - 1e-13, 100},
  };
  for (const Case& c : cases) {
    Y_Menge menge(c.wert);
    // Starts as true, so the cases that expect false also prove that LookUpRaster resets the flag.
    bool angepasst = true, outOfRange = false;
    Y_RasterMassCtrl raster(c.zugriff, c.minimum, c.maximum, c.raster);
    raster.LookUpRaster(menge, angepasst, outOfRange);
    SCOPED_TRACE(c.zugriff.Get().ToUtf8() + " " + std::to_string(c.wert));
    EXPECT_DOUBLE_EQ(menge.GetValue(), c.ergebnis);
    EXPECT_EQ(angepasst, c.angepasst);
    EXPECT_EQ(outOfRange, !c.hint.IsEmpty());
    EXPECT_EQ(raster.GetHint().IsEmpty() ? Y_LStringW() : raster.GetHint().ErrorItemListe().front().GetKey(), c.hint);
  }
}

TEST(YRasterMassCtrl, FailsWithoutAnAccessMode) {
  Y_Menge menge(150);
  // A default access mode names no rule, so the lookup fails with an error, whereas an unsuitable
  // value in the table above leaves a hint.
  Y_RasterMassCtrl raster(Zugriff(), false, false, s_raster);
  EXPECT_FALSE(raster.LookUpRaster(menge));
  EXPECT_EQ(raster.GetError().ErrorItemListe().at(0).GetKey(), L"ERR_INTERNAL");
}

TEST(YRasterMassValidator, TakesOnlyRasterValuesWithinTheLimits) {
  Y_RasterMassValidator validator;
  // Without a list the validator has nothing to compare with, so 8 passes here and fails once the
  // list ends at 7.
  EXPECT_EQ(validator.Validate(L"8"), Y_Validator::Acceptable);
  validator.SetRasterMasse({1, 2, 3, 4, 5, 6, 7});
  validator.SetTopLimit(Y_NumberValidator::Inclusive, 6);
  // The copy is taken after list and limit are set, and the loop holds both validators to the same
  // answers.
  const auto copy = validator.CreateCopy();
  for (Y_Validator* v : {static_cast<Y_Validator*>(&validator), copy.get()}) {
    EXPECT_EQ(v->Validate(L"3"), Y_Validator::Acceptable);
    EXPECT_EQ(v->Validate(L"7"), Y_Validator::Invalid) << "above the limit";
    EXPECT_EQ(v->Validate(L"2.5"), Y_Validator::Invalid);
    // Looks at the first error, so the refusal of 7 just before must leave nothing ahead of the
    // one for 2.5.
    EXPECT_EQ(v->GetError().ErrorItemListe().front().GetKey(), L"RASTERMASS_CTRL_ERR_RASTER_NOT_FOUND");
    EXPECT_EQ(v->Validate(L""), Y_Validator::Intermediate);
  }

  Y_Archive archive;
  validator.StoreToArchive(archive);
  EXPECT_EQ(archive.Bufsize(), validator.ArchiveSize());
  Y_RasterMassValidator loaded;
  loaded.LoadFromArchive(archive);
  // The archive carries the list but not the limit: 7 is accepted again although the stored
  // validator stopped at 6, and 8 still fails because it is not in the list.
  EXPECT_EQ(loaded.Validate(L"7"), Y_Validator::Acceptable);
  EXPECT_EQ(loaded.Validate(L"8"), Y_Validator::Invalid);
}
}  // namespace

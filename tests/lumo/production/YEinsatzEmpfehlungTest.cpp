/*
 * Exercises a recommendation that holds a wind load and an air class for areas of a building,
 * together with the values a service delivered. The fixture fills it with differing classes, so
 * that a mix-up of areas is noticed. The tests replace values and bring back the delivered ones,
 * and send the record through exchange item and archive, also with damaged data and in the first
 * archive version. The last test reads the first version of a planning record, which has dates and
 * a tour but no direction.
 */
#include "lumo/production/YEinsatzEmpfehlung.h"

#include <gtest/gtest.h>

#include "host/Stammdaten.h"
#include "lumo/production/YBelegPlanung.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
using Bereich = Y_AtEinsatzBereich;
using Wind = Y_AtWindlastWerte;

class YEinsatzEmpfehlung : public testing::Test {
 protected:
  YEinsatzEmpfehlung() {
    empfehlung.SetGebaeudeHoehe(12.5);
    empfehlung.SetWindZone(L"2");
    empfehlung.SetWindlastWert(Bereich::FensterMittenbereich(), Wind::WL_B2());
    empfehlung.SetWindlastWert(Bereich::FensterRandbereich(), Wind::WL_B3());
    empfehlung.SetWindlastWert(Bereich::AussenTuerUngeschuetzterBereich(), Wind::WL_C1());
    // Set for the middle area alone; the first test reads it through the border area.
    empfehlung.SetLuftdurchlaessigkeitsWert(Bereich::FensterMittenbereich(), Y_AtLuftdurchlaessigkeitsWerte::LD_Npd());
  }

  TestStammdaten stammdaten;
  Y_EinsatzEmpfehlung empfehlung{Y_At3rdPartyServiceProvider::Unknown(), Y_DateTime(Y_Date(2024, 3, 5))};
};

TEST_F(YEinsatzEmpfehlung, WindowsAtTheBorderHaveTheirOwnWindLoadButShareTheAirClass) {
  EXPECT_EQ(empfehlung.GetFenWindlastRand(), Wind::WL_B3());
  EXPECT_EQ(empfehlung.GetFenWindlastMitte(), Wind::WL_B2());
  EXPECT_EQ(empfehlung.GetTuerWindlastUngeschuetzt(), Wind::WL_C1());
  // An empty class given for the border neither clears the shared value nor hides it.
  empfehlung.SetLuftdurchlaessigkeitsWert(Bereich::FensterRandbereich(), {});
  EXPECT_TRUE(empfehlung.GetLuftdurchlaessigkeitsWert(Bereich::FensterRandbereich()).IsLD_Npd());
}

TEST_F(YEinsatzEmpfehlung, TheValuesOfTheServiceComeBackHoweverOftenTheyWereLeft) {
  const Y_EinsatzEmpfehlung geliefert = empfehlung;
  // In the second round the service data are already left. If they were remembered anew then, A1
  // would come back at the end instead of the delivered B2.
  for (const Wind& klasse : {Wind::WL_A1(), Wind::WL_A2()}) {
    empfehlung.SetUseOriginalServiceData(false);
    empfehlung.SetFenWindlastMitte(klasse);
  }
  EXPECT_FALSE(empfehlung.UseOriginalServiceData());
  empfehlung.SetUseOriginalServiceData(true);
  EXPECT_TRUE(empfehlung.UseOriginalServiceData());
  EXPECT_TRUE(empfehlung == geliefert);
}

TEST_F(YEinsatzEmpfehlung, DamagedValuesOfTheServiceReplaceNone) {
  RecordingErrorHandler fehler;
  Y_ExchangeItemClass item(L"einsatzempfehlung");
  ASSERT_TRUE(empfehlung.ToExchangeItem(&item));
  // A single byte takes the place of the kept service values, too little to restore them from.
  auto anfang = std::make_unique<Y_Archive>();
  anfang->StoreUByte(7);
  item.SetItem(L"use_orginal", X_Blob(Y_ArchiveRef(std::move(anfang))));
  // The import itself still succeeds with the damaged blob, so vorher is taken after it and the
  // comparison covers the attempt to switch back.
  ASSERT_TRUE(empfehlung.FromExchangeItem(&item));
  const Y_EinsatzEmpfehlung vorher = empfehlung;
  empfehlung.SetUseOriginalServiceData(true);
  EXPECT_TRUE(fehler.Has(L"YCORE_ERR_ARCHIVE_DAMAGED"));
  EXPECT_TRUE(empfehlung == vorher);
}

TEST_F(YEinsatzEmpfehlung, SurvivesItsExchangeItemAndItsArchiveAlsoWithAHeightInAnotherUnit) {
  Y_ExchangeItemClass item(L"einsatzempfehlung"), inMillimetern(L"einsatzempfehlung");
  Y_EinsatzEmpfehlung gelesen;
  ASSERT_TRUE(empfehlung.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen == empfehlung);
  EXPECT_EQ(item.GetItemValue(L"windloadborderfield")->GetStringValue(), L"WINDLAST_B3");

  // 8000 mm must come back as 8 m, through the archive as well as through the exchange item.
  empfehlung.SetGebaeudeHoehe(Y_Menge(8000, Stammdaten::Millimeter));
  Y_Archive archive;
  empfehlung.StoreToArchive(archive);
  gelesen.LoadFromArchive(archive);
  EXPECT_EQ(gelesen.GetGebaeudeHoehe(), Y_Menge(8, Stammdaten::Meter));

  // Emptied first, so that the height cannot be left over from reading the archive.
  gelesen = {};
  ASSERT_TRUE(empfehlung.ToExchangeItem(&inMillimetern) && gelesen.FromExchangeItem(&inMillimetern));
  EXPECT_EQ(gelesen.GetGebaeudeHoehe(), Y_Menge(8, Stammdaten::Meter));
}

TEST_F(YEinsatzEmpfehlung, TheFirstVersionHoldsTheTenClassesAlone) {
  // Version 1 is the version byte and ten classes. The first of them is the wind load of windows
  // at the border.
  Y_Archive archive;
  archive.StoreUByte(1);
  Wind::WL_C5().StoreToArchive(archive);
  for (int klasse = 1; klasse < 10; ++klasse) Y_LStringW().StoreToArchive(archive);
  empfehlung.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  EXPECT_EQ(empfehlung.GetFenWindlastRand(), Wind::WL_C5());
  // The wind zone, which this version does not hold, keeps the value of the fixture, while the
  // height goes from 12.5 back to 0.
  EXPECT_EQ(empfehlung.GetWindZone(), L"2");
  EXPECT_EQ(empfehlung.GetGebaeudeHoehe().GetValue(), 0);
}

TEST(YBelegPlanung, TheFirstVersionIsPlannedByAllModules) {
  Y_BelegTerminListe termine;
  termine.AddTail(Y_BelegTerminFactory::CreateLieferTermin());
  Y_Archive archive;
  // The tour and the dates are all that follows the version byte. The direction is not stored and
  // must come out as the one for FertKapaMawi.
  archive.StoreUByte(1);
  Y_AuslieferungTour().StoreToArchive(archive);
  termine.StoreToArchive(archive);
  Y_BelegPlanung planung;
  planung.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  EXPECT_EQ(planung.GetTermine().Anzahl(), 1);
  EXPECT_TRUE(planung.GetQorvDirection().IsFertKapaMawi());
}
}  // namespace

/*
 * Checks a measure that holds a list of rows and offers their sum as its quantity. Edit packs its
 * arguments into a view row and hands it to SetVermassungsDaten, which adds, changes or deletes
 * rows, and GetWerte reads the rows back. gtest builds a new fixture for each test, so nothing
 * carries over between them. Within a test the steps build on each other: moving one shifts the
 * row numbers and sums expected later.
 */
#include "lumo/measures/YAufmassListenMass.h"

#include "Masse.h"
#include "platform/appfw/YViewContainer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
class YAufmassListenMass : public testing::Test {
 protected:
  YAufmassListenMass() : mass(NewMass<Y_AufmassListenMassBreite>()) {}

  // The first cell is the action. For a change, an edited flag, a row index counted from 0 and the
  // new value follow; for a deletion, the index alone.
  template <class... Cells>
  bool Edit(Cells... cells) {
    Y_ViewContainer row;
    (row.Add(cells), ...);
    // Cleared first, so that afterwards it tells about this edit and not an earlier one.
    changed = false;
    return mass->SetVermassungsDaten(row, changed);
  }
  Y_Real_Array<double> GetWerte() const {
    Y_Real_Array<double> werte;
    mass->GetMassWerte(werte);
    return werte;
  }
  void SetRaster(bool mitMass) {
    Y_ExchangeItemClass item(L"dim");
    FillArtikelDim(item, L"MASSZUGRIFF_NEXTRASTER", false, 500, 1000, {750});
    if (mitMass) item.AddItem(L"mass", 1000.0);
    ASSERT_TRUE(mass->InitByArtikelDimData(&item, NoError()));
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  std::unique_ptr<Y_AufmassListenMassBreite> mass;
  bool changed = false;
  static constexpr int loeschen = 1, neu = 2, aendern = 3;
};

TEST_F(YAufmassListenMass, AddsUpRowByRow) {
  LoadTexte();
  EXPECT_TRUE(mass->GetWertText().IsEmpty());
  EXPECT_TRUE(Edit(neu) && changed);
  EXPECT_TRUE(Edit(neu));
  EXPECT_TRUE(Edit(aendern, true, 0, 500.0) && changed);
  EXPECT_TRUE(Edit(aendern, true, 1, 700.0));
  EXPECT_EQ(mass->GetMenge().GetValue(), 1200);
  EXPECT_EQ(mass->GetWertText(), L"variiert");
  // With the edited flag false the call succeeds but leaves row 1 at 700.
  EXPECT_TRUE(Edit(aendern, false, 1, 1.0) && !changed);
  EXPECT_TRUE(Edit(loeschen, 0));
  EXPECT_EQ(GetWerte(), Y_Real_Array<double>{700});
  EXPECT_EQ(mass->GetWertText(), L"700");

  // What names no row, and what is no action, changes nothing.
  EXPECT_FALSE(Edit(loeschen, 1) || Edit(loeschen, -1) || Edit(loeschen) || Edit(aendern, true, 1, 5.0) || Edit(4));
  // Each Edit resets changed, so this sees the last call, Edit(4). All five calls run because ||
  // goes on after a false.
  EXPECT_FALSE(changed);
  EXPECT_EQ(GetWerte(), Y_Real_Array<double>{700});
}

TEST_F(YAufmassListenMass, KeepsItsFlagsWithItsRows) {
  SetRaster(false);
  EXPECT_TRUE(Edit(neu) && Edit(neu));
  EXPECT_EQ(GetWerte(), (Y_Real_Array<double>{500, 500})) << "new rows begin with the smallest value";
  // The raster is 500, 750, 1000. 600 lies between two steps and is raised to 750; 1100 lies above
  // the last one, so row 1 counts as out of range.
  Edit(aendern, true, 0, 600.0);
  EXPECT_EQ(GetWerte()[0], 750);
  EXPECT_TRUE(mass->IsMassAngepasst() && !mass->IsMassOutOfRange());
  Edit(aendern, true, 1, 1100.0);
  EXPECT_TRUE(mass->IsMassOutOfRange());
  EXPECT_TRUE(handler.Has(L"ERF_ERR_AUFMASS_ROW_ERR"));
  Y_ViewContainer row;
  mass->GetVermassungsDaten(row);
  // Cell 2 holds the mark of row 0, cell 4 that of row 1.
  EXPECT_EQ(row.ValueAt<Y_LStringW>(2), L"LUMO_MASSKORR");
  EXPECT_EQ(row.ValueAt<Y_LStringW>(4), L"LUMO_MASSERR");
  const auto ohneRaster = mass->CreateCopy();  // as sums have it: no row is out of range any more
  ohneRaster->ResetMassZugriff();
  ASSERT_TRUE(ohneRaster->GetAufmassListenMass()->AktualisiereMenge());
  EXPECT_FALSE(ohneRaster->IsMassAngepasst() || ohneRaster->IsMassOutOfRange());
  // The flags follow the rows that remain: without the 1100 nothing is out of range, while row 0
  // is still the raised 600.
  Edit(loeschen, 1);
  EXPECT_TRUE(mass->IsMassAngepasst() && !mass->IsMassOutOfRange());
  Edit(aendern, true, 0, 1000.0);
  EXPECT_FALSE(mass->IsMassAngepasst());
}

TEST_F(YAufmassListenMass, TakesDataFromOutside) {
  SetRaster(true);
  EXPECT_EQ(mass->GetWertText(), L"1000") << "the sum follows master data";

  Y_ExchangeItemClass technik(L"technik");
  EXPECT_FALSE(mass->UpdateVermassungsDaten(&technik, NoError()));
  EXPECT_EQ(GetWerte(), Y_Real_Array<double>{1000}) << "without new rows the old ones stay";
  // The item with hoehe brings no width and is passed over; 800 and 810 replace the old row.
  auto& masse = technik.AddNew<Y_ExchangeItemSequence>(L"konstruktionsmasse");
  masse.AddNew<Y_ExchangeItemClass>(L"mass").AddItem(L"breite", 800.0);
  masse.AddNew<Y_ExchangeItemClass>(L"mass").AddItem(L"hoehe", 900.0);
  masse.AddNew<Y_ExchangeItemClass>(L"mass").AddItem(L"breite", 810.0);
  EXPECT_TRUE(mass->UpdateVermassungsDaten(&technik, NoError()));
  EXPECT_EQ(GetWerte(), (Y_Real_Array<double>{800, 810}));
  EXPECT_EQ(mass->GetMenge().GetValue(), 1610);

  Y_ExchangeItemClass import(L"mass");
  import.AddItem(L"mass_text", L"Breite");
  import.AddItem(L"einheit", L"mm");
  import.AddItem(L"mass_count", 3);
  import.AddItem(L"mass0", 1.0);
  import.AddItem(L"mass1", 2.0);
  // mass_count announces mass0 to mass2. The two that exist are appended although the call fails:
  // 1610 + 1 + 2 = 1613.
  EXPECT_FALSE(mass->InitByImportedData(&import, NoError())) << "one value is missing";
  EXPECT_EQ(mass->GetMenge().GetValue(), 1613);
}
}  // namespace

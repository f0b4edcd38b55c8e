/*
 * Builds a list of dated entries, stores it both as an exchange item and as an archive, and checks
 * that each form gives back an equal list. The exchange item gets one more entry by hand before it
 * is read, so that a user's own entry can be looked at and removed.
 */
#include "platform/trade/YBelegTermin.h"

#include "platform/core/YArchive.h"

namespace {
TEST(YBelegTerminListe, KeepsKindsAndOrderInBothStoredForms) {
  Y_BelegTerminListe termine;
  termine.AddTail(Y_BelegTerminFactory::CreateMoplaMontageTermin());
  termine.AddTail(Y_BelegTerminFactory::CreateVerkaufsPreisTermin(Y_Date(2024, 5, 1)));
  Y_Termin liefern;
  liefern.MoveStartTo(Y_Date(2024, 6, 3));
  termine.SetLieferTermin(liefern);
  // Moves the day to 4 June; the count of 3 and the start read at the end show that 3 June is
  // gone.
  liefern.AddDays(1);
  termine.SetLieferTermin(liefern);  // replaces
  ASSERT_EQ(termine.Anzahl(), 3);
  EXPECT_FALSE(termine.ContainsMoplaMontageTermin());  // there, but without a day
  EXPECT_FALSE(termine[0].HasToKeepAtReset());
  EXPECT_TRUE(termine[1].HasToKeepAtReset());

  Y_ExchangeItemSequence item(L"termine");
  ASSERT_TRUE(termine.ToExchangeItem(&item));
  EXPECT_EQ(item.GetItemByIdx(2)->GetName(), L"y_liefertermin");
  item.AddNew<Y_ExchangeItemClass>(L"y_richtfest").AddItem(L"startpunkt", X_Date(Y_Date(2024, 7, 1)));
  Y_BelegTerminListe gelesen;
  ASSERT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_EQ(gelesen.GetUserTermin().GetStart(), Y_Date(2024, 7, 1));
  EXPECT_EQ(gelesen.GetUserTermin().GetEnd(), Y_Date(2024, 7, 1));  // none told
  // The first removal makes the list equal to termine again, and the second finds nothing left to
  // remove.
  EXPECT_TRUE(gelesen.RemoveBelegTermin(AT_BelegTermin::UserTermin));
  EXPECT_FALSE(gelesen.RemoveBelegTermin(AT_BelegTermin::UserTermin));
  EXPECT_EQ(gelesen, termine);

  Y_Archive archive;
  termine.StoreToArchive(archive);
  archive.Reset();
  Y_BelegTerminListe geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_EQ(geladen, termine);
  EXPECT_EQ(geladen.GetLieferTermin().GetStart(), Y_Date(2024, 6, 4));
}
}  // namespace

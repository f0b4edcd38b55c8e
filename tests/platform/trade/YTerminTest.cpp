/*
 * Checks calendar arithmetic for appointments with a start and an end, and for periods of months
 * or years. An appointment moves as a whole and keeps its length, while a period added to a date
 * aims at a given day and falls back to the month's last.
 */
#include "platform/trade/YTermin.h"

#include "platform/trade/YZeitraumDef.h"

namespace {
TEST(YTermin, MovesAsAWhole) {
  Y_Termin termin;
  termin.AddDays(3);
  EXPECT_FALSE(termin.IsSet());
  // Giving an unset appointment a start makes it a single day.
  termin.MoveStartTo(Y_Date(2024, 2, 27));
  EXPECT_EQ(termin.GetEnd(), Y_Date(2024, 2, 27));
  EXPECT_FALSE(termin.SetTermin(Y_AtTerminArt::Datum(), Y_Date(2024, 3, 2), Y_Date(2024, 3, 1)));
  ASSERT_TRUE(termin.SetTermin(Y_AtTerminArt::Datum(), Y_Date(2024, 2, 27), Y_Date(2024, 3, 1)));
  termin.AddDays(365);  // over the leap day: three days long as before
  EXPECT_EQ(termin.GetStart(), Y_Date(2025, 2, 26));
  EXPECT_EQ(termin.GetEnd(), Y_Date(2025, 3, 1));
  termin.MoveStartTo({});
  EXPECT_FALSE(termin.GetEnd().IsValid());
}

TEST(YZeitraumDef, AimsAtTheSameDayAgain) {
  const Y_ZeitraumDef monat(1, Y_AtZeitraum::Monat());
  Y_Date datum(2023, 1, 31);
  // Each result is the start of the next step. Without the 31 as the day aimed at, February 28
  // would lead to March 28 and the end of the month would be lost.
  for (const Y_Date& erwartet : {Y_Date(2023, 2, 28), Y_Date(2023, 3, 31), Y_Date(2023, 4, 30)})
    EXPECT_EQ(datum = Y_DateHelper::AddZeitraum(datum, monat, 31), erwartet);
  EXPECT_EQ(Y_DateHelper::AddZeitraum(Y_Date(2024, 2, 29), Y_ZeitraumDef(1, Y_AtZeitraum::Jahr()), 29),
            Y_Date(2025, 2, 28));
  EXPECT_EQ(Y_ZeitraumDef(1, Y_AtZeitraum::Jahr()), Y_ZeitraumDef(12, Y_AtZeitraum::Monat()));
  EXPECT_LT(monat, Y_ZeitraumDef(1, Y_AtZeitraum::Jahr()));
  EXPECT_FALSE(Y_Date().AddMonths(1, 1).IsValid());
}
}  // namespace

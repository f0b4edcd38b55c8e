/*
 * Checks that an interval accepts a term only when the term is a whole multiple of it, whether the
 * term is given in months or in years.
 */
#include "lumo/postab/YAtWiederholungsZeitraum.h"

#include <gtest/gtest.h>

#include "platform/trade/YAtZeitraum.h"
#include "platform/trade/YZeitraumDef.h"

TEST(WiederholungsZeitraum, ATermHoldsWholeIntervalsOrNot) {
  using Takt = Y_AtWiederholungsZeitraum;
  const auto monate = [](int anzahl) { return Y_ZeitraumDef(anzahl, Y_AtZeitraum::Monat()); };
  const Y_ZeitraumDef zweiJahre(2, Y_AtZeitraum::Jahr());
  EXPECT_TRUE(Takt::JeQuartal().IsVielfaches(monate(6)) && Takt::Jaehrlich().IsVielfaches(monate(24)));
  EXPECT_FALSE(Takt::JeQuartal().IsVielfaches(monate(4)) || Takt::Jaehrlich().IsVielfaches(monate(18)));
  EXPECT_TRUE(Takt::Halbjaehrlich().IsVielfaches(zweiJahre));
  // A default-constructed interval fits no term, not even twelve months.
  EXPECT_FALSE(Takt().IsVielfaches(monate(12)));
}

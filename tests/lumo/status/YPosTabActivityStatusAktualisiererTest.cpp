/*
 * Runs the refresh of activity statuses on a table whose window still has an open material
 * optimisation. With no status tracked, the run adds none; with two current ones, the second
 * becomes outdated.
 */
#include "lumo/status/YPosTabActivityStatusAktualisierer.h"

#include "support/TestTechnik.h"

namespace {
using ActivityStatus = TestTechnik;

TEST_F(ActivityStatus, AChangedWindowOutdatesTheOptimisationThatIsTracked) {
  Y_KonstruktionsEntry& fenster = Fenster();
  ASSERT_TRUE(fenster.GetMaterialListe().RequiresOptimierung());
  ASSERT_TRUE(fenster.IsMaterialOptimierungOffen());
  Y_ActivityStatusListe statuses;
  ASSERT_TRUE(Y_PosTabActivityStatusAktualisierer().DoWork(posTab, statuses));
  EXPECT_TRUE(statuses.IsEmpty());

  // Both start as Aktuell, so a Veraltet below comes from the run.
  for (const int activity : {2, 1}) {
    Y_ActivityStatus status(activity);
    status.SetState(Y_ActivityStatus::Aktuell);
    statuses.SetActivityStatus(status);
  }
  ASSERT_TRUE(Y_PosTabActivityStatusAktualisierer().DoWork(posTab, statuses));
  EXPECT_EQ(statuses[0].GetState(), Y_ActivityStatus::Aktuell);
  EXPECT_EQ(statuses[1].GetState(), Y_ActivityStatus::Veraltet);
}
}  // namespace

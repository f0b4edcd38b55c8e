/*
 * Checks how progress is turned into a percentage and a status of none, partial or finished. Three
 * kinds are covered: pieces with a target and a count, amounts of money with a sign, and
 * production stages with three counters. The first two run through tables of cases, the third
 * changes one object step by step. The last test sends a map of such infos by position through an
 * exchange item.
 */
#include "platform/appfw/YProzessInfo.h"

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"

namespace {
const Y_AtProgressStatus Ohne = Y_AtProgressStatus::Ohne(), Teilweise = Y_AtProgressStatus::Teilweise(),
                         Fertig = Y_AtProgressStatus::Fertig();

TEST(YProzessInfo, PiecesCount) {
  const struct {
    int soll, ist, verworfen;
    bool mitVerworfen;
    double level;
    // With 4 wanted, 3 done and 1 rejected the level is 75, or 100 once rejected pieces count. It
    // is not capped, as 5 of 4 gives 125, and a target of 0 gives level 0.
    Y_AtProgressStatus status;
  } cases[] = {{0, 0, 0, false, 0, Ohne},       {4, 0, 0, false, 0, Ohne},    {4, 1, 0, false, 25, Teilweise},
               {4, 3, 1, false, 75, Teilweise}, {4, 3, 1, true, 100, Fertig}, {4, 5, 0, false, 125, Fertig}};
  for (const auto& c : cases) {
    Y_LieferProzessInfo info;
    info.GetProgress().SetSoll(c.soll);
    info.GetProgress().SetIst(c.ist);
    info.GetProgress().SetVerworfen(c.verworfen);
    info.GetProgress().SetMitVerworfen(c.mitVerworfen);
    EXPECT_DOUBLE_EQ(info.GetProgressLevel(), c.level);
    EXPECT_EQ(info.GetProgressStatus().Get(), c.status.Get());
  }
}

TEST(YProzessInfo, AmountsReachTheirTargetInItsDirection) {
  const struct {
    int soll, ist;
    double level;
    // The sign of the target sets the direction: -25 of -100 is 25 percent, while 50 against -100
    // is -50 and still partial. With target 0 the level stays 0, but an amount of 10 makes the
    // status partial.
    Y_AtProgressStatus status;
  } cases[] = {{100, 100, 100, Fertig},
               {100, 40, 40, Teilweise},
               {-100, -100, 100, Fertig},
               {-100, -25, 25, Teilweise},
               {-100, 50, -50, Teilweise},
               {0, 10, 0, Teilweise},
               {0, 0, 0, Ohne}};
  for (const auto& c : cases) {
    Y_ZahlungProzessInfo info;
    info.SetSoll(Y_Currency(c.soll, 0));
    info.SetIst(Y_Currency(c.ist, 0));
    EXPECT_DOUBLE_EQ(info.GetProgressLevel(), c.level);
    EXPECT_EQ(info.GetProgressStatus().Get(), c.status.Get());
  }
}

TEST(YProzessInfo, StagesAreCompleteInTheThird) {
  Y_ProdProzessInfo info;
  // Only the third counter is complete: 3 of 0 + 1 + 3 make 75 percent.
  info.GetProgress().AddProcessLevels(0, 1, 3);
  EXPECT_DOUBLE_EQ(info.GetProgressLevel(), 75);
  EXPECT_TRUE(info.GetProgressStatus().IstTeilweise());
  // A negative step moves the last unit on, from 0, 1, 3 to 0, 0, 4, which is finished.
  info.GetProgress().AddProcessLevels(0, -1, 1);
  EXPECT_TRUE(info.GetProgressStatus().IstFertig());
  info.GetProgress().Reset();
  EXPECT_TRUE(info.GetProgressStatus().IstOhne());
  // The total of 8 is given in advance, so 4 complete units are 50 percent and not 100.
  info.GetProgress().Reset(8);  // four of them have not begun
  info.GetProgress().AddProcessLevels(0, 0, 4);
  EXPECT_DOUBLE_EQ(info.GetProgressLevel(), 50);
  EXPECT_TRUE(info.GetProgressStatus().IstTeilweise());
}

TEST(YProzessInfo, AnswerOfTheProductionModuleReadsBack) {
  Y_QorvPosProzessInfoMap positions;
  positions[Y_ID(7)].GetProgress().AddProcessLevels(1, 2, 3);
  positions[Y_ID(7)].SetValid(true);
  Y_ExchangeItemSequence item(L"process_data");
  EXPECT_TRUE(positions.ToExchangeItem(&item));
  Y_QorvPosProzessInfoMap read;
  EXPECT_TRUE(read.FromExchangeItem(&item));
  // Asserted before the subscript below, which would create a missing entry just as it does when
  // positions is filled above.
  ASSERT_EQ(read.size(), 1u);
  EXPECT_EQ(read[Y_ID(7)], positions[Y_ID(7)]);
}
}  // namespace

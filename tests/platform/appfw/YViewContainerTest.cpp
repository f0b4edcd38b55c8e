/*
 * Checks a row of typed cells that is read in sequence, and a sequence of such rows that is
 * searched by column. Each read moves on by one cell, whether or not the type fits, so one
 * mismatch does not shift the later values.
 */
#include "platform/appfw/YViewContainer.h"

#include "platform/core/YArchive.h"

namespace {
TEST(YViewContainer, ReadsOneCellPerStepWhateverItHolds) {
  Y_ViewContainer row(L"ToView", VcDataMandant, 4);
  row.Add(true);
  row.Add(Y_LStringW(L"Fenster"));
  row.Add(Y_Currency(12, 5000));
  row.Add(7);
  bool flag = false;
  int number = 99;
  EXPECT_TRUE(row.Get(flag));
  EXPECT_TRUE(flag);
  EXPECT_FALSE(row.Get(number));  // a text stands there
  // The failed read has overwritten the 99, so a caller cannot keep a default in the variable.
  EXPECT_EQ(number, 0);
  EXPECT_EQ(row.GetCurrency(), Y_Currency(12, 5000));
  EXPECT_TRUE(row.Get(number));
  EXPECT_EQ(number, 7);
  EXPECT_FALSE(row.Get(number));  // past the end
  EXPECT_EQ(row.GetString(), L"");
  row.Reset();
  row.Skip();
  EXPECT_EQ(row.GetString(), L"Fenster");
  EXPECT_EQ(row.GetAt(4), nullptr);
}

TEST(YViewContainer, SequenceFindsTheFirstRowWithAValue) {
  Y_ViewContainerSequenz rows;
  for (int id : {1, 2, 2}) {
    Y_ViewContainer row;
    row.Add(Y_LStringW(L"x"));
    row.Add(Y_ID(id));
    rows.AddTail(row);
  }
  Y_ListPos pos;
  EXPECT_EQ(rows.pFind(Y_ID(2), 1, pos), rows.pElement(1));
  EXPECT_EQ(pos.GetIndex(), 1);
  // The text stands in column 0 and the search looks in column 1, so the position goes back before
  // the first row.
  EXPECT_EQ(rows.pFind(Y_LStringW(L"x"), 1, pos), nullptr);
  EXPECT_TRUE(rows.IsBeforeFirst(pos));
}
}  // namespace

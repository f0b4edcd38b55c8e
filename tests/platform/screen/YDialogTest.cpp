/*
 * These tests put a recording or a failing host in place of the screen and read back what reached
 * it. They also sort a small list. RecordingScreenHost has only to be constructed to take part;
 * the failing host is set and removed by hand through YSetScreenHost.
 */
#include "platform/screen/YDialog.h"

#include "platform/core/IWorkerThread.h"
#include "platform/core/YHostCall.h"
#include "platform/screen/YListItem.h"
#include "support/RecordingScreenHost.h"

namespace {
TEST(YDialog, AsksTheHost) {
  EXPECT_TRUE(Y_FileDialog::GetOpenFileName({}, {}, L"").IsEmpty());  // no host: cancelled
  RecordingScreenHost user;
  user.fileToOpen = Y_FileName(L"/a.x83");
  EXPECT_EQ(Y_FileDialog::GetOpenFileName({}, {}, L"Datei"), user.fileToOpen);
  EXPECT_EQ(user.dialogs, std::vector<Y_LStringW>{L"Datei"});
  {
    const Y_WaitIndicator outer(L"lädt");
    const Y_WaitIndicator inner(L"rechnet");
  }
  // Leaving the inner block brings the outer text back, and leaving the outer one clears it, hence
  // four entries for two indicators.
  EXPECT_EQ(user.waitTexts, (std::vector<Y_LStringW>{L"lädt", L"rechnet", L"lädt", L""}));
}

// Else it would stop with half of its lines changed.
TEST(YDialog, AJobGoesOnWhereItsProgressCannotBeShownAndEndsWhereNobodyCanCancelIt) {
  struct : IScreenHost, IWorkerThread {
    // The two overrides below call this one, so each of the three calls throws.
    bool HasToAbort() const override { throw std::runtime_error("no window"); }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { HasToAbort(); }
    void SetWaitText(const Y_LStringW&) override { HasToAbort(); }
  } broken;
  YSetScreenHost(&broken);
  EXPECT_NO_THROW(Y_WaitIndicator(L"rechnet"));
  YSetScreenHost(nullptr);
  EXPECT_NO_THROW(YReportProgress(&broken, L"rechnet", 1, 2, true));
  EXPECT_TRUE(YHasToAbort(&broken));
}

TEST(YListItemList, SortsIgnoringCase) {
  Y_ListItemList list;
  for (const auto& [kid, text] : {std::pair<int, const wchar_t*>(1, L"b"), {2, L"C"}, {3, L"B"}}) {
    list.AddTail(Y_ListItem({L"", Y_ID(kid)}, L"", Y_LStringW(std::wstring_view(text))));
  }
  list.SortByColumn(1);
  list.AddHead(Y_ListItem({L"", Y_ID(4)}));
  std::string order;
  for (const Y_ListItem& item : list) order += std::to_string(item.GetData().kid.ToInt64());
  // b (1) and B (3) count as equal and keep their order, C (2) follows, and 4 was put in front
  // after sorting.
  EXPECT_EQ(order, "4132");
}
}  // namespace

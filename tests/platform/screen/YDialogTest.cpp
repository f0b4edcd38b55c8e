#include "platform/screen/YDialog.h"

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
  EXPECT_EQ(user.waitTexts, (std::vector<Y_LStringW>{L"lädt", L"rechnet", L"lädt", L""}));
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
  EXPECT_EQ(order, "4132");
}
}  // namespace

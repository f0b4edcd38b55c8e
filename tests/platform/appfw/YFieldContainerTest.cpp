/*
 * Checks how field keys are taken apart at backslashes and at indexes in brackets, and how a
 * definition built from such keys decides which fields belong to it and fills a container.
 */
#include "platform/appfw/YFieldContainer.h"

namespace {
using Item = Y_FieldContainerItem;

TEST(YFieldContainer, SplitsKeys) {
  Y_LStringW head = L"?", rest = L"POSLISTE[12]\\PREIS\\NETTO";
  EXPECT_TRUE(Item::SplitKey(rest, head, rest));  // the key may be one of the targets
  EXPECT_EQ(head, L"POSLISTE[12]");
  EXPECT_EQ(rest, L"PREIS\\NETTO");
  int index = 0;
  EXPECT_TRUE(Item::SplitSequenceKey(head, head, index));
  EXPECT_EQ(head, L"POSLISTE");
  EXPECT_EQ(index, 12);
  // An index must be a positive number that fits an int, stand in closed brackets and follow a
  // name.
  for (const wchar_t* key : {L"A[0]", L"A[-1]", L"A[]", L"A[x]", L"[3]", L"A3]", L"A", L"A[99999999999]"})
    EXPECT_FALSE(Item::SplitSequenceKey(Y_LStringW(std::wstring_view(key)), head, index));
  EXPECT_TRUE(Item::IsKeyForSequence(L"A[]"));
  EXPECT_FALSE(Item::IsKeyForSequence(L"A[1]"));
  // A child key needs text on both sides of the backslash.
  for (const wchar_t* key : {L"A", L"A\\", L"\\A", L""})
    EXPECT_FALSE(Item::IsKeyForChild(Y_LStringW(std::wstring_view(key))));
}

TEST(YFieldContainer, DefinitionKnowsMarksAndBranches) {
  Y_FieldContainerDef def(L"Beleg");
  def.AddField(L"BELEG_NUMMER");
  // The trailing backslash admits everything below this branch, whereas a key without it covers
  // only itself.
  def.AddField(L"NP_VORGANG\\ANSCHRIFT\\");
  EXPECT_TRUE(def.ContainsField(L"beleg_nummer"));
  EXPECT_TRUE(def.ContainsField(L"NP_VORGANG\\Anschrift\\ORT"));
  EXPECT_FALSE(def.ContainsField(L"NP_VORGANG\\ORT"));
  EXPECT_FALSE(def.ContainsField(L"BELEG_NUMMER\\ORT"));
  Y_FieldContainer container;
  EXPECT_TRUE(def.InitFieldContainer(container));
  // Only the single field gets an item, which starts empty; the branch names no field to create.
  ASSERT_EQ(container.size(), 1u);
  EXPECT_TRUE(container[0].GetValue().IsEmpty());
}
}  // namespace

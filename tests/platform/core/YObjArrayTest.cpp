/*
 * Checks that containers of numbers, texts, ids, pairs and records survive a round trip through
 * the binary archive and through exchange items. The archive form is a 4-byte count followed by
 * the elements, and the expected sizes are written as that sum. Damaged input must neither reserve
 * memory for a false count nor pass unnoticed.
 */
#include "platform/core/YObjArray.h"

#include <gtest/gtest.h>

#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "support/RecordingErrorHandler.h"

namespace {
// One element takes over 800 bytes in memory but 5 in an archive, since ballast is not among its
// Fields.
struct Y_Sache : Y_Record {  // much larger in memory than in an archive
  Y_RECORD(Y_Sache)
  std::int32_t anzahl = 0;
  std::array<double, 100> ballast{};
  explicit Y_Sache(int n = 0) : anzahl(n) {}
};
void Y_Sache::Fields(Y_Fields& f) {
  f.Version(L"Y_Sache", 1);
  f(L"anzahl", anzahl);
}
using Sachen = Y_ObjArray<Y_Sache>;

// Ties three sizes together: the bytes really written, the size the list works out for itself, and
// the one given by the caller.
template <class List>
void ExpectSameAfterReload(const List& list, int size) {
  Y_Archive archive;
  list.StoreToArchive(archive);
  EXPECT_EQ(archive.Bufsize(), size);
  EXPECT_EQ(list.GetArchiveSize(), size);
  List loaded = list;  // its elements are replaced, not added to
  loaded.LoadFromArchive(archive);
  EXPECT_TRUE(loaded == list);
  EXPECT_FALSE(archive.IsDamaged());
}

TEST(YObjArrayTest, KeepsEveryKindOfContainer) {
  ExpectSameAfterReload(Y_Int32_Array{3, -1, 3}, 4 + 3 * 4);
  ExpectSameAfterReload(Y_Real_Array<>{0.5}, 4 + 8);
  ExpectSameAfterReload(Y_Kid_Array{}, 4);
  // The set drops the second b, leaving the empty text (4 bytes of length) and b (4 + 1).
  ExpectSameAfterReload(Y_String_Set(Y_String_Array{L"b", L"", L"b"}), 4 + (4 + 1) + 4);
  ExpectSameAfterReload(Y_Map<int, double>{{7, 0.5}}, 4 + 4 + 8);
  // Each record stores a version byte and a 4-byte number.
  ExpectSameAfterReload(Sachen{Y_Sache(1), Y_Sache(2)}, 4 + 2 * (1 + 4));

  Y_PtrArray<Y_Sache, Y_ListSingleTyp> list, loaded;
  list.AddTail(Y_Sache(5));
  Y_Archive archive;
  list.StoreToArchive(archive);
  loaded.LoadFromArchive(archive);
  ASSERT_EQ(loaded.Anzahl(), 1);
  EXPECT_EQ(loaded.pFirst()->anzahl, 5);
}

TEST(YObjArrayTest, ADamagedCountReservesNothing) {
  for (const int count : {-1, 1000, 2'000'000'000}) {
    Y_Archive archive;
    archive.StoreInt32(count);
    // This leaves 1000 bytes behind the count, enough for 200 records of 5 bytes or 250 numbers of
    // 4. The loaded size may not pass these limits, whatever the count claims.
    for (int i = 0; i < 250; ++i) archive.StoreInt32(0x01010101);  // room for 1000 versions, not for 1000 records
    // Copied before the first load, so that the second one starts from the same unread bytes.
    Y_Archive again(archive);
    Sachen records;
    records.LoadFromArchive(archive);
    EXPECT_TRUE(archive.IsDamaged());
    EXPECT_LE(records.size(), 200u);  // 5 bytes each
    EXPECT_LE(records.capacity(), 256u);
    Y_Int32_Array numbers{1};
    numbers.LoadFromArchive(again);
    EXPECT_TRUE(again.IsDamaged());
    EXPECT_LE(numbers.size(), 250u);
    EXPECT_LE(numbers.capacity(), 256u);
  }
}

TEST(YObjArrayTest, IdsAreASequenceAndRecordsClassItems) {
  Y_ExchangeItemClass item(L"ziel");
  const Y_Kid_Set kids(Y_Kid_Array{Y_ID(7), Y_ID(-1), Y_ID()});
  const Sachen records{Y_Sache(3), Y_Sache(4)};
  Y_Kid_Array loaded{Y_ID(5)};
  EXPECT_FALSE(loaded.FromExchangeItem(&item));
  EXPECT_EQ(loaded, Y_Kid_Array{Y_ID(5)});  // without a sequence nothing changes
  ASSERT_TRUE(kids.ToExchangeItem(&item));
  ASSERT_TRUE(records.ToExchangeItem(&item));
  // The set is sorted, with the default id between -1 and 7, so 7 stands at index 2.
  EXPECT_EQ(item.GetItemSequence(L"kidliste")->GetItemValueByIdx(2)->GetKidValue(), Y_ID(7));
  EXPECT_EQ(item.GetItemClass(L"y_sache")->GetItemValue(L"anzahl")->GetInt32Value(), 3);

  EXPECT_TRUE(loaded.FromExchangeItem(&item));
  EXPECT_EQ(loaded, (Y_Kid_Array{Y_ID(-1), Y_ID(), Y_ID(7)}));
  Sachen loadedRecords;
  EXPECT_TRUE(loadedRecords.FromExchangeItem(&item));
  EXPECT_EQ(loadedRecords, records);

  RecordingErrorHandler messages;
  item.GetItemSequence(L"kidliste")->AddItem(L"kid", L"keine Nummer");
  item.AddItem(L"y_sache", 1);  // a value where a record should stand
  EXPECT_FALSE(loaded.FromExchangeItem(&item));
  EXPECT_FALSE(loadedRecords.FromExchangeItem(&item));
  // The totals stay at 3 ids and 2 records, so the bad entries add no element.
  EXPECT_EQ(loaded.Anzahl() + loadedRecords.Anzahl(), 3 + 2);
  EXPECT_EQ(messages.Count(AT_Hint), 2);  // name the value that is no id, and the one that is no record
  EXPECT_FALSE(kids.ToExchangeItem(nullptr));
}
}  // namespace

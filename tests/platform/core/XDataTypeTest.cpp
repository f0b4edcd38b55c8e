/*
 * Checks that the nullable X types and the plain values below them survive the way into text and
 * into an archive and back. Two templates carry the round trips: ExpectTextForm compares the text
 * and reads it into a fresh value, ExpectStored does the same with bytes and also checks the
 * announced size. The remaining tests fix what malformed text, null and damaged numbers turn into,
 * which is null or an invalid date and not some other value.
 */
#include "platform/core/XDataType.h"

#include "platform/core/YArchive.h"
#include "platform/core/YFileName.h"
#include "platform/core/YPercent.h"

namespace {
template <class X>
void ExpectTextForm(const X& value, const Y_LStringW& text) {
  EXPECT_EQ(value.ToString(), text);
  // Starts out as null, so for a null value the empty text must be accepted and must leave it
  // null.
  X read;
  EXPECT_TRUE(read.FromString(text));
  EXPECT_EQ(read, value);
}

TEST(XDataType, ReadsBackItsTextForm) {
  ExpectTextForm(X_Id(Y_ID(-921)), L"-921");
  ExpectTextForm(X_Int32(std::numeric_limits<int>::min()), L"-2147483648");
  ExpectTextForm(X_Bool(false), L"false");
  ExpectTextForm(X_String(L" a "), L" a ");
  ExpectTextForm(X_Currency(Y_Currency(12, 5000)), L"12.5");
  ExpectTextForm(X_Date(Y_Date(2024, 3, 5)), L"2024-03-05");
  ExpectTextForm(X_DateTime(Y_DateTime(Y_Date(2024, 3, 5), Y_Time(9, 5, 7))), L"2024-03-05T09:05:07");
  ExpectTextForm(X_DateTime(Y_DateTime(Y_Date(2024, 3, 5), Y_Time(9, 5, 7), 250)), L"2024-03-05T09:05:07.250");
  ExpectTextForm(X_Double(0.1), L"0.1");
  ExpectTextForm(X_Double(100000.0), L"100000");
  // The text has as many digits as are needed to get the same double back: 17 here, a single one
  // for 0.1.
  ExpectTextForm(X_Double(0.1 + 0.2), L"0.30000000000000004");
  ExpectTextForm(X_Double(-1e300), L"-1e+300");
  ExpectTextForm(X_Double(std::numeric_limits<double>::infinity()), L"INF");
  ExpectTextForm(X_Double(std::numeric_limits<double>::denorm_min()), L"5e-324");
  ExpectTextForm(X_Date(), L"");
  ExpectTextForm(X_Int32(), L"");
  X_Bool yes;
  EXPECT_TRUE(yes.FromString(L"1") && yes.GetValue());
  X_DateTime time;
  EXPECT_TRUE(time.FromString(L"2024-03-05T09:05:07.25"));
  EXPECT_EQ(time.ToString(), L"2024-03-05T09:05:07.250");
  // Digits after the third are cut off and not rounded: .2509999 stays 250 ms, while the shorter
  // .25 above is filled up to 250.
  EXPECT_TRUE(time.FromString(L"2024-03-05T09:05:07.2509999"));
  EXPECT_EQ(time.ToString(), L"2024-03-05T09:05:07.250");
}

// Callers pass a value that is not null, so IsNull afterwards proves that a failed read clears the
// old content.
template <class X>
bool Refuses(X value, const wchar_t* text) {
  return !value.FromString(Y_LStringW(std::wstring_view(text))) && value.IsNull();
}
TEST(XDataType, RefusesWhatIsMalformed) {
  EXPECT_TRUE(Refuses(X_Int32(1), L"2147483648"));
  EXPECT_TRUE(Refuses(X_Bool(true), L"ja"));
  EXPECT_TRUE(Refuses(X_Id(Y_ID(1)), L"1x"));
  for (const wchar_t* text : {L"2024-02-30", L"2024-3-5", L"05.03.2024", L"2024-03-05T", L"-024-03-05"}) {
    EXPECT_TRUE(Refuses(X_Date(Y_Date(2024, 1, 1)), text));
  }
  for (const wchar_t* text :
       {L"2024-03-05", L"2024-03-05T24:00:00", L"2024-03-05T09:05:07.", L"2024-03-05T09:05:07Z"}) {
    EXPECT_TRUE(Refuses(X_DateTime(Y_DateTime(Y_Date(2024, 1, 1))), text));
  }
}

TEST(XDataType, NullIsNeitherZeroNorEmpty) {
  EXPECT_FALSE(X_Double(0.0) == X_Double());
  EXPECT_FALSE(X_String(L"") == X_String());
  EXPECT_FALSE(X_Id(Y_ID()).IsNull());
  // An invalid date and a NaN become null on construction, whereas a default Y_ID is a value like
  // others.
  EXPECT_TRUE(X_Date(Y_Date()).IsNull());
  EXPECT_TRUE(X_Double(std::nan("")).IsNull());
  EXPECT_EQ(X_Double().ToDouble(), 0.0);
}

X_Blob Blob(std::string_view bytes) {
  auto archive = std::make_unique<Y_Archive>();
  archive->StoreBytes(bytes.data(), int(bytes.size()));
  return X_Blob(Y_ArchiveRef(std::move(archive)));
}

// The 99 stored behind the value shows that loading consumes exactly the bytes that were written.
// Null values are loaded over a filled object, or a load that does nothing would pass.
template <class T>
void ExpectStored(const T& value, int bytes, T loaded = {}) {
  Y_Archive archive;
  value.StoreToArchive(archive);
  archive.StoreUByte(99);
  loaded.LoadFromArchive(archive);
  EXPECT_TRUE(loaded == value) << typeid(T).name();
  EXPECT_EQ(archive.LoadUByte(), 99);
  EXPECT_EQ(value.ArchiveSize(), bytes) << typeid(T).name();
}
TEST(XDataType, ValuesLoadWhatTheyStored) {
  // Four bytes of length and four of UTF-8, as the ü takes two.
  ExpectStored(Y_LStringW(L"Tür"), 8);
  ExpectStored(Y_ID(-3), 8);
  ExpectStored(Y_Currency(-12, -5000), 8);
  ExpectStored(Y_Percent(Y_Percent::Infinite), 8);
  ExpectStored(Y_Date(2024, 3, 5), 4);
  ExpectStored(Y_Date(), 4, Y_Date(2024, 3, 5));
  ExpectStored(Y_DateTime(Y_Date(2024, 3, 5), Y_Time(9, 5, 7), 250), 8);
  ExpectStored(Y_FileName(L"C:\\Images\\a.png"), 4 + 15);
  // X types put one byte for the null state in front: 1 + 4 for an empty string, 1 alone for null.
  ExpectStored(X_String(L""), 5);
  ExpectStored(X_Bool(true), 2);
  ExpectStored(X_Int32(), 1, X_Int32(7));
  ExpectStored(X_Currency(Y_Currency(1, 1)), 9);
  ExpectStored(X_Double(1.5), 9);
  ExpectStored(Blob("abc"), 8);
  ExpectStored(Blob(""), 5);
  ExpectStored(X_Blob(), 1, Blob("abc"));
  EXPECT_FALSE(Blob("abc") == Blob("abd"));
}

TEST(XDataType, DamagedNumbersBecomeNoDate) {
  Y_Archive archive;
  // Loaded below in the same order and width: four bytes for the date, then eight for the date
  // with time.
  archive.StoreInt32(std::numeric_limits<std::int32_t>::max());
  archive.StoreInt64(std::numeric_limits<std::int64_t>::min());
  Y_Date date;
  Y_DateTime dateTime;
  date.LoadFromArchive(archive);
  dateTime.LoadFromArchive(archive);
  EXPECT_FALSE(date.IsValid());
  EXPECT_FALSE(dateTime.IsValid());
}
}  // namespace

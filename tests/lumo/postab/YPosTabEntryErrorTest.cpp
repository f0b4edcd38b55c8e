/*
 * Checks the collector of messages that an entry carries: what it takes in from logs and single
 * errors, how it passes into another collector or a log, and how it is stored and exchanged, older
 * forms included. Besides its messages it keeps a level, which rises to that of the gravest
 * message added. Describe puts both into one string that the tests compare.
 */
#include "lumo/postab/YPosTabEntryError.h"

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"

namespace {
// Gives the level, then for each message its type and text: 2|2W|4H is level 2 with warning W
// (type 2) and hint H (type 4).
std::wstring Describe(const Y_PosTabEntryError& error) {
  std::wstring text = std::to_wstring(error.GetErrorLevel());
  for (const auto& item : error.GetItems())
    text += L"|" + std::to_wstring(item.type) + std::wstring(std::wstring_view(item.message.ErrorString()));
  return text;
}
Y_PosTabEntryError WarningAndHint() {
  Y_Error warning, hint;
  warning.AddTailError(L"W");
  hint.AddTailError(L"H");
  Y_ErrorLog log;
  log.AddWarning(warning);
  log.AddHint(hint);
  Y_PosTabEntryError error;
  error.AddError(log);
  return error;
}

TEST(YPosTabEntryError, KeepsMessagesAndTheHighestLevel) {
  Y_PosTabEntryError error = WarningAndHint();
  EXPECT_EQ(Describe(error), L"2|2W|4H");
  error.AddError(Y_Error());
  EXPECT_EQ(error.GetErrorLevel(), 2) << "an empty collector says nothing";
  Y_PosTabEntryError owner;
  owner.AddErrKey(L"KEY @(1) @(2)", {L"a", L"b"});
  owner.AddError(error);
  // The message of its own stays first, with its placeholders filled in, and the level is now 3
  // because of that error.
  EXPECT_EQ(Describe(owner), L"3|1KEY a b|2W|4H");

  Y_ErrorLog log;
  owner.ToErrorLog(log);
  // Makes one digit of each count: 111 is one error, one warning and one hint.
  EXPECT_EQ(log.GetNbrOfErrors() * 100 + log.GetNbrOfWarnings() * 10 + log.GetNbrOfHints(), 111);
}

TEST(YPosTabEntryError, AMessageOfAnUnknownTypeIsReadAsAnError) {
  Y_ExchangeItemClass item(L"error");
  ASSERT_TRUE(WarningAndHint().ToExchangeItem(&item));
  // Spoils the type of W. It comes back as type 1, an error, while the level keeps the 2 that was
  // sent.
  item.GetItemSequence(L"error_liste")->GetItemClassByIdx(0)->SetItem(L"error_type", INT_MAX);
  Y_PosTabEntryError read;
  ASSERT_TRUE(read.FromExchangeItem(&item));
  EXPECT_EQ(Describe(read), L"2|1W|4H");
}

TEST(YPosTabEntryError, IsStoredAndExchangedWhole) {
  Y_PosTabEntryError error = WarningAndHint(), loaded, read;
  error.AddErrKey(L"KEY @(1)", {L"a"});
  Y_Archive archive;
  error.StoreToArchive(archive);
  loaded.LoadFromArchive(archive);
  EXPECT_EQ(Describe(loaded), Describe(error));

  Y_ExchangeItemClass item(L"error");
  ASSERT_TRUE(error.ToExchangeItem(&item));
  ASSERT_TRUE(read.FromExchangeItem(&item));
  EXPECT_EQ(Describe(read), Describe(error));

  // An entry that cannot be read fails the reading, and is not kept without its message.
  item.GetItemSequence(L"error_liste")
      ->AddNew<Y_ExchangeItemClass>(L"y_postabentryerroritem")
      .AddItem(L"error_type", 1);
  EXPECT_FALSE(read.FromExchangeItem(&item));
  EXPECT_EQ(Describe(read), Describe(error));
}

TEST(YPosTabEntryError, ReadsOldRecords) {
  for (const int version : {2, 3, 4}) {
    Y_Archive archive;
    archive.StoreUByte(version);
    archive.StoreInt32(1);
    // From version 3 on, a class name stands before the item, and version 4 adds the level at the
    // end. Without a stored level, version 2 gives 0 and version 3 gives 3.
    if (version > 2) archive.StoreText("Y_ERRORITEMKEY");
    archive.StoreText("KEY @(1)");
    archive.StoreInt32(1);
    archive.StoreText("a");
    if (version == 4) archive.StoreInt32(2);
    Y_PosTabEntryError error;
    error.LoadFromArchive(archive);
    EXPECT_EQ(Describe(error), std::to_wstring(version == 2 ? 0 : version == 3 ? 3 : 2) + L"|1KEY a");
  }
  Y_Archive archive;
  archive.StoreUByte(3);
  archive.StoreInt32(1);
  archive.StoreText("Y_Andere");
  archive.StoreInt64(0);
  Y_PosTabEntryError().LoadFromArchive(archive);
  EXPECT_TRUE(archive.IsDamaged()) << "nobody knows where it ends";
}

TEST(YPosTabEntryError, ReadsTheSequenceThatItsItemOnceWas) {
  for (const bool mitStufe : {true, false}) {
    Y_ExchangeItemSequence item(L"error");
    if (mitStufe) item.AddItem(L"level", 2);
    Y_ErrorItemKey(L"KEY @(1)", {L"a"}).ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"y_erroritemkey"));
    // An item with an unknown name is passed over without failing the reading.
    item.AddNew<Y_ExchangeItemClass>(L"anderes");
    Y_ErrorItem(L"Text").ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"y_erroritem"));
    // Starts with content, to show that reading replaces it.
    Y_PosTabEntryError error = WarningAndHint();
    ASSERT_TRUE(error.FromExchangeItem(&item));
    EXPECT_EQ(Describe(error), std::to_wstring(mitStufe ? 2 : 3) + L"|1KEY a|1Text");
  }
}
}  // namespace

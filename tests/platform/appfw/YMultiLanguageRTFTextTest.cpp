/*
 * Exercises a text that holds one rich text per language: setting, replacing, reading as plain
 * text, restricting the languages, and storing in both forms. The fixture starts each test with
 * English and German, and sets English twice. Failures are reported through the return value and
 * the error object, and the tests check that they leave earlier content as it was.
 */
#include "platform/appfw/YMultiLanguageRTFText.h"

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/screen/IRTFStream.h"

namespace {
class YMultiLanguageRTFText : public testing::Test {
 protected:
  YMultiLanguageRTFText() {
    text.SetText(L"en", Y_LStringW(L"Window\nwhite"), error);
    text.SetText(L"de", Y_LStringW(L"Fenster"), error);
    text.SetText(L"en", Y_LStringW(L"Window\ngrey"), error);
  }
  // The target starts as a question mark, so a failed read gives a different result from a text
  // that is empty.
  static Y_LStringW Plain(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode) {
    Y_LStringW plain = L"?";
    text.GetText(isoCode, plain, NoError());
    return plain;
  }
  Y_MultiLanguageRTFText text;
  Y_Error error;
};

TEST_F(YMultiLanguageRTFText, KeepsOneTextPerLanguageInTheirOrder) {
  EXPECT_TRUE(error.IsEmpty());
  ASSERT_EQ(text.GetTexts().size(), 2u);
  EXPECT_EQ(text.GetTexts()[0].GetLanguage(), L"en");
  EXPECT_EQ(Plain(text, L"en"), L"Window\ngrey");
}

TEST_F(YMultiLanguageRTFText, MissingLanguageLeavesTheTargetAlone) {
  Y_LStringW plain = L"as it was";
  // Codes are compared with their case: the fixture holds de, and DE is not found.
  EXPECT_FALSE(text.IsLanguageAvailable(L"DE"));
  EXPECT_FALSE(text.GetText(L"DE", plain, error));
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_EQ(plain, L"as it was");
}

TEST_F(YMultiLanguageRTFText, EmptyTextMakesTheLanguageAvailable) {
  EXPECT_TRUE(text.SetText(L"fr", Y_ArchiveRef(), error));
  EXPECT_TRUE(text.IsLanguageAvailable(L"fr"));
  EXPECT_EQ(Plain(text, L"fr"), L"");
  // Of the two languages to keep, only fr exists, and its text is empty. The object is therefore
  // empty but not null, since it still has an entry.
  text.RemainLanguages(Y_String_Set(Y_String_Array{L"fr", L"it"}));
  EXPECT_TRUE(text.IsEmpty());
  EXPECT_FALSE(text.IsNull());
}

TEST_F(YMultiLanguageRTFText, RefusesWhatIsNoRichText) {
  auto archive = std::make_unique<Y_Archive>();
  // An archive with just a number is not rich text; the German text set by the fixture has to
  // stay.
  archive->StoreInt32(42);
  EXPECT_FALSE(text.SetText(L"de", Y_ArchiveRef(std::move(archive)), error));
  EXPECT_EQ(Plain(text, L"de"), L"Fenster");
}

TEST_F(YMultiLanguageRTFText, ReadsBackBothStoredForms) {
  Y_Archive archive;
  text.StoreToArchive(archive);
  // The size announced must match the bytes really written.
  EXPECT_EQ(text.GetArchiveSize(), archive.Bufsize());
  archive.Reset();
  Y_MultiLanguageRTFText loaded;
  loaded.LoadFromArchive(archive);
  EXPECT_EQ(Plain(loaded, L"en"), L"Window\ngrey");

  Y_ExchangeItemSequence item(L"langbezeichnung");
  Y_ExchangeContainerInfo info;
  // The required languages limit what is written, so the item carries German alone. Reading it
  // replaces both languages that loaded got from the archive.
  info.SetRequiredLanguages(Y_String_Set(Y_String_Array{L"de"}));
  EXPECT_TRUE(text.ToExchangeItem(&item, &info));
  EXPECT_TRUE(loaded.FromExchangeItem(&item));
  ASSERT_EQ(loaded.GetTexts().size(), 1u);
  EXPECT_EQ(Plain(loaded, L"de"), L"Fenster");
  EXPECT_FALSE(loaded.FromExchangeItem(nullptr));
}
}  // namespace

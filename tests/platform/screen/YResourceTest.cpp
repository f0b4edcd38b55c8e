/*
 * Text files are written to a temporary folder, loaded for one language and looked up by key. A
 * second test loads the real resources from the relative path res, so it depends on the working
 * directory, and lets an error find its text there.
 */
#include "platform/screen/YResource.h"

#include "platform/core/YError.h"
#include "support/TempFolder.h"

namespace {
TEST(YResource, FindsTextsByKey) {
  const TempFolder folder;
  // Escapes as they stand in the file: \t and \n are replaced, a doubled backslash becomes one,
  // and the unknown \x stays. Only the first equals sign separates key and text.
  folder.Write("texts/de/a.txt", "# comment\nGRUSS=Grüße = \\t\\\\n\\n\\x\r\n\nLEER=\nDOPPELT=erster\n");
  folder.Write("texts/de/b.txt", "DOPPELT=zweiter\nkein Schlüssel\n");
  folder.Write("texts/en/a.txt", "GRUSS=Regards\n");
  Y_Resource resource;
  Y_Error error;
  ASSERT_TRUE(resource.Load(folder.Directory(), L"de", error));
  EXPECT_EQ(resource.GetText(L"GRUSS"), L"Grüße = \t\\n\n\\x");
  EXPECT_EQ(resource.GetText(L"LEER"), L"");
  EXPECT_EQ(resource.GetText(L"gruss"), L"gruss");
  EXPECT_EQ(resource.GetText(L"DOPPELT"), L"erster");
  EXPECT_EQ(resource.GetResourcePath(), folder.Directory().GetFileName());
  ASSERT_EQ(error.ErrorItemListe().size(), 2u);
  EXPECT_EQ(error.ErrorItemListe()[0].GetKey(), L"YSCREEN_ERR_TEXT_TWICE");
  EXPECT_EQ(error.ErrorItemListe()[1].GetKey(), L"YSCREEN_ERR_TEXT_LINE");

  EXPECT_FALSE(resource.Load(folder.Directory(), L"fr", error));  // and keeps what it has
  EXPECT_EQ(resource.GetText(L"LEER"), L"");
}

TEST(YResource, GivesErrorsTheirTexts) {
  Y_Error error;
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res"), L"de", error)) << error.ToString().ToUtf8();
  error.AddTailErrKey(L"YSCREEN_ERR_TEXT_LINE", {L"abc", L"x.txt"});
  EXPECT_EQ(error.ToString(), L"Die Zeile „abc“ in der Textdatei „x.txt“ hat keinen Schlüssel.");
}
}  // namespace

/*
 * Checks path names, file writing, file operations and the reading of numbers from ini files.
 * Names are mostly tested as plain text: taken apart, rid of forbidden characters and put together
 * again. The other tests work on real files in a TempFolder and look at them afterwards, since a
 * call that fails must leave old contents in place and nothing half made.
 */
#include "platform/core/YFileName.h"

#include "platform/core/YError.h"
#include "platform/core/YFSSession.h"
#include "platform/core/YFileContent.h"
#include "support/SmallDisk.h"
#include "support/TempFolder.h"

namespace {
TEST(YFileName, TakesPathsApart) {
  // Either slash separates folders and comes out as /. The extension starts at the last point, but
  // not at one that begins the name or belongs to "..": Tür.v2.png gives .png and .profile gives
  // none.
  const struct {
    const wchar_t *path, *dir, *name, *extension;
  } cases[] = {
      {L"C:\\Images/Tür.v2.png", L"C:/Images/", L"Tür.v2", L".png"},
      {L"a.b/c", L"a.b/", L"c", L""},
      {L".profile", L"", L".profile", L""},
      {L"../..", L"../", L"..", L""},
      {L"a/b/", L"a/b/", L"", L""},
      {L"", L"", L"", L""},
  };
  for (const auto& c : cases) {
    const Y_FileName file(Y_LStringW(std::wstring_view(c.path)));
    EXPECT_EQ(file.GetDir(), c.dir);
    EXPECT_EQ(file.GetName(), c.name);
    EXPECT_EQ(file.GetExtenstion(), c.extension);
  }
  EXPECT_EQ(Y_FileName(L"Images", true).GetFileName(), L"Images/");
  EXPECT_EQ(Y_FileName(L"Images\\", true).GetFileName(), L"Images/");
}

TEST(YFileName, NamesFromDataStayInTheirDirectory) {
  // One forbidden character becomes one underscore, so the five behind the e give five. Points may
  // stay within a name; an empty name, "." and ".." are replaced as a whole.
  const struct {
    const wchar_t *name, *correct;
  } cases[] = {
      {L"../../etc/passwd", L".._.._etc_passwd"},
      {L"..", L"_"},
      {L".", L"_"},
      {L"", L"_"},
      {L"a<b>c:\"d\"|e?*\\\n\t", L"a_b_c__d__e_____"},
      {L"Müller & Söhne Nr. 5", L"Müller & Söhne Nr. 5"},
  };
  for (const auto& c : cases) {
    const Y_LStringW name{std::wstring_view(c.name)};
    EXPECT_EQ(Y_FileName::MakeCorrectFileName(name), c.correct);
    Y_FileName file(L"export/x.pdf");
    file.ChangeName(name);
    EXPECT_EQ(file.GetFileName(), L"export/" + Y_LStringW(std::wstring_view(c.correct)) + L".pdf");
  }
  EXPECT_EQ(Y_FileName::MakeCorrectFileName(Y_LStringW(std::wstring_view(L"a\0b", 3))), L"a_b");

  const std::wstring tooLong(300, L'ü');
  // An ü takes 2 bytes in UTF-8: 125 of them and the 4 of .pdf make 254, and one more would make
  // 256, above the 255 that Linux file systems commonly allow. The cut is made in the name and not
  // in the extension.
  EXPECT_EQ(Y_FileName::MakeCorrectFileName(Y_LStringW(tooLong + L".pdf")).ToUtf8().size(), 254u);  // 125 ü and .pdf
  Y_FileName file(L"export/");
  file.ChangeName(Y_LStringW(tooLong));
  file.ChangeExtension(L"pdf");
  EXPECT_EQ(file.GetFileName(), L"export/" + Y_LStringW(std::wstring(125, L'ü')) + L".pdf");
  const TempFolder folder;
  file.ChangeDir(folder.Directory().GetFileName());
  Y_FileWriter writer;
  Y_Error error;
  EXPECT_TRUE(writer.Open(file, error) && writer.Close(error)) << error.ToString().ToUtf8();
}

TEST(YFileWriter, SaysWhyOneOfItsFirstBytesWasNotWritten) {
  const TempFolder folder;
  const Y_FileName file = folder.Write("a.xml", "old");
  Y_FileWriter writer;
  Y_Error error;
  ASSERT_TRUE(writer.Open(file, error));
  {
    const SmallDisk disk(5000);
    for (int i = 0; i < 10; ++i) writer.Write(std::string(3000, 'x'));
  }
  // Clearing errno takes the reason away from Close, which therefore has to report what an earlier
  // Write met. The limit ended with the block above, so it can no longer supply the reason either.
  errno = 0;  // the rest finds room again
  EXPECT_FALSE(writer.Close(error));
  YSetErrorTextSource([](const Y_LStringW&) { return Y_LStringW(L"@(2)"); });
  EXPECT_EQ(error.ToString(), L"File too large");
  YSetErrorTextSource(nullptr);
  EXPECT_EQ(folder.Read("a.xml"), "old");
}

TEST(YFileName, PointsInANameAreNoExtension) {
  Y_FileName file(L"export/");
  file.ChangeName(L"Angebot Nr.17");  // and Nr.18 must not become the same file
  file.ChangeExtension(L".xml");
  EXPECT_EQ(file.GetFileName(), L"export/Angebot Nr.17.xml");
  // Taking .xml away leaves .17 at the end of the name, and the next call must not mistake that
  // for an extension.
  file.ChangeExtension(L"");
  file.ChangeExtension(L".pdf");
  EXPECT_EQ(file.GetFileName(), L"export/Angebot Nr.17.pdf");
  file.ChangeDir(L"C:\\archiv");
  EXPECT_EQ(file.GetFileName(), L"C:/archiv/Angebot Nr.17.pdf");
}

TEST(YFSSession, NeverOverwritesUnasked) {
  const TempFolder folder;
  const Y_FileName a = folder.Write("a.txt", "new"), b = folder.Write("b.txt", "old");
  const Y_FileName c = folder.File("c.txt"), missing = folder.File("missing");
  EXPECT_FALSE(Y_FS_Session::CopyRen(a, b));
  EXPECT_FALSE(Y_FS_Session::MoveRen(a, b));
  EXPECT_FALSE(Y_FS_Session::CopyRen(missing, c));
  EXPECT_FALSE(c.Exists());
  EXPECT_EQ(folder.Read("b.txt"), "old");
  EXPECT_TRUE(Y_FS_Session::CopyRen(a, c));
  EXPECT_EQ(folder.Read("c.txt"), "new");
  EXPECT_TRUE(Y_FS_Session::DeleteFileW(b));
  EXPECT_FALSE(Y_FS_Session::DeleteFileW(b));
  EXPECT_TRUE(Y_FS_Session::MoveRen(c, b));
  EXPECT_FALSE(c.Exists());
  EXPECT_EQ(folder.Read("b.txt"), "new");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 2);  // nothing half done
}

TEST(YFSSession, ComparesContentsToTheLastByte) {
  const TempFolder folder;
  const std::string page(4096, 'x');
  const Y_FileName a = folder.Write("a", page), b = folder.Write("b", page),
                   c = folder.Write("c", page.substr(1) + 'y');
  EXPECT_TRUE(Y_FS_Session::HaveSameContent(a, b));
  EXPECT_FALSE(Y_FS_Session::HaveSameContent(a, c));
  EXPECT_FALSE(Y_FS_Session::HaveSameContent(a, folder.File("missing")));
  // This file and a both claim 4096 bytes, so the sizes agree and only the failing read can give
  // the answer; it is tried on either side.
  const Y_FileName failing(L"/sys/class/net/lo/speed");  // says to have 4096 bytes, and cannot be read
  EXPECT_FALSE(Y_FS_Session::HaveSameContent(failing, a));
  EXPECT_FALSE(Y_FS_Session::HaveSameContent(a, failing));
}

TEST(YFSSession, MakesFoldersWholeOrNotAtAll) {
  const TempFolder folder;
  Y_Error error;
  EXPECT_TRUE(Y_FS_Session::MakeDirIfNotExist(folder.File("a/b/c"), error));
  EXPECT_TRUE(Y_FS_Session::MakeDirIfNotExist(folder.File("a/b/c/"), error));
  EXPECT_TRUE(folder.File("a/b/c").Exists());
  EXPECT_TRUE(error.IsEmpty());
  // 300 characters are too many for one name, so the last step fails after x and x/y could be
  // made; both must be gone again.
  EXPECT_FALSE(Y_FS_Session::MakeDirIfNotExist(folder.File("x/y/" + std::string(300, 'z')), error));
  EXPECT_FALSE(folder.File("x").Exists());
  ASSERT_EQ(error.ErrorItemListe().size(), 1u);
  EXPECT_EQ(error.ErrorItemListe()[0].GetKey(), L"YCORE_ERR_FOLDER");
}

TEST(PrivateProfile, FindsANumber) {
  const TempFolder folder;
  // The wanted line has decoys before it: Check without a section, in another section and in a
  // comment, and CheckAll as a longer name.
  const Y_FileName file = folder.Write("system.ini",
                                       "Check=1\r\n[Other]\r\nCheck=2\r\n; Check=3\r\n [ORGADATA] \r\nCheckAll=4\r\n "
                                       "check = 5 ; since May\r\nNone=ja\r\n");
  EXPECT_EQ(GetPrivateProfileIntW(L"OrgaData", L"Check", 0, file), 5);
  EXPECT_EQ(GetPrivateProfileIntW(L"other", L"CHECKALL", 9, file), 9);
  EXPECT_EQ(GetPrivateProfileIntW(L"ORGADATA", L"NONE", 9, file), 9);
  EXPECT_EQ(GetPrivateProfileIntW(L"ORGADATA", L"Check", 9, folder.File("missing.ini")), 9);
  // Little-endian UTF-16 with its byte order mark: 2 bytes and 8 characters of 2 bytes make 18.
  // The literal is split before the 7 because \07 would be one octal escape.
  const Y_FileName utf16 = folder.Write("utf16.ini", std::string_view("\xFF\xFE[\0A\0]\0\n\0K\0=\0-\0"
                                                                      "7\0",
                                                                      18));
  EXPECT_EQ(GetPrivateProfileIntW(L"a", L"k", 0, utf16), -7);
}
}  // namespace

/*
 * Each test fills a workbook through Y_ExcelWrapper in the order Connect, SetSheet or SetRow or
 * SetValue, then Disconnect or Close. The result is read back from disk with Workbook, so the
 * checks cover the file itself and not the wrapper's own state. Failures are looked for in the
 * Y_Error that was passed or in a RecordingErrorHandler. Where Disconnect is to succeed, a
 * RecordingScreenHost exists to receive the finished document.
 */
#include "platform/screen/YExcelWrapper.h"

#include <clocale>
#include <future>

#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/RecordingScreenHost.h"
#include "support/SmallDisk.h"
#include "support/TempFolder.h"
#include "support/Workbook.h"

namespace {
std::string Fenster(int anzahl) {  // each two characters of a cell
  std::string text;
  while (anzahl--) text += "🪟";
  return text;
}

TEST(YExcelWrapper, WritesTypedCells) {
  Y_NumberBaseFormat euro;
  euro.SetThousandSeparator(L'.');
  euro.SetSymbol(L"€");
  // Each entry gives a value, an optional format and the cell expected in the file. Long text is
  // cut so that the dots still fit: 32764 letters and three dots make the 32767 characters a cell
  // can hold. Text that looks like an escape, such as _x1480_, gets its first underscore written
  // as _x005F_, while _x90_ has too few digits to need it. An id is written as text because a
  // double cannot hold its 19 digits exactly. A time is a fraction of a day, so 18:00 adds 0.75.
  const struct {
    Y_DataValue value;
    const Y_FormatBase* format;
    Workbook::Cell cell;
  } s_cells[] = {
      {X_String(L"=1+1 & <ü>"), nullptr, {"=1+1 & <ü>", "", true}},
      {X_String(L"Griff\x01\xFFFE links"), nullptr, {"Griff links", "", true}},  // XML forbids the two
      {X_String(Y_LStringW(std::wstring(40'000, L'x'))), nullptr, {std::string(32'764, 'x') + "...", "", true}},
      {X_String(Y_LStringW(std::wstring(20'000, L'\U0001FA9F'))), nullptr, {Fenster(16'380) + "...", "", true}},
      {X_String(L"1230_x1480_x90_weiß"), nullptr, {"1230_x005F_x1480_x90_weiß", "", true}},  // not a character 0x1480
      {X_Int32(7), nullptr, {"7", ""}},
      {X_Double(1234.5), &euro, {"1234.5", "#,##0.00\" €\""}},
      {X_Currency(Y_Currency(0, 50)), &euro, {"0.005", "#,##0.00\" €\""}},
      {X_Bool(true), nullptr, {"1", ""}},
      {X_Id(Y_ID(1234567890123456789)), nullptr, {"1234567890123456789", "", true}},
      {X_Date(Y_Date(2024, 3, 5)), nullptr, {"45356", "dd.mm.yyyy"}},  // days since 30.12.1899
      {X_DateTime(Y_DateTime(Y_Date(2024, 3, 5), Y_Time(18, 0, 0))), nullptr, {"45356.75", "dd.mm.yyyy hh:mm"}},
      {X_Double(), &euro, {"", "#,##0.00\" €\""}},
  };
  const TempFolder folder;
  const Y_FileName file = folder.Write("Daten.xlsx", "old");
  RecordingScreenHost user;
  Y_ExcelWrapper excel;
  Y_Error error;
  ASSERT_TRUE(excel.Connect(file.GetFileName(), error) && excel.SetSheet(error, L"Daten"));
  int row = 0;
  // Rows count from 1, and column 2 is B, which is where the cells are looked up below.
  for (const auto& [value, format, cell] : s_cells) EXPECT_TRUE(excel.SetValue(error, ++row, 2, value, format)) << row;
  EXPECT_TRUE(excel.SetSheet(error, L"Zwei") && excel.SetRow(error, 3, {L"a", L"b"})) << error.ToString().ToUtf8();
  // Until Disconnect the older file keeps its content, although the cells have already been set.
  EXPECT_EQ(folder.Read("Daten.xlsx"), "old");
  EXPECT_TRUE(excel.Disconnect());
  EXPECT_EQ(user.documents, std::vector<Y_FileName>{file});

  Workbook book(file);
  for (row = 0; const auto& [value, format, cell] : s_cells) {
    // The row is counted up again from 0, so the table must be walked in the same order as when it
    // was written.
    const Workbook::Cell written = book.sheets["Daten"]["B" + std::to_string(++row)];
    EXPECT_EQ(written.value, cell.value) << row;
    EXPECT_EQ(written.format, cell.format) << row;
    EXPECT_EQ(written.isText, cell.isText) << row;
  }
  EXPECT_EQ(book.sheets["Zwei"]["B3"].value, "b");
}

TEST(YExcelWrapper, RefusesWhatNoSheetHolds) {
  const TempFolder folder;
  RecordingErrorHandler handler;
  Y_Error error;
  {
    Y_ExcelWrapper excel;
    // Before Connect, calls just return false and leave the error empty, as the check two lines on
    // shows.
    EXPECT_FALSE(excel.SetValue(error, 1, 1, X_Int32(1)));
    EXPECT_FALSE(excel.Disconnect());
    EXPECT_TRUE(error.IsEmpty());
    // The folder "none" does not exist. A failed Connect leaves the wrapper unconnected, so SetRow
    // is refused too.
    EXPECT_FALSE(excel.Connect(folder.File("none").GetFileName() + L"/a.xlsx", error));
    EXPECT_FALSE(excel.SetRow(error, 1, {L"a"}));
    ASSERT_TRUE(excel.Connect(folder.File("a.xlsx").GetFileName(), error));
    // Row 0 lies before the first row, infinity has no form as a number in a cell, and a sheet
    // name must not contain a slash. The wrapper stays connected through these refusals.
    EXPECT_FALSE(excel.SetValue(error, 0, 1, X_Int32(1)));
    EXPECT_FALSE(excel.SetValue(error, 1, 1, X_Double(HUGE_VAL)));
    EXPECT_FALSE(excel.SetSheet(error, L"a/b"));
    EXPECT_EQ(error.ErrorItemListe().at(0).GetKey(), L"YSCREEN_ERR_WORKBOOK");
  }
  EXPECT_TRUE(std::filesystem::is_empty(folder.Path()));  // nothing disconnected, nothing left
}

TEST(YExcelWrapper, WritesNumbersAsNumbersUnderAGermanLocale) {
  const TempFolder folder;
  RecordingScreenHost user;
  // The locale is built in the temporary folder, so the test does not depend on which ones the
  // machine has installed. LOCPATH makes setlocale search there.
  ASSERT_EQ(std::system(("localedef -i de_DE -f ISO-8859-1 " + (folder.Path() / "de_DE").string()).c_str()), 0);
  setenv("LOCPATH", folder.Path().c_str(), 1);
  ASSERT_TRUE(std::setlocale(LC_NUMERIC, "de_DE"));
  Y_ExcelWrapper excel;
  EXPECT_TRUE(excel.Connect(folder.File("a.xlsx").GetFileName(), Error()) && excel.SetSheet(Error(), L"A") &&
              excel.SetValue(Error(), 1, 1, X_Double(1234.5)) && excel.Disconnect());
  // The comma must still be in force here: writing 1234.5 with a point may not be bought by
  // changing the locale of the whole process.
  EXPECT_STREQ(std::localeconv()->decimal_point, ",");
  // The locale belongs to the process, so it is set back before later tests run.
  std::setlocale(LC_NUMERIC, "C");
  unsetenv("LOCPATH");
  EXPECT_EQ(Workbook(folder.File("a.xlsx")).sheets["A"]["A1"].value, "1234.5");
}

TEST(YExcelWrapper, LeavesTheOlderFileWhenATemporaryOneIsCutShort) {
  const TempFolder folder;
  RecordingErrorHandler handler;
  RecordingScreenHost user;
  Y_ExcelWrapper excel;
  ASSERT_TRUE(excel.Connect(folder.Write("a.xlsx", "old").GetFileName(), Error()));
  for (int row = 1; row <= 5000; ++row) excel.SetValue(Error(), row, 1, X_Int32(1));  // 250 kB, packed 30
  {
    // The limit lies between the two sizes: the 250 kB of unpacked data do not fit, though the
    // packed 30 kB would. So the failure comes before the finished workbook is written. The limit
    // ends with this block.
    const SmallDisk disk(100'000);
    EXPECT_FALSE(excel.Disconnect());
  }
  EXPECT_TRUE(handler.Has(L"YSCREEN_ERR_WORKBOOK"));
  EXPECT_TRUE(handler.Has(L"No space left on device"));
  EXPECT_EQ(folder.Read("a.xlsx"), "old");
}

TEST(YExcelWrapper, SeveralMayWriteTheSameFileAtOnce) {
  const TempFolder folder;
  // Declared after the folder and therefore destroyed before it. A future from std::async waits
  // for its thread in the destructor, so no thread still writes when the folder goes.
  std::vector<std::future<bool>> written;
  for (int i = 0; i < 20; ++i) {
    written.push_back(std::async(std::launch::async, [&] {
      // Each thread has a wrapper of its own; what they share is the target path.
      Y_ExcelWrapper excel;
      return excel.Connect(folder.File("a.xlsx").GetFileName(), Error()) && excel.SetRow(Error(), 1, {L"a"}) &&
             excel.Close(Error());
    }));
  }
  EXPECT_TRUE(std::ranges::all_of(written, [](auto& one) { return one.get(); }));
  EXPECT_EQ(Workbook(folder.File("a.xlsx")).sheets.begin()->second["A1"].value, "a");
  // One entry means that the twenty writers left no temporary files beside the workbook.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
}

TEST(YExcelWrapper, WritesAFileWithTheLongestNameThatADiskTakes) {
  const TempFolder folder;
  RecordingScreenHost user;
  // 250 and 5 characters make 255, the usual limit for one name. A temporary file named by adding
  // to this name could not be created.
  const std::string name = std::string(250, 'x') + ".xlsx";
  Y_ExcelWrapper excel;
  EXPECT_TRUE(excel.Connect(folder.File(name).GetFileName(), Error()) && excel.SetRow(Error(), 1, {L"a"}) &&
              excel.Disconnect());
  EXPECT_TRUE(std::filesystem::exists(folder.Path() / name));
}

TEST(YExcelWrapper, GivesABareNameANewFileEachTime) {
  RecordingScreenHost user;
  std::array<Y_ExcelWrapper, 2> files;
  for (Y_ExcelWrapper& excel : files) {
    // A name without a folder is completed by the wrapper, and GetFileName tells which file it
    // became.
    EXPECT_TRUE(excel.Connect(L"Protokoll", Error()) && excel.SetRow(Error(), 1, {L"a"}) && excel.Disconnect());
    EXPECT_TRUE(excel.GetFileName().GetName().ToUtf8().starts_with("Protokoll_"));
  }
  EXPECT_NE(files[0].GetFileName(), files[1].GetFileName());
  EXPECT_EQ(user.documents.size(), 2u);
  // These files lie outside a TempFolder, so nothing else removes them.
  for (Y_ExcelWrapper& excel : files) std::filesystem::remove(excel.GetFileName().GetFileName().ToUtf8());
}
}  // namespace

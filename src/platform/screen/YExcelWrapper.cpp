#include "platform/screen/YExcelWrapper.h"

#include <fcntl.h>
#include <unistd.h>
#include <xlsxwriter.h>

#include <clocale>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <pugixml.hpp>

#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFileContent.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YGuid.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YXMLDOM.h"
#include "platform/screen/IScreenHost.h"
#include "platform/screen/YUnzip.h"

namespace {
// The cell format for numbers such as 1.234,50 €: #,##0.00" €". The spreadsheet chooses the separators.
std::string NumberPattern(const Y_NumberBaseFormat& format) {
  std::string pattern = format.GetThousandSeparator() ? "#,##0" : "0";
  if (const int decimals = format.GetNbrOfDecimals(); decimals > 0) (pattern += '.').append(decimals, '0');
  std::string symbol = YToXmlText(format.GetSymbol());
  std::erase(symbol, '"');
  return symbol.empty() ? pattern : pattern + "\" " + symbol + "\"";
}

// What a cell has to hold so that a spreadsheet shows the text. It reads "_x1480_" as the character of that number, and
// opens no file with more than 32,767 characters of UTF-16 in a cell.
std::string ToCellText(std::wstring_view text) {
  constexpr int longest = 32'767;
  std::wstring cell(text);
  for (std::size_t at = 0; (at = cell.find(L"_x", at)) != cell.npos; ++at) {
    const std::size_t end = cell.find_first_not_of(L"0123456789ABCDEFabcdef", at + 2);
    if (end != at + 6 || cell[end] != L'_') continue;
    cell.insert(at, L"_x005F");
    at += 6;
  }
  int length = 0;
  const auto tooLong = [&](wchar_t c) { return (length += c > 0xFFFF ? 2 : 1) > longest; };
  if (const auto end = std::ranges::find_if(cell, tooLong); end != cell.end())
    cell.replace(end - 3, cell.end(), L"...");
  return YToXmlText(cell);
}

// The file of a bare name: the first of Protokoll_1.xlsx, Protokoll_2.xlsx ... that nobody has, made here and now.
std::filesystem::path NewTemporaryFile(const Y_LStringW& name) {
  std::error_code failure;
  const std::filesystem::path folder = std::filesystem::temp_directory_path(failure);
  const std::string start = Y_FileName::MakeCorrectFileName(name).ToUtf8() + "_";
  for (int number = 1; !failure; ++number) {
    const std::filesystem::path path = folder / (start + std::to_string(number) + ".xlsx");
    const int file = open(path.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0600);
    if (file >= 0) {
      close(file);
      return path;
    }
    if (errno != EEXIST) break;
  }
  return {};
}

// The library prints numbers with printf, which would give them the decimal comma of the host's locale.
bool CloseWithDecimalPoints(lxw_workbook* book) {
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  static std::mutex mutex;  // it also asks for the date by gmtime, whose answer all threads share
  const std::lock_guard lock(mutex);
  const locale_t hosts = uselocale(plain);
  const lxw_error result = workbook_close(book);
  uselocale(hosts);
  return result == LXW_NO_ERROR;
}

// The library packs its temporary files without asking whether they were written whole.
bool IsWhole(const std::filesystem::path& workbook) {
  std::string bytes;
  if (!YReadFile(Y_FileName(Y_LStringW::FromUtf8(workbook.string())), bytes, NoError())) return false;
  auto parts = YUnzip(bytes);
  return !parts.empty() && std::ranges::all_of(parts, [](auto& part) -> bool {
    return pugi::xml_document().load_buffer_inplace(part.second.data(), part.second.size(), pugi::parse_minimal);
  });
}
}  // namespace

class Y_ExcelWrapper::Book {
 public:
  explicit Book(const std::filesystem::path& file) : m_file(file), m_book(workbook_new(file.c_str())) {}
  ~Book() {
    if (m_book) lxw_workbook_free(m_book);
    std::error_code ignored;
    if (!m_file.empty()) std::filesystem::remove(m_file, ignored);
  }
  Book(const Book&) = delete;

  bool AddSheet(const char* name) {  // null: the library finds one
    if (!m_book || (name && workbook_validate_sheet_name(m_book, name) != LXW_NO_ERROR)) return false;
    FitCells();
    m_sheet = workbook_add_worksheet(m_book, name);
    return m_sheet != nullptr;
  }

  lxw_error Write(int row, int column, const Y_DataValue& value, const Y_FormatBase* format) {
    if (row < 1 || column < 1 || row > LXW_ROW_MAX || column > LXW_COL_MAX) {
      return LXW_ERROR_WORKSHEET_INDEX_OUT_OF_RANGE;
    }
    if (!m_sheet && !AddSheet(nullptr)) return LXW_ERROR_MEMORY_MALLOC_FAILED;
    const auto* number = dynamic_cast<const Y_NumberBaseFormat*>(format);
    m_row = lxw_row_t(row - 1);
    m_column = lxw_col_t(column - 1);
    m_format = number ? FormatOf(NumberPattern(*number)) : nullptr;
    return std::visit(
        [this](const auto& typed) {
          return typed.IsNull() ? worksheet_write_blank(m_sheet, m_row, m_column, m_format) : WriteValue(typed);
        },
        value);
  }

  std::error_code CloseTo(const std::filesystem::path& target) {  // after a failure nothing has changed
    FitCells();
    errno = 0;
    const bool isClosed = CloseWithDecimalPoints(std::exchange(m_book, nullptr));
    std::error_code failure(errno ? errno : ENOSPC, std::generic_category());  // a temporary file says nothing itself
    if (!isClosed || !IsWhole(m_file)) return failure;
    std::filesystem::rename(m_file, target, failure);
    if (!failure) m_file.clear();
    return failure;
  }

 private:
  lxw_format* FormatOf(const std::string& pattern) {
    lxw_format*& format = m_formats[pattern];
    if (!format && (format = workbook_add_format(m_book))) format_set_num_format(format, pattern.c_str());
    return format;
  }
  // A text of several lines would be shown as one, or run into the row above.
  void NeedLines(size_t lines) {
    if (!m_wrapping && (m_wrapping = workbook_add_format(m_book))) format_set_text_wrap(m_wrapping);
    m_format = m_wrapping;
    m_lines[m_row] = std::clamp(lines, m_lines[m_row], s_maxLines);
  }
  // A spreadsheet shows "###" for a number or date that its column is too narrow for.
  void NeedWidth(size_t characters) {
    size_t& width = m_widths[m_column];
    width = std::clamp(characters + 2, width, s_maxWidth);
  }
  void FitCells() {
    for (const auto& [column, width] : std::exchange(m_widths, {})) {
      if (double(width) > LXW_DEF_COL_WIDTH) worksheet_set_column(m_sheet, column, column, double(width), nullptr);
    }
    for (const auto& [row, lines] : std::exchange(m_lines, {}))
      worksheet_set_row(m_sheet, row, double(lines) * LXW_DEF_ROW_HEIGHT, nullptr);
  }
  lxw_error WriteText(const Y_LStringW& text) {
    NeedWidth(size_t(text.Length()));
    if (const auto breaks = std::ranges::count(std::wstring_view(text), L'\n'); breaks > 0)
      NeedLines(size_t(breaks) + 1);
    return worksheet_write_string(m_sheet, m_row, m_column, ToCellText(text).c_str(), m_format);
  }
  lxw_error WriteNumber(double number) {
    if (!std::isfinite(number)) return LXW_ERROR_PARAMETER_VALIDATION;  // such a file could not be opened
    const auto digits = size_t(std::log10(std::abs(number) + 1)) + 1;
    NeedWidth(digits + digits / 3 + s_besideDigits);
    return worksheet_write_number(m_sheet, m_row, m_column, number, m_format);
  }
  lxw_error WriteTime(Y_Date date, Y_Time time, const char* pattern) {
    lxw_datetime value{date.GetYear(), date.GetMonth(),  date.GetDay(),
                       time.GetHour(), time.GetMinute(), double(time.GetSecond())};
    NeedWidth(std::strlen(pattern));
    return worksheet_write_datetime(m_sheet, m_row, m_column, &value, FormatOf(pattern));
  }

  lxw_error WriteValue(const X_String& value) { return WriteText(value.GetValue()); }
  lxw_error WriteValue(const X_Id& value) { return WriteText(value.ToString()); }  // as a number it would lose digits
  lxw_error WriteValue(const X_Int32& value) { return WriteNumber(value.GetValue()); }
  lxw_error WriteValue(const X_Double& value) { return WriteNumber(value.GetValue()); }
  lxw_error WriteValue(const X_Currency& value) { return WriteNumber(value.GetValue().ToDouble()); }
  lxw_error WriteValue(const X_Bool& value) {
    return worksheet_write_boolean(m_sheet, m_row, m_column, value.GetValue(), m_format);
  }
  lxw_error WriteValue(const X_Date& value) { return WriteTime(value.GetValue(), {}, "dd.mm.yyyy"); }
  lxw_error WriteValue(const X_DateTime& value) {
    return WriteTime(value.GetValue().GetDate(), value.GetValue().GetTime(), "dd.mm.yyyy hh:mm");
  }
  lxw_error WriteValue(const X_Blob&) { return LXW_ERROR_PARAMETER_VALIDATION; }

  static constexpr size_t s_maxWidth = 60, s_maxLines = 20;
  static constexpr size_t s_besideDigits = 8;  // sign, decimals and symbol

  std::filesystem::path m_file;  // removed at the end unless it found its place
  lxw_workbook* m_book;
  lxw_worksheet* m_sheet = nullptr;
  std::map<std::string, lxw_format*> m_formats;
  lxw_format* m_wrapping = nullptr;
  std::map<lxw_col_t, size_t> m_widths;  // of the current sheet, in characters
  std::map<lxw_row_t, size_t> m_lines;   // of its rows that have several
  lxw_row_t m_row = 0;                   // the cell being written
  lxw_col_t m_column = 0;
  lxw_format* m_format = nullptr;
};

Y_ExcelWrapper::Y_ExcelWrapper() = default;
Y_ExcelWrapper::~Y_ExcelWrapper() = default;

bool Y_ExcelWrapper::Connect(const Y_LStringW& name, Y_Error& error) {
  m_book.reset();
  m_file = Y_FileName(name);
  std::filesystem::path file = m_file.GetFileName().ToUtf8();
  if (file.has_parent_path()) {
    file = (m_file.GetDir() + L"~" + Y_Guid().ToKString()).ToUtf8();  // a colleague may be writing the same one
  } else if (file = NewTemporaryFile(name); !file.empty()) {
    m_file = Y_FileName(Y_LStringW::FromUtf8(file.string()));
  }
  std::error_code failure;
  if (file.empty() || !std::filesystem::is_directory(file.parent_path(), failure))
    return YFail(error, L"YSCREEN_ERR_WORKBOOK", {name});
  m_book = std::make_unique<Book>(file);
  return true;
}

bool Y_ExcelWrapper::SetSheet(Y_Error& error, const Y_LStringW& name) {
  if (!m_book) return false;
  if (m_book->AddSheet(YToXmlText(name).c_str())) return true;
  return YFail(error, L"YSCREEN_ERR_SHEET", {name});
}

bool Y_ExcelWrapper::SetValue(Y_Error& error, int row, int column, const Y_DataValue& value,
                              const Y_FormatBase* format) {
  if (!m_book) return false;
  const lxw_error result = m_book->Write(row, column, value, format);
  if (result == LXW_NO_ERROR) return true;
  error.AddTailErrKey(L"YSCREEN_ERR_CELL", {MakeString(row), MakeString(column)});
  error.AddTailDetailError(Y_LStringW::FromUtf8(lxw_strerror(result)));
  return false;
}

bool Y_ExcelWrapper::SetRow(Y_Error& error, int row, const Y_String_Array& texts) {
  bool result = m_book != nullptr;
  for (int column = 1; result && column <= texts.Anzahl(); ++column) {
    result = SetValue(error, row, column, X_String(texts[column - 1]));
  }
  return result;
}

bool Y_ExcelWrapper::Close(Y_Error& error) {
  const std::unique_ptr<Book> book = std::move(m_book);
  if (!book) return false;
  const std::error_code failure = book->CloseTo(m_file.GetFileName().ToUtf8());
  if (!failure) return true;
  error.AddTailErrKey(L"YSCREEN_ERR_WORKBOOK", {m_file.GetFileName()});
  error.AddTailDetailError(Y_LStringW::FromUtf8(failure.message()));
  return false;
}

bool Y_ExcelWrapper::Disconnect() {
  Y_Error error;
  const Y_HostCall call;
  return (Close(error) && YGetScreenHost().OpenDocument(m_file, error)) || YReportError(error);
}

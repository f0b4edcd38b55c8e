/*
 * Turns the flat list of entries in a report into HTML, as a text or as a UTF-8 file. A writer
 * made for one run walks the entries in order and appends to one string. Entries that begin an
 * element push it on a stack, and entries that end one pop the stack down to it, so the tags nest
 * properly even where the report leaves out an end. Texts, class names and picture sources pass
 * through Escape; attributes are written as they come.
 */
#include "platform/core/YBase64.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFileContent.h"
#include "platform/core/YReport.h"

static constexpr std::wstring_view s_defaultRules =
    L"body{font-family:sans-serif;font-size:10pt}table{border-collapse:collapse}"
    L"th,td{padding:2px 8px 2px 0;vertical-align:top}th:not([align]){text-align:left}th{border-bottom:1px solid #888}";

Y_LStringW Y_HTMLReportFormater::Escape(const Y_LStringW& text) {
  std::wstring escaped;
  escaped.reserve(text.Length() + 16);
  for (const wchar_t c : std::wstring_view(text)) {
    switch (c) {
      case L'&': escaped += L"&amp;"; break;
      case L'<': escaped += L"&lt;"; break;
      case L'>': escaped += L"&gt;"; break;
      case L'"': escaped += L"&quot;"; break;
      // Control characters other than newline and tab are dropped, since HTML does not allow them.
      default:
        if (c >= 32 || c == L'\n' || c == L'\t') escaped += c;
    }
  }
  return Y_LStringW(escaped);
}

// Good for one Write, which moves the string out. The report is held by reference and has to
// outlive the writer.
class Y_HtmlWriter {
 public:
  explicit Y_HtmlWriter(const Y_Report& report) : m_report(report) {}

  std::wstring Write() {
    if (!m_report.m_isFragment) {
      m_html += L"<!DOCTYPE html>\n<html><head><meta charset=\"utf-8\">";
      WriteTitle();
    }
    // A fragment gets its style rules as well, in front of its content.
    WriteRules();
    if (!m_report.m_isFragment) m_html += L"</head><body>";
    for (const Y_ReportEntry& entry : m_report.m_entries) WriteEntry(entry);
    // Ends whatever the report left open, before the body ends.
    CloseDownTo(0);
    if (!m_report.m_isFragment) m_html += L"</body></html>\n";
    return std::move(m_html);
  }

 private:
  // The tag is kept from the opening, so that the closing one matches: the same kind gives tr
  // inside a table and div outside.
  struct Open {
    int kind;
    std::wstring_view tag;
  };

  void WriteTitle() {  // what a page begins with names it in a browser
    const auto isText = [](const Y_ReportEntry& entry) { return entry.m_kind == Y_ReportEntry::Text; };
    const auto text = std::ranges::find_if(m_report.m_entries, isText);
    if (text == m_report.m_entries.end()) return;
    m_html.append(L"<title>").append(Y_HTMLReportFormater::Escape(text->m_text)).append(L"</title>");
  }

  void WriteRules() {
    std::wstring rules(m_report.m_useDefaultStyleSheet ? s_defaultRules : L"");
    for (const Y_LStringW& rule : m_report.m_rules) rules.append(rule).append(L"\n");
    if (m_report.m_printable && !m_report.m_printRules.empty()) {
      rules += L"@media print{";
      for (const Y_LStringW& rule : m_report.m_printRules) rules.append(rule).append(L"\n");
      rules += L"}";
    }
    if (rules.empty()) return;
    Y_LStringW harmless(rules);
    harmless.Replace(L"</", L"<\\/");  // no rule can end the style sheet
    m_html.append(L"<style>").append(harmless).append(L"</style>");
  }

  void WriteEntry(const Y_ReportEntry& entry) {
    switch (entry.m_kind) {
      case Y_ReportEntry::Text: WriteText(entry.m_text); break;
      case Y_ReportEntry::NewLine: m_html += L"<br>"; break;
      case Y_ReportEntry::Line: m_html += L"<hr" + entry.m_attributes + L">"; break;
      case Y_ReportEntry::Image: WriteImage(UrlOf(entry.m_text)); break;
      case Y_ReportEntry::Data: WriteData(entry.m_text, entry.m_attributes); break;
      case Y_ReportEntry::FileData: WriteFileData(Y_FileName(entry.m_text)); break;
      // All other kinds are elements, and m_on tells their beginning from their end.
      default: entry.m_on ? OpenElement(entry) : CloseElement(entry.m_kind);
    }
  }

  void WriteText(const Y_LStringW& text) {
    // Escape first, or the brackets of the line breaks would be escaped too.
    Y_LStringW escaped = Y_HTMLReportFormater::Escape(text);
    escaped.Replace(L"\n", L"<br>");
    m_html += escaped;
  }

  // ---- Pictures

  static Y_LStringW UrlOf(Y_LStringW path) {
    // A browser would take # for the start of a fragment and ? for that of a query. "50%#1.png"
    // becomes "50%25%231.png".
    path.Replace(L"%", L"%25");  // first: the others bring new ones
    path.Replace(L"#", L"%23");
    path.Replace(L"?", L"%3F");
    return path;
  }

  void WriteImage(const Y_LStringW& source) {
    m_html.append(L"<img src=\"").append(Y_HTMLReportFormater::Escape(source)).append(L"\" alt=\"\">");
  }

  void WriteData(const Y_LStringW& base64, const Y_LStringW& extension) {
    // The extension may have a dot and capitals: ".JPG" gives image/jpeg.
    Y_LStringW type = extension.ToLower();
    type.Replace(L".", L"");
    if (type == L"jpg") type = L"jpeg";
    if (type == L"svg") type = L"svg+xml";
    WriteImage(L"data:image/" + type + L";base64," + base64);
  }

  void WriteFileData(const Y_FileName& file) {
    Y_Error error;
    std::string bytes;
    if (!YReadFile(file, bytes, error)) {  // the rest of the report is still worth reading
      YGetActiveErrorHandler().HandleWarnings(error);
      return WriteText(file.GetName());
    }
    const std::span data(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    WriteData(Y_LStringW::FromUtf8(YToBase64(data)), file.GetExtenstion());
  }

  // ---- Elements

  static bool IsRow(int kind) { return kind == Y_ReportEntry::Row || kind == Y_ReportEntry::HeadRow; }
  static bool IsCell(int kind) { return kind == Y_ReportEntry::Cell || kind == Y_ReportEntry::HeadCell; }

  // The depth of the innermost open element that fits, or -1. Rows and cells are sought in the innermost table only.
  template <class Fits>
  int Find(Fits fits, bool onlyInTable) const {
    for (int i = int(m_open.size()) - 1; i >= 0; --i) {
      // Tested before the search stops at a table, so that a search for the table itself finds it.
      if (fits(m_open[i].kind)) return i;
      if (onlyInTable && m_open[i].kind == Y_ReportEntry::Table) break;
    }
    return -1;
  }

  // Browsers ignore tr and td outside a table, so rows and cells become div and span there. A cell
  // goes by the tag of its row; without a row it is a span.
  std::wstring_view TagOf(int kind) const {
    switch (kind) {
      case Y_ReportEntry::Emphasis: return L"b";
      case Y_ReportEntry::Heading1: return L"h1";
      case Y_ReportEntry::Heading2: return L"h2";
      case Y_ReportEntry::Heading3: return L"h3";
      case Y_ReportEntry::Table: return L"table";
      case Y_ReportEntry::HeadRow:
      case Y_ReportEntry::Row:
        return Find([](int open) { return open == Y_ReportEntry::Table; }, true) >= 0 ? L"tr" : L"div";
      case Y_ReportEntry::HeadCell:
      case Y_ReportEntry::Cell: {
        const int row = Find(IsRow, true);
        if (row < 0 || m_open[row].tag != L"tr") return L"span";
        return kind == Y_ReportEntry::Cell ? L"td" : L"th";
      }
      case Y_ReportEntry::Link: return L"a";
      default: return L"div";
    }
  }

  void OpenElement(const Y_ReportEntry& entry) {
    // A new row ends the one before it together with its cells, and a new cell ends its
    // predecessor, so a report need not end them itself. In a nested table the search stops at the
    // inner table, and the outer row stays open.
    if (IsRow(entry.m_kind)) CloseDownTo(Find(IsRow, true));
    if (IsCell(entry.m_kind)) CloseDownTo(Find(IsCell, true));
    m_open.push_back({entry.m_kind, TagOf(entry.m_kind)});
    m_html.append(L"<").append(m_open.back().tag);
    if (!entry.m_text.IsEmpty()) {
      m_html.append(L" class=\"").append(Y_HTMLReportFormater::Escape(entry.m_text)).append(L"\"");
    }
    // Indexed by m_align, so the order here has to match its values 0 to 3.
    static constexpr std::wstring_view alignments[] = {L"", L" align=\"left\"", L" align=\"right\"",
                                                       L" align=\"center\""};
    m_html.append(alignments[entry.m_align]).append(entry.m_attributes).append(L">");
  }

  // Ends what is still open inside the element, too: with table, tr and td open, the end of the
  // table closes td, tr and table in this order. An end without a beginning finds -1 and writes
  // nothing.
  void CloseElement(int kind) {
    CloseDownTo(Find([&](int open) { return open == kind; }, IsRow(kind) || IsCell(kind)));
  }

  // Closes from the innermost outwards until `depth` elements remain, so the one at index `depth`
  // is closed as well.
  void CloseDownTo(int depth) {  // -1: nothing to close
    while (depth >= 0 && int(m_open.size()) > depth) {
      m_html.append(L"</").append(m_open.back().tag).append(L">");
      m_open.pop_back();
    }
  }

  const Y_Report& m_report;
  std::vector<Open> m_open;
  std::wstring m_html;
};

bool Y_HTMLReportFormater::ToString(const Y_Report& report, Y_LStringW& html, Y_Error&) const {
  html = Y_LStringW(Y_HtmlWriter(report).Write());
  return true;
}

bool Y_HTMLReportFormater::ToFile(const Y_Report& report, const Y_FileName& file, Y_Error& error) const {
  Y_FileWriter writer;
  if (!writer.Open(file, error)) return false;
  // The page is made only after the file could be opened, so a failure there reads no pictures.
  writer.Write(Y_LStringW(Y_HtmlWriter(report).Write()).ToUtf8());
  return writer.Close(error);
}

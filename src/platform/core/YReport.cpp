/*
 * Collects a report as a flat list of entries in the order of the calls: starts and ends of
 * elements, texts and pictures. The methods append through Add, and those that open something
 * return the start entry, so that the caller can still give it a class, attributes or an
 * alignment. Rows, nodes and elements are sequences of such entries. Numbers are first turned into
 * digits by std::to_chars and then put in place of the conversion that Conversion finds in the
 * format text.
 */
#include "platform/core/YReport.h"

#include <charconv>

#include "platform/core/YCharacters.h"
#include "platform/core/YFileName.h"
#include "platform/core/YMakeString.h"

void Y_ReportEntry::AddCSSAttribute(const Y_LStringW& attribute) {
  Y_LStringW text = L" " + attribute;
  text.Replace(L">", L"&gt;");  // which would end the tag; its quotes are meant
  m_attributes += text;
}

Y_ReportEntry& Y_Report::Add(int kind, bool on, const Y_LStringW& text) {
  return m_entries.emplace_back(Y_ReportEntry(kind, on, text));
}

Y_ReportEntry& Y_Report::AddElement(Y_ReportEntry::AT_Format format, const Y_LStringW& text) {
  // The reference outlives the two calls below, because a deque does not move its elements when
  // one is added at its end. A vector could leave it dangling.
  Y_ReportEntry& start = Add(format, true);
  AddString(text);
  Add(format, false);
  return start;
}

Y_ReportEntry& Y_Report::AddAlignedFormat(Y_ReportEntry::AT_Format format, Y_ReportEntry::AT_Align align, bool on) {
  Y_ReportEntry& entry = Add(format, on);
  entry.SetAlign(align);
  return entry;
}

Y_ReportEntry& Y_Report::AddLink(const Y_LStringW& url, bool on) {
  Y_ReportEntry& entry = Add(Y_ReportEntry::Link, on);
  // Only the start carries the address. It is escaped because a quote in it would otherwise end
  // the attribute.
  if (on) entry.m_attributes = Y_LStringW(L" href=\"") + Y_HTMLReportFormater::Escape(url) + L"\"";
  return entry;
}

Y_ReportEntry& Y_Report::AddNode(const Y_LStringW& name, bool on) {
  Y_ReportEntry& entry = Add(Y_ReportEntry::Node, on);
  if (on) {
    // The name becomes visible text inside the node, and the entry returned is still the start of
    // the node itself.
    AddElement(Y_ReportEntry::Emphasis, name);
    AddString(L" ");
  }
  return entry;
}

// ---- Numbers in texts

namespace {
// Finds the first conversion and its precision. For "%.2f" begin is 0, end is 3, type is 'f' and
// decimals goes from 6 to 0 at the point and then to 2.
struct Conversion {  // "%.2f" in a format text
  explicit Conversion(std::wstring_view format) : begin(format.find(L'%')) {
    if (begin == format.npos) return;
    // Without a conversion letter find_first_of answers npos, and the minimum makes the last
    // character the end.
    end = std::min(format.find_first_of(L"diouxXeEfFgGp", begin + 1), format.size() - 1);
    type = format[end];
    // Without a point i starts at npos, the loop does not run and the 6 decimals stay. "%.f" gives
    // 0. The cap of 50 keeps the digits within the buffer of AddStringFormat.
    for (std::size_t i = format.find(L'.', begin); i < end; ++i) {
      if (format[i] == L'.') decimals = 0;
      else if (YIsDigit(format[i])) decimals = std::min(decimals * 10 + int(format[i] - L'0'), 50);
    }
  }
  // Replaces begin to end, both included, by the value. A format without a percent sign comes back
  // unchanged and the value is dropped.
  Y_LStringW Fill(std::wstring_view format, std::string_view value) const {
    if (begin == format.npos) return Y_LStringW(format);
    std::wstring text(format.substr(0, begin));
    text.append(value.begin(), value.end()).append(format.substr(end + 1));
    return Y_LStringW(text);
  }
  std::size_t begin, end = 0;
  wchar_t type = L'f';
  int decimals = 6;
};
}  // namespace

void Y_Report::AddStringFormat(const Y_LStringW& format, double value) {
  const Conversion place(format);
  // Sign, 309 places, point and at most 50 decimals make 361 characters, so to_chars has room
  // enough.
  std::array<char, 400> text;  // the greatest double has 309 places before the point
  const bool isWhole = std::wstring_view(L"diouxXp").find(place.type) != std::wstring_view::npos;
  const bool isGeneral = place.type == L'g' || place.type == L'G';
  const auto written =
      std::to_chars(text.begin(), text.end(), value, isGeneral ? std::chars_format::general : std::chars_format::fixed,
                    isWhole ? 0 : place.decimals);
  // to_chars writes no terminating zero, so the length comes from written.ptr.
  AddString(place.Fill(format, std::string_view(text.data(), written.ptr - text.data())));
}

void Y_Report::AddStringFormat(const Y_LStringW& format, const void* address) {
  std::array<char, 20> text;
  // Gives bare hexadecimal digits, at most 16 for a 64-bit address. A prefix such as 0x has to
  // stand in the format.
  const auto written = std::to_chars(text.begin(), text.end(), reinterpret_cast<std::uintptr_t>(address), 16);
  AddString(Conversion(format).Fill(format, std::string_view(text.data(), written.ptr - text.data())));
}

// ---- Pictures and rows

void Y_Report::AddImage(const Y_FileName& file, bool embed) {
  Add(embed ? Y_ReportEntry::FileData : Y_ReportEntry::Image, true, file.GetFileName());
}

void Y_Report::AddEmbeddedImage(const Y_LStringW& base64, const Y_LStringW& extension) {
  Add(Y_ReportEntry::Data, true, base64).m_attributes = extension;  // names the type in its address
}

void Y_Report::AddRow(const Y_String_Array& texts, Y_ReportEntry::AT_Format row, Y_ReportEntry::AT_Format cell) {
  AddFormat(row, true);
  for (const Y_LStringW& text : texts) {
    AddElement(cell, text);
  }
  AddFormat(row, false);
}
void Y_Report::AddTableHeadRow(const Y_LStringW& texts, wchar_t separator) {
  AddTableHeadRow(StringToTokenList(texts, separator));
}
void Y_Report::AddTableDataRow(const Y_LStringW& texts, wchar_t separator) {
  AddRow(StringToTokenList(texts, separator), Y_ReportEntry::Row, Y_ReportEntry::Cell);
}

// Ends the entries to which the Add methods have given out references. The settings for printing
// and style sheet stay.
void Y_Report::RemoveAll() {
  m_entries.clear();
  m_rules.clear();
  m_printRules.clear();
}

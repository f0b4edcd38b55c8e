#pragma once
#include <deque>

#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_ReportEntry {  // one start tag; stays valid while the report lives
 public:
  enum AT_Format {
    Emphasis = 0,
    Heading1 = 5,
    Heading2 = 6,
    Heading3 = 7,
    Table = 8,
    HeadRow = 9,
    HeadCell = 10,
    Row = 11,
    Cell = 12,
    Block = 17
  };
  enum AT_Align { Default = 0, Left = 1, Right = 2, Center = 3 };
  void SetCSSClassID(const Y_LStringW& cssClass) { m_text = cssClass; }
  void AddCSSAttribute(const Y_LStringW& attribute);  // attribute text such as: colspan="2"
  void SetAlign(AT_Align align) { m_align = align; }

 private:
  friend class Y_Report;
  friend class Y_HtmlWriter;
  enum AT_Kind : std::uint8_t { Link = 32, Node, Text, NewLine, Line, Image, FileData, Data };  // beside AT_Format
  Y_ReportEntry(int kind, bool on, const Y_LStringW& text) : m_text(text), m_kind(std::uint8_t(kind)), m_on(on) {}

  Y_LStringW m_text;        // what a text says; the class of an element
  Y_LStringW m_attributes;  // as written into the tag, each behind a blank
  std::uint8_t m_kind;
  std::uint8_t m_align = Default;
  bool m_on;
};
using Y_ReportFormatEntry = Y_ReportEntry;
struct Y_ReportTableHeadDef {
  Y_LStringW Text, CSSClass, Attribute;
};

// A report as it is written: elements opened and closed (`on`), texts, pictures, style rules. Whatever the order, the
// result is well-formed: closing an element closes all inside it, a new row or cell closes the one before it, the end
// closes the rest; closing what is not open does nothing. A cell outside a row is a span.
class Y_Report {
 public:
  explicit Y_Report(bool printable = false, bool useDefaultStyleSheet = true)  // both false: no page, a part of one
      : m_isFragment(!printable && !useDefaultStyleSheet),
        m_printable(printable),
        m_useDefaultStyleSheet(useDefaultStyleSheet) {}
  void SetPrintable(bool on) { m_printable = on; }
  bool UsePrintableStyleSheet() const { return m_printable; }
  void SetUseDefaultStyleSheet(bool on) { m_useDefaultStyleSheet = on; }
  void AddCSSAttribute(const Y_LStringW& rule) { m_rules.push_back(rule); }        // screen style sheet
  void AddPCSSAttribute(const Y_LStringW& rule) { m_printRules.push_back(rule); }  // print style sheet

  Y_ReportEntry& AddFormat(Y_ReportEntry::AT_Format format, bool on) { return Add(format, on); }
  Y_ReportEntry& AddElement(Y_ReportEntry::AT_Format format, const Y_LStringW& text);  // opened and closed; its start
  Y_ReportEntry& AddAlignedFormat(Y_ReportEntry::AT_Format format, Y_ReportEntry::AT_Align align, bool on);
  Y_ReportEntry& AddLink(const Y_LStringW& url, bool on);
  Y_ReportEntry& AddNode(const Y_LStringW& name, bool on);  // a named block of a diagnostic report
  void AddString(const Y_LStringW& text) { Add(Y_ReportEntry::Text, true, text); }  // plain text; "\n" is a line break
  // One conversion as of printf; width and flags do not count.
  void AddStringFormat(const Y_LStringW& format, double value);
  void AddStringFormat(const Y_LStringW& format, const void* address);
  void AddNewLine() { Add(Y_ReportEntry::NewLine, true); }             // br
  Y_ReportEntry& AddLine() { return Add(Y_ReportEntry::Line, true); }  // hr
  void AddImage(const Y_FileName& file, bool embed);
  void AddEmbeddedImage(const Y_LStringW& base64, const Y_LStringW& extension);
  void AddTableHeadRow(const Y_String_Array& texts) { AddRow(texts, Y_ReportEntry::HeadRow, Y_ReportEntry::HeadCell); }
  void AddTableHeadRow(const Y_LStringW& texts, wchar_t separator);
  void AddTableDataRow(const Y_LStringW& texts, wchar_t separator);
  void RemoveAll();

 private:
  friend class Y_HtmlWriter;
  Y_ReportEntry& Add(int kind, bool on, const Y_LStringW& text = {});
  void AddRow(const Y_String_Array& texts, Y_ReportEntry::AT_Format row, Y_ReportEntry::AT_Format cell);

  std::deque<Y_ReportEntry> m_entries;
  std::vector<Y_LStringW> m_rules, m_printRules;
  const bool m_isFragment;
  bool m_printable, m_useDefaultStyleSheet;
};

class Y_HTMLReportFormater {
 public:
  bool ToString(const Y_Report& report, Y_LStringW& html, Y_Error& error) const;
  bool ToFile(const Y_Report& report, const Y_FileName& file, Y_Error& error) const;  // UTF-8
  static Y_LStringW Escape(const Y_LStringW& text);  // for texts and for attributes in double quotes
};
using IReportFormater = Y_HTMLReportFormater;

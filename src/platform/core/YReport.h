#pragma once
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_ReportEntry {                                  // one start tag; stays valid while the report lives
 public:
  enum AT_Format { Emphasis = 0, Heading1 = 5, Heading2 = 6, Heading3 = 7, Table = 8,
                   HeadRow = 9, HeadCell = 10, Row = 11, Cell = 12, Block = 17 };
  enum AT_Align { Default = 0, Left = 1, Right = 2, Center = 3 };
  void SetCSSClassID(const Y_LStringW& cssClass);
  void AddCSSAttribute(const Y_LStringW& attribute);   // attribute text such as: colspan="2"
  void SetAlign(AT_Align align);
};
using Y_ReportFormatEntry = Y_ReportEntry;
struct Y_ReportTableHeadDef { Y_LStringW Text, CSSClass, Attribute; };

class Y_Report {
 public:
  explicit Y_Report(bool printable = false, bool useDefaultStyleSheet = true);
  void SetPrintable(bool on);
  bool UsePrintableStyleSheet() const;                 // what SetPrintable said
  void SetUseDefaultStyleSheet(bool on);
  void AddCSSAttribute(const Y_LStringW& rule);        // screen style sheet
  void AddPCSSAttribute(const Y_LStringW& rule);       // print style sheet

  Y_ReportEntry& AddFormat(Y_ReportEntry::AT_Format format, bool on);
  Y_ReportEntry& AddAlignedFormat(Y_ReportEntry::AT_Format format, Y_ReportEntry::AT_Align align, bool on);
  Y_ReportEntry& AddLink(const Y_LStringW& url, bool on);
  Y_ReportEntry& AddNode(const Y_LStringW& name, bool on);  // a named block of a diagnostic report
  void AddString(const Y_LStringW& text);              // plain text; "\n" is a line break
  void AddStringFormat(const Y_LStringW& format, double value);  // one placeholder
  void AddStringFormat(const Y_LStringW& format, const void* address);
  void AddNewLine();                                   // br
  void AddLine();                                      // hr
  void AddImage(const Y_FileName& file, bool embed);
  void AddEmbeddedImage(const Y_LStringW& base64, const Y_LStringW& extension);
  void AddTableHeadRow(const Y_String_Array& texts);
  void AddTableHeadRow(const Y_LStringW& texts, wchar_t separator);
  void AddTableDataRow(const Y_LStringW& texts, wchar_t separator);
  void RemoveAll();
};
class Y_HTMLReportFormater {
 public:
  bool ToString(const Y_Report& report, Y_LStringW& html, Y_Error& error) const;
  bool ToFile(const Y_Report& report, const Y_FileName& file, Y_Error& error) const;  // UTF-8
};
using IReportFormater = Y_HTMLReportFormater;

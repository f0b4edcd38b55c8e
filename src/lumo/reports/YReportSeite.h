#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YReport.h"

// Pieces of a report's page that need neither currency nor formats.
class Y_ReportSeite {
 public:
  using Text = const Y_LStringW&;

  // A sheet of res/styles: "report". False: it cannot be read, which is reported.
  static bool AddStyleSheet(Y_Report& report, Text name);
  static Y_LStringW GetHeaderBackgroundRule();  // for a style sheet of one's own
  static Y_FileName GetQuendLogoImageUrl();  // the host's own in res/TRV of its program directory, else the library's

  static void WriteTitel(Y_Report& report, Text title);    // beside the logo
  static void WriteAbschnitt(Y_Report& report, Text key);  // its heading and a line break

  static void BeginRow(Y_Report& report, int index);  // every second one is coloured
  static void WriteCell(Y_Report& report, Text text, Text css = {},
                        Y_ReportEntry::AT_Align align = Y_ReportEntry::Default);
  static void WriteZahl(Y_Report& report, Text text, Text css = {}) {
    WriteCell(report, text, css, Y_ReportEntry::Right);
  }
  // Below a table, on the right
  static void WriteSummenZeilen(Y_Report& report, const Y_String_Array& zeilen, Y_ReportEntry::AT_Format groesse,
                                bool mitLinie);
};

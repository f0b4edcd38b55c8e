#include "lumo/reports/YReportSeite.h"

#include <filesystem>

#include "platform/appfw/YSettings.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/screen/YResource.h"

namespace {
using enum Y_ReportEntry::AT_Format;

Y_FileName FindBild(const Y_LStringW& name) {
  const Y_FileName eigenes(YGetSettings().GetSystemSetting().GetSystemDir() + L"res/TRV/" + name);
  const Y_LStringW pfad = eigenes.Exists() ? eigenes.GetFileName() : YGetResource()->GetResourcePath() + L"TRV/" + name;
  std::error_code ignored;
  // The page is read from another folder.
  return Y_FileName(Y_LStringW::FromUtf8(std::filesystem::absolute(pfad.ToUtf8(), ignored).string()));
}

Y_LStringW GetHeaderUrl() {
  Y_LStringW pfad = FindBild(L"header.png").GetFileName();
  const std::pair<Y_LStringW, Y_LStringW> zeichen[] = {
      {L"%", L"%25"}, {L"\"", L"%22"}, {L"#", L"%23"}, {L"?", L"%3F"}};  // "%" first: the others bring new ones
  for (const auto& [alt, neu] : zeichen) pfad.Replace(alt, neu);
  return pfad;
}
}  // namespace

Y_FileName Y_ReportSeite::GetQuendLogoImageUrl() { return FindBild(L"quend_logo.png"); }

Y_LStringW Y_ReportSeite::GetHeaderBackgroundRule() {
  return L"div.header { background-image: url(\"" + GetHeaderUrl() +
         L"\"); background-repeat: repeat-x; background-position: center;text-align: center;padding-top: 30px;}";
}

bool Y_ReportSeite::AddStyleSheet(Y_Report& report, Text name) {
  Y_UnicodeTextFile file;
  Y_Error error;
  if (!file.Open(Y_FileName(YGetResource()->GetResourcePath() + L"styles/" + name + L".css"), Y_UnicodeTextFile::Read,
                 error))
    return YReportError(error);
  bool druck = false;  // a sheet has one rule a line, and those for print at its end
  for (Y_LStringW rule; file.ReadLine(rule);) {
    const std::wstring_view text = rule;
    druck |= text.starts_with(L"@media print");
    if (text.empty() || text.starts_with(L"/*") || text.starts_with(L"@") || text == L"}") continue;
    if (text.find(L"header.png") != text.npos) rule.Replace(L"header.png", GetHeaderUrl());
    if (!druck) report.AddCSSAttribute(rule);
    else if (report.UsePrintableStyleSheet()) report.AddPCSSAttribute(rule);
  }
  return true;
}

void Y_ReportSeite::WriteTitel(Y_Report& report, Text title) {
  report.AddFormat(Block, true).SetCSSClassID(L"header");
  report.AddFormat(Table, true);
  report.AddFormat(Row, true);
  report.AddAlignedFormat(Cell, Y_ReportEntry::Left, true);
  report.AddElement(Heading1, title);
  report.AddAlignedFormat(Cell, Y_ReportEntry::Center, true);
  report.AddImage(GetQuendLogoImageUrl(), false);
  report.AddFormat(Table, false);
  report.AddNewLine();
  report.AddFormat(Block, false);
  report.AddNewLine();
}

void Y_ReportSeite::WriteAbschnitt(Y_Report& report, Text key) {
  report.AddElement(Heading2, YTextOf(key));
  report.AddNewLine();
}

void Y_ReportSeite::BeginRow(Y_Report& report, int index) {
  report.AddFormat(Row, true).SetCSSClassID(index % 2 ? Y_LStringW(L"coloured") : Y_LStringW());
}

void Y_ReportSeite::WriteCell(Y_Report& report, Text text, Text css, Y_ReportEntry::AT_Align align) {
  report.AddAlignedFormat(Cell, align, true).SetCSSClassID(css);
  report.AddString(text);
  report.AddFormat(Cell, false);
}

void Y_ReportSeite::WriteSummenZeilen(Y_Report& report, const Y_String_Array& zeilen, Y_ReportEntry::AT_Format groesse,
                                      bool mitLinie) {
  report.AddFormat(Table, true);
  for (const Y_LStringW& zeile : zeilen) {
    report.AddFormat(Row, true);
    report.AddFormat(Cell, true);
    if (std::exchange(mitLinie, false)) report.AddLine().AddCSSAttribute(L"id=\"Line\"");
    report.AddElement(groesse, zeile).SetAlign(Y_ReportEntry::Right);
  }
  report.AddFormat(Table, false);
  report.AddNewLine();
}

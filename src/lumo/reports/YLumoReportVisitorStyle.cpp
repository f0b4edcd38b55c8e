// The style sheets that all reports share
#include "lumo/reports/YLumoReportVisitor.h"
#include "platform/appfw/YSettings.h"

namespace {
// Where two rules weigh the same, the later one wins, so the order is part of the meaning.
// "div.header td" outweighs "td" and removes its border but keeps the padding. "table.smallTable"
// needs its !important because "div.main table" is more specific and would otherwise hold it at 95
// %. The classes "report", "info", "first", "secnd" and "footer" are the ones the page and its
// info tables set, so a new name has to be entered on both sides.
constexpr Y_LStringW s_screenRules[] = {
    // the empty one is the background of the header
    L"body, p, h1, h2, h3, h4, table { font-family: Arial, Verdana, Helvetica, sans-serif;}",
    L"body, p, table {font-size: 12pt;margin: 0;padding: 0;}",
    L"h1 { font-size:27pt; font-weight:normal; margin:2px;}",
    L"h2 { font-size:16pt; font-weight:normal; }",
    L"h3 { font-size:14pt; font-weight:bold; }",
    L"h4 { font-size:12pt; font-weight:bold; }",
    L"p { margin-top: 0; margin-bottom: 0; }",
    L"ul { margin-top: 0; margin-bottom: 0; }",
    L"ol { margin-top: 0; margin-bottom: 0; }",
    L"table { empty-cells: show; width: 100%; border-collapse: collapse; }",
    L"table.smallTable { width: auto !important; }",
    L"th { vertical-align: top; text-align: center; background-color: #009ba4; color: #ffffff; border: 2px solid "
    L"#ffffff; font-family: Arial; height: 35px; padding: 10px;}",
    L"th.key5 { width: 5mm; }",
    L"th.key10 { width: 10mm; }",
    L"th.key15 { width: 15mm; }",
    L"th.key20 { width: 20mm; }",
    L"th.key25 { width: 25mm; }",
    L"th.key50 { width: 50mm; }",
    L"th.key100 { width: 100mm; }",
    L"th.key150 { width: 150mm; }",
    L"tr.coloured { background-color: #e5f5f6;}",
    L"td { vertical-align: top;padding: 0px 5px;border: 2px solid #ffffff; }",
    L"td.bordered { border: 0.5px solid #000000; }",
    L"td.red { color: red; }",
    L"td.bold { font-weight: bold; }",
    L"div.report { width: 95%; }",
    L"div.header { margin-left: 40px;margin-right: 40px; }",
    {},
    L"div.header table { width: 95%; font-size: 27pt; }",
    L"div.header table { border: none; }",
    L"div.header td { border: none;vertical-align: middle; }",
    L"div.info { margin-left: 40px;margin-right: 40px; }",
    L"div.info table { width: 95%;font-size: 12pt; }",
    L"div.info table { border: none; }",
    L"div.info td { text-align: left; }",
    L"div.info td.first { width: 40mm;font-weight: bold; }",
    L"div.info td.secnd { width: 50mm;}",
    L"div.main table { width: 95%;}",
    L"div.footer {font-size: 9pt;}",
    L".col1, .col4_b { font-weight: bold;}",
};

// For paper: 10pt in place of 12pt as the basic size, no side margins, and the full width in place
// of 95 %. Head cells are black with a grey border, since browsers commonly leave out backgrounds
// in print and white text would vanish. A plain "th" is aligned left, but one with a width class
// such as "th.key25" is centred, as the more specific rule wins.
constexpr Y_LStringW s_printRules[] = {
    L"body, p, h1,h2,h3,h4, table { font-family:  Arial, Verdana, Helvetica, sans-serif;  }",
    L"body, p, table { font-size: 10pt; margin: 0;  padding: 0; }",
    L"h1 { font-size: 27pt; margin: 2px; font-weight: normal; }",
    L"h2 { font-size: 16pt; margin: 2px; font-weight: normal; }",
    L"h3 { font-size: 12pt; margin: 2px; font-weight: bold; text-align: right; }",
    L"h4 { font-size: 10pt; font-weight:bold; }",
    L"p  { margin-top:0; margin-bottom:0; }",
    L"ul { margin-top:0; margin-bottom:0; }",
    L"ol { margin-top:0; margin-bottom:0; }",
    L"table { font-size: 10pt; empty-cells:show; width:100%; border-collapse: collapse;}",
    L"th {text-align: left; vertical-align:top; color:black; border: 3px solid grey; margin-bottom:3px;}",
    L"th.key5   {width:5mm;   text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key15  {width:15mm;  text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key20  {width:20mm;  text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key25  {width:25mm;  text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key50  {width:50mm;  text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key100 {width:100mm; text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"th.key150 {width:150mm; text-align: center; color:black; font-size: 10pt; font-family: Arial; height: 35px; "
    L"padding: 10px; }",
    L"td { font-size: 10pt; vertical-align:top; }",
    L"td.red { font-size: 10pt; color:red; }",
    L"td.bold { font-size: 10pt; font-weight:bold; }",
    L"div.report {width: 100%; }",
    L"div.header { margin-left: 0px; margin-right: 0px; }",
    L"div.header table { width: 100%; font-size: 27pt; }",
    L"div.header table { border:none; }",
    L"div.header td { border: none; vertical-align:middle; }",
    L"div.info { margin-left: 0px; margin-right: 0px; }",
    L"div.info table { width: 100%; font-size: 10pt; }",
    L"div.info table { border: none; }",
    L"div.info td { text-align: left; }",
    L"div.info td.first { width:40mm; font-weight:bold; }",
    L"div.info td.secnd { width:50mm; }",
    L"div.main { margin-left: 0px; margin-right: 0px;}",
    L"div.main table {width: 100%; font-size: 10pt; }",
    L"div.footer { margin-left: 0px; margin-right: 0px; font-size: 9pt;}",
};

// Nothing is put between the two parts, so the system directory has to end with a separator.
// Whether the picture exists is not checked.
Y_LStringW BildPfad(const Y_LStringW& name) {
  return YGetSettings().GetSystemSetting().GetSystemDir() + L"res/TRV/" + name;
}
}  // namespace

// Built at run time because the path depends on the installation, which a constexpr table cannot
// know.
Y_LStringW Y_LumoReportVisitor::GetHeaderBackgroundRule() {
  Y_LStringW pfad = BildPfad(L"header.png");
  // In CSS a backslash starts an escape, so a Windows path would be misread:
  // C:\app\res/TRV/header.png becomes C:/app/res/TRV/header.png.
  pfad.Replace(L"\\", L"/");
  // The address stands in double quotes, and one inside it would end it early. Blanks need no
  // treatment thanks to these quotes.
  pfad.Replace(L"\"", L"%22");
  return L"div.header { background-image: url(\"" + pfad +
         L"\"); background-repeat: repeat-x; background-position: center;text-align: center;padding-top: 30px;}";
}

// This is a file name and not text within a style rule, so the path stays as it is, without the
// replacements made for the header.
Y_FileName Y_LumoReportVisitor::GetQuendLogoImageUrl() { return Y_FileName(BildPfad(L"quend_logo.png")); }

// Adds the rules one by one in the order of the tables, on which the cascade depends. Nothing here
// can fail, so the answer is true.
bool Y_LumoReportVisitor::WriteCSSToReport(Y_Report& report) {
  // The entry without text only holds the place of the header's background, which is put in here
  // so that it keeps its position among the rules around it. Moving it in the table moves it in
  // the style sheet.
  for (const Y_LStringW& rule : s_screenRules)
    report.AddCSSAttribute(rule.IsEmpty() ? GetHeaderBackgroundRule() : rule);
  // The print rules are a separate set, handed over by a call of their own and only if the report
  // asks for a printable style sheet.
  if (report.UsePrintableStyleSheet())
    for (const Y_LStringW& rule : s_printRules) report.AddPCSSAttribute(rule);
  return true;
}

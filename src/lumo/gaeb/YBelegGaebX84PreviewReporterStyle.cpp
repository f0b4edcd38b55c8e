// The style sheet of the preview of a bid
#include "lumo/gaeb/YBelegGaebX84PreviewReporter.h"

namespace {
// The order counts: the 12pt that "body, p, table" sets for tables gives way to the 10pt of the
// later "table" rule, as both selectors weigh the same.
constexpr Y_LStringW s_textRules[] = {
    L"body, p, h1,h2,h3,h4, table { font-family:  Arial, Verdana, Helvetica, sans-serif;  }",
    L"body, p, table { font-size: 12pt; margin: 0;  padding: 0; }",
    L"h1 { font-size: 20pt; margin: 2px; font-weight: normal; }",
    L"h2 { font-size: 16pt; margin: 2px; font-weight: normal; }",
    L"h3 { font-size: 12pt; margin: 2px; font-weight: bold; text-align: right; }",
    L"h4 { font-size: 9pt; font-weight:bold; }",
    L"p  { margin-top:0; margin-bottom:0; }",
    L"ul { margin-top:0; margin-bottom:0; }",
    L"ol { margin-top:0; margin-bottom:0; }",
    L"table { font-size: 10pt; empty-cells:show; border-collapse: collapse;}",
    L"th { text-align: left; vertical-align:top; background-color:#F0F0F0; border: 2px solid white;}",
};
// These rules are left open on purpose and are not valid alone; the closing brace comes with
// s_columnRuleEnd. The class names are those that the reporter gives its columns, so a rename has
// to be made in both places.
constexpr Y_LStringW s_columnRules[] = {
    L"th.key5   { width:5mm;   text-align: center;", L"th.key15  { width:15mm;  text-align: center;",
    L"th.key20  { width:20mm;  text-align: center;", L"th.key25  { width:25mm;  text-align: center;",
    L"th.key50  { width:50mm;  text-align: center;", L"th.key100 { width:100mm; text-align: center;",
    L"th.key150 { width:150mm; text-align: center;",
};
// Shared by all column heads. Its colours win over the grey of the plain "th" rule because a
// selector with a class weighs more.
constexpr Y_LStringW s_columnRuleEnd =
    L"\tbackground-color: #009ba4; color: #ffffff; font-size: 10pt; font-family: Arial; height: 25px; padding: 5px; }";
constexpr Y_LStringW s_cellRules[] = {
    L"tr.coloured { background-color:#e5f5f6; }",
    L"td { font-size: 10pt; vertical-align:top; width:150mm;}",
    L"td.red { font-size: 10pt; color:red; }",
    L"td.bold { font-size: 10pt; font-weight:bold; }",
    L"div.report { width: 95%; }",
    L"div.header { margin-left: 40px; margin-right: 40px; }",
};
// Rules such as "div.main table" outweigh the plain "table" rule, so each frame can set a font
// size of its own.
constexpr Y_LStringW s_frameRules[] = {
    L"div.header table { width: 95%; font-size: 27pt; }",
    L"div.header table { border:none; }",
    L"div.header td { border: none; vertical-align:middle; }",
    L"div.info { margin-left: 40px; margin-right: 40px; }",
    L"div.info table { width: 95%; font-size: 12pt; }",
    L"div.info table { border: none; }",
    // Without a doctype browsers take "Info" for "info".
    L"div.Info td { text-align: left; }",
    L"div.Info td.first { width:40mm; font-weight:bold; }",
    L"div.Info td.secnd { width:50mm; }",
    L"div.main { margin-left: 40px; margin-right: 40px;}",
    L"div.main table { font-size: 10pt; }",
    L"div.footer { margin-left: 40px; margin-right: 40px;}",
    L"div.footer { font-size: 9pt; }",
};
}  // namespace

void Y_BelegGaebX84PreviewReporter::WriteVorschauCSSToReport(Y_Report& report) {
  for (Text rule : s_textRules) report.AddCSSAttribute(rule);
  // Joins the halves, so "th.key20" ends up with its width of 20mm and the common colours in one
  // rule.
  for (Text rule : s_columnRules) report.AddCSSAttribute(rule + s_columnRuleEnd);
  for (Text rule : s_cellRules) report.AddCSSAttribute(rule);
  // Not a constant like the others, so it is fetched on each call.
  report.AddCSSAttribute(GetHeaderBackgroundRule());
  for (Text rule : s_frameRules) report.AddCSSAttribute(rule);
}

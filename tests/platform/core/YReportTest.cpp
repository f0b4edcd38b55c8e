/*
 * Builds reports call by call and compares the HTML made from them. The formatter has to close,
 * escape and complete what the calls leave open, so the tests feed it unbalanced steps, markup
 * inside data and a missing picture. Reports built with false, false give the bare fragment, while
 * the default one gives a whole document with title and print rules.
 */
#include "platform/core/YReport.h"

#include "platform/core/YError.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"

using E = Y_ReportEntry;

// Expects the conversion to succeed even for badly nested calls.
static std::string Html(const Y_Report& report) {
  Y_LStringW html;
  Y_Error error;
  EXPECT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  return html.ToUtf8();
}

TEST(YReportTest, IsWellFormedWhateverTheCallsWere) {
  struct Step {
    int format;
    bool on;
  };
  // Closing an outer element closes those inside it, and closing something not open does nothing:
  // after Block and Emphasis, ending Block writes both end tags and the later end of Emphasis is
  // ignored. A new cell or row ends the one before it, and a cell without a row becomes a span.
  const struct {
    std::vector<Step> steps;
    std::string html;
  } cases[] = {
      {{{E::Heading1, true}, {E::Heading1, false}, {E::Heading1, false}}, "<h1></h1>"},
      {{{E::Block, true}, {E::Emphasis, true}, {E::Block, false}, {E::Emphasis, false}}, "<div><b></b></div>"},
      {{{E::Cell, true}, {E::Cell, false}}, "<span></span>"},
      {{{E::Table, true}, {E::Row, true}, {E::Cell, true}, {E::Cell, true}, {E::Row, true}, {E::Table, false}},
       "<table><tr><td></td><td></td></tr><tr></tr></table>"},
      {{{E::Table, true},
        {E::Row, true},
        {E::Cell, true},
        {E::Table, true},
        {E::Row, true},
        {E::Cell, true},
        {E::Table, false},
        {E::Cell, true}},  // a table in a cell leaves the outer row open
       "<table><tr><td><table><tr><td></td></tr></table></td><td></td></tr></table>"},
      {{{E::Table, true}, {E::Row, true}, {E::Cell, true}, {E::Table, true}, {E::Cell, false}, {E::Row, false}},
       "<table><tr><td><table></table></td></tr></table>"},
  };
  for (const auto& c : cases) {
    Y_Report report(false, false);
    for (const Step& step : c.steps) report.AddFormat(E::AT_Format(step.format), step.on);
    EXPECT_EQ(Html(report), c.html);
  }
}

TEST(YReportTest, EscapesWhatComesFromData) {
  Y_Report report(false, false);
  // The slash gets a backslash in front, since a literal end tag would finish the style element
  // early.
  report.AddCSSAttribute(L"td{}</style><script>");
  report.AddLink(L"action:\"><x>", true).SetCSSClassID(L"a\"b");
  report.AddString(L"<b>&\n\"");
  report.AddLink({}, false);
  // This text is a whole attribute, so its quotes stay. Only the closing bracket is escaped, which
  // keeps the text inside the tag.
  report.AddFormat(E::Block, true).AddCSSAttribute(L"id=\"1\"><script>");
  EXPECT_EQ(Html(report),
            "<style>td{}<\\/style><script>\n</style>"
            "<a class=\"a&quot;b\" href=\"action:&quot;&gt;&lt;x&gt;\">&lt;b&gt;&amp;<br>&quot;</a>"
            "<div id=\"1\"&gt;<script&gt;></div>");
}

TEST(YReportTest, WritesTablesNumbersAndPictures) {
  RecordingErrorHandler handler;
  const TempFolder folder;
  Y_Report report(false, false);
  report.AddFormat(E::Table, true);
  report.AddTableHeadRow(L"A|B", L'|');
  // The separator at the end still yields a second, empty cell.
  report.AddTableDataRow(L"1|", L'|');
  report.AddFormat(E::Row, true);
  report.AddAlignedFormat(E::Cell, E::Right, true);
  report.AddStringFormat(L">=%.2lf mm", 2.5);
  // A double is accepted for %d, and a percent sign with nothing behind it is printed as it is.
  report.AddStringFormat(L"%d%", 3.0);
  // The sum is slightly more than 0.3 in binary; three significant digits hide that.
  report.AddStringFormat(L" %.3g ", 0.1 + 0.2);
  report.AddStringFormat(L"0x%x", reinterpret_cast<const void*>(0x123456789ABC));
  // Also closes the row and the cell that are still open.
  report.AddFormat(E::Table, false);
  report.AddImage(folder.Write("a.png", "abc"), true);
  report.AddEmbeddedImage(L"YWJj", L".jpg");
  // Not embedded, so the path becomes a link target: % turns into %25 and # into %23, while the
  // slash and the blank stay.
  report.AddImage(Y_FileName(L"res/50% #1.png"), false);
  report.AddImage(folder.File("missing.png"), true);  // the rest of the report is still there
  report.AddNode(L"Format", true);
  EXPECT_EQ(Html(report),
            "<table><tr><th>A</th><th>B</th></tr><tr><td>1</td><td></td></tr>"
            "<tr><td align=\"right\">&gt;=2.50 mm3% 0.3 0x123456789abc</td></tr></table>"
            "<img src=\"data:image/png;base64,YWJj\" alt=\"\"><img src=\"data:image/jpeg;base64,YWJj\" alt=\"\">"
            "<img src=\"res/50%25 %231.png\" alt=\"\">missing<div><b>Format</b> </div>");
  EXPECT_EQ(handler.Count(AT_Warning), 1);
}

TEST(YReportTest, PrintRulesOnlyWhenPrintable) {
  Y_Report report;
  report.AddPCSSAttribute(L"h1{}");
  // The print rule is kept but not written until the report is printable.
  EXPECT_EQ(Html(report).find("@media print"), std::string::npos);
  report.SetPrintable(true);
  // No title was set, so this text appears as the title too.
  report.AddString(L"Tür & Tor");
  const std::string html = Html(report);
  EXPECT_NE(html.find("<title>Tür &amp; Tor</title>"), std::string::npos);
  EXPECT_NE(html.find("@media print{h1{}"), std::string::npos);
  EXPECT_TRUE(html.starts_with("<!DOCTYPE html>") && html.ends_with("</body></html>\n"));

  const TempFolder folder;
  Y_Error error;
  EXPECT_TRUE(Y_HTMLReportFormater().ToFile(report, folder.File("r.html"), error));
  EXPECT_EQ(folder.Read("r.html"), html);
  // The folder none does not exist; writing must fail with an error and not create it.
  EXPECT_FALSE(Y_HTMLReportFormater().ToFile(report, folder.File("none/r.html"), error));
  EXPECT_FALSE(error.IsEmpty());
}

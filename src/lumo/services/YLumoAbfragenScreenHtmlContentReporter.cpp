/*
 * Turns a list of queries into a piece of HTML with clickable boxes. DoWork has the two static
 * helpers put the styles and the boxes into a local report, gets it formatted into the caller's
 * string and logs the result.
 */
#include "lumo/services/YLumoAbfragenScreenHtmlContentReporter.h"

#include "lumo/services/YLumoAbfrage.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YReport.h"

namespace {
// A PNG of 60 by 60 pixels: three bars and a rising line on a teal diamond.
constexpr Y_LStringW Icon =
    L"iVBORw0KGgoAAAANSUhEUgAAADwAAAA8CAMAAAANIilAAAAACVBMVEUAAAAAm6T////nAleBAAAAAXRSTlMAQObYZgAAANhJREFUeNq118sOwy"
    L"AMRFGu//+ju6lUNfgBMwprDkkgxvZa3YAlD9A16Bp0DboGXYOuQdega9A16Bp0DboGXYOuQdcNixh0R7+Yaxs/W+kjWuhDmupjmugLuukr+tAD"
    L"jX2dzv7PjmbXxhfOMLndZ6aY6rnZctmJJd+7mQLTB9KEl47nYIp2w4Zwiv6onno30YbWPa5+7hNchtUBrgN6xs1VMuLuEptwe30OWE02asowk5"
    L"WdJt9M7l5Z4RU0XinlFXFe+egVrl7J7BXrXpvgNShea+Q1ZWM7+AGNaghrAmrOPAAAAABJRU5ErkJggg==";
}  // namespace

bool Y_LumoAbfragenScreenHtmlContentReporter::DoWork(const Y_LumoAbfragenListe& abfragen, Y_LStringW& html) {
  Y_Report report(false, false);  // a part of the host's page
  bool ok = WriteCSSToReport(report);
  // A null entry makes the answer false but does not cost the page: the others still follow and
  // html is filled.
  for (const Y_LumoAbfrage* abfrage : abfragen) ok &= WriteObjToReport(abfrage, report);
  if (!Y_HTMLReportFormater().ToString(report, html, GetError())) return false;
  Y_YappfwModulHelper::LogHTMLData(L"LumoAbfragenScreenHtmlContent", L"LOG_LUMOABFRAGENSCREENHTMLCONTENT", html);
  return ok;
}

bool Y_LumoAbfragenScreenHtmlContentReporter::WriteCSSToReport(Y_Report& report) {
  report.AddCSSAttribute(L"body { margin: 0; padding: 10px;\t-ms-user-select: none; user-select: none; }");
  // The picture travels inside the style as base64 data, so the page needs no image file beside
  // it.
  report.AddCSSAttribute(L".box { background-image: url('data:image/png;base64," + Icon +
                         L"'); background-position: left; background-repeat: no-repeat; background-size: contain; "
                         L"color: #000; cursor: pointer; float: left; font-family: sans-serif; font-size: 12px; "
                         L"margin: 15px; text-decoration: none;\twidth: 240px; border: 5px solid transparent; }");
  report.AddCSSAttribute(L".box:hover {\tbackground-color: rgba(0, 155, 164, 0.1); border-radius: 2px; }");
  report.AddCSSAttribute(L".box:active { background-color: rgba(0, 155, 164, 0.2); }");
  // Starts 75 pixels from the left, clear of an icon 60 pixels wide, and takes 165, which together
  // fill the 240 of the box. Changing one of these numbers calls for changing the others.
  report.AddCSSAttribute(
      L".label {\tdisplay: table-cell; height: 60px; left: 75px; position: relative; vertical-align: middle; "
      L"width: 165px; z-index: -1; }");
  return true;
}

bool Y_LumoAbfragenScreenHtmlContentReporter::WriteObjToReport(const Y_LumoAbfrage* abfrage, Y_Report& report) {
  if (!abfrage) return false;
  // Opened here and closed by the empty link below, so that the label lies inside it. The key
  // LUMO_QUERY_34000 gives the target "action:LUMO_QUERY_34000".
  report.AddLink(L"action:" + abfrage->GetKey(), true).SetCSSClassID(L"box");
  report.AddElement(Y_ReportEntry::Block, abfrage->GetTitel()).SetCSSClassID(L"label");
  report.AddLink({}, false);
  return true;
}

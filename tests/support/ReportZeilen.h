#pragma once
#include <regex>
#include <string>
#include <vector>

#include "platform/appfw/YSettings.h"
#include "platform/core/YError.h"
#include "platform/core/YReport.h"

// The rows of a price report as a reader sees them, from its block of positions on: the texts of the cells, amounts
// without " €". Heads are left out.
class ReportZeilen : public std::vector<std::vector<std::string>> {
 public:
  explicit ReportZeilen(const Y_Report& report) {
    Y_LStringW seite;
    Y_HTMLReportFormater().ToString(report, seite, NoError());
    html = seite.ToUtf8();
    for (std::size_t at = html.find("class=\"positionen\""); (at = html.find("<tr", at)) != html.npos; ++at) {
      const std::string zeile = html.substr(at, html.find("</tr>", at) - at);
      value_type zellen;
      for (std::size_t td = 0; (td = zeile.find("<td", td)) != zeile.npos;) {
        td = zeile.find('>', td) + 1;
        std::string& text = zellen.emplace_back(zeile.substr(td, zeile.find("</td>", td) - td));
        if (text.ends_with(" €")) text.resize(text.rfind(' '));
      }
      if (!zellen.empty()) push_back(std::move(zellen));
    }
  }
  std::vector<std::string> AlsTexte() const {  // "1|DK|300,00"
    std::vector<std::string> texte;
    for (const value_type& zellen : *this) {
      std::string& text = texte.emplace_back();
      for (const std::string& zelle : zellen) text += (&zelle == zellen.data() ? "" : "|") + zelle;
    }
    return texte;
  }
  bool ZeigtSchluessel() const {  // of a text, in the place of the text
    return std::regex_search(html.substr(html.find("<body")), std::regex(">[^<{]*[A-Za-z]_[A-Za-z]"));
  }

  std::string html;
};

// All texts of any report in their order, each behind a bar: "|Stück|4|Geliefert|3"
inline std::string ReportText(const Y_Report& report) {
  const std::string html = ReportZeilen(report).html;
  std::string text;
  for (std::size_t at = html.find("<body"); (at = html.find('>', at)) != html.npos;) {
    const std::string teil = html.substr(at + 1, html.find('<', at) - at - 1);
    if (teil.find_first_not_of(" \r\n") != teil.npos) text += "|" + teil;
    ++at;
  }
  return text;
}

// While it lives the user has all rights, also that to see what materials cost.
class MitEinkaufsPreisen {
 public:
  MitEinkaufsPreisen() { YGetSettings().Install(std::make_unique<AlleRechte>()); }
  MitEinkaufsPreisen(const MitEinkaufsPreisen&) = delete;
  ~MitEinkaufsPreisen() { YGetSettings().Install(std::unique_ptr<Y_CentralAccessManager>()); }

 private:
  struct AlleRechte : Y_CentralAccessManager {
    bool GetAccess(const Y_LStringW&, const Y_LStringW&) const override { return true; }
  };
};

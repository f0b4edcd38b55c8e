/*
 * Unzips an .xlsx file and resolves each cell to its text and number format. Cells refer by index
 * to shared strings and cell formats, so those parts are read before the sheets.
 */
#include "support/Workbook.h"

#include <fstream>
#include <iterator>
#include <pugixml.hpp>
#include <stdexcept>

#include "platform/screen/YUnzip.h"

namespace {
// The children of a node in one part, in order.
std::vector<pugi::xml_node> Children(pugi::xml_document& part, const std::string& text, const char* path) {
  // Keeps text that is only blanks. The nodes returned point into part, so loading it again ends
  // them.
  part.load_string(text.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  const auto children = part.select_node(path).node().children();
  return {children.begin(), children.end()};
}
}  // namespace

Workbook::Workbook(const Y_FileName& file) {
  std::ifstream stream(file.GetFileName().ToUtf8(), std::ios::binary);
  std::map<std::string, std::string> parts = YUnzip(std::string{std::istreambuf_iterator<char>(stream), {}});
  if (parts.empty()) throw std::runtime_error("no workbook: " + file.GetFileName().ToUtf8());
  pugi::xml_document book, strings, styles, numberFormats, sheet;
  const auto texts = Children(strings, parts["xl/sharedStrings.xml"], "/sst");
  const auto cellFormats = Children(styles, parts["xl/styles.xml"], "/styleSheet/cellXfs");
  // Built-in formats, which a file does not spell out; its own are added below.
  std::map<std::string, std::string> patterns{{"1", "0"}, {"2", "0.00"}, {"3", "#,##0"}, {"4", "#,##0.00"}};
  for (const auto& format : Children(numberFormats, parts["xl/styles.xml"], "/styleSheet/numFmts")) {
    patterns[format.attribute("numFmtId").value()] = format.attribute("formatCode").value();
  }
  int number = 0;
  for (const auto& entry : Children(book, parts["xl/workbook.xml"], "/workbook/sheets")) {
    auto& cells = sheets[entry.attribute("name").value()];
    // The part is found by the sheet's place in the list, counted from 1.
    const std::string text = parts["xl/worksheets/sheet" + std::to_string(++number) + ".xml"];
    for (const auto& row : Children(sheet, text, "/worksheet/sheetData")) {
      for (const auto& cell : row.children()) {
        const bool isText = std::string_view(cell.attribute("t").value()) == "s";
        const std::string value = cell.child_value("v");
        // A cell without a style reads as index 0. An id without a pattern gives an empty format.
        cells[cell.attribute("r").value()] = {
            isText ? texts.at(std::stoul(value)).child_value("t") : value,
            patterns[cellFormats.at(cell.attribute("s").as_uint()).attribute("numFmtId").value()], isText};
      }
    }
  }
}

#include "support/Workbook.h"

#include <zlib.h>

#include <fstream>
#include <iterator>
#include <pugixml.hpp>
#include <stdexcept>

namespace {
std::uint32_t Number(const std::string& bytes, std::size_t at, int count) {
  std::uint32_t value = 0;
  while (count-- > 0) value = value << 8 | std::uint8_t(bytes.at(at + count));
  return value;
}

std::string Inflate(const std::string& packed, std::size_t size) {
  std::string text(size, '\0');
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  stream.next_out = reinterpret_cast<Bytef*>(text.data());
  stream.avail_out = uInt(size);
  inflateInit2(&stream, -MAX_WBITS);
  const int result = inflate(&stream, Z_FINISH);
  inflateEnd(&stream);
  if (result != Z_STREAM_END) throw std::runtime_error("damaged workbook");
  return text;
}

std::map<std::string, std::string> Unzip(const Y_FileName& name) {
  std::ifstream file(name.GetFileName().ToUtf8(), std::ios::binary);
  const std::string bytes{std::istreambuf_iterator<char>(file), {}};
  const std::size_t end = bytes.rfind("PK\5\6");
  if (end == bytes.npos) throw std::runtime_error("no workbook: " + name.GetFileName().ToUtf8());
  std::map<std::string, std::string> parts;
  std::size_t at = Number(bytes, end + 16, 4);
  for (std::uint32_t count = Number(bytes, end + 10, 2); count > 0; --count) {
    const std::uint32_t nameLength = Number(bytes, at + 28, 2), local = Number(bytes, at + 42, 4);
    const std::size_t data = local + 30 + Number(bytes, local + 26, 2) + Number(bytes, local + 28, 2);
    const std::string packed = bytes.substr(data, Number(bytes, at + 20, 4));
    const bool isPacked = Number(bytes, at + 10, 2) != 0;
    parts[bytes.substr(at + 46, nameLength)] = isPacked ? Inflate(packed, Number(bytes, at + 24, 4)) : packed;
    at += 46 + nameLength + Number(bytes, at + 30, 2) + Number(bytes, at + 32, 2);
  }
  return parts;
}

// The children of a node in one part, in order.
std::vector<pugi::xml_node> Children(pugi::xml_document& part, const std::string& text, const char* path) {
  part.load_string(text.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  const auto children = part.select_node(path).node().children();
  return {children.begin(), children.end()};
}
}  // namespace

Workbook::Workbook(const Y_FileName& file) {
  std::map<std::string, std::string> parts = Unzip(file);
  pugi::xml_document book, strings, styles, numberFormats, sheet;
  const auto texts = Children(strings, parts["xl/sharedStrings.xml"], "/sst");
  const auto cellFormats = Children(styles, parts["xl/styles.xml"], "/styleSheet/cellXfs");
  std::map<std::string, std::string> patterns{{"1", "0"}, {"2", "0.00"}, {"3", "#,##0"}, {"4", "#,##0.00"}};
  for (const auto& format : Children(numberFormats, parts["xl/styles.xml"], "/styleSheet/numFmts")) {
    patterns[format.attribute("numFmtId").value()] = format.attribute("formatCode").value();
  }
  int number = 0;
  for (const auto& entry : Children(book, parts["xl/workbook.xml"], "/workbook/sheets")) {
    auto& cells = sheets[entry.attribute("name").value()];
    const std::string text = parts["xl/worksheets/sheet" + std::to_string(++number) + ".xml"];
    for (const auto& row : Children(sheet, text, "/worksheet/sheetData")) {
      for (const auto& cell : row.children()) {
        const bool isText = std::string_view(cell.attribute("t").value()) == "s";
        const std::string value = cell.child_value("v");
        cells[cell.attribute("r").value()] = {
            isText ? texts.at(std::stoul(value)).child_value("t") : value,
            patterns[cellFormats.at(cell.attribute("s").as_uint()).attribute("numFmtId").value()], isText};
      }
    }
  }
}

#include "platform/screen/YUnzip.h"

#include <zlib.h>

namespace {
bool Inflate(std::string_view packed, std::string& text) {  // text has the size that is expected
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  stream.next_out = reinterpret_cast<Bytef*>(text.data());
  stream.avail_out = uInt(text.size());
  const bool whole = inflateInit2(&stream, -MAX_WBITS) == Z_OK && inflate(&stream, Z_FINISH) == Z_STREAM_END;
  inflateEnd(&stream);
  return whole;
}
}  // namespace

// The offsets are those of the format. The directory's end has the count at 10 and its place at 16. An entry has the
// method at 10, both sizes at 20 and 24, the lengths of name, extra field and remark from 28 on, and the place of the
// file's head at 42, where name and extra field may have other lengths.
std::map<std::string, std::string> YUnzip(std::string_view bytes) {
  bool whole = true;
  const auto part = [&](std::size_t at, std::size_t size) {
    whole = whole && at + size <= bytes.size();
    return whole ? bytes.substr(at, size) : std::string_view();
  };
  const auto number = [&](std::size_t at, std::size_t size) {
    std::size_t value = 0, shift = 0;
    for (const char byte : part(at, size)) value |= std::size_t(std::uint8_t(byte)) << 8 * shift++;
    return value;
  };
  const std::size_t end = bytes.rfind("PK\5\6");  // of the directory, which has an entry for each file
  if (end == bytes.npos) return {};
  std::map<std::string, std::string> files;
  std::size_t entry = number(end + 16, 4);
  for (std::size_t count = number(end + 10, 2); whole && count > 0; --count) {
    const std::size_t nameLength = number(entry + 28, 2), head = number(entry + 42, 4);
    const auto packed = part(head + 30 + number(head + 26, 2) + number(head + 28, 2), number(entry + 20, 4));
    std::string& file = files[std::string(part(entry + 46, nameLength))];
    file.resize(number(entry + 24, 4));
    if (number(entry + 10, 2) == 0) file = packed;
    else whole = whole && Inflate(packed, file);
    entry += 46 + nameLength + number(entry + 30, 2) + number(entry + 32, 2);
  }
  if (!whole) files.clear();
  return files;
}

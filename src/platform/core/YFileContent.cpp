/*
 * Reads whole files into memory, brings their text to UTF-8, and writes files by way of a
 * temporary neighbour. Reading goes through zlib, which unpacks gzip and passes other content on
 * as it is, up to a limit drawn from the size on disk. A writer is used in the order Open, Write
 * as often as needed, Close; Close reports what went wrong in between and puts the new file in
 * place only if nothing did.
 */
#include "platform/core/YFileContent.h"

#include <zlib.h>

#include <cerrno>
#include <filesystem>

#include "platform/core/YError.h"
#include "platform/core/YGuid.h"
#include "platform/core/YUtf8.h"

static bool Fail(Y_Error& error, const std::string& path, const char* reason) {
  return YFail(error, L"YCORE_ERR_FILE", {Y_LStringW::FromUtf8(path), Y_LStringW::FromUtf8(reason)});
}

// A packed file may grow as real texts do, not without end: else a few bytes could fill the memory.
static std::size_t LongestContent(std::uintmax_t size) {
  constexpr std::uintmax_t longest = 1 << 28, always = 1 << 26, growth = 100;
  // 1 MB on disk may become 100 MB, 10 KB may still become 64 MB, and 5 MB stops at 256 MB. Taking
  // the minimum first keeps the product from overflowing when the size is unknown and thus the
  // largest number.
  return std::clamp(std::min(size, longest) * growth, always, longest);
}

bool YReadFile(const Y_FileName& file, std::string& bytes, Y_Error& error) {
  bytes.clear();
  const std::string path = file.GetFileName().ToUtf8();
  std::error_code unknown;
  const std::uintmax_t size = std::filesystem::file_size(path, unknown);  // the largest number, if that is unknown
  const std::size_t longest = LongestContent(size), step = std::clamp<std::uintmax_t>(size, 1 << 12, 1 << 18);
  // zlib can fail without setting errno; an old value would then be reported as the reason.
  errno = 0;
  const std::unique_ptr<gzFile_s, int (*)(gzFile)> stream(gzopen(path.c_str(), "rb"), gzclose);
  if (!stream) return Fail(error, path, std::strerror(errno));
  // zlib accepts a buffer size only before the first read.
  gzbuffer(stream.get(), step);
  const auto part = std::make_unique_for_overwrite<char[]>(step);
  int count = 0;
  // Content of exactly the longest size gets one more read, which finds the end. So the loop is
  // left with a positive count only when the limit has been passed.
  while (bytes.size() <= longest && (count = gzread(stream.get(), part.get(), unsigned(step))) > 0)
    bytes.append(part.get(), std::size_t(count));
  if (count <= 0) {
    int code = Z_OK;
    const char* reason = gzerror(stream.get(), &code);
    // A gzip file that breaks off also ends with count 0, but zlib then reports an error, so the
    // end alone is not proof of success.
    if (count == 0 && code == Z_OK) return true;
    bytes.clear();
    return Fail(error, path, code == Z_ERRNO ? std::strerror(errno) : reason);
  }
  bytes = {};
  return Fail(error, path, std::strerror(EFBIG));
}

// ---- Encodings

static void AppendUtf8(std::string& text, char32_t c) {
  char bytes[4];
  text.append(bytes, YPutUtf8(bytes, c));
}

static std::string Windows1252ToUtf8(std::string_view bytes) {
  static constexpr char16_t from0x80[] = {0x20AC, 0xFFFD, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                          0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0xFFFD, 0x017D, 0xFFFD,
                                          0xFFFD, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                          0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0xFFFD, 0x017E, 0x0178};
  std::string text;
  text.reserve(bytes.size() + bytes.size() / 8);
  // Outside 0x80 to 0x9F a byte is its own Unicode number, as 0xE4 is U+00E4; only this range
  // needs the table.
  for (const unsigned char c : bytes) AppendUtf8(text, c >= 0x80 && c < 0xA0 ? from0x80[c - 0x80] : char32_t(c));
  return text;
}

static std::string Utf16ToUtf8(std::string_view bytes, bool bigEndian) {
  std::string text;
  text.reserve(bytes.size());
  const auto unit = [&](std::size_t i) {
    const auto first = std::uint8_t(bytes[i]), second = std::uint8_t(bytes[i + 1]);
    return char32_t(bigEndian ? first << 8 | second : second << 8 | first);
  };
  // A single byte left over at the end is dropped.
  for (std::size_t i = 0; i + 1 < bytes.size(); i += 2) {
    char32_t c = unit(i);
    if (c >= 0xD800 && c < 0xE000) {
      const char32_t low = c < 0xDC00 && i + 3 < bytes.size() ? unit(i + 2) : 0;
      const bool isPair = low >= 0xDC00 && low < 0xE000;
      // 0xD83D with 0xDE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. A half without its partner
      // becomes U+FFFD, and only that unit is used up, so the character after it survives.
      c = isPair ? 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
      if (isPair) i += 2;
    }
    AppendUtf8(text, c);
  }
  return text;
}

static bool IsUtf8(std::string_view text) {  // also with a character here and there that a program has cut in half
  // Each valid character beyond ASCII adds one and each stray byte takes one away. Two whole
  // characters and one lone lead byte give 1, so UTF-8; a single 0xE4 before an ASCII letter gives
  // -1, so not. Pure ASCII stays at 0 and passes.
  int more = 0;
  for (std::size_t i = 0; i < text.size();) {
    const auto lead = std::uint8_t(text[i]);
    if (lead < 0x80) {  // nearly all
      ++i;
      continue;
    }
    const std::size_t length = lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    const std::string_view rest = text.substr(i + 1, length - 1);
    // 0xC0 and 0xC1 could only begin needlessly long forms, and a lead above 0xF4 lies beyond the
    // last Unicode character.
    const bool valid = lead >= 0xC2 && lead <= 0xF4 && rest.size() == length - 1 &&
                       std::ranges::all_of(rest, [](char c) { return (c & 0xC0) == 0x80; });
    more += valid ? 1 : -1;
    i += valid ? length : 1;
  }
  return more >= 0;
}

std::string YTextToUtf8(std::string bytes) {
  if (bytes.starts_with("\xEF\xBB\xBF")) return bytes.erase(0, 3);
  if (bytes.starts_with("\xFF\xFE")) return Utf16ToUtf8(std::string_view(bytes).substr(2), false);
  if (bytes.starts_with("\xFE\xFF")) return Utf16ToUtf8(std::string_view(bytes).substr(2), true);
  if (!IsUtf8(bytes)) return Windows1252ToUtf8(bytes);
  return bytes;
}

// ---- Writing

Y_FileWriter::~Y_FileWriter() {
  // Null once Close has run or if Open failed. Otherwise the writing was given up, and only the
  // temporary file goes.
  if (!m_stream) return;
  std::fclose(m_stream);
  std::remove(m_newPath.c_str());
}

bool Y_FileWriter::Open(const Y_FileName& file, Y_Error& error) {
  m_path = file.GetFileName().ToUtf8();
  // The same folder also keeps the rename in Close within one file system.
  m_newPath =
      (file.GetDir() + L"~" + Y_Guid().ToKString()).ToUtf8();  // the file's own name may be the longest possible
  m_stream = std::fopen(m_newPath.c_str(), "wb");
  m_reason = 0;
  return m_stream || Fail(error, m_path, std::strerror(errno));
}

void Y_FileWriter::Write(std::string_view bytes) {
  // Needs a successful Open before it. Only the first reason is kept, as later failures may merely
  // follow from it.
  if (std::fwrite(bytes.data(), 1, bytes.size(), m_stream) < bytes.size() && !m_reason) m_reason = errno;
}

bool Y_FileWriter::Close(Y_Error& error) {
  if (!m_stream) return false;
  // Brings back the reason of the first failed Write; if there was none, fclose or rename sets its
  // own.
  errno = m_reason;
  // Must be asked before fclose, after which the stream is gone.
  const bool hasFailed = std::ferror(m_stream) != 0;
  // The exchange keeps the destructor from closing again. fclose writes out the buffer, so a full
  // disk may show only here.
  const bool isWritten = std::fclose(std::exchange(m_stream, nullptr)) == 0 && !hasFailed;
  if (isWritten && std::rename(m_newPath.c_str(), m_path.c_str()) == 0) return true;
  const int reason = errno ? errno : EIO;
  std::remove(m_newPath.c_str());
  return Fail(error, m_path, std::strerror(reason));
}

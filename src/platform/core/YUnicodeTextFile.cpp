/*
 * Reads a file whole, converts it to UTF-8 and hands it out line by line, or passes lines to a
 * writer that Close completes. Open begins with Close, so one object can serve several files in
 * turn.
 */
#include "platform/core/YUnicodeTextFile.h"

#include "platform/core/YErrorHandler.h"

bool Y_UnicodeTextFile::Open(const Y_FileName& file, AT_Mode mode, Y_Error& error) {
  Close();
  if (mode == Write) {
    if (!m_writer.Open(file, error)) return false;
    m_writer.Write("\xEF\xBB\xBF");  // says that it is UTF-8
    return true;
  }
  std::string bytes;
  if (!YReadFile(file, bytes, error)) return false;
  m_text = YTextToUtf8(std::move(bytes));
  return true;
}

bool Y_UnicodeTextFile::ReadLine(Y_LStringW& line) {
  if (m_pos >= m_text.size()) return false;
  const std::size_t end = std::min(m_text.find_first_of("\r\n", m_pos), m_text.size());
  line = Y_LStringW::FromUtf8(std::string_view(m_text).substr(m_pos, end - m_pos));
  // Steps over CR LF as one line end and over a single CR or LF as well: in "a\r\nb" end is 1 and
  // the next line starts at 3. A last line without an end is still delivered, and an end after it
  // adds no empty line.
  m_pos = end + (m_text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
  return true;
}

bool Y_UnicodeTextFile::WriteLine(const Y_LStringW& line) {
  if (!m_writer.IsOpen()) return false;
  m_writer.Write(line.ToUtf8() + "\r\n");
  return true;
}

bool Y_UnicodeTextFile::Close() {
  m_text = {};
  m_pos = 0;
  if (!m_writer.IsOpen()) return true;
  Y_Error error;
  return m_writer.Close(error) || YReportError(error);
}

void Y_UnicodeTextFile::ReadDictionary(const Y_FileName& file, Y_StringKeyValueMap& table) {
  Y_UnicodeTextFile lines;
  Y_Error error;
  // A missing file is passed over in silence. After a failed Open the text is empty, so the loop
  // does not run.
  if (!lines.Open(file, Read, error) && file.Exists()) YReportError(error);
  for (Y_LStringW line; lines.ReadLine(line);)
    if (const Y_String_Array parts = StringToTokenList(line, L'|'); parts.size() == 2)
      table.emplace(parts[0], parts[1]);
}

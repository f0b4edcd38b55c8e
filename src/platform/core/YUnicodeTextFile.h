#pragma once
#include "platform/core/YFileContent.h"
#include "platform/core/YMap.h"
#include "platform/fwd.h"

// Written as UTF-8 with a mark and lines ending in CR LF; the file is replaced at Close, a failure leaves the old one.
class Y_UnicodeTextFile {
 public:
  enum AT_Mode { Read = 257, Write = 1026 };  // Write replaces an existing file
  bool Open(const Y_FileName& file, AT_Mode mode, Y_Error& error);
  bool ReadLine(Y_LStringW& line);  // false at the end
  bool WriteLine(const Y_LStringW& line);
  void ToBof() { m_pos = 0; }  // back to the first line
  bool Close();                // false when something could not be written. Without it the old file stays.

  // Adds the lines "key|value" of a file that may be missing. A key that the table has stays as it is.
  static void ReadDictionary(const Y_FileName& file, Y_StringKeyValueMap& table);

 private:
  std::string m_text;  // of a file that is read
  std::size_t m_pos = 0;
  Y_FileWriter m_writer;
};

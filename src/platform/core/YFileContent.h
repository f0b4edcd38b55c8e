#pragma once
#include <cstdio>

#include "platform/core/YFileName.h"
#include "platform/fwd.h"

// Whole files: read with a limit and whatever their encoding, written so that no reader ever meets half a file.

// Plain or gzip, at most 256 MB; what was packed at most 64 MB or 100 times the size of the file.
bool YReadFile(const Y_FileName& file, std::string& bytes, Y_Error& error);
// UTF-8 or UTF-16 by mark, else UTF-8 when most of it is valid, else Windows-1252.
std::string YTextToUtf8(std::string bytes);

class Y_FileWriter {  // writes beside the file, which Close replaces
 public:
  Y_FileWriter() = default;
  ~Y_FileWriter();  // without Close the file stays as it was
  Y_FileWriter(const Y_FileWriter&) = delete;
  bool Open(const Y_FileName& file, Y_Error& error);
  void Write(std::string_view bytes);  // a failure shows at Close
  bool Close(Y_Error& error);
  bool IsOpen() const { return m_stream != nullptr; }

 private:
  std::string m_path, m_newPath;
  std::FILE* m_stream = nullptr;
  int m_reason = 0;  // why the first Write failed, as errno says
};

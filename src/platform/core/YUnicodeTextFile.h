#pragma once
#include "platform/fwd.h"

class Y_UnicodeTextFile {
 public:
  enum AT_Mode { Read = 257, Write = 1026 };           // Write replaces an existing file
  bool Open(const Y_FileName& file, AT_Mode mode, Y_Error& error);
  bool ReadLine(Y_LStringW& line);                     // false at the end
  bool WriteLine(const Y_LStringW& line);
  void ToBof();                                        // back to the first line
  bool Close();  // false when something could not be written; the destructor closes too
};

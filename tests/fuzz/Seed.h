#pragma once
#include <fstream>
#include <string>

// A first sample that the library itself has just written, so that it never goes out of date. It goes into the folder
// of findings, the first one on the command line. For LLVMFuzzerInitialize.
inline int WriteSeed(char** argv, const std::string& name, const std::string& bytes) {
  while (*++argv && **argv == '-') continue;
  if (*argv) std::ofstream(std::string(*argv) + "/" + name, std::ios::binary) << bytes;
  return 0;
}

#pragma once
#include "platform/fwd.h"

struct Y_SourceLocation {  // std::source_location, which Debian 12's clang does not have
  const char* file;
  const char* function;
  int line;
  static constexpr Y_SourceLocation Current(const char* file = __builtin_FILE(),
                                            const char* function = __builtin_FUNCTION(), int line = __builtin_LINE()) {
    return {file, function, line};
  }
  constexpr std::string_view FileName() const {  // without its folders
    const std::string_view path = file;
    return path.substr(path.rfind('/') + 1);
  }
};

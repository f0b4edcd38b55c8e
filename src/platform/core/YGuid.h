#pragma once
#include "platform/core/YLStringW.h"

class Y_Guid {  // 16 bytes
 public:
  Y_Guid();                      // a new random one
  Y_LStringW ToKString() const;  // 36 characters, lower case, with hyphens

 private:
  std::array<std::uint8_t, 16> m_bytes;
};

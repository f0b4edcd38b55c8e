#pragma once
#include <cstdint>

// One character as UTF-8. Whether it is a character at all, the caller has looked.
constexpr int YUtf8Size(char32_t c) { return c < 0x80 ? 1 : c < 0x800 ? 2 : c < 0x10000 ? 3 : 4; }
inline char* YPutUtf8(char* at, char32_t c) {  // answers the place behind it
  const int following = YUtf8Size(c) - 1;
  constexpr std::uint8_t lead[] = {0, 0xC0, 0xE0, 0xF0};
  *at++ = char(lead[following] | c >> (6 * following));
  for (int i = following - 1; i >= 0; --i) *at++ = char(0x80 | (c >> (6 * i) & 0x3F));
  return at;
}

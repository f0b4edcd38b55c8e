/*
 * Fills 16 bytes from the system's random source and writes them as hyphenated hexadecimal text.
 */
#include "platform/core/YGuid.h"

#include <random>

Y_Guid::Y_Guid() {
  std::random_device random;
  for (std::uint8_t& byte : m_bytes) byte = std::uint8_t(random());
  m_bytes[6] = (m_bytes[6] & 0x0F) | 0x40;  // version 4: random
  // The top two bits become 10, the variant of RFC 4122: 0xFF turns into 0xBF.
  m_bytes[8] = (m_bytes[8] & 0x3F) | 0x80;
}

Y_LStringW Y_Guid::ToKString() const {
  wchar_t text[36], *at = text;
  for (int i = 0; i < 16; ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) *at++ = L'-';
    *at++ = L"0123456789abcdef"[m_bytes[i] >> 4];
    *at++ = L"0123456789abcdef"[m_bytes[i] & 15];
  }
  return Y_LStringW(std::wstring_view(text, 36));
}

/*
 * Converts bytes to Base64 text and back, both ways through a 24-bit group that holds three bytes
 * or four digits of six bits.
 */
#include "platform/core/YBase64.h"

static constexpr std::string_view s_digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string YToBase64(std::span<const std::uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    std::uint32_t group = bytes[i] << 16;
    if (count > 1) group |= bytes[i + 1] << 8;
    if (count > 2) group |= bytes[i + 2];
    for (std::size_t digit = 0; digit < 4; ++digit) {
      // One byte fills two digits and two bytes fill three: the single byte 0x4D makes the group
      // 0x4D0000, digits 19 and 16, and so TQ==.
      text += digit <= count ? s_digits[group >> (18 - 6 * digit) & 63] : '=';
    }
  }
  return text;
}

std::optional<std::vector<std::uint8_t>> YFromBase64(std::string_view text) {
  static const std::array<std::int8_t, 256> values = [] {
    std::array<std::int8_t, 256> table;
    table.fill(-1);
    for (std::size_t i = 0; i < s_digits.size(); ++i) table[std::uint8_t(s_digits[i])] = std::int8_t(i);
    return table;
  }();
  std::vector<std::uint8_t> bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t group = 0;
  int digits = 0, padding = 0;
  for (const char c : text) {
    if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
    const int value = c == '=' ? 0 : values[std::uint8_t(c)];
    padding += c == '=';
    // After the first = only one more may follow, so padding cannot stand inside the text.
    if (value < 0 || (padding && c != '=') || padding > 2) return std::nullopt;
    group = group << 6 | std::uint32_t(value);
    if (++digits % 4) continue;
    // Each = entered the group as zero bits and costs one byte: TQ== gives 3 - 2 = 1.
    for (int i = 0; i < 3 - padding; ++i) bytes.push_back(std::uint8_t(group >> (16 - 8 * i)));
    group = 0;
  }
  if (digits % 4) return std::nullopt;
  return bytes;
}

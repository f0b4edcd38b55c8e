#pragma once
#include "platform/fwd.h"

// Bytes as text, as in XML files and HTML pages.
std::string YToBase64(std::span<const std::uint8_t> bytes);
std::optional<std::vector<std::uint8_t>> YFromBase64(std::string_view text);  // ignores blanks; nothing: malformed

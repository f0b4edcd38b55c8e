#pragma once
#include "platform/core/YLStringW.h"

// Names that come again and again while a tree is read: all items of one name share one text.
class Y_NamePool {
 public:
  const Y_LStringW& Get(std::string_view utf8) {
    std::uint32_t hash = 0;
    for (const char c : utf8) hash = hash * 31 + std::uint8_t(c);
    Entry& entry = m_entries[hash % s_size];
    if (entry.utf8 != utf8) entry = {std::string(utf8), Y_LStringW::FromUtf8(utf8)};
    return entry.name;
  }

 private:
  struct Entry {
    std::string utf8;
    Y_LStringW name;
  };
  static constexpr std::size_t s_size = 128;
  std::vector<Entry> m_entries = std::vector<Entry>(s_size);
};

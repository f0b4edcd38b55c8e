#pragma once
#include "platform/core/YLStringW.h"

// Names that come again and again while a tree is read: all items of one name share one text.
class Y_NamePool {
 public:
  const Y_LStringW& Get(std::string_view utf8) {
    Entry& entry = m_entries[std::hash<std::string_view>()(utf8) % m_entries.size()];
    if (entry.utf8 != utf8) entry = {std::string(utf8), Y_LStringW::FromUtf8(utf8)};
    return entry.name;
  }

 private:
  struct Entry {
    std::string utf8;
    Y_LStringW name;
  };
  std::vector<Entry> m_entries = std::vector<Entry>(128);
};

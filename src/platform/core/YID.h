#pragma once
#include "platform/core/YLStringW.h"

// Identifies documents, entries, lines and master-data records.
class Y_ID {
 public:
  constexpr Y_ID() = default;  // the empty id: value 0
  constexpr explicit Y_ID(std::int64_t value) : m_value(value) {}
  constexpr bool IsValid() const { return m_value != 0; }
  constexpr std::int64_t ToInt64() const { return m_value; }
  Y_LStringW ToString() const;                    // decimal
  bool FromString(const Y_LStringW& text);        // false: no number, the id becomes empty
  auto operator<=>(const Y_ID&) const = default;  // as signed numbers
  Y_ARCHIVE_OPS

 private:
  std::int64_t m_value = 0;
};
template <>
struct std::hash<Y_ID> {  // ids ascend by session and counter: mix them
  std::size_t operator()(Y_ID id) const noexcept {
    const auto x = std::uint64_t(id.ToInt64()) * 0x9E3779B97F4A7C15u;
    return x ^ (x >> 32);
  }
};

#pragma once
#include <atomic>

#include "platform/core/YClass.h"
#include "platform/fwd.h"

// Every text, key and class name. A literal is referred to, never copied; a text made at run time is shared by
// its copies through an atomic count in front of its characters.
class Y_LStringW {
 public:
  constexpr Y_LStringW() noexcept = default;
  constexpr Y_LStringW(const Y_LStringW& other) noexcept
      : m_text(other.m_text), m_length(other.m_length), m_owned(other.m_owned) {
    if (m_owned) AddRef();
  }
  constexpr Y_LStringW(Y_LStringW&& other) noexcept
      : m_text(other.m_text), m_length(other.m_length), m_owned(other.m_owned) {
    other.Forget();
  }
  constexpr Y_LStringW& operator=(Y_LStringW other) noexcept {
    Swap(other);
    return *this;
  }
  constexpr ~Y_LStringW() {
    if (m_owned) Release();
  }  // constexpr, so that tables of texts can be constants
  // Every constant array is taken for a literal. One that does not last goes in as a std::wstring_view, to be copied.
  template <std::size_t N>
  constexpr Y_LStringW(const wchar_t (&literal)[N]) noexcept : m_text(literal), m_length(int(N) - 1) {}
  template <std::size_t N>
  Y_LStringW(wchar_t (&buffer)[N]) : Y_LStringW(std::wstring_view(buffer)) {}  // copies up to the closing zero
  template <std::size_t N>
  Y_LStringW(wchar_t (&&buffer)[N]) : Y_LStringW(buffer) {}  // of a function that returns it: no literal either
  explicit Y_LStringW(std::wstring_view text);               // one allocation: 12 bytes + 4 for each character
  static Y_LStringW FromUtf8(std::string_view text);         // what is no UTF-8 becomes U+FFFD
  std::string ToUtf8() const;
  int Utf8Length() const noexcept;  // its bytes; WriteUtf8 fills exactly as many
  void WriteUtf8(std::span<char> target) const noexcept;

  constexpr int Length() const noexcept { return m_length; }
  constexpr bool IsEmpty() const noexcept { return m_length == 0; }
  constexpr const wchar_t* c_str() const noexcept { return m_text; }
  constexpr operator std::wstring_view() const noexcept { return {m_text, std::uint32_t(m_length)}; }

  Y_LStringW& operator+=(std::wstring_view text);                // in place while nobody shares the text
  void Replace(std::wstring_view what, std::wstring_view with);  // every occurrence
  Y_LStringW ToLower() const;
  Y_LStringW ToUpper() const;
  int Compare(const Y_LStringW& other) const noexcept;  // below 0, 0, above 0; by code point
  int CompareNoCase(const Y_LStringW& other) const noexcept;
  bool ToInt64(std::int64_t& value) const;  // false: not wholly a decimal number that fits
  bool ToDouble(double& value, wchar_t decimalSeparator = L'.') const;
  Y_ARCHIVE_OPS

 private:
  constexpr void Forget() noexcept {
    m_text = L"";
    m_length = 0;
    m_owned = false;
  }
  constexpr void Swap(Y_LStringW& other) noexcept {
    std::swap(m_text, other.m_text);
    std::swap(m_length, other.m_length);
    std::swap(m_owned, other.m_owned);
  }

  struct Head {  // in front of the characters of a counted text
    std::atomic<std::int32_t> references;
    std::int32_t capacity;  // characters, without the closing zero
  };
  Head* GetHead() const noexcept { return reinterpret_cast<Head*>(const_cast<wchar_t*>(m_text)) - 1; }
  void AddRef() const noexcept { GetHead()->references.fetch_add(1, std::memory_order_relaxed); }
  void Release() noexcept {  // nobody else can count up a text that only we have
    Head* head = GetHead();
    if (head->references.load(std::memory_order_acquire) == 1 ||
        head->references.fetch_sub(1, std::memory_order_acq_rel) == 1)
      Free();
  }
  void Free() noexcept;
  wchar_t* MakeRoom(std::size_t capacity);  // in an empty text; Close ends what was written there
  void Close(const wchar_t* end) noexcept;

  const wchar_t* m_text = L"";
  std::int32_t m_length = 0;
  bool m_owned = false;  // a counted text of our own, else a literal
};
Y_LStringW operator+(const Y_LStringW& left, const Y_LStringW& right);
inline bool operator==(const Y_LStringW& left, const Y_LStringW& right) noexcept {
  if (left.Length() != right.Length()) return false;
  return left.c_str() == right.c_str() || std::wstring_view(left) == std::wstring_view(right);
}
inline bool operator==(const Y_LStringW& left, const wchar_t* right) noexcept {
  return std::wstring_view(left) == right;
}
inline std::strong_ordering operator<=>(const Y_LStringW& left, const Y_LStringW& right) noexcept {
  return left.Compare(right) <=> 0;
}
template <>
struct std::hash<Y_LStringW> {
  std::size_t operator()(const Y_LStringW& text) const noexcept { return std::hash<std::wstring_view>()(text); }
};

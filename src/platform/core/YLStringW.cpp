/*
 * Implements texts that either refer to a literal or share a counted block of memory. A new block
 * takes two steps: MakeRoom provides it, and Close sets the final zero and the length once the
 * characters are written. Replace builds a new text and swaps it in; += does so only if its block
 * is shared, too small or a literal. The conversions to UTF-8, the case tables and the reading of
 * numbers work on single characters and rely on a wchar_t that holds a whole code point.
 */
#include "platform/core/YLStringW.h"

#include <charconv>
#include <cwchar>
#include <limits>

#include "platform/core/YCharacters.h"
#include "platform/core/YObject.h"
#include "platform/core/YUtf8.h"

void Y_LStringW::Free() noexcept { ReleaseMemory(GetHead()); }

wchar_t* Y_LStringW::MakeRoom(std::size_t capacity) {
  // 536870911 characters of four bytes each make 2147483644 bytes, which still fits an int.
  constexpr int most = std::numeric_limits<std::int32_t>::max() / 4;  // so that the bytes in UTF-8 can be counted, too
  if (capacity > std::size_t(most)) throw std::bad_alloc();
  void* memory = GetMemory(sizeof(Head) + (capacity + 1) * sizeof(wchar_t));
  // The characters begin right behind the Head, where GetHead steps back from.
  m_text = reinterpret_cast<wchar_t*>(new (memory) Head{1, std::int32_t(capacity)} + 1);
  m_owned = true;
  return const_cast<wchar_t*>(m_text);
}

void Y_LStringW::Close(const wchar_t* end) noexcept {
  const_cast<wchar_t&>(*end) = 0;
  m_length = std::int32_t(end - m_text);
}

Y_LStringW::Y_LStringW(std::wstring_view text) {
  if (text.empty()) return;
  wchar_t* room = MakeRoom(text.size());
  Close(room + text.copy(room, text.size()));
}

Y_LStringW& Y_LStringW::operator+=(std::wstring_view text) {
  if (text.empty()) return *this;
  const std::size_t length = m_length + text.size();
  // Only a sole owner may write in place, or other texts would change with it. The acquire pairs
  // with the count going down in Release: whoever shared the block has finished reading it.
  if (m_owned && GetHead()->references.load(std::memory_order_acquire) == 1 &&
      length <= std::size_t(GetHead()->capacity)) {
    wchar_t* end = const_cast<wchar_t*>(m_text) + m_length;
    std::wmemmove(end, text.data(), text.size());  // the text may be a part of this one
    Close(end + text.size());
    return *this;
  }
  Y_LStringW sum;
  // Appending to a text that has characters reserves half as much again, so that a loop of +=
  // seldom copies: 10 and 10 characters get room for 30. The old block stays until the swap, as
  // `text` may point into it.
  wchar_t* room = sum.MakeRoom(m_length ? length + length / 2 : length);
  room += std::wstring_view(*this).copy(room, m_length);
  sum.Close(room + text.copy(room, text.size()));
  Swap(sum);
  return *this;
}

Y_LStringW operator+(const Y_LStringW& left, const Y_LStringW& right) {
  // The copy shares the block of `left`, so += has to build a new one and `left` keeps its
  // characters.
  Y_LStringW sum = left;
  sum += right;
  return sum;
}

void Y_LStringW::Replace(std::wstring_view what, std::wstring_view with) {
  std::wstring_view rest = *this;
  std::size_t found = what.empty() ? rest.npos : rest.find(what);
  if (found == rest.npos) return;
  Y_LStringW replaced;
  // The search goes on behind what was inserted, so `with` may contain `what`, as when "%" becomes
  // "%25". `rest` points into this text, which therefore stays unchanged until the swap.
  for (; found != rest.npos; found = rest.find(what)) {
    replaced += rest.substr(0, found);
    replaced += with;
    rest.remove_prefix(found + what.size());
  }
  replaced += rest;
  Swap(replaced);
}

int Y_LStringW::Compare(const Y_LStringW& other) const noexcept { return std::wstring_view(*this).compare(other); }

Y_LStringW YTrim(std::wstring_view text, std::wstring_view blanks) {
  // If there are only blanks, min turns npos into the length and the rest is empty; then npos + 1
  // below gives 0.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return Y_LStringW(text.substr(0, text.find_last_not_of(blanks) + 1));
}

// ------------------------------------------------------------------------------------------------ UTF-8

namespace {
constexpr wchar_t s_unreadable = 0xFFFD;

// From D800 to DFFF stand the halves of UTF-16, which are no characters.
constexpr bool IsHalf(char32_t c) { return c >> 11 == 0x1B; }

// The next character of a UTF-8 text. A zero is refused as well: it would end the text for everybody who reads c_str.
wchar_t NextCharacter(const char*& at, const char* end) {
  const auto lead = std::uint8_t(*at++);
  if (lead < 0x80) return lead ? lead : s_unreadable;
  const int following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  // 80 to BF only continue a character, C0 and C1 could only begin overlong forms, and from F5 on
  // the value would exceed 10FFFF.
  if (lead < 0xC2 || lead > 0xF4) return s_unreadable;
  // The mask keeps the payload of the lead byte: 5, 4 or 3 bits. E2 82 AC gives 2, then 0x82, then
  // 0x20AC.
  wchar_t character = lead & (0x3F >> following);
  for (int i = 0; i < following; ++i, ++at) {
    // The byte that does not fit is left for the next call, as it may begin a character: C3 41
    // gives U+FFFD and then A.
    if (at == end || (*at & 0xC0) != 0x80) return s_unreadable;
    character = character << 6 | (*at & 0x3F);
  }
  // The smallest value that needs so many bytes. E0 80 AF would give 0x2F in three bytes and is
  // refused.
  constexpr wchar_t least[] = {0, 0x80, 0x800, 0x10000};
  const bool isCharacter = character >= least[following] && character <= 0x10FFFF && !IsHalf(character);
  return isCharacter ? character : s_unreadable;
}

char* WriteCharacter(char* at, wchar_t character) {
  const auto c = char32_t(character);
  return YPutUtf8(at, c == 0 || c > 0x10FFFF || IsHalf(c) ? char32_t(s_unreadable) : c);
}
}  // namespace

Y_LStringW Y_LStringW::FromUtf8(std::string_view utf8) {
  Y_LStringW text;
  if (utf8.empty()) return text;
  wchar_t* room = text.MakeRoom(utf8.size());  // at most one character a byte
  const char* at = utf8.data();
  for (const char* end = at + utf8.size(); at != end;) *room++ = NextCharacter(at, end);
  text.Close(room);
  return text;
}

int Y_LStringW::Utf8Length() const noexcept {
  std::uint32_t all = 0;
  int length = m_length;
  for (int i = 0; i < m_length; ++i) {  // without branches: the compiler takes many at once
    const auto c = std::uint32_t(m_text[i]);
    all |= c;
    length += (c >= 0x80) + 2 * (c == 0);  // a zero is written as unreadable, in three bytes
  }
  // Below 0x800 two bytes suffice. Otherwise a second pass adds the third and fourth: U+20AC
  // counts 1+1+1, U+1F600 counts 1+1+1+1. Values outside Unicode count three, the length of
  // U+FFFD.
  if (all < 0x800) return length;
  for (wchar_t c : std::wstring_view(*this)) length += (c < 0 || c >= 0x800) + (c >= 0x10000 && c <= 0x10FFFF);
  return length;
}

void Y_LStringW::WriteUtf8(std::span<char> target) const noexcept {
  char* at = target.data();
  // Relies on a target of exactly Utf8Length bytes; equal lengths then also rule out zeros.
  if (int(target.size()) == m_length) {  // every character is one byte
    for (int i = 0; i < m_length; ++i) at[i] = char(m_text[i]);
    return;
  }
  for (wchar_t c : std::wstring_view(*this)) {
    if (c > 0 && c < 0x80) *at++ = char(c);
    else at = WriteCharacter(at, c);
  }
}

std::string Y_LStringW::ToUtf8() const {
  std::string text(Utf8Length(), '\0');
  WriteUtf8(text);
  return text;
}

// ------------------------------------------------------------------------------------------------ case

namespace {
// Capital letters `step` apart, each `distance` in front of its small one. Dotted and dotless i stay as they are:
// which belongs to which depends on the language.
struct Capitals {
  wchar_t first, last;
  int step, distance;
};
// Has to stay sorted, because Lower stops at the first row that ends at or after its character. In
// a row with step 2, capitals and small letters alternate: 0x0100 becomes 0x0101, which is left
// alone.
constexpr Capitals s_capitals[] = {
    {0x00C0, 0x00D6, 1, 32},  {0x00D8, 0x00DE, 1, 32}, {0x0100, 0x012E, 2, 1},    {0x0132, 0x0136, 2, 1},  // Latin
    {0x0139, 0x0147, 2, 1},   {0x014A, 0x0176, 2, 1},  {0x0178, 0x0178, 1, -121}, {0x0179, 0x017D, 2, 1},
    {0x018F, 0x018F, 1, 202}, {0x01A0, 0x01A0, 1, 1},  {0x01AF, 0x01AF, 1, 1},    {0x01CD, 0x01DB, 2, 1},
    {0x01DE, 0x01EE, 2, 1},   {0x01F8, 0x021E, 2, 1},  {0x0222, 0x0232, 2, 1},    {0x0386, 0x0386, 1, 38},
    {0x0388, 0x038A, 1, 37},  {0x038C, 0x038C, 1, 64}, {0x038E, 0x038F, 1, 63},  // Greek
    {0x0391, 0x03A1, 1, 32},  {0x03A3, 0x03AB, 1, 32}, {0x0400, 0x040F, 1, 80},   {0x0410, 0x042F, 1, 32},
    {0x0460, 0x0480, 2, 1},   {0x048A, 0x04BE, 2, 1},  // Cyrillic
    {0x04C0, 0x04C0, 1, 15},  {0x04C1, 0x04CD, 2, 1},  {0x04D0, 0x052E, 2, 1},    {0x1E00, 0x1E94, 2, 1},
    {0x1EA0, 0x1EFE, 2, 1},  // Latin
};

bool IsCapital(wchar_t c, const Capitals& row) {
  return c >= row.first && c <= row.last && (c - row.first) % row.step == 0;
}
wchar_t Lower(wchar_t c) {
  if (c < 0x80) return c >= L'A' && c <= L'Z' ? c + 32 : c;
  if (c == L'ẞ') return L'ß';  // whose own capital is the letter itself
  for (const Capitals& row : s_capitals) {
    if (c <= row.last) return IsCapital(c, row) ? c + row.distance : c;
  }
  return c;
}
wchar_t Upper(wchar_t c) {
  if (c < 0x80) return c >= L'a' && c <= L'z' ? c - 32 : c;
  if (c == L'ς') return L'Σ';
  // Here every row may have to be tried, since the small letters are not in order: 0xFF belongs to
  // 0x0178, 121 further on.
  for (const Capitals& row : s_capitals) {
    if (IsCapital(c - row.distance, row)) return c - row.distance;
  }
  return c;
}
// For comparing only: both small sigmas count as the same letter.
wchar_t Fold(wchar_t c) { return c == L'ς' ? L'σ' : Lower(c); }

// Maps one character to one, so the length stays. A text that would not change is returned sharing
// its characters.
template <wchar_t (*Map)(wchar_t)>
Y_LStringW Mapped(const Y_LStringW& text) {
  const std::wstring_view from = text;
  if (std::all_of(from.begin(), from.end(), [](wchar_t c) { return Map(c) == c; })) return text;
  std::wstring mapped(from);
  for (wchar_t& c : mapped) c = Map(c);
  return Y_LStringW(mapped);
}
}  // namespace

Y_LStringW Y_LStringW::ToLower() const { return Mapped<Lower>(*this); }
Y_LStringW Y_LStringW::ToUpper() const { return Mapped<Upper>(*this); }

int Y_LStringW::CompareNoCase(const Y_LStringW& other) const noexcept {
  // The first pair that differs after folding decides; if there is none, the shorter text comes
  // first: "ab" against "ABC" gives -1.
  const int shorter = std::min(m_length, other.m_length);
  for (int i = 0; i < shorter; ++i) {
    if (m_text[i] == other.m_text[i]) continue;
    if (const int difference = Fold(m_text[i]) - Fold(other.m_text[i])) return difference;
  }
  return m_length - other.m_length;
}

// ------------------------------------------------------------------------------------------------ numbers

namespace {
// The whole text as a number; a plus sign may stand in front. `point` separates the decimals.
template <class Number>
bool Read(std::wstring_view text, wchar_t point, Number& value) {
  // from_chars accepts no plus sign, so one is taken off. "+-5" keeps its plus and is refused for
  // it.
  if (text.starts_with(L'+') && !text.starts_with(L"+-")) text.remove_prefix(1);
  std::string digits;
  digits.reserve(text.size());
  // Letters other than e are refused here, because from_chars would read "inf" and "nan" as
  // doubles. With a comma as `point`, a dot is refused as well.
  for (wchar_t c : text) {
    if (c == point) c = L'.';
    else if (!(YIsDigit(c) || c == L'-' || c == L'+' || c == L'e' || c == L'E')) return false;
    digits += char(c);
  }
  Number number{};
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // Reading must reach the end: as an integer, "12.5" stops at the dot and fails. `value` is set
  // only on success.
  if (error != std::errc() || end != digits.data() + digits.size()) return false;
  value = number;
  return true;
}
}  // namespace

bool Y_LStringW::ToInt64(std::int64_t& value) const { return Read(*this, L'.', value); }
bool Y_LStringW::ToDouble(double& value, wchar_t decimalSeparator) const {
  return Read(*this, decimalSeparator, value);
}

/*
 * Reads hierarchical position numbers from text, prints, counts and compares them, and stores them
 * in an archive. Y_PosNummer splits the text at its separator and leaves each level to a
 * Y_PosNrToken, which separates leading text from trailing digits. Errors of single levels are
 * gathered and reported together, while the levels keep the text as typed.
 */
#include "lumo/postab/YPosNummer.h"

#include <limits>

#include "platform/core/YArchive.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YError.h"
#include "platform/core/YMakeString.h"

namespace {
constexpr int MaxDigits = 12;
}

// Counts digits from the end: "A07" gives the text "A", the value 7 and the width 2, while "7B"
// ends in no digit and is all text. The token holds the whole text before any check, so a failure
// loses nothing.
bool Y_PosNrToken::FromString(const Y_LStringW& text, Y_Error& error) {
  const std::wstring_view all = text;
  std::size_t digits = 0;
  while (digits < all.size() && YIsDigit(all[all.size() - digits - 1])) ++digits;
  *this = Y_PosNrToken(text);
  if (digits == 0) return true;

  const Y_LStringW number(all.substr(all.size() - digits));
  std::int64_t value = 0;
  // Twelve digits can still be too large: "3000000000" passes here but exceeds an int.
  if (digits > MaxDigits) error.AddTailDetailError(number + L" is too long");
  else if (!number.ToInt64(value) || value > std::numeric_limits<int>::max())
    error.AddTailDetailError(number + L" GetInt() failed!");
  else {
    *this = Y_PosNrToken(Y_LStringW(all.substr(0, all.size() - digits)), int(value));
    if (number.c_str()[0] == L'0') m_width = int(digits);
    return true;
  }
  return false;
}

Y_LStringW Y_PosNrToken::ToString() const {
  if (!m_hasValue) return m_text;
  const Y_LStringW number = MakeString(m_value);
  // The value 7 with width 2 gets one zero; 100 has outgrown that width and gets none.
  const int zeros = std::max(m_width - number.Length(), 0);
  return m_text + Y_LStringW(std::wstring(zeros, L'0')) + number;
}

void Y_PosNrToken::Inkrement() {
  // At the largest int the value stays as it is instead of overflowing.
  if (m_value < std::numeric_limits<int>::max()) ++m_value;
  m_hasValue = true;
}

// The message that begins with "Inkrement" is known so.
bool Y_PosNrToken::Dekrement(Y_Error& error) {
  if (!m_hasValue) error.AddTailDetailErrKey(L"ERF_ERR_POSNUMMER_LACS_NUMERIC_PART", {m_text});
  else if (m_value <= 0) error.AddTailDetailError(L"Inkrement: numeric part too small: " + MakeString(m_value));
  else return --m_value, true;
  return false;
}

std::weak_ordering Y_PosNrToken::operator<=>(const Y_PosNrToken& other) const {
  // The value goes first, so "B1" stands before "A2". A token without a number compares as 0.
  if (m_value != other.m_value) return m_value <=> other.m_value;
  return m_text.CompareNoCase(other.m_text) <=> 0;
}

bool Y_PosNummer::FromString(const Y_LStringW& text, Y_Error& error) {
  m_tokens.clear();
  Y_Error details;
  std::wstring_view rest = text;
  // Runs at least once, so an empty text yields one empty token, which IsEmpty tells apart from no
  // number.
  for (bool more = true; more;) {
    const std::size_t end = m_separator.IsEmpty() ? rest.npos : rest.find(m_separator);
    more = end != rest.npos;
    m_tokens.emplace_back().FromString(Y_LStringW(rest.substr(0, end)), details);
    if (more) rest.remove_prefix(end + 1);
  }
  if (details.IsEmpty()) return true;
  error.AddTailErrKey(L"ERF_ERR_POSNUMMER_PARSE", {text});
  error.AddTailError(details);
  error.HandleErrors();
  return false;
}

Y_LStringW Y_PosNummer::ToString() const {
  Y_LStringW text;
  for (const Y_PosNrToken& token : m_tokens) {
    if (&token != &m_tokens.front()) text += m_separator;
    text += token.ToString();
  }
  return text;
}

void Y_PosNummer::Restore(const Y_LStringW& text) {
  // FromString would leave one empty token here, and the number would no longer be empty.
  if (text.IsEmpty()) m_tokens.clear();
  else FromString(text, NoError());
}

bool Y_PosNummer::AddLevel(const Y_PosNrToken& token) {
  m_tokens.push_back(token);
  return true;
}

// On "2.3", level 2 gives "2.4" and level 3 gives "2.3.1". Level 1 gives "3.3", for deeper levels
// are left alone.
bool Y_PosNummer::Inkrement(int level, Y_Error& error) {
  if (level < 1 || level > GetLevel() + 1) {
    error.AddTailError(L"Inkrement: Level too high :" + MakeString(level));
    error.HandleErrors();
    return false;
  }
  if (level == GetLevel() + 1) return AddLevel(Y_PosNrToken({}, 1));
  m_tokens[level - 1].Inkrement();
  return true;
}

// One level below the deepest: that one counts down, and a new level begins. Before "4" comes "3.1".
bool Y_PosNummer::Dekrement(int level, Y_Error& error) {
  const bool newLevel = level == GetLevel() + 1;
  // An empty number has no level to count down, and the index below would fall before the first
  // token.
  if (level < 1 || level > GetLevel() + 1 || IsEmpty()) {
    error.AddTailError(L"Dekrement: Level too high :" + MakeString(level));
    error.HandleErrors();
    return false;
  }
  Y_Error details;
  // For "4" and level 2 the index is 0: the 4 becomes 3, then Inkrement appends the 1. A failed
  // token is unchanged, so the message shows the number as it was.
  if (m_tokens[level - 1 - newLevel].Dekrement(details)) return !newLevel || Inkrement(level, error);
  error.AddTailErrKey(L"ERF_ERR_POSNUMMER_DECREMENT", {ToString()});
  error.AddTailError(details);
  error.HandleErrors();
  return false;
}

bool Y_PosNummer::HasFreeArea(const Y_PosNummer& other, int& level) const {
  if (GetLevel() != other.GetLevel()) return false;
  for (int i = 1; i <= GetLevel(); ++i) {
    const Y_PosNrToken &own = GetPosNrToken(i), &others = other.GetPosNrToken(i);
    if (!own.HasNumericPart() || !others.HasNumericPart()) continue;
    // Taken in 64 bits, since the difference of two ints can overflow. "1.2" and "1.5" differ by 3
    // at level 2, so there is room; "1" and "2" leave none.
    if (std::int64_t(others.GetValue()) - own.GetValue() > 1) {
      level = i;
      return true;
    }
  }
  return false;
}

std::weak_ordering Y_PosNummer::operator<=>(const Y_PosNummer& other) const {
  // Level by level, and a number stands before its own extensions: "2", "2.1", "10".
  return std::lexicographical_compare_three_way(m_tokens.begin(), m_tokens.end(), other.m_tokens.begin(),
                                                other.m_tokens.end());
}

bool Y_PosNummer::operator==(const Y_PosNummer& other) const {
  // Stricter than the order: "A7" and "a07" rank equal there but differ here.
  return GetBelegNr() == other.GetBelegNr() && ToString() == other.ToString();
}

// ---- Storage

void Y_PosNrToken::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  // The order of these fields has to match LoadFromArchive, which reads the second version byte as
  // that of the number part.
  archive.StoreUByte(3);
  archive.StoreBool(m_hasValue);
  archive.StoreUByte(1);  // the number is a record of its own
  archive.StoreInt32(m_value);
  archive.StoreInt32(m_width);
  archive.StoreBool(m_width > 0);
  m_text.StoreToArchive(archive, info);
}

void Y_PosNrToken::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  *this = {};
  const int version = Y_Fields::FromArchive(archive).Version(StaticClassName(), 3, Y_Fields::Free, 2);
  if (version == 0) return;
  m_hasValue = archive.LoadBool();
  if (version == 3 && !archive.LoadVersion(L"Y_PosNrTokenNumPart", 1)) return;
  m_value = archive.LoadInt32();
  if (version == 3) {
    m_width = archive.LoadInt32();
    // The flag is read first, so the archive moves on whatever the width is. A width out of range
    // becomes 0, else ToString would pad by it.
    if (!archive.LoadBool() || m_width < 0 || m_width > MaxDigits) m_width = 0;
  }
  m_text.LoadFromArchive(archive, info);
}

void Y_PosNummer::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  archive.StoreInt32(GetLevel());
  m_separator.StoreToArchive(archive, info);
  GetBelegNr().StoreToArchive(archive, info);
  // The level count is written twice; loading skips the first and sizes the tokens by this one.
  archive.StoreInt32(GetLevel());
  for (const Y_PosNrToken& token : m_tokens) token.StoreToArchive(archive, info);
}

void Y_PosNummer::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  m_tokens.clear();
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  archive.LoadInt32();  // the levels, which are as many as the tokens
  m_separator.LoadFromArchive(archive, info);
  Y_LStringW belegNr;
  belegNr.LoadFromArchive(archive, info);
  SetBelegNr(belegNr);
  m_tokens.resize(archive.LoadCount(10));  // bytes of the shortest token, of version 2
  for (Y_PosNrToken& token : m_tokens) token.LoadFromArchive(archive, info);
}

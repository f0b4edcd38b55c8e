#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// One level of a position number: "A07" is the text "A" and the value 7, written with two digits.
class Y_PosNrToken {
  Y_CLASSNAME(Y_PosNrToken)
  Y_PosNrToken() = default;
  explicit Y_PosNrToken(const Y_LStringW& text) : m_text(text) {}
  Y_PosNrToken(const Y_LStringW& text, int value) : m_text(text), m_hasValue(true), m_value(value) {}

  bool HasNumericPart() const { return m_hasValue; }
  int GetValue() const { return m_value; }
  const Y_LStringW& GetTextPart() const { return m_text; }
  bool FromString(const Y_LStringW& text, Y_Error& error);  // false: too many digits; all of it is then text
  Y_LStringW ToString() const;
  void Inkrement();                                                 // a text without number gets the number 1
  bool Dekrement(Y_Error& error);                                   // false: no number, or already 0
  std::weak_ordering operator<=>(const Y_PosNrToken& other) const;  // by value, then by text ignoring case
  bool operator==(const Y_PosNrToken& other) const { return (*this <=> other) == 0; }
  Y_ARCHIVE_OPS

 private:
  Y_LStringW m_text;
  bool m_hasValue = false;
  int m_value = 0;
  int m_width = 0;  // digits as written, when they began with a zero; else 0
};

// The hierarchical number of an entry: 1, 2.3, A07.1. It knows the number of its document, which is no part of the
// text but of equality.
class Y_PosNummer {
  Y_CLASSNAME(Y_PosNummer)
  Y_PosNummer() = default;
  explicit Y_PosNummer(const Y_LStringW& separator) : m_separator(separator) {}
  void SetSeparator(const Y_LStringW& separator) { m_separator = separator; }  // one character
  Y_FIELD(Y_LStringW, BelegNr)

  bool FromString(const Y_LStringW& text, Y_Error& error);  // false: reported; the number still prints as typed
  Y_LStringW ToString() const;
  void Restore(const Y_LStringW& text);              // what ToString gave: an empty text is no number
  bool IsEmpty() const { return m_tokens.empty(); }  // false for one that was read from an empty text: deleted by hand
  bool IsValid() const { return !IsEmpty(); }

  // Levels count from 1.
  int GetLevel() const { return int(m_tokens.size()); }
  const Y_PosNrToken& GetPosNrToken(int level) const { return m_tokens[level - 1]; }
  const Y_PosNrToken& GetLastPosNrToken() const { return m_tokens.back(); }
  bool AddLevel(const Y_PosNrToken& token);
  bool Inkrement(int level, Y_Error& error);  // one level below the deepest begins with 1
  bool Dekrement(int level, Y_Error& error);
  bool HasFreeArea(const Y_PosNummer& other, int& level) const;  // where a number fits between this and the other

  std::weak_ordering operator<=>(const Y_PosNummer& other) const;  // neither case nor document number count
  bool operator==(const Y_PosNummer& other) const;                 // exact, and of the same document
  Y_ARCHIVE_OPS

 private:
  Y_LStringW m_separator = L".";
  std::vector<Y_PosNrToken> m_tokens;
};

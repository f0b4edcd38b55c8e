#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YMengenFormel.h"

// A quantity formula as the user typed it, with the decimal separator of its numbers. It is compiled at its first use,
// and once for all entries that have the same.
class Y_FormelText {
 public:
  const Y_LStringW& Get() const { return m_text; }
  void Set(const Y_LStringW& text);
  wchar_t GetDecimalSeparator() const { return m_decSeparator; }
  void SetDecimalSeparator(wchar_t separator);  // the text stays
  void ChangeDecSep(wchar_t separator);         // the text follows
  // The sum of its results over the entries, converted into the unit of menge. False: reported, menge is unchanged.
  bool Berechne(Y_Menge& menge, const Y_PosTabEntryListe* entries, bool mitStueck, Y_Error& error) const;

  // Its parts in an archive, and in an item: there as "mengenformel" and by the key of the separator
  void TextFields(Y_Fields& f);
  void DecSepFields(Y_Fields& f, bool alsByte = false);  // alsByte: as it was stored once
  void ToItem(Y_ExchangeItemClass& item, const Y_LStringW& decSepKey) const;
  void FromItem(const Y_ExchangeItemClass& item, const Y_LStringW& decSepKey);

  static wchar_t GetStdDecimalSeparator();  // of the user's number format

 private:
  class Vorrat;                                     // the formulas of a thread
  Y_MengenFormel* Translate(Y_Error& error) const;  // null: reported

  mutable Y_MengenFormel* m_formel = nullptr;
  mutable int m_vorrat = 0;  // that holds the formula; 0: not compiled yet
  wchar_t m_decSeparator = L'.';
  Y_LStringW m_text;
};

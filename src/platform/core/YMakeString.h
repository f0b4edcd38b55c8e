#pragma once
#include "platform/core/YLStringW.h"
#include "platform/core/YObjArray.h"

// The last `places` of the digits stand behind the separator: (1205, 2) is "12.05".
Y_LStringW MakeDecimal(std::uint64_t digits, int places, bool negative = false, wchar_t separator = L'.');

template <std::integral I>
Y_LStringW MakeString(I value) {  // decimal
  if constexpr (std::signed_integral<I>) {
    if (value < 0) return MakeDecimal(0 - std::uint64_t(value), 0, true);
  }
  return MakeDecimal(std::uint64_t(value), 0);
}
Y_LStringW MakeString(double value, int decimals);     // exactly these decimals, after a point
Y_LStringW PadWithZeros(Y_LStringW text, int length);  // in front: (7, 3) is "007"
Y_LStringW YExcerpt(const Y_LStringW& text);           // for a message: of a long text only the beginning

class Y_StringParam_List {
 public:
  Y_StringParam_List() = default;
  Y_StringParam_List(std::initializer_list<Y_LStringW> texts) : m_texts(texts) {}  // parameters 1, 2, ...
  void SetParam(int number, Y_LStringW text);
  Y_LStringW GetParam(int number) const;              // empty when not set
  int Anzahl() const { return int(m_texts.size()); }  // the highest number set

 private:
  std::vector<Y_LStringW> m_texts;
};
// Fills "@(1)", "@(2)" ...; without a parameter they become empty. Text filled in is not looked through again.
Y_LStringW EvaluateString(const Y_LStringW& pattern, const Y_StringParam_List& params);

Y_String_Array StringToTokenList(const Y_LStringW& text, wchar_t separator);  // an empty text has no tokens
Y_LStringW TokenListToString(std::span<const Y_LStringW> tokens, std::wstring_view separator);
inline Y_LStringW TokenListToString(std::span<const Y_LStringW> tokens, wchar_t separator) {
  return TokenListToString(tokens, std::wstring_view(&separator, 1));
}

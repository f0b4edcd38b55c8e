#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

template <std::integral I> Y_LStringW MakeString(I value);  // decimal
Y_LStringW MakeString(double value, int decimals);

class Y_StringParam_List {
 public:
  Y_StringParam_List() = default;
  Y_StringParam_List(std::initializer_list<Y_LStringW> texts);  // parameters 1, 2, ...
  void SetParam(int number, Y_LStringW text);
  Y_LStringW GetParam(int number) const;               // empty when not set
  int  Anzahl() const;                                 // the highest number set
};
Y_LStringW EvaluateString(const Y_LStringW& pattern, const Y_StringParam_List& params);

Y_String_Array StringToTokenList(const Y_LStringW& text, wchar_t separator);
Y_LStringW     TokenListToString(std::span<const Y_LStringW> tokens, wchar_t separator);

#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_SingleParamFormel : public Y_Formel {  // a formula with one variable
  Y_CLASS(Y_SingleParamFormel)
  Y_SingleParamFormel() = default;
  explicit Y_SingleParamFormel(const Y_LStringW& formel);
  Y_SingleParamFormel(const Y_LStringW& text, wchar_t decSeparator);
  virtual Y_LStringW GetSingleParamName() const = 0;
 protected:
  void Init();                                         // reads the text given above; the derived constructor calls it
  virtual bool FillSingleParameterValue(Y_FormularValue& value) const = 0;  // called by Evaluate
};

#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/core/YClass.h"
#include "platform/fwd.h"

// A formula with one variable. A text with any other name is refused when it is set; one given to the constructor, or
// loaded, is kept and reported by Evaluate.
class Y_SingleParamFormel : public Y_Formel {
  Y_CLASS(Y_SingleParamFormel)
  using Y_Formel::Y_Formel;
  virtual Y_LStringW GetSingleParamName() const = 0;

 protected:
  virtual bool FillSingleParameterValue(Y_FormularValue& value) const = 0;  // called by Evaluate
  NameTest GetVariablenTest() const override;
  bool FillVariable(int index, double& value) const override;
};

#include "platform/trade/YSingleParamFormel.h"

Y_Formel::NameTest Y_SingleParamFormel::GetVariablenTest() const {
  return [einziger = GetSingleParamName()](const Y_LStringW& name) { return name.CompareNoCase(einziger) == 0; };
}

bool Y_SingleParamFormel::FillVariable(int, double& value) const {
  Y_FormularValue variable;  // without its name, which would cost more than the formula
  const bool filled = FillSingleParameterValue(variable);
  value = variable.GetDoubleValue();
  return filled;
}

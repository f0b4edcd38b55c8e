#include "platform/trade/YSingleParamFormel.h"

Y_Formel::NameTest Y_SingleParamFormel::GetVariablenTest() const {
  return [einziger = GetSingleParamName()](const Y_LStringW& name) { return name.CompareNoCase(einziger) == 0; };
}

bool Y_SingleParamFormel::FillVariable(int index, double& value) const {
  Y_FormularValue variable = GetVariablen()[index];
  if (variable.GetName().CompareNoCase(GetSingleParamName()) != 0 || !FillSingleParameterValue(variable)) return false;
  value = variable.GetDoubleValue();
  return true;
}

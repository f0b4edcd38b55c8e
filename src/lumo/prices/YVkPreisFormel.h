#pragma once
#include "platform/core/YCurrency.h"
#include "platform/trade/YSingleParamFormel.h"

// What becomes of a sales price, as "VK * 1.05 + 10". The price is set before each evaluation and not stored.
class Y_VkPreisFormel : public Y_SingleParamFormel {
  Y_CLASS(Y_VkPreisFormel)
  using Y_SingleParamFormel::Y_SingleParamFormel;
  static Y_LStringW GetParamName() { return L"VK"; }
  Y_LStringW GetSingleParamName() const override { return GetParamName(); }
  Y_FIELD(Y_Currency, VkPreis)
  Y_ARCHIVE_OPS

 protected:
  bool FillSingleParameterValue(Y_FormularValue& value) const override;
  bool TakesEmptyText() const override { return false; }  // would make every price zero
};

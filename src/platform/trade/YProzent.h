#pragma once
#include "platform/core/YPercent.h"
#include "platform/fwd.h"

class Y_Prozent : public Y_Percent {  // no members of its own; 19 means 19 %
 public:
  using Y_Percent::Y_Percent;
  Y_Prozent(const Y_Percent& prozent) : Y_Percent(prozent) {}
  Y_LStringW ToString() const;  // MakeString(GetValue(), 2); empty in a state without value
};

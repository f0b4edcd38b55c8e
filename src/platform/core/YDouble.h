#pragma once
#include "platform/fwd.h"

class Y_DoubleAverager {                               // 32 bytes
 public:
  void   AddValue(double value);
  double GetAverage() const;                           // 0.0 without values
  bool   AllValuesAreEqual() const;                    // true without values
};
struct Y_Double_Limits { static constexpr double GetInfinity(); };

bool AreDoublesEqual(double value, double reference);  // |value - reference| <= (|reference| + 1) * 1e-13

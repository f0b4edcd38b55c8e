#pragma once
#include <cmath>
#include <limits>

#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_Percent {  // 8 bytes: one double; 10.0 is 10 %
 public:
  enum AT_State { Normal = 0, Infinite = 1 };
  Y_Percent(double value = 0.0) { SetValue(value); }
  explicit Y_Percent(AT_State state) { SetState(state); }
  bool IsNormal() const { return m_value != s_infinite; }
  bool IsInfinite() const { return !IsNormal(); }  // also "no rate set"
  double GetValue() const { return IsNormal() ? m_value : 0.0; }
  double GetValueInverted() const;  // value * 100 / (100 - value); 0.0 from 100 % on
  void SetValue(double value) { m_value = std::isfinite(value) ? value : s_infinite; }
  void SetState(AT_State state) { m_value = state == Normal ? GetValue() : s_infinite; }
  auto operator<=>(const Y_Percent&) const = default;  // exact; infinite is the greatest

  static Y_Percent CalcPercent(double part, double base);  // base 0: Infinite
  static Y_Percent CalcPercent(Y_Currency part, Y_Currency base);
  static double CalcPercentage(Y_Percent rate, double base);  // the share: base * rate / 100
  static double CalcPercentage(Y_Percent rate, Y_Currency base);
  static double CalcPercentageNew(Y_Percent rate, double base);        // base + share
  static double CalcPercentageRemainder(Y_Percent rate, double base);  // base - share
  Y_ARCHIVE_OPS

 private:
  static constexpr double s_infinite = std::numeric_limits<double>::infinity();
  double m_value = 0.0;
};

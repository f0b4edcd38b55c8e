#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_Percent {                                      // 8 bytes: one double; 10.0 is 10 %
 public:
  enum AT_State { Normal = 0, Infinite = 1 };
  Y_Percent(double value = 0.0);
  explicit Y_Percent(AT_State state);
  bool   IsNormal() const;
  bool   IsInfinite() const;                           // also "no rate set"
  double GetValue() const;                             // 0.0 when not normal
  double GetValueInverted() const;                     // value * 100 / (100 - value); 0.0 from 100 % on
  void   SetValue(double value);
  void   SetState(AT_State state);
  auto operator<=>(const Y_Percent&) const = default;  // exact; infinite is the greatest

  static Y_Percent CalcPercent(double part, double base);  // base 0: Infinite
  static Y_Percent CalcPercent(Y_Currency part, Y_Currency base);
  static double CalcPercentage(Y_Percent rate, double base);  // the share: base * rate * 0.01
  static double CalcPercentage(Y_Percent rate, Y_Currency base);
  static double CalcPercentageNew(Y_Percent rate, double base);  // base + share
  static double CalcPercentageRemainder(Y_Percent rate, double base);  // base - share
  Y_ARCHIVE_OPS
};

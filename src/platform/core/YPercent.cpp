#include "platform/core/YPercent.h"

#include "platform/core/YCurrency.h"

namespace {
// What a rate leaves of 100 %, as one would write it: 100 - 97.9 is 2.0999999999999943 in binary, which costs cents.
double RestOf(double rate) {
  const double rest = 100.0 - rate, written = RoundToWhole(rest * 1e6) / 1e6;
  return std::fabs(rest - written) < 2e-14 ? written : rest;
}
}  // namespace

double Y_Percent::GetValueInverted() const {
  const double value = GetValue();
  return value < 100.0 ? value * 100.0 / RestOf(value) : 0.0;
}

Y_Percent Y_Percent::CalcPercent(double part, double base) {
  return base == 0.0 ? Y_Percent(Infinite) : Y_Percent(part * 100.0 / base);
}

Y_Percent Y_Percent::CalcPercent(Y_Currency part, Y_Currency base) {
  return CalcPercent(double(part.ToTenThousandths()), double(base.ToTenThousandths()));
}

double Y_Percent::CalcPercentage(Y_Percent rate, double base) { return base * rate.GetValue() / 100.0; }
double Y_Percent::CalcPercentage(Y_Percent rate, Y_Currency base) { return CalcPercentage(rate, base.ToDouble()); }
// One factor instead of a sum: after a high discount a difference would keep the rounding errors of the whole base.
double Y_Percent::CalcPercentageNew(Y_Percent rate, double base) { return base * ((100.0 + rate.GetValue()) / 100.0); }
double Y_Percent::CalcPercentageRemainder(Y_Percent rate, double base) {
  return base * (RestOf(rate.GetValue()) / 100.0);
}

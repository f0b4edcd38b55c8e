#include "platform/core/YPercent.h"

#include "platform/core/YCurrency.h"

double Y_Percent::GetValueInverted() const {
  const double value = GetValue();
  return value < 100.0 ? value * 100.0 / (100.0 - value) : 0.0;
}

Y_Percent Y_Percent::CalcPercent(double part, double base) {
  return base == 0.0 ? Y_Percent(Infinite) : Y_Percent(part * 100.0 / base);
}

Y_Percent Y_Percent::CalcPercent(Y_Currency part, Y_Currency base) {
  return CalcPercent(double(part.ToTenThousandths()), double(base.ToTenThousandths()));
}

double Y_Percent::CalcPercentage(Y_Percent rate, double base) { return base * rate.GetValue() / 100.0; }
double Y_Percent::CalcPercentage(Y_Percent rate, Y_Currency base) { return CalcPercentage(rate, base.ToDouble()); }
double Y_Percent::CalcPercentageNew(Y_Percent rate, double base) { return base + CalcPercentage(rate, base); }
double Y_Percent::CalcPercentageRemainder(Y_Percent rate, double base) { return base - CalcPercentage(rate, base); }

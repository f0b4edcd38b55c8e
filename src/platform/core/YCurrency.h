#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

double RoundToWhole(double value);                     // half away from zero; every rounding of a double

class Y_Currency {                                     // 8 bytes: ten-thousandths in an int64
 public:
  constexpr Y_Currency() = default;                    // zero
  constexpr Y_Currency(std::int64_t units, int tenThousandths);  // (0, 50) is 0.005
  static Y_Currency FromDouble(double value, int places = 4);  // rounded once, to 0 to 4 places
  double ToDouble() const;
  Y_Currency Round(int places) const;                  // exact, half away from zero
  constexpr bool IsZero() const;
  constexpr Y_Currency Abs() const;
  constexpr Y_Currency operator-() const;
  constexpr Y_Currency& operator+=(Y_Currency other);
  constexpr Y_Currency& operator-=(Y_Currency other);
  friend constexpr Y_Currency operator+(Y_Currency left, Y_Currency right);
  friend constexpr Y_Currency operator-(Y_Currency left, Y_Currency right);
  friend constexpr Y_Currency operator*(Y_Currency amount, int count);
  friend constexpr Y_Currency operator/(Y_Currency amount, int count);  // half away from zero; by 0: zero
  auto operator<=>(const Y_Currency&) const = default;
  Y_LStringW ToString(wchar_t decimalSeparator = L'.', int leastPlaces = 0) const;  // exact: "12.5"
  Y_ARCHIVE_OPS
 private:
  std::int64_t m_value = 0;
};

#pragma once
#include <limits>

#include "platform/core/YLStringW.h"

double RoundToWhole(double value);  // half away from zero; every rounding of a double

// An amount of money in ten-thousandths. Sums, differences and products with a count are exact; beyond the largest
// amount they stop there. A price times a quantity is computed as a double and becomes money by FromDouble, once.
// That is right to the cent up to 44 million; above, a product within 0.0003 cents of a half cent may be rounded up.
class Y_Currency {  // 8 bytes
 public:
  constexpr Y_Currency() = default;                             // zero
  constexpr Y_Currency(std::int64_t units, int tenThousandths)  // (0, 50) is 0.005
      : Y_Currency(Limited(Wide(units) * 10000 + tenThousandths)) {}
  template <std::floating_point F>
  Y_Currency(F, int) = delete;  // it would lose its cents: FromDouble keeps them
  static constexpr Y_Currency FromTenThousandths(std::int64_t value) { return Limited(value); }
  static constexpr bool IsAmount(double value) { return value >= -9e14 && value <= 9e14; }  // else too large, or none
  static Y_Currency FromDouble(double value, int places = 4);                // rounded once, to 0 to 4 places
  bool FromString(const Y_LStringW& text, wchar_t decimalSeparator = L'.');  // false: no amount, becomes zero

  constexpr std::int64_t ToTenThousandths() const { return m_value; }
  double ToDouble() const { return double(m_value) / 10000.0; }
  Y_LStringW ToString(wchar_t decimalSeparator = L'.', int leastPlaces = 0) const;  // exact: "12.5"
  Y_Currency Round(int places) const;                                               // exact, half away from zero
  constexpr bool IsZero() const { return m_value == 0; }
  constexpr Y_Currency Abs() const { return m_value < 0 ? -*this : *this; }

  constexpr Y_Currency operator-() const { return Limited(-Wide(m_value)); }
  constexpr Y_Currency& operator+=(Y_Currency other) { return *this = *this + other; }
  constexpr Y_Currency& operator-=(Y_Currency other) { return *this = *this - other; }
  friend constexpr Y_Currency operator+(Y_Currency left, Y_Currency right) {
    return Limited(Wide(left.m_value) + right.m_value);
  }
  friend constexpr Y_Currency operator-(Y_Currency left, Y_Currency right) {
    return Limited(Wide(left.m_value) - right.m_value);
  }
  template <std::integral I>
  friend constexpr Y_Currency operator*(Y_Currency amount, I count) {
    return Limited(Wide(amount.m_value) * count);
  }
  template <std::integral I>
  friend constexpr Y_Currency operator/(Y_Currency amount, I count) {
    return count == 0 ? Y_Currency() : Divided(amount.m_value, count);  // half away from zero; by 0: zero
  }
  template <std::floating_point F>
  friend Y_Currency operator*(Y_Currency, F) = delete;  // FromDouble says how to round
  template <std::floating_point F>
  friend Y_Currency operator/(Y_Currency, F) = delete;
  auto operator<=>(const Y_Currency&) const = default;
  Y_ARCHIVE_OPS

 private:
  __extension__ using Wide = __int128;
  static constexpr Y_Currency Limited(Wide value) {
    constexpr std::int64_t most = std::numeric_limits<std::int64_t>::max();
    Y_Currency amount;
    amount.m_value = value > most ? most : value < -most ? -most : std::int64_t(value);
    return amount;
  }
  static constexpr Y_Currency Divided(Wide value, Wide by) {
    const Wide whole = value / by, twice = 2 * (value % by), size = by < 0 ? -by : by;
    const int away = (value < 0) == (by < 0) ? 1 : -1;
    return Limited(whole + ((twice < 0 ? -twice : twice) >= size ? away : 0));
  }

  std::int64_t m_value = 0;
};

#include "platform/core/YCurrency.h"

#include <cmath>

#include "platform/core/YCharacters.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"

namespace {
constexpr int s_unit[] = {10000, 1000, 100, 10, 1};  // by the number of places
}

// The last term lifts a tie that binary arithmetic left just below the half: 1.005 is stored as 1.00499999999999989. It
// stays small however great the number is, since 0.499 is no tie.
double RoundToWhole(double value) {
  const double size = std::fabs(value);
  if (!(size < 0x1p52)) return value;  // whole already, or no number
  const auto whole = double(std::int64_t(size + 0.5 + std::min(size * 0x1p-49, 0x1p-12)));  // floor would be a call
  return std::copysign(whole, value) + 0.0;                                                 // never -0.0
}

Y_Currency Y_Currency::FromDouble(double value, int places) {
  if (!IsAmount(value)) {  // what costs that would be free without a word
    YReportError(L"YTRADE_ERR_BETRAG_UNGUELTIG");
    return {};
  }
  const int kept = std::clamp(places, 0, 4);
  return FromTenThousandths(std::int64_t(RoundToWhole(value * s_unit[4 - kept])) * s_unit[kept]);
}

Y_Currency Y_Currency::Round(int places) const {
  const int unit = s_unit[std::clamp(places, 0, 4)];
  return Limited(Wide(Divided(m_value, unit).m_value) * unit);
}

Y_LStringW Y_Currency::ToString(wchar_t decimalSeparator, int leastPlaces) const {
  std::uint64_t digits = std::abs(m_value);
  int places = 4;
  for (; places > std::max(leastPlaces, 0) && digits % 10 == 0; --places) digits /= 10;
  return MakeDecimal(digits, places, m_value < 0, decimalSeparator);
}

bool Y_Currency::FromString(const Y_LStringW& text, wchar_t decimalSeparator) {
  m_value = 0;
  std::wstring_view rest = text;
  const bool negative = rest.starts_with(L'-');
  if (negative || rest.starts_with(L'+')) rest.remove_prefix(1);
  const std::size_t point = std::min(rest.find(decimalSeparator), rest.size());
  if (rest.size() == 0 || (rest.size() == 1 && point == 0)) return false;
  Wide value = 0;
  for (std::size_t i = 0; i < std::max(rest.size(), point + 6); ++i) {  // four places, and one to round by
    if (i == point) continue;
    const wchar_t digit = i < rest.size() ? rest[i] : L'0';
    if (!YIsDigit(digit)) return false;
    if (i < point + 6) value = value * 10 + (digit - L'0');
    if (value > Wide(std::numeric_limits<std::int64_t>::max()) * 10) return false;
  }
  m_value = Divided(negative ? -value : value, 10).m_value;
  return true;
}

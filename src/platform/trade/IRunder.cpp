/*
 * Rounds doubles and currency amounts to multiples of a step, which is made of a number of decimal
 * places and a factor. The constructor derives a power of ten for doubles and a whole grid for
 * amounts, so that amounts are rounded in integers alone.
 */
#include "platform/trade/IRunder.h"

#include "platform/core/YCurrency.h"

// With (2, 5) the grid is 5 * 10000 / 100 = 500. With (6, 1) the quotient falls to 0, and the
// minimum of 1 keeps the remainder in Runde from dividing by zero.
Y_RunderAufNkStellen::Y_RunderAufNkStellen(int nkStellen, int schritt)
    : m_zehnerPotenz(std::pow(10.0, std::clamp(nkStellen, 0, 15))),
      m_schritt(std::max(schritt, 1)),
      m_raster(std::max(std::int64_t(m_schritt * 10000 / m_zehnerPotenz), std::int64_t(1))) {}

const IRunder* Y_RunderAufNkStellen::Get(int nkStellen) {
  static const auto& runder = *new std::array{// never destroyed: prices outlive all static objects
                                              Y_RunderAufNkStellen(0), Y_RunderAufNkStellen(1), Y_RunderAufNkStellen(2),
                                              Y_RunderAufNkStellen(3), Y_RunderAufNkStellen(4), Y_RunderAufNkStellen(5),
                                              Y_RunderAufNkStellen(6)};
  return &runder[std::clamp(nkStellen, 0, int(runder.size()) - 1)];
}

bool Y_RunderAufNkStellen::Runde(double& wert) const {
  if (!std::isfinite(wert)) return false;
  const double schritte = wert * m_zehnerPotenz / m_schritt;
  if (std::abs(schritte) < 0x1p52)                                     // a greater number has no places left to round
    wert = RoundToWhole(schritte) * m_schritt / m_zehnerPotenz + 0.0;  // + 0.0 turns -0 into 0
  return true;
}

bool Y_RunderAufNkStellen::Runde(Y_Currency& betrag) const {
  // On a grid of 100, 10050 leaves 50: the amount drops to 10000 and, since 2 * 50 reaches 100,
  // goes up to 10100. A negative remainder mirrors this.
  const std::int64_t rest = betrag.ToTenThousandths() % m_raster;
  betrag -= Y_Currency(0, int(rest));
  if (2 * std::abs(rest) >= m_raster) betrag += Y_Currency(0, int(rest < 0 ? -m_raster : m_raster));
  return true;
}

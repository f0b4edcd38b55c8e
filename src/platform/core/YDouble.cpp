/*
 * Gathers sum, extremes and count of a series, and compares doubles with a tolerance that grows
 * with the reference.
 */
#include "platform/core/YDouble.h"

#include <cmath>

void Y_DoubleAverager::AddValue(double value) {
  m_sum += value;
  m_least = std::min(m_least, value);
  m_greatest = std::max(m_greatest, value);
  ++m_count;
}

bool Y_DoubleAverager::AllValuesAreEqual() const { return m_count == 0 || AreDoublesEqual(m_least, m_greatest); }

bool AreDoublesEqual(double value, double reference) {
  // Without this, an infinite reference would have an infinite tolerance and equal every finite
  // value.
  if (value == reference || !std::isfinite(reference)) return value == reference;
  return std::fabs(value - reference) <= (std::fabs(reference) + 1.0) * 1e-13;
}

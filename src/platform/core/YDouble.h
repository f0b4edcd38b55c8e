/*
 * Declares an averager that keeps running totals instead of the values, and a tolerant comparison
 * of doubles.
 */
#pragma once
#include <limits>

#include "platform/fwd.h"

class Y_DoubleAverager {
 public:
  void AddValue(double value);
  double GetAverage() const { return m_count ? m_sum / m_count : 0.0; }
  bool AllValuesAreEqual() const;  // true without values

 private:
  double m_sum = 0.0;
  // Both extremes start at the opposite end, so the first finite value replaces them.
  double m_least = std::numeric_limits<double>::infinity();
  double m_greatest = -std::numeric_limits<double>::infinity();
  int m_count = 0;
};
struct Y_Double_Limits {
  static constexpr double GetInfinity() { return std::numeric_limits<double>::infinity(); }
};

bool AreDoublesEqual(double value, double reference);  // |value - reference| <= (|reference| + 1) * 1e-13

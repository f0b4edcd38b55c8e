/*
 * Holds a working time as a value that can be added, multiplied by a count and compared. Only
 * minutes are kept; hours are derived, so 90 minutes give 1.5.
 */
#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_ArbeitsZeit {  // 8 bytes: minutes
 public:
  explicit Y_ArbeitsZeit(double minuten = 0) : m_ArbeitsMinuten(minuten) {}
  Y_FIELD(double, ArbeitsMinuten)
  double GetArbeitsStunden() const { return m_ArbeitsMinuten / 60; }
  Y_ArbeitsZeit& operator+=(Y_ArbeitsZeit zeit) { return *this = *this + zeit; }
  Y_ArbeitsZeit operator+(Y_ArbeitsZeit zeit) const { return Y_ArbeitsZeit(m_ArbeitsMinuten + zeit.m_ArbeitsMinuten); }
  Y_ArbeitsZeit operator*(int anzahl) const { return Y_ArbeitsZeit(m_ArbeitsMinuten * anzahl); }
  // Compares the doubles exactly, so sums added up in a different order may differ.
  bool operator==(const Y_ArbeitsZeit&) const = default;
  Y_ARCHIVE_OPS
};

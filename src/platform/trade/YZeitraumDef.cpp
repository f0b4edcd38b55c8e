/*
 * Turns a period in months or years into a number of months and adds it to a date.
 */
#include "platform/trade/YZeitraumDef.h"

#include "platform/core/YDate.h"

namespace {
constexpr int s_hoechsteAnzahl = 100'000;  // in months: more than the calendar has
}

int Y_ZeitraumDef::GetMonate() const {
  // Clamped before the factor 12, so that the product stays within ±1,200,000 and cannot overflow.
  return std::clamp(m_anzahl, -s_hoechsteAnzahl, s_hoechsteAnzahl) * (IsJahr() ? 12 : 1);
}
void Y_ZeitraumDef::Fields(Y_Fields& f) {
  f.Version(L"Y_ZeitraumDef", 1);
  f(L"anzahl", m_anzahl);
  f(L"zeitraum", m_zeitraum);
}

Y_Date Y_DateHelper::AddZeitraum(const Y_Date& datum, const Y_ZeitraumDef& zeitraum, int zielTag) {
  return datum.AddMonths(zeitraum.GetMonate(), zielTag);
}

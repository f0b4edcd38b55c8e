#include "platform/trade/YZeitraumDef.h"

#include "platform/core/YDate.h"

namespace {
constexpr int s_hoechsteAnzahl = 100'000;  // in months: more than the calendar has
}

Y_ZeitraumDef::Y_ZeitraumDef(int anzahl, const Y_AtZeitraum& zeitraum) : m_anzahl(anzahl), m_zeitraum(zeitraum) {}
int Y_ZeitraumDef::GetAnzahl() const { return m_anzahl; }
bool Y_ZeitraumDef::IsJahr() const { return m_zeitraum.IsJahr(); }
bool Y_ZeitraumDef::IsMonat() const { return !IsJahr(); }
int Y_ZeitraumDef::GetMonate() const {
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

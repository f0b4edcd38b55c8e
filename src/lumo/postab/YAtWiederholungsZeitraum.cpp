#include "lumo/postab/YAtWiederholungsZeitraum.h"

#include "platform/trade/YAtZeitraum.h"
#include "platform/trade/YZeitraumDef.h"

static constexpr int s_monate[] = {1, 3, 6, 12};  // in the order of the values

Y_ZeitraumDef Y_AtWiederholungsZeitraum::GetAbrechnungsIntervall() const {
  if (m_row < 0) return Y_ZeitraumDef(0, Y_AtZeitraum::Monat());
  return IsJaehrlich() ? Y_ZeitraumDef(1, Y_AtZeitraum::Jahr()) : Y_ZeitraumDef(s_monate[m_row], Y_AtZeitraum::Monat());
}

bool Y_AtWiederholungsZeitraum::IsVielfaches(const Y_ZeitraumDef& zeitraum) const {
  if (!zeitraum.IsMonat()) return zeitraum.IsJahr();  // whole years are a multiple of each
  return m_row >= 0 && zeitraum.GetAnzahl() % s_monate[m_row] == 0;
}

/*
 * Counts billing periods by an interval in months; one that is not positive gives 0.
 */
#include "lumo/documents/YVertragsAbrechnung.h"

#include "platform/trade/YZeitraumDef.h"

int Y_VertragsAbrechnung::GetAnzAusfuehrungen(const Y_Date& von, const Y_Date& bis) const {
  const int intervall = m_AusfuehrungsArt.GetAbrechnungsIntervall().GetMonate();
  if (intervall <= 0 || !von.IsValid() || bis <= von) return 0;
  int monate = (bis.GetYear() - von.GetYear()) * 12 + bis.GetMonth() - von.GetMonth();
  // From 15 January to 14 April, monthly: 3 months, less one as 15 April is too late, so 2 / 1 + 1
  // = 3 periods begin.
  if (von.AddMonths(monate, von.GetDay()) > bis) --monate;
  return monate / intervall + 1;
}

int Y_VertragsAbrechnung::GetAnzAusfuehrungen(const Y_ZeitraumDef& dauer) const {
  const int intervall = m_AusfuehrungsArt.GetAbrechnungsIntervall().GetMonate();
  return intervall > 0 ? dauer.GetMonate() / intervall : 0;
}

void Y_VertragsAbrechnung::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"vorschuessig", m_vorschuessig);
  f(L"intervall", m_AusfuehrungsArt);
}

/*
 * Remembers the first percentage and clears a flag once a later one differs: after 19, 19, 7 the
 * value is still 19 and the flag false.
 */
#include "platform/trade/YPercentage.h"

#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"

void Y_Percentage::AddPrzToPercentage(double prozent) {
  if (m_wert.IsNull()) m_wert = prozent;
  else if (!AreDoublesEqual(prozent, m_wert.ToDouble())) m_alleGleich = false;
}
void Y_Percentage::AddPrzToPercentage(const X_Double& prozent) {
  if (!prozent.IsNull()) AddPrzToPercentage(prozent.ToDouble());
}
void Y_Percentage::AddPrzToPercentage(const Y_Percent& prozent) {
  if (prozent.IsNormal()) AddPrzToPercentage(prozent.GetValue());
}

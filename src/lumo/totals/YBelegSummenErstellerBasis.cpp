/*
 * Sends the visitor over the totals lines once per pass, until one pass fails.
 */
#include "lumo/totals/YBelegSummenErstellerBasis.h"

#include "lumo/totalstable/YSumTab.h"

bool Y_BelegSummenErstellerBasis::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  for (m_durchlauf = 0; m_durchlauf < GetAnzahlDurchlaeufe(); ++m_durchlauf)
    if (!table->VisitZeilen(*this, GetError())) return false;
  return true;
}

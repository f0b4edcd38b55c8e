/*
 * Recomputes each formula measure in the list and notes whether a quantity differs afterwards; a
 * failure does not keep the later ones from their turn.
 */
#include "lumo/measures/YTeilMengenAktualisierer.h"

#include "lumo/measures/YFormelMass.h"

bool Y_TeilMengenAktualisierer::DoWork() {
  bool gelungen = true;
  for (IMass* mass : m_masse)
    if (Y_FormelMass* const formelMass = mass->GetFormelMass()) gelungen &= VisitFormelMass(*formelMass);
  return gelungen;
}
bool Y_TeilMengenAktualisierer::VisitFormelMass(Y_FormelMass& mass) {
  const Y_Menge alt = mass.GetMenge();
  if (!mass.AktualisiereFormelErgebnis(m_entries, m_mitStueck, m_error)) return false;
  m_geaendert |= !(alt == mass.GetMenge());
  return true;
}

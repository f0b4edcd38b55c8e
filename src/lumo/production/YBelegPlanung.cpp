/*
 * Empties and archives the planning data of a document; a reset and an old archive end with the
 * same default direction.
 */
#include "lumo/production/YBelegPlanung.h"

void Y_BelegPlanung::Reset() {
  m_TourInfos.SetEmpty();
  m_Termine.RemoveAll();
  m_QorvDirection = Y_AtQorvModulKombination::FertKapaMawi();
}

void Y_BelegPlanung::Fields(Y_Fields& f) {
  // An archive of version 1 has no direction, so loading one sets the default explicitly.
  if (f.Version(StaticClassName(), 2) == 1) m_QorvDirection = Y_AtQorvModulKombination::FertKapaMawi();
  f(L"tourinfo", m_TourInfos);
  f(L"belegtermine", m_Termine);
  f(L"qorv_config", m_QorvDirection, 2);
}

/*
 * Puts the base class's fields first, then version 1 and the three own values.
 */
#include "lumo/gaeb/YGaebX84ExportSettings.h"

void Y_GaebX84ExportSettings::Fields(Y_Fields& f) {
  Y_DataExportSettings::Fields(f);
  f.Version(StaticClassName(), 1);
  f(L"language", m_Language);
  f(L"waehrung", m_Waehrung);
  f(L"rtftextformat", m_RtfTextFormat);
}

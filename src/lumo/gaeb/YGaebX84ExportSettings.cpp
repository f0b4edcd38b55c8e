#include "lumo/gaeb/YGaebX84ExportSettings.h"

void Y_GaebX84ExportSettings::Fields(Y_Fields& f) {
  Y_DataExportSettings::Fields(f);
  if (!f.IsArchive()) return;
  f.Version(StaticClassName(), 1);
  f({}, m_Language);
  f({}, m_Waehrung);
  f({}, m_RtfTextFormat);
}

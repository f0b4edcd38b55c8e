/*
 * Names the fields under which the options for sending measurements out and for taking them back
 * in are stored and loaded.
 */
#include "platform/calc/YAufmassSettings.h"

void Y_AufmassExportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_AufmassExportSettings", 1);
  f(L"verzeichnis", m_Verzeichnis);
  f(L"picturesettings", m_PictureSettings);
  f(L"langtextformat", m_LangtextFormat);
  f(L"language", m_Language);
}
void Y_AufmassImportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_AufmassImportSettings", 1);
  f(L"datei", m_Datei);
  f(L"unterverzeichnis", m_UnterVerzeichnis);
}

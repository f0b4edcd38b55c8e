/*
 * Lists the stored fields of the import and export base settings: source file, destination and the
 * compression flag.
 */
#include "platform/calc/YDataSettings.h"

void Y_DataImportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_DataImportSettings", 1);
  f(L"datei", m_Datei);
}
void Y_DataExportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_DataExportSettings", 1);
  f(L"destdirectory", m_destDirectory);
  f(L"destfilename", m_destFileName);
  f(L"komprimieren", m_Komprimieren);
}

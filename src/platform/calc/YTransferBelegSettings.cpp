/*
 * Lists the stored values of the transfer options and of the export and import settings, and
 * translates numbers for the export. Both settings classes pass the fields to their base first,
 * then add a version and values of their own.
 */
#include "platform/calc/YTransferBelegSettings.h"

void Y_BelegTransferOptions::Fields(Y_Fields& f) {
  f.Version(L"Y_BelegTransferOptions", 1);
  f(L"werte", m_Werte);
}
void Y_TransferBelegExportSettings::Fields(Y_Fields& f) {
  Y_DataExportSettings::Fields(f);
  f.Version(L"Y_TransferBelegExportSettings", 1);
  f(L"artikelnummern", m_ArtikelNummern);
  f(L"konstruktionsnummern", m_KonstruktionsNummern);
  f(L"zubehoernummern", m_ZubehoerNummern);
  f(L"anbautennummern", m_AnbautenNummern);
  f(L"konvertiert", m_Konvertiert);
  f(L"belegnrfromba", m_BelegNrFromBA);
  f(L"exportbelegnummer", m_ExportBelegnummer);
  f(L"exportkundendaten", m_ExportKundendaten);
  f(L"exportbanweisungen", m_ExportBAnweisungen);
  f(L"transferoptions", m_TransferOptions);
}
void Y_TransferBelegImportSettings::Fields(Y_Fields& f) {
  Y_DataImportSettings::Fields(f);
  f.Version(L"Y_TransferBelegImportSettings", 1);
  f(L"transferoptions", m_TransferOptions);
  f(L"keepbanweisungen", m_KeepBAnweisungen);
}

Y_LStringW Y_TransferBelegExportSettings::Translate(const Y_StringKeyValueMap& nummern, const Y_LStringW& nr) {
  // An empty entry counts as no mapping: "A1" mapped to "X9" gives "X9", but "A1" mapped to ""
  // stays "A1".
  const Y_LStringW* const andere = nummern.pFindValueAt(nr);
  return andere && !andere->IsEmpty() ? *andere : nr;
}

/*
 * Describes the settings for exporting and importing transfer files. The export side keeps four
 * maps from our own numbers to the receiver's, and each getter looks in its own map through the
 * shared Translate. Both sides carry the same type of transfer options.
 */
#pragma once
#include "platform/calc/YDataSettings.h"
#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_BelegTransferOptions : public Y_Record {  // only carried along
  Y_RECORD(Y_BelegTransferOptions)
  Y_FIELD(Y_StringKeyValueMap, Werte)
};
class Y_TransferBelegExportSettings : public Y_DataExportSettings {
  Y_RECORD(Y_TransferBelegExportSettings)
  // The receiver's numbers by our own ones. One without mapping goes out as it is.
  Y_FIELD(Y_StringKeyValueMap, ArtikelNummern)
  Y_FIELD(Y_StringKeyValueMap, KonstruktionsNummern)
  Y_FIELD(Y_StringKeyValueMap, ZubehoerNummern)
  Y_FIELD(Y_StringKeyValueMap, AnbautenNummern)
  Y_LStringW GetMappedArtikelNr(const Y_LStringW& nr) const { return Translate(m_ArtikelNummern, nr); }
  // The maps do not mix: a number that stands only in the article map comes back unchanged from
  // here.
  Y_LStringW GetMappedKonstruktionsNr(const Y_LStringW& nr) const { return Translate(m_KonstruktionsNummern, nr); }
  Y_LStringW GetMappedZubehoerNr(const Y_LStringW& nr) const { return Translate(m_ZubehoerNummern, nr); }
  Y_LStringW GetMappedAnbautenNr(const Y_LStringW& nr) const { return Translate(m_AnbautenNummern, nr); }
  Y_FLAG(Is, Konvertiert)  // technique entries become plain articles
  Y_FLAG(Is, BelegNrFromBA)
  Y_FLAG(HasTo, ExportBelegnummer)
  Y_FLAG(HasTo, ExportKundendaten)
  Y_FLAG(HasTo, ExportBAnweisungen)
  Y_FIELD(Y_BelegTransferOptions, TransferOptions)

 private:
  // Returns a string of its own, not a reference, because the result may come from the map or from
  // the argument.
  static Y_LStringW Translate(const Y_StringKeyValueMap& nummern, const Y_LStringW& nr);
};
class Y_TransferBelegImportSettings : public Y_DataImportSettings {
  Y_RECORD(Y_TransferBelegImportSettings)
  Y_FIELD(Y_BelegTransferOptions, TransferOptions)
  Y_FLAG(HasTo, KeepBAnweisungen)
};

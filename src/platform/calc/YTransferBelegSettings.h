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
  Y_LStringW GetMappedArtikelNr(const Y_LStringW& nr) const;
  Y_LStringW GetMappedKonstruktionsNr(const Y_LStringW& nr) const;
  Y_LStringW GetMappedZubehoerNr(const Y_LStringW& nr) const;
  Y_LStringW GetMappedAnbautenNr(const Y_LStringW& nr) const;
  Y_FLAG(Is, Konvertiert)                              // "converted"
  Y_FLAG(Is, BelegNrFromBA)  Y_FLAG(HasTo, ExportBelegnummer)
  Y_FLAG(HasTo, ExportKundendaten)  Y_FLAG(HasTo, ExportBAnweisungen)
  Y_FIELD(Y_BelegTransferOptions, TransferOptions)
};
class Y_TransferBelegImportSettings : public Y_DataImportSettings {
  Y_RECORD(Y_TransferBelegImportSettings)
  Y_FIELD(Y_BelegTransferOptions, TransferOptions)  Y_FLAG(HasTo, KeepBAnweisungen)
};

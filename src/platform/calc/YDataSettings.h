#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_DataImportSettings : public Y_Record {
  Y_RECORD(Y_DataImportSettings)
  Y_FIELD(Y_FileName, Datei)
};
class Y_DataExportSettings : public Y_Record {
  Y_RECORD(Y_DataExportSettings)
  virtual void SetDestDirectory(const Y_FileName& directory);
  virtual void SetDestFileName(const Y_FileName& file);
  const Y_FileName& GetDestDirectory() const;
  const Y_FileName& GetDestFileName() const;
  Y_FLAG(Is, Komprimieren)
};

#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// The bases of the settings of every import and export. Each level stores itself whole, with a version of its own.
class Y_DataImportSettings : public Y_Record {
  Y_RECORD(Y_DataImportSettings)
  Y_FIELD(Y_FileName, Datei)
};
class Y_DataExportSettings : public Y_Record {
  Y_RECORD(Y_DataExportSettings)
  virtual void SetDestDirectory(const Y_FileName& directory) { m_destDirectory = directory; }
  virtual void SetDestFileName(const Y_FileName& file) { m_destFileName = file; }
  const Y_FileName& GetDestDirectory() const { return m_destDirectory; }
  const Y_FileName& GetDestFileName() const { return m_destFileName; }
  Y_FLAG(Is, Komprimieren)

 private:
  Y_FileName m_destDirectory, m_destFileName;
};

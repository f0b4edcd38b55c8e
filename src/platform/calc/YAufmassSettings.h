/*
 * Holds the options of the measurement export and import as two independent records.
 */
#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YPictureSettings.h"

// Picture export has no switch of its own here: it is off exactly when the export kind inside the
// picture settings says so.
class Y_AufmassExportSettings : public Y_Record {
  Y_RECORD(Y_AufmassExportSettings)
  Y_FIELD(Y_FileName, Verzeichnis)
  Y_FIELD(Y_PictureSettings, PictureSettings)
  Y_FIELD(Y_AtLangtextExportFormat, LangtextFormat)
  Y_FIELD(Y_LStringW, Language)
  bool IsPictureExportEnabled() const { return !m_PictureSettings.GetExportKind().IsNoExport(); }
};
class Y_AufmassImportSettings : public Y_Record {
  Y_RECORD(Y_AufmassImportSettings)
  Y_FIELD(Y_FileName, Datei)
  Y_FLAG(Is, UnterVerzeichnis)  // the measured pictures get a folder of their own in the project
};

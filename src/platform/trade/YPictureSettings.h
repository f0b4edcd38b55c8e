#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YAtPictureExportFormat.h"
#include "platform/trade/YAtPictureExportKind.h"

class Y_PictureSettings : public Y_Record {  // how reports and exports render and place pictures
  Y_RECORD(Y_PictureSettings)
  Y_PictureSettings() { SetDefaults(); }
  Y_FIELD(Y_AtPictureExportKind, ExportKind)
  Y_FIELD(Y_AtPictureExportFormat, ExportFormat)
  Y_FIELD(Y_FileName, DestDir)
  Y_FIELD(Y_Size, Size)  // new: 2268 x 2268 twips, 40 mm
  Y_FIELD(int, Colours)  // new: 256
  Y_FIELD(Y_DrawOptions, DrawOptions)
  void SetDefaults();  // as new: all pictures, embedded, on white
};

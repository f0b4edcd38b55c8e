#pragma once
#include "platform/calc/YDataSettings.h"
#include "platform/trade/YAtLangtextExportFormat.h"

// Where a bid is written. The three values of its own are only kept for the host.
class Y_GaebX84ExportSettings final : public Y_DataExportSettings {
  Y_RECORD(Y_GaebX84ExportSettings)
  Y_FIELD(Y_LStringW, Language)
  Y_FIELD(Y_LStringW, Waehrung)
  Y_FIELD(Y_AtLangtextExportFormat, RtfTextFormat)
};

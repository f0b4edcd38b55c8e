#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YID.h"
#include "platform/trade/YAtCsvSeparator.h"
#include "platform/fwd.h"

class Y_CsvExportSettings {
 public:
  Y_FIELD(Y_FileName, File)  Y_FIELD(Y_AtCsvSeparator, Separator)  Y_FIELD(int, SkipLines)
  void ResetColPosList();
  void AddColumn(const Y_ColumnDef& column, int pos = 0);  // 0: the next one
  const std::vector<std::pair<int, Y_ColumnDef>>& GetColumns() const;
};
using Y_CsvImportSettings = Y_CsvExportSettings;

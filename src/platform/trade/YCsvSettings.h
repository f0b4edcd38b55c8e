/*
 * Holds the file, separator, skipped lines and columns of a CSV transfer; import and export share
 * the type.
 */
#pragma once
#include "platform/core/YFileName.h"
#include "platform/fwd.h"
#include "platform/store/YDataContainerDef.h"
#include "platform/trade/YAtCsvSeparator.h"

class Y_CsvExportSettings {
 public:
  Y_CsvExportSettings() : m_Separator(Y_AtCsvSeparator::Semikolon()) {}
  Y_FIELD(Y_FileName, File)
  Y_FIELD(Y_AtCsvSeparator, Separator)
  Y_FIELD(int, SkipLines)
  void ResetColPosList() { m_columns.clear(); }
  // Positions 3, 0, 0 give 3, 4, 5, and a first column with 0 gets 1. Positions are neither sorted
  // nor checked for duplicates.
  void AddColumn(const Y_ColumnDef& column, int pos = 0) {  // from 1; 0: behind the column added before
    m_columns.emplace_back(pos > 0 ? pos : m_columns.empty() ? 1 : m_columns.back().first + 1, column);
  }
  const std::vector<std::pair<int, Y_ColumnDef>>& GetColumns() const { return m_columns; }

 private:
  std::vector<std::pair<int, Y_ColumnDef>> m_columns;
};
using Y_CsvImportSettings = Y_CsvExportSettings;

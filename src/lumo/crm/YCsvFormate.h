#pragma once
#include <optional>

#include "platform/core/YFormatServer.h"
#include "platform/trade/YCsvSettings.h"

// What the writers and readers of CSV files agree on. Prices are written with neither symbol nor grouping, and read
// with both, as a spreadsheet saves them; dates and times are the same in every region. Before its Init, a format gives
// empty texts and reads nothing.
class Y_CsvFormate {
 public:
  // A field with the separator or a double quote stands in double quotes; a line break becomes a blank.
  static Y_LStringW ToZeile(const Y_String_Array& felder, wchar_t separator);  // which also ends the line
  static Y_String_Array ToFelder(const Y_LStringW& zeile, wchar_t separator);
  // The rows of a file. A spreadsheet saves a field with a line break in double quotes, over several lines.
  static Y_String_Array ToZeilen(const Y_String_Array& dateiZeilen, wchar_t separator);
  static Y_LStringW Defuse(const Y_LStringW& text);  // so that no spreadsheet takes it for a formula

 protected:
  bool InitWaehrung(const Y_Waehrung* waehrung);
  bool InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache);  // both must only be there
  std::optional<Y_CurrencyFormat> GetZahlenFormat(int nkStellen) const;                // to write
  const std::optional<Y_CurrencyFormat>& GetWaehrungsFormat() const { return m_waehrungsFormat; }
  bool HasZeitFormate() const { return m_zeitFormate; }
  wchar_t GetSeparator() const { return wchar_t(m_settings.GetSeparator().GetDBKey()); }

  Y_CsvExportSettings m_settings;

 private:
  std::optional<Y_CurrencyFormat> m_waehrungsFormat;
  bool m_zeitFormate = false;
};

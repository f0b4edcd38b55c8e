#pragma once
#include <map>
#include <string>

#include "platform/core/YFileName.h"

// An .xlsx file as a test looks at it.
class Workbook {
 public:
  struct Cell {
    std::string value;   // numbers as written, "1" for true
    std::string format;  // number format, as #,##0.00; empty: the general one
    bool isText = false;
    bool operator==(const Cell&) const = default;
  };
  explicit Workbook(const Y_FileName& file);  // throws when it cannot be read

  std::map<std::string, std::map<std::string, Cell>> sheets;  // by name, then by place: sheets["Daten"]["B2"]
};

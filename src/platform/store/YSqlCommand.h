#pragma once
#include "platform/fwd.h"

struct Y_SqlCommand {                                  // pieces of SQL text, each with the blanks it needs
  static Y_LStringW Select();
  static Y_LStringW From(const Y_DataContainerDef& def);
  static Y_LStringW Where();
  static Y_LStringW Equals(const Y_LStringW& column, const Y_ID& value);
};

#pragma once
#include "platform/fwd.h"

// Pieces of SQL text, each with the blanks it needs: Select() + column + From(def) + Where() + Equals(column, kid).
// For texts that a host runs itself; the library's own statements pass every value as a parameter.
struct Y_SqlCommand {
  static Y_LStringW Select();
  static Y_LStringW From(const Y_DataContainerDef& def);
  static Y_LStringW Where();
  static Y_LStringW Equals(const Y_LStringW& column, const Y_ID& value);
};

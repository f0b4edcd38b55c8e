#pragma once
#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// Numbers the entries of a table as a walk meets them: those below a position by its number and their places.
class Y_UnterNummern {
 public:
  Y_LStringW BuildPositionsNr(const IPosTabEntry& entry);

 private:
  Y_LStringW m_position;
  int m_extensionCount = 0, m_accessoryCount = 0, m_followUpCount = 0;
};

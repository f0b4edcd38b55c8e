#pragma once
#include "lumo/deductions/IAbrTabEntry.h"
#include "platform/core/YRowFactory.h"

// Makes lines for a billing table, to which the caller then hands them.
class Y_AbrTabEntryFactory {
  Y_CLASSNAME(Y_AbrTabEntryFactory)
  static std::unique_ptr<Y_LvAbrEntry> CreateLvAbrEntry(Y_AbrTab* table);
  Y_ROW_OPERATIONS(Position, IAbrTabEntry, Y_AbrTab)
};

#pragma once
#include "lumo/deductions/IAbrTabEntry.h"

// Makes lines for a billing table, to which the caller then hands them.
class Y_AbrTabEntryFactory {
  Y_CLASSNAME(Y_AbrTabEntryFactory)
  static std::unique_ptr<Y_LvAbrEntry> CreateLvAbrEntry(Y_AbrTab* table);

  // By a class name whose case does not count; null: unknown, which is reported. Only the first gives a new id: after
  // the others the caller lets the line read itself.
  using Entry = std::unique_ptr<IAbrTabEntry>;
  static Entry CreatePositionByClassName(Y_AbrTab* table, const Y_LStringW& name);
  static Entry CreatePositionByClassNameIntern(Y_AbrTab* table, const Y_LStringW& name);
  static Entry CreatePositionFromArchive(Y_AbrTab* table, Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  static Entry CreatePositionFromExchangeContainer(Y_AbrTab* table, const Y_ExchangeItem* item,
                                                   Y_ExchangeContainerInfo* info = nullptr);
};

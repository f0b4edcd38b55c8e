#pragma once
#include "lumo/boq/ILvTabEntry.h"

// Makes entries for a table, without inserting them. The case of a class name does not count. Null: an unknown one,
// which is reported.
class Y_LvTabEntryFactory {
  Y_CLASSNAME(Y_LvTabEntryFactory)
  // New ones: CreateItemEntry and so on
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(Y_LvTab* table);
  Y_LVTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE
  static std::unique_ptr<ILvTabEntry> CreatePositionByClassName(Y_LvTab* table, const Y_LStringW& className);

  // Bare ones, which the caller then loads or reads
  static std::unique_ptr<ILvTabEntry> CreatePositionByClassNameIntern(Y_LvTab* table, const Y_LStringW& className);
  static std::unique_ptr<ILvTabEntry> CreatePositionFromArchive(Y_LvTab* table, Y_Archive& archive,
                                                                Y_ArchiveInfo* info = nullptr);
  static std::unique_ptr<ILvTabEntry> CreatePositionFromExchangeContainer(Y_LvTab* table, const Y_ExchangeItem* item,
                                                                          Y_ExchangeContainerInfo* info = nullptr);
};

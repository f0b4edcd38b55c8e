#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "platform/core/YRowFactory.h"

// Makes entries for a table, without inserting them.
class Y_LvTabEntryFactory {
  Y_CLASSNAME(Y_LvTabEntryFactory)
  // New ones: CreateItemEntry and so on
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(Y_LvTab* table);
  Y_LVTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE
  Y_ROW_OPERATIONS(Position, ILvTabEntry, Y_LvTab)
};

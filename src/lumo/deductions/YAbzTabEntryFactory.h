#pragma once
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzZuZahlendeSummeEntry.h"
#include "lumo/deductions/YAftOffeneSummeEntry.h"
#include "lumo/deductions/YAftRestSummeEntry.h"
#include "lumo/deductions/YAftSummeEntry.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "platform/core/YRowFactory.h"

// Makes rows for a table, to which the caller then hands them.
class Y_AbzTabEntryFactory {
  Y_CLASSNAME(Y_AbzTabEntryFactory)
  // An empty row: CreateAftTeilSummenEntry and so on. The four sums have their fixed ids, all others a new one.
#define Y_CREATE(Art) static std::unique_ptr<Y_##Art> Create##Art(Y_AbzTab* table);
  Y_ABZTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE
  static std::unique_ptr<Y_AbzPosEntry> CreateAbzPosEntry(Y_AbzTab* table, const Y_ID& kid);

  Y_ROW_OPERATIONS(Entry, IAbzTabEntry, Y_AbzTab)
};

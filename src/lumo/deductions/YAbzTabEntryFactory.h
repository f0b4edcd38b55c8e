#pragma once
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzZuZahlendeSummeEntry.h"
#include "lumo/deductions/YAftOffeneSummeEntry.h"
#include "lumo/deductions/YAftRestSummeEntry.h"
#include "lumo/deductions/YAftSummeEntry.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"

// Makes rows for a table, to which the caller then hands them.
class Y_AbzTabEntryFactory {
  Y_CLASSNAME(Y_AbzTabEntryFactory)
  // An empty row: CreateAftTeilSummenEntry and so on. The four sums have their fixed ids, all others a new one.
#define Y_CREATE(Art) static std::unique_ptr<Y_##Art> Create##Art(Y_AbzTab* table);
  Y_ABZTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE
  static std::unique_ptr<Y_AbzPosEntry> CreateAbzPosEntry(Y_AbzTab* table, const Y_ID& kid);

  // By a class name whose case does not count; null: unknown, which is reported. The caller lets the row read itself.
  using Entry = std::unique_ptr<IAbzTabEntry>;
  static Entry CreateEntryByClassName(Y_AbzTab* table, const Y_LStringW& name);
  static Entry CreateEntryByClassNameIntern(Y_AbzTab* table, const Y_LStringW& name);  // without id and status
  static Entry CreateEntryFromArchive(Y_AbzTab* table, Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  static Entry CreateEntryFromExchangeContainer(Y_AbzTab* table, const Y_ExchangeItem* item,
                                                Y_ExchangeContainerInfo* info = nullptr);
};

#pragma once
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Makes lines for a totals table, to which the caller then hands them.
class Y_SumTabEntryFactory {
 public:
  // A new line of a kind, with a new id: CreateNettoSummenEntry(sumTab) ...
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(Y_SumTab* owner);
  Y_SUMTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE

  // By a class name whose case does not count; null: unknown, which is reported.
  static std::unique_ptr<ISumTabEntry> CreateEntryByClassName(Y_SumTab* owner, const Y_LStringW& name);
  static std::unique_ptr<Y_ZuAbschlagVorMwstEntry> CreateZuAbschlagVorMwstEntryByClassName(Y_SumTab* owner,
                                                                                           const Y_LStringW& name);
  // The same for a line that the caller then loads. An unknown name stops the archive.
  static std::unique_ptr<ISumTabEntry> CreateEntryByClassNameIntern(Y_SumTab* owner, const Y_LStringW& name);
  static std::unique_ptr<ISumTabEntry> CreateEntryFromArchive(Y_SumTab* owner, Y_Archive& archive,
                                                              Y_ArchiveInfo* info = nullptr);
  static std::unique_ptr<ISumTabEntry> CreateEntryFromExchangeContainer(Y_SumTab* owner, const Y_ExchangeItem* item,
                                                                        Y_ExchangeContainerInfo* info = nullptr);
};

#pragma once
#include "lumo/totalstable/ISumTabEntryVisitor.h"
#include "platform/core/YRowFactory.h"

// Makes lines for a totals table, to which the caller then hands them.
class Y_SumTabEntryFactory {
 public:
  // A new line of a kind, with a new id: CreateNettoSummenEntry(sumTab) ...
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(Y_SumTab* owner);
  Y_SUMTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE

  Y_ROW_OPERATIONS(Entry, ISumTabEntry, Y_SumTab)
  // The same as the first of these, for lines before VAT only
  static std::unique_ptr<Y_ZuAbschlagVorMwstEntry> CreateZuAbschlagVorMwstEntryByClassName(Y_SumTab* owner,
                                                                                           const Y_LStringW& name);
  static Y_LStringW DescribeUnknown(const Y_LStringW& className);  // for the user, when no kind has that name
};

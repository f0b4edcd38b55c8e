/*
 * Lists the kinds of billing lines once, for the macro that makes the factory's operations from
 * them. A line created directly gets a new id.
 */
#include "lumo/deductions/YAbrTabEntryFactory.h"

#include "lumo/boq/YLvAbrEntry.h"

static constexpr Y_RowKind<IAbrTabEntry, Y_AbrTab> s_kinds[] = {Y_ROW_KIND(LvAbrEntry)};
Y_ROW_OPERATIONS_BY(Y_AbrTabEntryFactory, Position, s_kinds, L"unbekannter AbrTabEntry-Typ: ",
                    L"unbekannter AbrTab-Typ: ")

std::unique_ptr<Y_LvAbrEntry> Y_AbrTabEntryFactory::CreateLvAbrEntry(Y_AbrTab* table) {
  return std::make_unique<Y_LvAbrEntry>(Y_KidFactory::GetNewKid(), table);
}

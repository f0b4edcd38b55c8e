/*
 * Makes entries of a bill from a single list of kinds. That list is expanded once into the table
 * behind the general row operations and once into the create functions, which give a new entry its
 * id and its table.
 */
#include "lumo/boq/YLvTabEntryFactory.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YPerfDescEntry.h"
#include "lumo/boq/YRemarkEntry.h"
#include "lumo/boq/YSubItemEntry.h"

// A kind added to the list gets its row here and its create function below without further code.
static constexpr Y_RowKind<ILvTabEntry, Y_LvTab> s_kinds[] = {Y_LVTABENTRY_ARTEN(Y_ROW_KIND)};
Y_ROW_OPERATIONS_BY(Y_LvTabEntryFactory, Position, s_kinds, L"unbekannter LvTabEntry-Typ: ")

#define Y_CREATE(Kind)                                                             \
  std::unique_ptr<Y_##Kind> Y_LvTabEntryFactory::Create##Kind(Y_LvTab* table) { \
    return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid(), table);           \
  }
Y_LVTABENTRY_ARTEN(Y_CREATE)

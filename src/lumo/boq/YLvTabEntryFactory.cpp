#include "lumo/boq/YLvTabEntryFactory.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YPerfDescEntry.h"
#include "lumo/boq/YRemarkEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "lumo/deductions/YZeilenFormen.h"
#include "platform/core/YKidFactory.h"

using Factory = Y_LvTabEntryFactory;

namespace {
std::unique_ptr<ILvTabEntry> Create(const Y_LStringW& className, const auto&... args) {
#define Y_CREATE(Kind) \
  if (className.CompareNoCase(Y_##Kind::StaticClassName()) == 0) return std::make_unique<Y_##Kind>(args...);
  Y_LVTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE
  YReportUnknownZeile(L"unbekannter LvTabEntry-Typ: " + className);
  return nullptr;
}
}  // namespace

#define Y_CREATE(Kind)                                                   \
  std::unique_ptr<Y_##Kind> Factory::Create##Kind(Y_LvTab* table) {      \
    return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid(), table); \
  }
Y_LVTABENTRY_ARTEN(Y_CREATE)
#undef Y_CREATE

std::unique_ptr<ILvTabEntry> Factory::CreatePositionByClassName(Y_LvTab* table, const Y_LStringW& className) {
  return Create(className, Y_KidFactory::GetNewKid(), table);
}
std::unique_ptr<ILvTabEntry> Factory::CreatePositionByClassNameIntern(Y_LvTab* table, const Y_LStringW& className) {
  return Create(className, table);
}

std::unique_ptr<ILvTabEntry> Factory::CreatePositionFromArchive(Y_LvTab* table, Y_Archive& archive, Y_ArchiveInfo*) {
  Y_LStringW className;
  className.LoadFromArchive(archive);
  return Create(className, table);
}
std::unique_ptr<ILvTabEntry> Factory::CreatePositionFromExchangeContainer(Y_LvTab* table, const Y_ExchangeItem* item,
                                                                          Y_ExchangeContainerInfo*) {
  return YItemClass(item) ? Create(item->GetName(), table) : nullptr;
}

#include "lumo/deductions/YAbrTabEntryFactory.h"

#include "lumo/boq/YLvAbrEntry.h"
#include "lumo/deductions/YZeilenFormen.h"
#include "platform/core/YKidFactory.h"

namespace {

bool IsKnown(const Y_LStringW& name, const Y_LStringW& complaint) {
  if (name.CompareNoCase(Y_LvAbrEntry::StaticClassName()) == 0) return true;
  YReportUnknownZeile(complaint + name);
  return false;
}

}  // namespace

std::unique_ptr<Y_LvAbrEntry> Y_AbrTabEntryFactory::CreateLvAbrEntry(Y_AbrTab* table) {
  return std::make_unique<Y_LvAbrEntry>(Y_KidFactory::GetNewKid(), table);
}

auto Y_AbrTabEntryFactory::CreatePositionByClassName(Y_AbrTab* table, const Y_LStringW& name) -> Entry {
  return IsKnown(name, L"unbekannter AbrTab-Typ: ") ? CreateLvAbrEntry(table) : nullptr;
}

auto Y_AbrTabEntryFactory::CreatePositionByClassNameIntern(Y_AbrTab* table, const Y_LStringW& name) -> Entry {
  return IsKnown(name, L"unbekannter AbrTabEntry-Typ: ") ? std::make_unique<Y_LvAbrEntry>(table) : nullptr;
}

auto Y_AbrTabEntryFactory::CreatePositionFromArchive(Y_AbrTab* table, Y_Archive& archive, Y_ArchiveInfo*) -> Entry {
  Y_LStringW name;
  name.LoadFromArchive(archive);
  return archive.IsStopped() ? nullptr : CreatePositionByClassNameIntern(table, name);
}

auto Y_AbrTabEntryFactory::CreatePositionFromExchangeContainer(Y_AbrTab* table, const Y_ExchangeItem* item,
                                                               Y_ExchangeContainerInfo*) -> Entry {
  return YItemClass(item) ? CreatePositionByClassNameIntern(table, item->GetName()) : nullptr;
}

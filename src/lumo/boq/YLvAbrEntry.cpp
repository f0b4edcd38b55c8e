/*
 * Copies and archives billing lines; loading must follow the order of storing, first the base data
 * and then the version byte.
 */
#include "lumo/boq/YLvAbrEntry.h"

#include "platform/core/YArchive.h"
#include "platform/core/YKidFactory.h"

std::unique_ptr<IAbrTabEntry> Y_LvAbrEntry::Clone() const {
  return std::make_unique<Y_LvAbrEntry>(Y_KidFactory::GetNewKid(), GetAbrTab());
}

// Keeps the id, where Clone takes a new one. Without a table the copy refers to that of this
// entry.
std::unique_ptr<IAbrTabEntry> Y_LvAbrEntry::CreateCopy(Y_AbrTab* table) const {
  return std::make_unique<Y_LvAbrEntry>(GetKid(), table ? table : GetAbrTab());
}

void Y_LvAbrEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  Y_AbrTabEntry::StoreToArchive(archive, info);
  archive.StoreUByte(1);
}

void Y_LvAbrEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_AbrTabEntry::LoadFromArchive(archive, info);
  archive.LoadVersion(ClassName(), 1);
}

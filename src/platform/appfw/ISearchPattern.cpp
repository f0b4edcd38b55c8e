/*
 * Stores named search patterns and reads them back: a list writes its count and then its patterns,
 * and loading follows the same order.
 */
#include "platform/appfw/ISearchPattern.h"

#include "platform/core/YArchive.h"

void ISearchPattern::Fields(Y_Fields& f) {
  f.Version(L"ISearchPattern", 1);
  f(L"name", m_Name);
}

ISearchPattern* ISearchPatternListe::GetAt(const Y_LStringW& name) const {
  return pFind(&ISearchPattern::GetName, name);
}
void ISearchPatternListe::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreInt32(Anzahl());
  for (const ISearchPattern* pattern : *this) pattern->StoreToArchive(archive, info);
}
void ISearchPatternListe::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  // The old patterns go first, so a load that stops early leaves only what was read.
  RemoveAll();
  for (int count = archive.LoadCount(); count > 0 && !archive.IsStopped(); --count) {
    std::unique_ptr<ISearchPattern> pattern = CreatePattern();
    pattern->LoadFromArchive(archive, info);
    AddTail(std::move(pattern));
  }
}

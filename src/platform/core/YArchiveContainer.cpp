/*
 * Keeps archives as blobs under string keys. The stored form is a version byte followed by the
 * map, and an unknown version leaves the map as it was.
 */
#include "platform/core/YArchiveContainer.h"

Y_ArchiveRef Y_ArchiveContainer::GetArchive(const Y_LStringW& key) const {
  const X_Blob* archive = m_archives.pFindValueAt(key);
  return archive ? archive->ToKArchiveSC() : Y_ArchiveRef();
}

void Y_ArchiveContainer::SetArchive(const Y_LStringW& key, const Y_ArchiveRef& archive) {
  m_archives.SetValueAt(key, archive);
}

void Y_ArchiveContainer::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  archive.StoreUByte(1);
  m_archives.StoreToArchive(archive, info);
}

void Y_ArchiveContainer::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  if (archive.LoadVersion(L"Y_ArchiveContainer", 1)) m_archives.LoadFromArchive(archive, info);
}

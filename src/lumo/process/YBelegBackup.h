#pragma once
#include "lumo/fwd.h"
#include "platform/core/YArchive.h"
#include "platform/core/YObject.h"

// A snapshot of a document, to be written back into it or into another one of its kind. Copies share the snapshot.
class Y_BelegBackup : public IObject {
  Y_CLASS(Y_BelegBackup)
  Y_BelegBackup() = default;
  explicit Y_BelegBackup(const Y_ArchiveRef& data) : m_data(data) {}

  bool Backup(const IBeleg* beleg);  // false: reported; the snapshot before it stays
  bool Restore(IBeleg* beleg) const;
  const Y_ArchiveRef& GetBackupData() const { return m_data; }

 private:
  Y_ArchiveRef m_data;
};

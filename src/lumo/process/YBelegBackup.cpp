#include "lumo/process/YBelegBackup.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/YGuarded.h"

namespace {
template <class Work>
bool Try(Work work) {
  const Y_ErrorItemKey failure(L"STD_ERROR", {L"Beleg Backup failed"});
  Y_Error error;
  if (YGuarded(error, failure, work)) return true;
  if (error.IsEmpty()) error.AddTailError(failure);
  YGetActiveErrorHandler().HandleErrors(error);
  return false;
}
}  // namespace

bool Y_BelegBackup::Backup(const IBeleg* beleg) {
  return Try([&] {
    if (!beleg) return false;
    auto archive = std::make_unique<Y_Archive>();
    beleg->StoreToArchive(*archive);
    m_data = std::move(archive);
    return true;
  });
}

bool Y_BelegBackup::Restore(IBeleg* beleg) const {
  return Try([&] {
    if (!beleg || !m_data) return false;
    Y_Archive archive(*m_data);
    beleg->LoadFromArchive(archive);
    return !archive.IsDamaged();
  });
}

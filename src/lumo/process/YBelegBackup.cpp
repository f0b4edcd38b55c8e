/*
 * Fills and applies the snapshot. A restore also passes a way to create a document of the same
 * class in the same process as the target.
 */
#include "lumo/process/YBelegBackup.h"

#include "lumo/documents/YBelegFactory.h"
#include "lumo/process/YSnapshot.h"

bool Y_BelegBackup::Backup(const IBeleg* beleg) {
  const Y_ArchiveRef data = YTakeSnapshot(beleg, L"Beleg Backup failed");
  if (data) m_data = data;
  return bool(data);
}

bool Y_BelegBackup::Restore(IBeleg* beleg) const {  // one text for both ways
  return YLoadSnapshot(beleg, m_data, L"Beleg Backup failed",
                       [&] { return Y_BelegFactory::CreateBelegByClassName(beleg->GetVorgang(), beleg->ClassName()); });
}

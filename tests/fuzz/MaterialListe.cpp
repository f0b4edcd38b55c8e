// Materials from a damaged archive: whatever could be read is stored and read back the same.
#include <cstdlib>

#include "platform/appfw/YMaterial.h"
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Error messages;
  const Y_ErrorHandlerCookie cookie(messages);
  Y_Archive archive, stored, again;
  archive.StoreBytes(data, int(size));
  Y_MaterialListe list, same;
  list.LoadFromArchive(archive);
  list.StoreToArchive(stored);
  same.LoadFromArchive(stored);
  same.StoreToArchive(again);
  if (stored.IsDamaged() || !again.IsEqualTo(stored) || list.GetArchiveSize() != stored.Bufsize()) std::abort();
  return 0;
}

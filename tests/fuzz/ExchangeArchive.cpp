// An exchange tree from a damaged archive: refused and reported, or a tree that is stored and read back the same.
#include <cstdlib>

#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Error messages;
  const Y_ErrorHandlerCookie cookie(messages);
  Y_Archive archive;
  archive.StoreBytes(data, int(size));
  const auto tree = Y_ExchangeItem::CreateFromArchive(archive);
  if (!tree) {
    if (!archive.IsDamaged() || messages.IsEmpty()) std::abort();
    return 0;
  }
  Y_Archive stored, again;
  tree->StoreToArchive(stored);
  const auto same = Y_ExchangeItem::CreateFromArchive(stored);
  if (!same) std::abort();
  same->StoreToArchive(again);
  if (!again.IsEqualTo(stored) || tree->GetArchiveSize() != stored.Bufsize()) std::abort();
  return 0;
}

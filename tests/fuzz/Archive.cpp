// Damaged bytes as a packed archive and as bare records: refused with a reason, or read as something that is stored and
// read back the same.
#include <cstdlib>

#include "../support/SampleRecord.h"
#include "platform/core/YArchiveContainer.h"
#include "platform/core/YCompressedArchive.h"
#include "platform/core/YErrorHandler.h"

// Loads a T from the bytes, stores it, then loads and stores that result once more. The two stored
// forms are compared, not the input, as a reader may drop damaged parts as long as the outcome is
// stable.
template <class T>
static void LoadAndStore(const Y_Archive& bytes) {
  Y_Archive archive(bytes), stored, again;
  T first, second;
  first.LoadFromArchive(archive);
  // Damage may end the reading early, but must not carry it past the end.
  if (archive.CurrentPos() > archive.Bufsize()) std::abort();
  first.StoreToArchive(stored);
  second.LoadFromArchive(stored);
  second.StoreToArchive(again);
  if (stored.IsDamaged() || !again.IsEqualTo(stored) || first.ArchiveSize() != stored.Bufsize()) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Error messages;
  const Y_ErrorHandlerCookie cookie(messages);

  Y_Error refused;
  const Y_ArchiveRef unpacked = Y_Archive::Unpack({data, size}, refused);
  if (bool(unpacked) != refused.IsEmpty()) std::abort();
  // A package has just one form: whatever unpacks has to pack into the very same bytes.
  if (unpacked && !std::ranges::equal(unpacked->Pack(), std::span(data, size))) std::abort();

  Y_Archive bytes;
  // Input that is no package goes to the readers raw, so they meet damaged bytes as well.
  if (unpacked) bytes = *unpacked;
  else bytes.StoreBytes(data, int(size));
  LoadAndStore<sample::Position>(bytes);
  LoadAndStore<Y_ArchiveContainer>(bytes);
  LoadAndStore<Y_ErrorItem>(bytes);
  LoadAndStore<Y_CompressedArchive>(bytes);

  Y_CompressedArchive compressed;
  compressed.LoadFromArchive(bytes);
  // Messages from the loads above would otherwise pass as the reason why these data cannot be
  // uncompressed.
  messages.ClearErrors();
  if (compressed.GetDataCompressed() && !compressed.GetDataUncompressed() && messages.IsEmpty()) std::abort();
  return 0;
}

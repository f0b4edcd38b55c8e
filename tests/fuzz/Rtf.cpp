// What can be read can be written, and read again as the same text.
#include <cstdlib>

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/screen/IRTFStream.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Archive archive;
  archive.StoreBytes(data, int(size));
  Y_Error error;
  IRTFStream text;
  if (!text.LoadFromArchive(archive, error)) {
    // A refusal must name its reason and must not leave half a text behind.
    if (error.IsEmpty() || !text.IsEmpty()) std::abort();
    return 0;
  }
  Y_LStringW first, second;
  IRTFStream copy;
  // The two written forms are compared, not the input, which may be worded differently. The chain
  // stops at the first failure.
  const bool same = text.GetRTFString(error, first) && copy.SetRTFString(error, first) &&
                    copy.GetRTFString(error, second) && first == second && text.GetText(L"\n") == copy.GetText(L"\n");
  if (!same) std::abort();
  return 0;
}

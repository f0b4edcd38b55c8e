// A picture from outside is drawn, or refused with a reason.
#include <cstdlib>

#include "platform/core/YError.h"
#include "platform/screen/YPicture.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Archive archive;
  archive.StoreBytes(data, int(size));
  Y_Error error;
  const std::unique_ptr<Y_Picture> picture = Y_Picture::CreateFromArchiveRaw(error, {}, archive);
  if (picture && picture->ToPixmap({600, 600}, 256, {}, error)) return 0;
  if (error.IsEmpty()) std::abort();
  return 0;
}

// An exchange tree from a damaged XML file: refused with a reason, or a tree that is written and read back the same,
// once the characters that XML forbids are gone.
#include <cstdlib>

#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YXMLDOM.h"

static std::unique_ptr<Y_ExchangeItem> ReadTree(std::string bytes) {
  Y_Error error;
  Y_XMLDOMDocument document;
  if (!document.LoadBytes(std::move(bytes), L"fuzz", error)) {
    if (error.IsEmpty()) std::abort();
    return nullptr;
  }
  auto tree = Y_ExchangeItem::CreateFromXML(document, error);
  if (bool(tree) != error.IsEmpty()) std::abort();
  return tree;
}

static std::string WriteTree(const Y_ExchangeItem& tree) {
  Y_Error error;
  Y_XMLDOMDocument document;
  std::string bytes;
  const bool isWritten =
      document.CreateInstance(error) && tree.ToXML(document, error) && document.SaveBytes(bytes, error);
  if (isWritten != error.IsEmpty()) std::abort();
  return bytes;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Error messages;
  const Y_ErrorHandlerCookie cookie(messages);
  const auto tree = ReadTree(std::string(reinterpret_cast<const char*>(data), size));
  const std::string written = tree ? WriteTree(*tree) : std::string();
  if (written.empty()) return 0;

  const auto clean = ReadTree(written);
  const auto same = clean ? ReadTree(WriteTree(*clean)) : nullptr;
  if (!same) std::abort();
  Y_Archive before, after;
  clean->StoreToArchive(before);
  same->StoreToArchive(after);
  if (!after.IsEqualTo(before)) std::abort();
  return 0;
}

// A process with its documents from a damaged exchange item: read, or refused with a reason.
#include "Seed.h"
#include "VollerVorgang.h"
#include "support/ArchiveBytes.h"

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  Y_ExchangeItemClass item(L"vorgang");
  if (!VollerVorgang::Get().vorgang->ToExchangeItem(&item)) std::abort();
  Y_Archive archive;
  item.StoreToArchive(archive);
  return WriteSeed(*argv, "vorgang", BytesOf(archive));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const VollerVorgang& test = VollerVorgang::Get();
  Y_Archive archive = ArchiveOf(std::string(reinterpret_cast<const char*>(data), size));
  const auto item = Y_ExchangeItem::CreateFromArchive(archive);
  if (item && !Y_VkVorgang(test.workSpace.get()).FromExchangeItem(item.get()) && test.errors.IsEmpty()) std::abort();
  return 0;
}

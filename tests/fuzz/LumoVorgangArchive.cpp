// A process with its documents from a damaged archive: refused with a reason, or one that can be archived again.
#include "Seed.h"
#include "VollerVorgang.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "support/ArchiveBytes.h"

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  Y_VorgangArchivierer archivierer;
  if (!archivierer.DoWork(VollerVorgang::Get().vorgang)) std::abort();
  return WriteSeed(*argv, "vorgang", BytesOf(*archivierer.GetVorgangsArchiv()));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Archive archive = ArchiveOf(std::string(reinterpret_cast<const char*>(data), size));
  const auto vorgang = Y_VKVorgangFactory::CreateVorgang(VollerVorgang::Get().workSpace.get());
  Y_Error error;
  if (vorgang->ImportFromArchive(archive, nullptr, error)) Y_VorgangArchivierer().DoWork(vorgang.get());
  else if (error.IsEmpty()) std::abort();
  return 0;
}

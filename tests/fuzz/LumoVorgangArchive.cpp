// A process that moves to another company in a damaged archive: refused with a reason, or one that can be worked with.
#include "Benutze.h"
#include "Muster.h"
#include "Mutation.h"
#include "Seed.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangReferenzAktualisierer.h"
#include "support/ArchiveBytes.h"

// The receiver finds none of the records that the header names: each reference is looked at, and stays.
static void ErsetzeVerweise(Y_VkVorgang& vorgang) {
  Y_VorgangHeaderDatenErsteller ersteller(&vorgang, nullptr);
  if (!ersteller.DoWork()) return;
  Y_ExchangeItemClass& header = *ersteller.GetExchangeData();
  header.AddItem(L"kunden_idnew", TestVorgang::Kunde);
  header.AddItem(L"mandantenregionalschemaid", Stammdaten::Inland);
  header.AddItem(L"kundenregionalschemaid", Stammdaten::Inland);
  Y_VorgangReferenzAktualisierer(&vorgang, &header, nullptr).DoWork();
}

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  Muster::ForEach([&](const std::string& name, Y_VkVorgang& vorgang) {
    Y_VorgangArchivierer archivierer;
    Require(archivierer.DoWork(&vorgang), "a sample is archived");
    WriteSeed(*argv, name, BytesOf(*archivierer.GetVorgangsArchiv()));
  });
  return 0;
}

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize,
                                               unsigned seed) {
  Mutation mutation(seed);
  if (!mutation.Below(10)) return LLVMFuzzerMutate(data, size, maxSize);
  mutation.ChangeInPlace({data, size});
  return size;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static TestVorgang& test = *new TestVorgang;
  test.errors.Clear();
  test.services.calls.clear();
  Y_Archive archive = ArchiveOf(std::string(reinterpret_cast<const char*>(data), size));
  const auto vorgang = Y_VKVorgangFactory::CreateVorgang(test.workSpace.get());
  if (Y_Error error; !vorgang->ImportFromArchive(archive, nullptr, error)) {
    RequireGrund(test, error);
    return 0;
  }
  ErsetzeVerweise(*vorgang);
  Benutze(*vorgang);
  return 0;
}

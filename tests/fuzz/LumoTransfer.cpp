// A damaged transfer file, or a damaged order of another program or the web shop, through each of their readers:
// refused with a reason, or a document that can be stored. A refusal leaves the document that asked as it was.
#include "Seed.h"
#include "lumo/postab/YPosTab.h"
#include "support/FremdeDateien.h"
#include "support/TestTransfer.h"

static TestTransfer& Firma() {
  static TestTransfer& firma = *new TestTransfer;
  return firma;
}

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  WriteSeed(*argv, "bestellung", Firma().Sende(Firma().NeuerAusgang()));
  WriteSeed(*argv, "austausch", Firma().Sende(Firma().NeuerAusgang(L"Y_AusgehenderAustauschBeleg")));
  WriteSeed(*argv, "gutmann", FremdeDateien::Bestellung("GUTMANN"));
  WriteSeed(*argv, "webshop", FremdeDateien::Bestellung("WEBSHOP"));
  return WriteSeed(*argv, "orgadata", FremdeDateien::Orgadata());
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  TestTransfer& firma = Firma();
  const std::string datei(reinterpret_cast<const char*>(data), size);
  for (const auto empfange : {&TestTransfer::Empfange, &TestTransfer::EmpfangeVomShop}) {
    if (const auto beleg = (firma.*empfange)(datei)) beleg->ArchiveSize();
    else if (firma.gruende.IsEmpty()) std::abort();
  }
  static IBeleg& angebot = firma.Neu(L"Y_Angebot");
  if (!firma.EmpfangePositionen(angebot, datei) && angebot.ContainsPositionen()) std::abort();
  angebot.GetPositionsDaten()->RemoveAll();
  firma.errors.Clear();
  firma.services.calls.clear();
  return 0;
}

// A damaged tender is refused with a reason, or becomes a bill of quantities.
#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"
#include "support/TestGaeb.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static TestGaeb& test = *new TestGaeb;
  test.errors.Clear();
  test.settings.SetDatei(test.folder.Write("tender.x83", {reinterpret_cast<const char*>(data), size}));
  test.settings.SetVortextFromLvBereich(size % 2);
  Y_LeistungsVerzeichnisImportManager manager(test.vorgang, nullptr, nullptr);
  std::unique_ptr<IBeleg> beleg;
  const bool imported = manager.DoWork(beleg, test.settings);
  const bool hasReason = manager.GetError().ErrorItemListe().size() > 1 || !test.errors.IsEmpty();
  if (imported != bool(beleg) || (!imported && !hasReason)) std::abort();
  return 0;
}

// A damaged tender is refused with a reason, or becomes a bill of quantities that can be priced and answered.
#include "Benutze.h"
#include "XmlMutation.h"
#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"
#include "lumo/gaeb/YGaebX84ExportManager.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "support/TestGaeb.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // Built once and kept, so whatever a run leaves in it has to be cleared or set anew at the start
  // of the next.
  static TestGaeb& test = *new TestGaeb;
  test.errors.Clear();
  test.services.calls.clear();
  test.settings.SetDatei(test.folder.Write("tender.x83", {reinterpret_cast<const char*>(data), size}));
  test.settings.SetBelegNummer(Y_LStringW(L"LV-1"));
  // An odd size switches the option on, without taking a byte from the file.
  test.settings.SetVortextFromLvBereich(size % 2);
  // New for each run, so that no document of an earlier input is in it.
  const auto vorgang = NeuerVorgang(test);
  Y_LeistungsVerzeichnisImportManager manager(vorgang.get(), nullptr, nullptr);
  std::unique_ptr<IBeleg> neu;
  Require(manager.DoWork(neu, test.settings) == bool(neu), "a document for each success, and for no failure");
  // Only a second pointer: neu keeps the document until it is moved into the process below, and lv
  // is used beyond that.
  auto* const lv = dynamic_cast<Y_LeistungsVerzeichnis*>(neu.get());
  if (!lv) {
    // A single error of the manager counts as a mere headline; there must be a second one or a
    // logged message.
    Require(manager.GetError().ErrorItemListe().size() > 1 || !test.errors.IsEmpty(), "more than a headline");
    RequireGrund(test, manager.GetError());
    return 0;
  }

  Require(vorgang->InsertBeleg(std::move(neu), true), "a new document is inserted");
  // Gives each item a price before the document is used and exported. The loop does not read
  // changed; the call needs it.
  for (bool changed = false; ILvTabEntry* const entry : *lv->GetLeistungsVerzeichnisDaten())
    if (entry->IsItemEntry()) entry->GetArtikelPreis().ChangeArtikelPreisTo(test.Mandant, test.Betrag(12.5), changed);
  Benutze(*lv);
  Y_GaebX84ExportSettings ziel;
  ziel.SetDestDirectory(test.folder.Directory());
  // The result is ignored: the export may refuse, but it has to come back.
  Y_GaebX84ExportManager(test.workSpace.get(), nullptr).DoWork(lv, ziel);
  return 0;
}

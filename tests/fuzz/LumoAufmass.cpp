// A damaged measurement file: refused with a reason and the order as it was, or taken with every piece in its place.
#include "Seed.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPositionsStatus.h"
#include "support/Messgeraet.h"

namespace {
struct Baustelle : TestVorgang {
  Baustelle() {
    AddKonstruktion(auftrag, {.mitRollladen = true}, 4);
    AddKonstruktion(auftrag);
    vorher = auftrag.GetPositionsDaten()->CreateCopy(nullptr);
    geraet.emplace(*this, auftrag);
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
  std::unique_ptr<Y_PosTab> vorher;
  std::optional<Messgeraet> geraet;
  Y_AufmassImportSettings settings;
};
Baustelle* s_test;
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  s_test = new Baustelle;
  Messgeraet& geraet = *s_test->geraet;
  geraet.Markiere(0, 1, L"deleted");
  geraet.Miss(0, 2, 1250, 1000).SetItem(L"piece_note", L"Sturz prüfen");
  geraet.Markiere(0, 3, L"replaced");
  geraet.Miss(1, 0, 1000, 1600);
  geraet.Neu(L"DK", {{800, 600}, {900, 600}});
  s_test->settings = geraet.Abgabe();
  return WriteSeed(*argv, "aufmass", geraet.ordner.Read(geraet.name));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Auftrag& auftrag = s_test->auftrag;
  s_test->errors.Clear();
  s_test->geraet->ordner.Write(s_test->geraet->name, {reinterpret_cast<const char*>(data), size});
  auftrag.SetPositionen(s_test->vorher->CreateCopy(nullptr));
  const Y_Currency summe = auftrag.GetBelegSumme(TestVorgang::Mandant);

  Y_AufmassImportManager manager(s_test->workSpace.get(), nullptr);
  if (!manager.DoWork(&auftrag, s_test->settings) && ((manager.GetError().IsEmpty() && s_test->errors.IsEmpty()) ||
                                                      auftrag.GetBelegSumme(TestVorgang::Mandant) != summe))
    std::abort();
  std::set<Y_ID> stuecke;
  for (const IPositionEntry* position : *auftrag.GetPositionsDaten()) {
    if (position->GetStueck() < 1 || position->GetStueck() != position->GetPosState()->GetStueckZahl()) std::abort();
    for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
      if (!stuecke.insert(stueck.GetKid()).second) std::abort();
  }
  return 0;
}

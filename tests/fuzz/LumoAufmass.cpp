// A damaged measurement file: refused with a reason and the order as it was, or taken with every piece in its place.
#include <regex>

#include "Benutze.h"
#include "Seed.h"
#include "XmlMutation.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/measurement/YAufmassPositionsImportManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPositionsStatus.h"
#include "support/Messgeraet.h"

namespace {
// What all runs share: an order with two constructions, a copy of its positions, and a device that
// supplies the sample file.
struct Baustelle : TestVorgang {
  Baustelle() {
    AddKonstruktion(auftrag, {.mitRollladen = true}, 4);
    AddKonstruktion(auftrag);
    // Taken once both constructions are in the order, as each run starts from this state.
    vorher = auftrag.GetPositionsDaten()->CreateCopy(nullptr);
    geraet.emplace(*this, auftrag);
  }

  // Each start makes new ids. Samples have "#0#", "#1#" ... in their place, so that a finding can be run again.
  std::string OhneIds(std::string datei) {
    // Each round replaces one id of 15 or more digits wherever it occurs. A placeholder does not
    // match the pattern, so the loop ends when no id is left.
    for (std::smatch id; std::regex_search(datei, id, std::regex(R"(>(\d{15,})<)"));) {
      // The id is copied before the text changes, since the match points into it.
      ids.emplace_back("#" + std::to_string(ids.size()) + "#", id[1]);
      ReplaceAll(datei, ids.back().second, ids.back().first);
    }
    return datei;
  }
  std::string MitIds(std::string datei) const {
    // The closing # keeps "#1#" from being found inside "#10#".
    for (const auto& [platz, id] : ids) ReplaceAll(datei, platz, id);
    return datei;
  }
  static void ReplaceAll(std::string& text, const std::string& alt, const std::string& neu) {
    // The search goes on at the start of the inserted text, so neu must not contain alt. Ids are
    // digits alone and placeholders contain #, so neither contains the other.
    for (auto at = text.find(alt); at != text.npos; at = text.find(alt, at)) text.replace(at, alt.size(), neu);
  }

  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
  std::unique_ptr<Y_PosTab> vorher;
  std::optional<Messgeraet> geraet;
  Y_AufmassImportSettings settings;
  // Placeholder first, then id. Filled while the seed is made and only read in the runs.
  std::vector<std::pair<std::string, std::string>> ids;
};
Baustelle* s_test;

// Runs one of the two import managers. Its own errors and the logged messages together have to
// give the reason for a refusal.
template <class Manager>
bool Importiere(auto* ziel) {
  Manager manager(s_test->workSpace.get(), nullptr);
  const bool importiert = manager.DoWork(ziel, s_test->settings);
  if (!importiert) RequireGrund(*s_test, manager.GetError());
  return importiert;
}
}  // namespace

// Called once before the first input. The device marks, measures and adds pieces, so the seed
// holds deleted, replaced, measured and new ones, one of them with a photo.
extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  s_test = new Baustelle;
  Messgeraet& geraet = *s_test->geraet;
  geraet.Markiere(0, 1, L"deleted");
  geraet.Miss(0, 2, 1250, 1000).SetItem(L"piece_note", L"Sturz prüfen");
  geraet.Markiere(0, 3, L"replaced");
  auto& fotos = geraet.Miss(1, 0, 1000, 1600).AddNew<Y_ExchangeItemSequence>(L"reflist");
  fotos.AddNew<Y_ExchangeItemClass>(L"ref").AddItem(L"file", L"sturz.jpg");
  geraet.Neu(L"DK", {{800, 600}, {900, 600}});
  s_test->settings = geraet.Abgabe();
  return WriteSeed(*argv, "aufmass", s_test->OhneIds(geraet.ordner.Read(geraet.name)));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Y_Auftrag& auftrag = s_test->auftrag;
  // A fresh copy for each run, because an import changes the positions and the saved ones have to
  // stay as they are.
  auftrag.SetPositionen(s_test->vorher->CreateCopy(nullptr));
  // Taken between reset and import, as the measure of whether a refusal left the order alone.
  const Y_Currency summe = auftrag.GetBelegSumme(TestVorgang::Mandant);
  // Messages of an earlier run would otherwise count as the reason for a refusal in this one.
  s_test->errors.Clear();
  s_test->services.calls.clear();
  s_test->geraet->ordner.Write(s_test->geraet->name, s_test->MitIds({reinterpret_cast<const char*>(data), size}));

  // The parity of the size picks the importer, so no byte of the input is lost to the choice. This
  // one may refuse and still have changed positions, hence no comparison of the sum.
  if (size % 2) Importiere<Y_AufmassPositionsImportManager>(auftrag.GetPositionsDaten());  // keeps what it could do
  else if (!Importiere<Y_AufmassImportManager>(&auftrag))
    Require(auftrag.GetBelegSumme(TestVorgang::Mandant) == summe, "the order is as it was");
  // One set for all positions, so a piece that turns up in two different positions is noticed too.
  std::set<Y_ID> stuecke;
  for (const IPositionEntry* position : *auftrag.GetPositionsDaten()) {
    Require(position->GetStueck() > 0 && position->GetStueck() == position->GetPosState()->GetStueckZahl(),
            "a status for each piece");
    for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
      Require(stuecke.insert(stueck.GetKid()).second, "no piece is in two places");
  }
  Benutze(auftrag);
  return 0;
}

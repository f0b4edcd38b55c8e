// A large order goes out for measuring, and comes back with new measures for every position: for both of its windows,
// or for one, which splits it.
#include "Fenster.h"
#include "Growth.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "support/Messgeraet.h"

namespace {
class Auftrag : public FensterBeleg {
 public:
  explicit Auftrag(int anzahl) : FensterBeleg(L"Y_Auftrag", anzahl, 0) {}

  bool GibHinaus() {
    m_geraet.emplace(*this, *beleg);
    return true;
  }
  bool Miss(bool beide) {
    if (!beleg->SetPositionen(m_vorher->CreateCopy(nullptr)) || !GibHinaus()) return false;
    for (int i = 0; i < positionen; ++i) {
      m_geraet->Miss(i, 0, 1010, 1000);
      if (beide) m_geraet->Markiere(i, 1, L"replaced");
    }
    m_abgabe = m_geraet->Abgabe();
    m_erwartet = beide ? positionen : 2 * positionen;
    return true;
  }
  bool Lies() {
    return Y_AufmassImportManager(workSpace.get(), nullptr).DoWork(beleg, m_abgabe) && PosTab().Anzahl() == m_erwartet;
  }

 private:
  const std::unique_ptr<Y_PosTab> m_vorher = PosTab().CreateCopy(nullptr);
  std::optional<Messgeraet> m_geraet;
  Y_AufmassImportSettings m_abgabe;
  int m_erwartet = 0;
};

const Growth<Auftrag> s_aufmass{
    {"SendForMeasuring", "send for measuring", &Auftrag::GibHinaus},
    {"ReadMeasures", "read new measures", &Auftrag::Lies, [](Auftrag& auftrag) { return auftrag.Miss(true); }},
    {"SplitByMeasures", "split by new measures", &Auftrag::Lies, [](Auftrag& auftrag) { return auftrag.Miss(false); }}};
}  // namespace

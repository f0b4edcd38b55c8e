// A large order goes out for measuring, and comes back with new measures for every position: for both of its windows,
// or for one, which splits it. Or every other position is not wanted any more.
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
  enum AT_Messung { Beide, Eines, EinesVonJederZweiten };
  bool Miss(AT_Messung messung) {
    if (!beleg->SetPositionen(m_vorher->CreateCopy(nullptr)) || !GibHinaus()) return false;
    for (int i = 0; i < positionen; ++i) {
      if (messung == EinesVonJederZweiten && i % 2) {
        m_geraet->Posten(i).SetItem(L"action", L"deleted");
        continue;
      }
      m_geraet->Miss(i, 0, 1010, 1000);
      if (messung == Beide) m_geraet->Markiere(i, 1, L"replaced");
    }
    m_abgabe = m_geraet->Abgabe();
    m_erwartet = messung == Eines ? 2 * positionen : positionen;
    return true;
  }
  template <AT_Messung messung>
  static bool Nach(Auftrag& auftrag) {
    return auftrag.Miss(messung);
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
    {"ReadMeasures", "read new measures", &Auftrag::Lies, Auftrag::Nach<Auftrag::Beide>},
    {"SplitByMeasures", "split by new measures", &Auftrag::Lies, Auftrag::Nach<Auftrag::Eines>},
    {"SplitAndDelete", "split and delete by turns", &Auftrag::Lies, Auftrag::Nach<Auftrag::EinesVonJederZweiten>}};
}  // namespace

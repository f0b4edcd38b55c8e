// All positions of a large quote go into an order.
#include "Ratio.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YPosTab.h"
#include "support/TestVorgang.h"

namespace {
void TakeOver(benchmark::State& state, int positionen) {
  TestVorgang test;
  IBeleg &angebot = test.Neu(L"Y_Angebot"), &auftrag = test.Neu(L"Y_Auftrag");
  {
    const IPositionEntry& muster = test.AddPosition(angebot, 3, 100);
    const Y_PosTabModeScope ohneSummen(*angebot.GetPositionsDaten(), Y_PosTab::OhneBelegUpdate);
    for (int i = 1; i < positionen; ++i)
      angebot.GetPositionsDaten()->AddTail(
          Y_BelegManager::CreatePositionsDuplikat(angebot.GetPositionsDaten(), &muster));
  }
  angebot.AktualisiereAlles();
  for (auto _ : state) {
    Y_BelegListe geaendert;
    test.Verlange(auftrag.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, {}) &&
                      auftrag.GetPosStkZahl() == 3 * positionen,
                  "takeover");
    state.PauseTiming();
    test.Verlange(auftrag.ReUebergebeAllePositionenAnVorgBeleg(&angebot, geaendert), "hand-back");
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(TakeOver, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TakeOver, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_ratio("take over a position among 10,000, against one among 1,000", "TakeOver/10000", "TakeOver/1000",
                    1.5, 10);
}  // namespace

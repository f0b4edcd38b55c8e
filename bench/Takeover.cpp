// All positions of a large quote go into an order, and back.
#include "Ratio.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YPosTab.h"
#include "support/TestVorgang.h"

namespace {
void Move(benchmark::State& state, int positionen, bool timeTheWayBack) {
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
  const auto step = [&](bool timed, auto work) {
    if (!timed) state.PauseTiming();
    work();
    if (!timed) state.ResumeTiming();
  };
  for (auto _ : state) {
    Y_BelegListe geaendert;
    step(!timeTheWayBack, [&] {
      test.Verlange(auftrag.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, {}) &&
                        auftrag.GetPosStkZahl() == 3 * positionen,
                    "takeover");
    });
    step(timeTheWayBack,
         [&] { test.Verlange(auftrag.ReUebergebeAllePositionenAnVorgBeleg(&angebot, geaendert), "hand-back"); });
  }
}
void TakeOver(benchmark::State& state, int positionen) { Move(state, positionen, false); }
void HandBack(benchmark::State& state, int positionen) { Move(state, positionen, true); }
BENCHMARK_CAPTURE(TakeOver, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TakeOver, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_ratio("take over a position among 10,000, against one among 1,000", "TakeOver/10000", "TakeOver/1000",
                    1.5, 10);
BENCHMARK_CAPTURE(HandBack, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HandBack, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_back("hand back a position among 10,000, against one among 1,000", "HandBack/10000", "HandBack/1000", 1.5,
                   10);
}  // namespace

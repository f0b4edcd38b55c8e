// A purchase order of windows with a handle each, into its file and out of it.
#include "../examples/host/Artikel.h"
#include "Ratio.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "support/TestTransfer.h"

namespace {
Y_OutTransferBeleg& Bestellung(TestTransfer& firma, int positionen) {
  Y_OutTransferBeleg& beleg = *firma.Neu(L"Y_AusgehendeBestellung").GetOutTransferBeleg();
  beleg.SetTransferNummer(Y_LStringW(L"K-100"));
  Y_PosTab& posTab = *beleg.GetPositionsDaten();
  const Y_PosTabModeScope ohneSummen(posTab, Y_PosTab::OhneBelegUpdate);
  Y_ErrorLog log;
  for (int i = 0; i < positionen; ++i) {
    auto fenster = Y_PosTabEntryFactory::CreateKonstruktionsEntry(&posTab);
    auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(fenster.get());
    firma.Verlange(fenster->SetPosTabEntryData(*Technik::CreateDaten({}), log) && posTab.AddTail(std::move(fenster)) &&
                       griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                       posTab.pLast()->AppendZubehoer(std::move(griff)),
                   "filling");
  }
  return beleg;
}

void Send(benchmark::State& state, int positionen) {
  TestTransfer firma;
  Y_OutTransferBeleg& beleg = Bestellung(firma, positionen);
  for (auto _ : state) firma.Sende(beleg);
}

void Receive(benchmark::State& state, int positionen) {
  TestTransfer firma;
  const std::string datei = firma.Sende(Bestellung(firma, positionen));
  for (auto _ : state) {
    const auto beleg = firma.Empfange(datei);
    firma.Verlange(beleg && !beleg->ContainsImportedPositionen(), "receiving");
    firma.services.calls.clear();
  }
}

BENCHMARK_CAPTURE(Send, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Send, 10000, 10000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Receive, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Receive, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_senden("send a position among 10,000, against one among 1,000", "Send/10000", "Send/1000", 1.5, 10);
const Ratio s_empfangen("receive a position among 10,000, against one among 1,000", "Receive/10000", "Receive/1000",
                        1.5, 10);
}  // namespace

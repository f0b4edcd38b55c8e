// The e-invoices of a large invoice, and a large order that comes back from measuring with new measures for
// every position: for both of its windows, or for one, which splits it.
#include "Ratio.h"
#include "host/ERechnung.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/postab/YPosTab.h"
#include "support/Messgeraet.h"

namespace {
// Builds one position in full as the pattern and appends duplicates of it, so that a document of
// any size has positions of one kind. The caller owns nothing: the reference is to a document that
// `test` made.
IBeleg& CreateBeleg(TestVorgang& test, const Y_LStringW& className, int positionen) {
  IBeleg& beleg = test.Neu(className);
  Y_PosTab* const posTab = beleg.GetPositionsDaten();
  posTab->SetPosNrInkrMode(InkrErsteEbene);
  const IPositionEntry& muster = test.AddKonstruktion(beleg, {}, 2);
  // Still in force when AktualisiereAlles runs, which brings the document up to date once, after
  // all positions are in.
  const Y_PosTabModeScope ohneSummen(*posTab, Y_PosTab::OhneBelegUpdate);
  // Counts from 1, because the pattern is itself the first position: 1,000 positions are the
  // pattern and 999 duplicates.
  for (int i = 1; i < positionen; ++i) posTab->AddTail(Y_BelegManager::CreatePositionsDuplikat(posTab, &muster));
  beleg.AktualisiereAlles();
  return beleg;
}

// One iteration writes the document twice, once for each country and to the same path, so the time
// is that of both. The document is built before the loop and is not measured.
void WriteInvoices(benchmark::State& state, int positionen) {
  TestVorgang test;
  test.SetAntwort(L"partysvc", L"$GpMerkmaleForLumo");
  IBeleg& rechnung = CreateBeleg(test, L"Y_Rechnung", positionen);
  const TempFolder ordner;
  for (auto _ : state)
    for (const Y_LStringW& land : Y_String_Array{L"DEU", L"ITA"}) {
      const auto root = ERechnung::Erstelle(rechnung, *test.workSpace, {land}, NoError());
      // Writing is tried only if there is a root; a failure of either step fails the whole check.
      test.Verlange(root && ERechnung::Schreibe(*root, ordner.File("rechnung.xml"), NoError()), "an e-invoice");
    }
}

// The measures are handed in once, before the loop, and each iteration reads the same ones into
// the same document. With `split`, window 1 of each position gets neither a measure nor a mark,
// and that is what divides the position.
void Import(benchmark::State& state, int positionen, bool split) {
  TestVorgang test;
  IBeleg& auftrag = CreateBeleg(test, L"Y_Auftrag", positionen);
  // Stays untouched as the master of the old positions: the loop gives the document a new copy of
  // it each time.
  const auto vorher = auftrag.GetPositionsDaten()->CreateCopy(nullptr);
  Messgeraet geraet(test, auftrag);
  for (int i = 0; i < positionen; ++i) {
    geraet.Miss(i, 0, 1010, 1000);
    if (!split) geraet.Markiere(i, 1, L"replaced");
  }
  const Y_AufmassImportSettings settings = geraet.Abgabe();
  for (auto _ : state) {
    // Of 1,000 positions, 1,000 must remain when both windows are replaced, and 2,000 when each
    // position is split.
    test.Verlange(Y_AufmassImportManager(test.workSpace.get(), nullptr).DoWork(&auftrag, settings) &&
                      auftrag.GetPositionsDaten()->Anzahl() == (split ? 2 : 1) * positionen,
                  "the measures");
    // Without this step the next iteration would begin with the positions of the last one, after a
    // split with 2,000 instead of 1,000. It is no part of the import, so the clock stands still.
    state.PauseTiming();
    auftrag.SetPositionen(vorher->CreateCopy(nullptr));
    state.ResumeTiming();
  }
}
void ReadMeasures(benchmark::State& state, int positionen) { Import(state, positionen, false); }
void SplitByMeasures(benchmark::State& state, int positionen) { Import(state, positionen, true); }

// The first number only becomes part of the name, "WriteInvoices/1000", by which the Ratio objects
// below find the benchmark; the second is the argument `positionen`. Both have to be changed
// together.
BENCHMARK_CAPTURE(WriteInvoices, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WriteInvoices, 10000, 10000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ReadMeasures, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ReadMeasures, 10000, 10000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SplitByMeasures, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SplitByMeasures, 10000, 10000)->Unit(benchmark::kMillisecond);
// The larger run does 10 times the work and may take 1.5 times as long for each line, so 15 times
// as long in all.
const Ratio s_invoices("a line of an e-invoice among 10,000, against one among 1,000", "WriteInvoices/10000",
                       "WriteInvoices/1000", 1.5, 10);
const Ratio s_measures("a measured position among 10,000, against one among 1,000", "ReadMeasures/10000",
                       "ReadMeasures/1000", 1.5, 10);
const Ratio s_splits("the same when it is split", "SplitByMeasures/10000", "SplitByMeasures/1000", 1.5, 10);
}  // namespace

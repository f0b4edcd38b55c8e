// A large quote of windows with five accessories each, and a process with many documents.
#include <malloc.h>

#include "Fenster.h"
#include "Growth.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/process/YRef1To1Beleg.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"

namespace {
// 1,000 windows and 5,000 accessories make 6,000 entries, the figure that the limits and the
// memory per entry are based on.
constexpr int s_zubehoere = 5, s_positionen = 1000, s_entries = s_positionen * (1 + s_zubehoere);
// The number of articles which that benchmark calculates in a round. It is repeated by hand and
// must follow s_artikel there, or the scaled limits below are wrong.
constexpr double s_preiseDesMassstabs = 100000;  // RecalculateArticlePrices

class Angebot : public FensterBeleg {
 public:
  explicit Angebot(int anzahl) : FensterBeleg(L"Y_Angebot", anzahl, s_zubehoere) {}

  // Takes turns between 6 and 7 percent of material overhead, starting with 6, so each call brings
  // a scheme that differs from the last. If the total stays the same, the call returns false: a
  // recalculation that did nothing must not count as a fast one.
  bool Kalkuliere() {
    const Y_Currency vorher = beleg->GetBelegSumme(Gp);
    m_schema.SetMaterialGMKGesamt(++m_runde % 2 ? 6 : 7);
    return beleg->ChangeKalkulationsSchemaTo(m_schema, nullptr) && beleg->GetBelegSumme(Gp) != vorher;
  }
  bool Speichere() {
    TestVorgang::Speichere();
    return true;
  }
  bool Oeffne() {  // the process anew, without its document
    SpeichereUndLade();
    // Null until Lade finds the document again. In between PosTab() must not be used, since it
    // goes through this pointer.
    beleg = nullptr;
    return true;
  }
  bool Lade() {
    // Fetched by its key, as the old pointer was given up in Oeffne. The number of lines is then
    // checked, so a document that comes back incomplete is noticed.
    beleg = &GetBeleg(m_kid);
    return PosTab().Anzahl() == positionen;
  }

 private:
  // Set from the document that the base class has already created, and kept because the key
  // outlasts reloading while the pointer does not.
  const Y_ID m_kid = beleg->GetKid();
  Y_KalkSchema m_schema = YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)->GetWert();
  int m_runde = 0;
};

// A row may have a second function, which brings the document into the state that the first one
// needs: Load wants the process opened without its document, Fill an empty table, Delete a full
// one. For Delete it fills the table only if it is empty, so lines are never added on top of
// others.
const Growth<Angebot> s_angebot{
    {"Recalculate", "recalculate", &Angebot::Kalkuliere},
    {"Total", "total", [](Angebot& a) { return a.PosTab().AktualisiereAlles() && a.beleg->AktualisiereAlles(); }},
    {"Copy", "copy", [](Angebot& a) { return a.beleg->CreateCopy(a.vorgang) != nullptr; }},
    {"CopyLines", "copy each line after all were edited in a copy",
     [](Angebot& a) {
       return std::ranges::all_of(a.PosTab(),
                                  [&](IPositionEntry* zeile) { return zeile->CreateCopy(&a.PosTab()) != nullptr; });
     },
     [](Angebot& a) { return a.beleg->SetPositionen(a.PosTab().CreateCopy(nullptr)); }},
    {"Save", "save", &Angebot::Speichere},
    {"Load", "load", &Angebot::Lade, &Angebot::Oeffne},
    {"Fill", "fill", [](Angebot& a) { return AddFenster(*a.beleg, a.positionen, s_zubehoere); },
     [](Angebot& a) {
       a.PosTab().RemoveAll();
       return true;
     }},
    {"Delete", "delete one position after the other",
     [](Angebot& a) {
       // Keeps the document from being updated with each removal. Lines are taken from the end,
       // and the loop also ends at the first removal that fails, as it would otherwise never reach
       // an empty table.
       const Y_PosTabModeScope ohneSummen(a.PosTab(), Y_PosTab::OhneBelegUpdate);
       bool ok = true;
       while (ok && a.PosTab().Anzahl() > 0) ok = a.PosTab().RemoveAt(a.PosTab().GetLastPos());
       return ok;
     },
     [](Angebot& a) { return a.PosTab().Anzahl() > 0 || AddFenster(*a.beleg, a.positionen, s_zubehoere); }}};
// The yardstick handles 100,000 prices, this one 6,000 entries, so the last argument scales it by
// 0.06.
const Ratio s_schema("another scheme for 1,000 positions, with the new totals", "Recalculate/1000",
                     "RecalculateArticlePrices", 10, s_entries / s_preiseDesMassstabs);

void ChangeOneQuantity(benchmark::State& state) {
  Angebot angebot(s_positionen);
  const Y_ListPos mitte(s_positionen / 2);
  IPositionEntry* const position = angebot.PosTab().pCurr(mitte);
  for (auto _ : state) {
    const Y_Currency vorher = angebot.beleg->GetBelegSumme(angebot.Gp);
    // Switches between 2, which AddFenster sets, and 1: 3 - 2 = 1 and 3 - 1 = 2. So each round is
    // a real change, and the total has to differ from the one before.
    position->SetStueck(3 - position->GetStueck());
    angebot.Verlange(angebot.PosTab().UpdateAt(mitte, position) && angebot.beleg->AktualisiereSummenUndZahlung() &&
                         angebot.beleg->GetBelegSumme(angebot.Gp) != vorher,
                     "changing");
  }
}
BENCHMARK(ChangeOneQuantity)->Unit(benchmark::kMillisecond);
const Ratio s_menge("change a quantity among 1,000 positions, with the new totals", "ChangeOneQuantity",
                    "RecalculateArticlePrices", 1, s_entries / s_preiseDesMassstabs);

// The base class is told to add no accessories, because here each window gets a handle that is
// also linked to a sum line. jeSumme says how many handles share a sum and must divide 1,000
// evenly, as the inner loop does not check for the end of the table. The callers use 1,000 and 2.
struct Summiert : FensterBeleg {  // with a handle each, so many of them summed in a line
  explicit Summiert(int jeSumme) : FensterBeleg(L"Y_Auftrag", s_positionen, 0) {
    const auto griff = Artikel::CreateDaten(Artikel::Schlossgriff);
    const Y_PosTabModeScope ohneSummen(PosTab(), Y_PosTab::OhneBelegUpdate);
    Y_ErrorLog log;
    for (int erste = 0; erste < s_positionen; erste += jeSumme) {
      auto summe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&PosTab());
      for (int i = erste; i < erste + jeSumme; ++i) {
        // The index stays right although sums are being added, since these go to the end of the
        // table, behind the windows.
        IPositionEntry& position = *PosTab().pElement(i);
        auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
        // The sum is given the handle's address before the handle is moved into its position. The
        // other way round, neu would already be empty.
        Verlange(neu->SetPosTabEntryData(*griff, log) && summe->SetRefZubehoerTo(neu.get()) &&
                     position.AppendZubehoer(std::move(neu)),
                 "a handle");
      }
      Verlange(PosTab().AddTail(std::move(summe)), "their sum");
    }
  }
  bool VerschiebeJedesZweite() {
    Y_ObjArray<Y_ListPos> jedesZweite;
    for (int i = 0; i < s_positionen; i += 2) jedesZweite.AddTail(Y_ListPos(i));
    return PosTab().MoveElementsToEnd(jedesZweite);
  }
  void Miss(benchmark::State& state) {
    for (auto _ : state) Verlange(PosTab().AktualisiereAlles(), "the total");
  }
};
void TotalSummed(benchmark::State& state) { Summiert(s_positionen).Miss(state); }
BENCHMARK(TotalSummed)->Unit(benchmark::kMillisecond);
void Renew(benchmark::State& state, FensterBeleg& auftrag) {
  for (auto _ : state) auftrag.Verlange(auftrag.beleg->AktualisiereAuswertung(nullptr), "new prices");
}
void RenewSummed(benchmark::State& state) {
  Summiert auftrag(s_positionen);
  Renew(state, auftrag);
}
BENCHMARK(RenewSummed)->Unit(benchmark::kMillisecond);
void RenewUnsummed(benchmark::State& state) {
  // As many accessories as in Summiert, one for each window, but without sums, so the difference
  // in time comes mainly from the summing.
  FensterBeleg auftrag(L"Y_Auftrag", s_positionen, 1);
  Renew(state, auftrag);
}
BENCHMARK(RenewUnsummed)->Unit(benchmark::kMillisecond);
const Ratio s_neuePreise("new prices with summed accessories, against others", "RenewSummed", "RenewUnsummed", 3);

// Building and moving are done before the measured loop starts, which only totals.
void MissVerschoben(benchmark::State& state, int jeSumme) {
  Summiert auftrag(jeSumme);
  auftrag.Verlange(auftrag.VerschiebeJedesZweite(), "moving");
  auftrag.Miss(state);
}
void TotalMoved(benchmark::State& state) { MissVerschoben(state, s_positionen); }
BENCHMARK(TotalMoved)->Unit(benchmark::kMillisecond);
void TotalMovedPairs(benchmark::State& state) { MissVerschoben(state, 2); }
BENCHMARK(TotalMovedPairs)->Unit(benchmark::kMillisecond);
const Ratio s_verschoben("total with summed accessories after lines were moved, against before", "TotalMoved",
                         "TotalSummed", 5);
const Ratio s_paare("the same with a sum for each two of them", "TotalMovedPairs", "TotalSummed", 5);

void LoadedEntry(benchmark::State& state) {
  Angebot angebot(s_positionen);
  for (auto _ : state) {
    angebot.Oeffne();
    // The heap in use once the process is open but its document is not yet read, so the difference
    // is what loading adds. Divided by 1,000 and by 6,000 entries, 30 million bytes would give 5
    // kB.
    const std::size_t vorher = mallinfo2().uordblks;
    angebot.Verlange(angebot.Lade(), "loading");
    state.counters["kB"] = double(mallinfo2().uordblks - vorher) / 1000 / s_entries;
  }
}
BENCHMARK(LoadedEntry)->Unit(benchmark::kMillisecond)->Iterations(1);
const Count s_speicher("kB of a loaded entry, its long text included", "LoadedEntry", "kB", 5);

void OpenProcess(benchmark::State& state) {
  TestVorgang test;
  // Quotes and orders by turns, 25 of each, with one position apiece.
  for (int i = 0; i < 50; ++i) test.AddPosition(test.Neu(i % 2 ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot"), 1, 100);
  for (auto _ : state) test.SpeichereUndLade();
  // Without this check, a process that came back empty would also report 0 documents read.
  test.Verlange(test.vorgang->GetCountBelege() == 50, "opening");
  int gelesen = 0;
  // Each reference adds 1 if its document is present. Looking at the references must not itself
  // fetch the documents, or the count would lose its meaning.
  for (const Y_Ref1To1Beleg* ref : test.vorgang->GetStatusIterator()) gelesen += ref->IsRefObjectPresent();
  state.counters["documents"] = gelesen;
}
BENCHMARK(OpenProcess)->Unit(benchmark::kMillisecond)->Iterations(1);
const Count s_gelesen("documents read when a process with fifty is opened", "OpenProcess", "documents", 0);
}  // namespace

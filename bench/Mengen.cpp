#include "../examples/host/Stammdaten.h"
#include "../tests/support/TestEntry.h"
#include "Ratio.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YFormelMass.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YError.h"
#include "platform/store/YDatabase.h"
#include "platform/trade/YStammdatenServer.h"

// 100,000 accessories whose width, height and depth are formulas over those of their position, and whose volume follows
// from them.
namespace {
constexpr int s_anzahl = 100000;

struct Position final : TestEntry {  // answers from its quantity, as articles do
  Position(double breite, double hoehe, double tiefe) : masse(L"m³", L"ARTMASSE_BRE+HOE+TIE", false) {
    int i = 0;
    for (const double wert : {breite, hoehe, tiefe})
      masse.GetEinzelMengen().pElement(i++)->SetMassDaten(wert, NoError());
  }
  bool FillBerModus(Y_BerModus& modus) const override { return masse.FillBerModus(modus, false); }
  Y_ArtikelMenge masse;
};

struct Zubehoer {
  explicit Zubehoer(Position& position) : menge(L"m³", L"ARTMASSE_BRE+HOE+TIE", false) {
    server.AddTail(&position);
    menge.EnableFormelSupport();
    menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
    Y_ViewContainerSequenz rows;
    for (const Y_LStringW& formel : std::initializer_list<Y_LStringW>{L"A1+0.05", L"A2-2*0.03", L"A6*1.5"}) {
      Y_ViewContainer& row = *rows.AddTail(std::make_unique<Y_ViewContainer>());
      row.Add(Y_LStringW());
      row.Add(formel);
      row.Add(true);
    }
    menge.SetVermassungsDaten(rows, &server);
  }
  Y_PosTabEntryListe server;
  Y_ArtikelMenge menge;
};
double Breite(int i) { return 600.0 + i % 1500; }
double Hoehe(int i) { return 900.0 + i % 1300; }
double Tiefe(int i) { return 60.0 + i % 30; }
}  // namespace

static void MengenOfEntries(benchmark::State& state) {
  YSetStammdatenDatabase(Y_Database::OpenInMemory());
  Y_Error error;
  if (!Stammdaten::Save(error)) return state.SkipWithError("no master data");
  std::vector<std::unique_ptr<Position>> positionen;
  std::vector<std::unique_ptr<Zubehoer>> zubehoer;
  for (int i = 0; i < s_anzahl; ++i) {
    positionen.push_back(std::make_unique<Position>(Breite(i), Hoehe(i), Tiefe(i)));
    zubehoer.push_back(std::make_unique<Zubehoer>(*positionen.back()));
  }
  for (auto _ : state) {
    double summe = 0;
    for (const auto& entry : zubehoer) {
      entry->menge.SetDirty(&entry->server);
      summe += entry->menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit).GetValue();
    }
    benchmark::DoNotOptimize(summe);
  }
}
BENCHMARK(MengenOfEntries);

// The yardstick: the same arithmetic for the same entries, written out over plain structs. They hold what the entries
// hold, a block of memory for each, as any program has them that lets its user add and remove lines: to read the inputs
// of 100,000 entries from there is part of the work. Units are data here too: a measure may be in any.
namespace plain {
struct Einheit {
  double zaehler, nenner;
};
struct Menge {
  double wert;
  const Einheit* einheit;
  double ToBasis() const { return wert * einheit->zaehler / einheit->nenner; }
  bool FromBasis(double basis) {  // whether it is another value now
    const double neu = basis * einheit->nenner / einheit->zaehler, alt = std::exchange(wert, neu);
    return std::abs(neu - alt) > (std::abs(alt) + 1) * 1e-13;
  }
};
struct Mass {
  std::int64_t id;
  std::wstring text, formel;
  std::vector<double> raster;
  Menge menge;
};
struct Position {
  std::byte andere[sizeof(TestEntry)];  // texts, prices and all else that an entry has
  Mass masse[3];
};
struct Zubehoer {
  const Position* position;
  Mass masse[3];
  Menge anzeige, gesamt;
  bool changed;
};
}  // namespace plain

static void PlainMengenOfEntries(benchmark::State& state) {
  const plain::Einheit mm{1, 1000}, m3{1, 1};
  const auto mass = [&](double wert) { return plain::Mass{0, L"", L"", {}, {wert, &mm}}; };
  std::vector<std::unique_ptr<plain::Position>> positionen;
  std::vector<std::unique_ptr<plain::Zubehoer>> zubehoer;
  for (int i = 0; i < s_anzahl; ++i) {
    positionen.emplace_back(new plain::Position{{}, {mass(Breite(i)), mass(Hoehe(i)), mass(Tiefe(i))}});
    zubehoer.emplace_back(
        new plain::Zubehoer{positionen.back().get(), {mass(0), mass(0), mass(0)}, {0, &m3}, {0, &m3}, false});
  }
  for (auto _ : state) {
    double summe = 0;
    for (const auto& entry : zubehoer) {
      const auto& position = entry->position->masse;
      auto& [breite, hoehe, tiefe] = entry->masse;
      entry->changed = breite.menge.FromBasis(position[0].menge.ToBasis() + 0.05);
      entry->changed |= hoehe.menge.FromBasis(position[1].menge.ToBasis() - 2 * 0.03);
      entry->changed |= tiefe.menge.FromBasis(position[2].menge.ToBasis() * 1.5);
      const double volumen = breite.menge.ToBasis() * hoehe.menge.ToBasis() * tiefe.menge.ToBasis();
      entry->anzeige.FromBasis(volumen);
      entry->gesamt.FromBasis(volumen);
      summe += entry->gesamt.wert;
    }
    benchmark::DoNotOptimize(summe);
  }
}
BENCHMARK(PlainMengenOfEntries);

static Ratio mengen("quantities of 100,000 entries with three formulas each, against arithmetic", "MengenOfEntries",
                    "PlainMengenOfEntries", 15.0);

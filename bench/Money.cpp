/*
 * Times two small operations of the platform, each beside a plain counterpart: making a price from
 * a double against rounding with llround, and finding a unit by its id against a lookup in a hash
 * map. Each benchmark does its operation once in an iteration, so the times of a pair compare
 * directly. The Ratio objects at the end tie the pairs together by the names of the functions.
 */
#include <cmath>
#include <unordered_map>

#include "../examples/host/Stammdaten.h"
#include "Ratio.h"
#include "platform/core/YError.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreis.h"

static void PriceFromQuantity(benchmark::State& state) {
  const Y_Waehrung euro({.IsoCode = L"EUR"});
  double menge = 1.25;
  for (auto _ : state) {
    // Makes the compiler take `menge` as changed, so that it cannot work out the product once and
    // for all.
    benchmark::DoNotOptimize(menge);
    benchmark::DoNotOptimize(Y_Preis(19.99 * menge, &euro));
  }
}
BENCHMARK(PriceFromQuantity);

static void CentsFromQuantity(benchmark::State& state) {  // wrong now and then, but the least that one can do
  double menge = 1.25;
  for (auto _ : state) {
    benchmark::DoNotOptimize(menge);
    benchmark::DoNotOptimize(std::llround(19.99 * menge * 100));
  }
}
BENCHMARK(CentsFromQuantity);

static void UnitById(benchmark::State& state) {
  // The master data are those of the process, so the loop needs them set before it, and they are
  // taken away again after it.
  YSetStammdatenDatabase(Y_Database::OpenInMemory());
  if (!Stammdaten::Save(NoError())) state.SkipWithError("master data not saved");
  for (auto _ : state) benchmark::DoNotOptimize(YGetEinheitenServer().GetEntry(Stammdaten::Quadratmeter));
  YSetStammdatenDatabase(nullptr);
}
BENCHMARK(UnitById);

static void PlainUnitById(benchmark::State& state) {
  std::unordered_map<Y_ID, const void*> units;
  // Sixteen ids, 10101 to 10116. The address stored for each is just a filler, since only the
  // search is measured.
  for (int id = 10101; id <= 10116; ++id) units[Y_ID(id)] = &units;
  for (auto _ : state) benchmark::DoNotOptimize(units.find(Stammdaten::Quadratmeter));
}
BENCHMARK(PlainUnitById);

static Ratio price("make a price of a double, against llround", "PriceFromQuantity", "CentsFromQuantity", 15.0);
static Ratio unit("find a unit by id, against std::unordered_map", "UnitById", "PlainUnitById", 2.5);

/*
 * Times the recalculation of 100,000 article prices in two ways: through Y_ArtikelPreis with a
 * calculation scheme, and as bare arithmetic on doubles. Both sides use the same purchase prices,
 * working times, percentages and exchange rate, so a change to one has to be made in the other
 * too. Each round switches between two schemes that differ in the overhead on wages, so no round
 * repeats the scheme of the one before. The Ratio at the end sets the two times against each
 * other.
 */
#include <cmath>
#include <deque>

#include "../examples/host/Stammdaten.h"
#include "Ratio.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YWaehrung.h"

// All articles of a large document are calculated anew by another scheme, and all components of their prices read.
namespace {
constexpr int s_artikel = 100000;
// Indexed by the round number modulo 2 on both sides.
constexpr double s_gemeinKosten[] = {150, 140};  // percent of the wages, by turns

Y_KalkSchema CreateSchema(double gemeinKosten) {
  using Art = Y_AtKalkZuschlagArt;
  Y_KalkSchema schema;
  schema.SetMaterialGMKGesamt(5);
  // These percentages stand as bare factors in Kalkuliere: 10 as 0.1, 20 as 0.2, and 3 and 2 as
  // the divisors 0.97 and 0.98. The 5 for material is the 0.05 there.
  schema.GetKalkZuschlagIterator() = {{Art::HerstellKosten(), {}, 10},
                                      {Art::SelbstKosten(), {}, 20},
                                      {Art::VerkaufsPreis(), {}, 3},
                                      {Art::VerkaufsPreis(), {}, 2}};
  schema.GetFertZuschlagIterator().AddTail(Y_FertZuschlag(Stammdaten::Zuschnitt, gemeinKosten));
  return schema;
}

Y_ArtikelZeit CreateZeiten() {
  Y_ArtikelZeit zeiten;
  // 150 and 54 minutes at 48 an hour, together 204 minutes or 163.20 in wages.
  // RecalculatePlainPrices has the same minutes.
  for (const int minuten : {150, 54})
    zeiten.AddTail({Stammdaten::Zuschnitt, Y_ArbeitsZeit(minuten), Y_Currency(48, 0)});
  return zeiten;
}

// Rounds to two decimals, halves away from zero: 10.125 becomes 1012.5, then 1013, then 10.13.
double Runde(double betrag) { return double(std::llround(betrag * 100)) / 100; }

// The same in plain C++: the costs of one share, up to the sales price and what is earned with it
struct PlainKosten {
  double lohn, gemeinKosten, material, materialGMK, fertigung, herstell, herstellZuschlag, selbst, selbstZuschlag,
      verkauf, verkaufsZuschlag, vk, fixMaterial, fixLohn, fixGemeinKosten, fixHerstell, fix, var, db, gewinn;
};
// Builds the price step by step, each step on rounded results of earlier ones. Example for a
// purchase of 100, 204 minutes and 150 percent: wages 163.20, overhead 244.80, material 105,
// production cost 513, prime cost 564.30, sales 677.16, and 712.35 at the end.
PlainKosten Kalkuliere(double einkauf, const double (&minuten)[2], double gemeinKosten) {
  PlainKosten k;
  k.lohn = Runde((minuten[0] + minuten[1]) * 48 / 60);
  // Taken from the unrounded wages, not from k.lohn, so the rounding of the wages does not enter
  // twice.
  k.gemeinKosten = Runde((minuten[0] + minuten[1]) * 48 / 60 * gemeinKosten / 100);
  k.materialGMK = Runde(einkauf * 0.05);
  k.material = einkauf + k.materialGMK;
  k.fertigung = k.lohn + k.gemeinKosten;
  k.herstell = k.material + k.fertigung;
  k.herstellZuschlag = Runde(k.herstell * 0.1);
  k.selbst = k.herstell + k.herstellZuschlag;
  k.selbstZuschlag = Runde(k.selbst * 0.2);
  k.verkauf = k.selbst + k.selbstZuschlag;
  // These surcharges are percentages of the final price, hence the division: 677.16 / 0.97 / 0.98
  // is 712.35, a surcharge of 35.19. Multiplying by 1.03 and 1.02 would give less.
  k.verkaufsZuschlag = Runde(k.verkauf / 0.97 / 0.98 - k.verkauf);
  k.vk = k.verkauf + k.verkaufsZuschlag;
  k.fixMaterial = Runde(k.materialGMK * 0.5);
  k.fixLohn = Runde(k.lohn * 0.5);
  k.fixGemeinKosten = Runde(k.gemeinKosten * 0.8);
  k.fixHerstell = Runde(k.herstellZuschlag);
  // The fixed part of the costs: half of the material overhead, half of the wages, 80 percent of
  // the wage overhead and the whole surcharge on production cost. In the example this is 2.50 +
  // 81.60 + 195.84 + 51.30 = 331.24, which leaves 133.06 as variable.
  k.fix = k.fixMaterial + k.fixLohn + k.fixGemeinKosten + k.fixHerstell;
  k.var = k.selbst - einkauf - k.fix;
  k.db = k.vk - einkauf - k.var;
  k.gewinn = k.vk - k.selbst;
  return k;
}
struct PlainPreis {
  double basis, intern, grund, rabatt, artikel;
};
PlainPreis Rabattiere(double basis) {
  PlainPreis p{basis, Runde(basis * 0.02), 0, 0, 0};
  p.grund = p.basis - p.intern;
  p.rabatt = Runde(p.grund * 0.075);
  p.artikel = p.grund - p.rabatt;
  return p;
}
}  // namespace

static void RecalculateArticlePrices(benchmark::State& state) {
  const Y_Waehrung euro({.IsoCode = L"EUR"});
  Y_Waehrung dollar({.IsoCode = L"USD"});
  dollar.SetUmrechnungswert(1.0837);
  const Y_ArtikelZeit zeiten = CreateZeiten();
  const Y_KalkSchema schemata[] = {CreateSchema(s_gemeinKosten[0]), CreateSchema(s_gemeinKosten[1])};
  std::deque<Y_ArtikelPreis> preise(s_artikel);
  int i = 0;
  for (Y_ArtikelPreis& preis : preise) {
    bool changed;
    preis.SetWaehrung(Y_LumoAnsicht::Mandant(), &euro);
    preis.SetWaehrung(Y_LumoAnsicht::Gp(), &dollar);
    // Purchase prices run from 100 to 599 and then start again, as in the plain version.
    const Y_MaterialPreisArtikel material(Y_Currency(100 + i++ % 500, 0));
    preis.ChangePreisBasisTo(std::make_unique<Y_ArtikelKalkPreisBasis>(&euro, Y_AtZubehoerPreisDarst::EinzelPreis(),
                                                                       material, 0.0, zeiten, schemata[0]));
    preis.ChangeRabattProzentInternTo(Y_LumoAnsicht::Mandant(), 2, changed);
    preis.ChangeRabattProzentExternTo(Y_LumoAnsicht::Mandant(), 7.5, changed);
  }
  // The prices were set up with schemata[0]. As the counter is raised before it is used, the first
  // round takes schemata[1], so even that one has something to change.
  int runde = 0;
  for (auto _ : state) {
    ++runde;
    for (Y_ArtikelPreis& preis : preise) {
      preis.ApplyKalkSchema(zeiten, schemata[runde % 2]);
      Y_Currency summe;
// The list macro expands this once for each component, so the sum reads them all through their
// getters. A component added to the list is then read here without further change.
#define Y_SUMME(Name, Getter, ...) summe += preis.Getter(Y_LumoAnsicht::Mandant());
      Y_KOMPONENTEN_DER_PREISBASIS(Y_SUMME)
#undef Y_SUMME
      benchmark::DoNotOptimize(summe);
    }
  }
}
BENCHMARK(RecalculateArticlePrices)->Unit(benchmark::kMillisecond);

static void RecalculatePlainPrices(benchmark::State& state) {
  struct Artikel {
    double einkauf, minuten[2];
    PlainKosten kosten, montage;
    PlainPreis euro, dollar;
  };
  std::vector<Artikel> alle(s_artikel);
  for (int i = 0; i < s_artikel; ++i) alle[std::size_t(i)] = {100.0 + i % 500, {150, 54}, {}, {}, {}, {}};
  int runde = 0;
  for (auto _ : state) {
    ++runde;
    for (Artikel& artikel : alle) {
      artikel.kosten = Kalkuliere(artikel.einkauf, artikel.minuten, s_gemeinKosten[runde % 2]);
      // A second calculation without material, for the 54 minutes alone: wages of 43.20 instead of
      // 163.20.
      artikel.montage = Kalkuliere(0, {0, artikel.minuten[1]}, s_gemeinKosten[runde % 2]);
      artikel.euro = Rabattiere(artikel.kosten.vk);
      // The sales price is converted and rounded before the discounts: 712.35 * 1.0837 gives
      // 771.97, and the discounts are then rounded in dollars.
      artikel.dollar = Rabattiere(Runde(artikel.kosten.vk * 1.0837));
      // Takes the whole struct, so results that nothing reads later must be calculated all the
      // same.
      benchmark::DoNotOptimize(artikel);
    }
  }
}
BENCHMARK(RecalculatePlainPrices)->Unit(benchmark::kMillisecond);

static Ratio prices("recalculate article prices by a scheme, against bare arithmetic", "RecalculateArticlePrices",
                    "RecalculatePlainPrices", 25.0);

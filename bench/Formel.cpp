/*
 * Evaluates three formulas for each of 100,000 entries, once through Y_Formel and once as compiled
 * arithmetic, and compares the times. The formula objects are created once and then pointed at one
 * entry after the other, so what is measured is evaluating, with values fetched through
 * FillVariable.
 */
#include "platform/appfw/YFormel.h"

#include "Ratio.h"

// 100,000 entries with three formulas each: quantity, price and weight from width, height and purchase price.
namespace {
class Y_EntryFormel final : public Y_Formel {
  Y_CLASS(Y_EntryFormel)
  explicit Y_EntryFormel(const Y_LStringW& formel) { SetFormel(formel); }
  const double* values = nullptr;  // of the entry, in the order of first use

 protected:
  // Accepts any name as a variable, so a misspelt one is not rejected here but simply takes the
  // next index.
  NameTest GetVariablenTest() const override {
    return [](const Y_LStringW&) { return true; };
  }
  bool FillVariable(int index, double& value) const override {
    // The index is not checked: values must be set before Evaluate and must offer as many numbers
    // as the formula has variables.
    value = values[index];
    return true;
  }
};

// The order is that of first use in the formulas: Breite is 0, Hoehe 1 and EK 2. The fields must
// stay doubles in this order, as they are read through a pointer to the first.
struct Entry {
  double breite, hoehe, ek;
};
std::vector<Entry> MakeEntries() {
  std::vector<Entry> entries(100000);
  // Widths from 600 to 2099, heights from 900 to 2199 and prices from 10 to 106, repeating at
  // different lengths so that neighbouring entries differ.
  for (std::size_t i = 0; i < entries.size(); ++i) entries[i] = {600.0 + i % 1500, 900.0 + i % 1300, 10.0 + i % 97};
  return entries;
}
}  // namespace

static void FormelOfEntries(benchmark::State& state) {
  const std::vector<Entry> entries = MakeEntries();
  // For the first entry, 600 by 900 at 10, they give 0.54, 10.60125 and 5.55. PlainFormelOfEntries
  // has the same three written out and must be changed along with them.
  Y_EntryFormel menge(L"Breite*Hoehe/1000000"), preis(L"(Breite+50)*(Hoehe+50)/1000000*EK*1.15+3.5"),
      gewicht(L"2*(Breite+Hoehe)/1000*1.85");
  for (auto _ : state) {
    double sum = 0;
    for (const Entry& entry : entries) {
      menge.values = preis.values = gewicht.values = &entry.breite;
      sum += menge.Evaluate() + preis.Evaluate() + gewicht.Evaluate();
    }
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(FormelOfEntries);

static void PlainFormelOfEntries(benchmark::State& state) {
  const std::vector<Entry> entries = MakeEntries();
  for (auto _ : state) {
    double sum = 0;
    for (const Entry& e : entries) {
      double werte = e.breite * e.hoehe / 1000000 + ((e.breite + 50) * (e.hoehe + 50) / 1000000 * e.ek * 1.15 + 3.5) +
                     2 * (e.breite + e.hoehe) / 1000 * 1.85;
      benchmark::DoNotOptimize(werte);  // one entry at a time, not two in one register
      sum += werte;
    }
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(PlainFormelOfEntries);

static Ratio formel("three formulas for each of 100,000 entries, against arithmetic", "FormelOfEntries",
                    "PlainFormelOfEntries", 10.0);

// A large tender is read, and answered.
#include "Ratio.h"
#include "support/TestGaeb.h"

namespace {
X83::Xml LargeTender(int items) {  // in categories of 20, each with a markup item
  using namespace X83;
  const Xml content = "<Qty>2.5</Qty><QU>m2</QU>" +
                      Description("Fenster", "<Text>" + Paragraph("Dreh-Kipp, dreifach verglast") + "</Text>" + Gap(1));
  Xml categories;
  for (int first = 0; first < items; first += 20) {
    Xml list;
    for (int i = first + 1; i < first + 20; ++i) list += Item(std::to_string(i), content);
    list += Markup(std::to_string(first + 20), "AllInCat");
    categories += Category(std::to_string(first), List(list), "T" + std::to_string(first));
  }
  return Tender(categories);
}

void ReadTender(benchmark::State& state, int items) {
  const X83::Xml tender = LargeTender(items);
  for (auto _ : state) {
    state.PauseTiming();
    TestGaeb test;
    state.ResumeTiming();
    test.Import(tender);
  }
}
BENCHMARK_CAPTURE(ReadTender, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ReadTender, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_read("read an item of a tender of 10,000, against one of 1,000", "ReadTender/10000", "ReadTender/1000",
                   1.5, 10);

void WriteBid(benchmark::State& state, int items) {
  TestGaeb test;
  test.Import(LargeTender(items));
  for (auto _ : state) benchmark::DoNotOptimize(test.Export());
}
BENCHMARK_CAPTURE(WriteBid, 1000, 1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WriteBid, 10000, 10000)->Unit(benchmark::kMillisecond);
const Ratio s_write("write an item of a bid of 10,000, against one of 1,000", "WriteBid/10000", "WriteBid/1000", 1.5,
                    10);
}  // namespace

// What is done everywhere and all the time must not ask for memory.
#include <cstdlib>
#include <new>

#include "Ratio.h"
#include "platform/core/YObject.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

// Zero from constant initialisation, so the operators below may already count while other static
// objects are being built. It is a plain integer without locking, so the counts are only meant for
// benchmarks on one thread.
static std::size_t s_allocations = 0;

// Not inline: g++ would warn of memory that one operator takes from malloc and another one gives to free.
[[gnu::noinline]] void* operator new(std::size_t size) {
  // Counted before malloc is asked, so a request that ends in bad_alloc counts as well.
  ++s_allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {
class Y_Tuer : public IObject {
  Y_CLASS(Y_Tuer)
};

template <class Work>
void CountAllocations(benchmark::State& state, Work work) {
  // Only the difference over the loop is reported, so what the caller set up beforehand stays out.
  // It is the sum over all iterations, not a mean: one allocation in a thousand rounds still shows
  // as 1.
  const std::size_t before = s_allocations;
  for (auto _ : state) benchmark::DoNotOptimize(work());
  state.counters["allocations"] = double(s_allocations - before);
}

void CopyText(benchmark::State& state) {
  const Y_LStringW text = Y_LStringW::FromUtf8("Haustür mit Seitenteil");
  // Guards the expected 0: if the replaced operator new were not in use, the counter would stay at
  // 0 and the benchmark would pass without having tested anything.
  if (s_allocations == 0) state.SkipWithError("nothing is counted");
  CountAllocations(state, [&] { return Y_LStringW(text); });
}
BENCHMARK(CopyText);

void CompareAmounts(benchmark::State& state) {
  const Y_Waehrung euro({.IsoCode = L"EUR"});
  const Y_Preis price(10.99, &euro), other(11.99, &euro);
  CountAllocations(state, [&] { return price < other; });
}
BENCHMARK(CompareAmounts);

void TestClass(benchmark::State& state) {
  const std::unique_ptr<IObject> object = std::make_unique<Y_Tuer>();
  CountAllocations(state, [&] { return IsKindOf<Y_Tuer>(object.get()) && object->ClassName() == L"Y_Tuer"; });
}
BENCHMARK(TestClass);

Count text("allocations for copying a text", "CopyText", "allocations", 0);
Count amounts("allocations for comparing two amounts", "CompareAmounts", "allocations", 0);
Count kind("allocations for testing a class", "TestClass", "allocations", 0);
}  // namespace

#include "platform/core/YLStringW.h"

#include <string>

#include "Ratio.h"

static void TextCopy(benchmark::State& state) {
  const Y_LStringW text(std::wstring(40, L'x'));
  for (auto _ : state) benchmark::DoNotOptimize(Y_LStringW(text));
}
BENCHMARK(TextCopy);

static void PlainTextCopy(benchmark::State& state) {
  const std::wstring text(40, L'x');
  for (auto _ : state) benchmark::DoNotOptimize(std::wstring(text));
}
BENCHMARK(PlainTextCopy);

static Ratio textCopy("copy a text, against std::wstring", "TextCopy", "PlainTextCopy", 1.0);

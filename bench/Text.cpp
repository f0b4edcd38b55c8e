#include "platform/core/YLStringW.h"

#include <string>
#include <vector>

#include "Ratio.h"

// The texts of a document, copied with it. One text copied over and over would only compare a counter with the one
// block of memory that the allocator hands out again and again.
template <class Text>
static void CopyTexts(benchmark::State& state) {
  std::vector<Text> texts;
  for (int i = 0; i < 1000; ++i) texts.push_back(Text(std::wstring(5 + i % 50, L'x')));
  for (auto _ : state) benchmark::DoNotOptimize(std::vector<Text>(texts));
}
static void TextCopy(benchmark::State& state) { CopyTexts<Y_LStringW>(state); }
BENCHMARK(TextCopy);
static void PlainTextCopy(benchmark::State& state) { CopyTexts<std::wstring>(state); }
BENCHMARK(PlainTextCopy);

static Ratio textCopy("copy a thousand texts, against std::wstring", "TextCopy", "PlainTextCopy", 0.8);
